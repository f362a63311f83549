/** The picture of a video. One that failed to load isn't requested again. */
import { shallowReactive } from 'vue'
import { onLogout } from '@/composables/useAuth'
import { videoPosterUrl } from '@/utils/videoPoster'

const failedThumbnails = shallowReactive(new Set<string>())
onLogout(() => failedThumbnails.clear())

export function markThumbnailFailed(url: string): void {
  if (url) failedThumbnails.add(url)
}

export function mediaThumbnailUrl(item: {
  type: string
  url?: string
  thumb_url?: string
}): string | undefined {
  const still = item.type === 'video' && item.url ? videoPosterUrl(item.url) : undefined
  return [item.thumb_url, still].find((url) => url && !failedThumbnails.has(url))
}
