import { getCurrentInstance, onMounted } from 'vue'
import { logservClient, type LogservProperties } from '@/services/logserv'

/** Tracks the page view once the page is mounted. `trackEvent` adds the page's name to other events. */
export function usePageViewTracking(page?: string, extra: LogservProperties = {}) {
  const options = getCurrentInstance()?.type
  const name = page || options?.name || options?.__name || 'unknown_page'
  onMounted(() => {
    logservClient.track('page_view', { page: name, ...extra })
  })
  return {
    trackEvent: (event: string, properties: LogservProperties = {}) =>
      logservClient.track(event, { page: name, ...properties }),
  }
}
