/** The number of deleted songs that can be restored. */
import { computed, watch } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { appEvents } from '@/runtime/events'
import { unwrap } from '@/services/base/unwrap'
import { songService } from '@/services/songService'
import { countOf } from '@/utils/serverFields'
import { sharedResource } from '@/utils/sharedResource'

/**
 * Declared outside the composable, so its callers share one number.
 */
const summary = sharedResource({
  initial: 0,
  load: async () => countOf(unwrap(await songService.getRecycleBinSummary()).count),
  dropOn: ['user'],
})

/**
 * Asks for the number only on the user's own profile and while signed in. Watching the ID instead
 * of a plain yes or no also asks again when another account signs in.
 */
export function useRecycleBin(isOwn: () => boolean) {
  const { currentUser } = useAuth()
  const refresh = () => void (isOwn() && currentUser.value?.id && summary.refresh(true))
  watch(() => isOwn() && currentUser.value?.id, refresh, { immediate: true })
  appEvents.on('recycle-bin-changed', refresh)
  // Others' profiles get 0, even if the shared number is already loaded.
  return { binCount: computed(() => (isOwn() ? summary.value.value : 0)) }
}
