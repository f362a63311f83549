/** The user's own singing voices, for the drafts of a conversation. */
import { useAuth } from '@/composables/useAuth'
import { onPageShow } from '@/runtime/lifecycle'
import { unwrap } from '@/services/base/unwrap'
import { type UserVoice, userVoicesApi } from '@/services/userVoicesApi'
import { sharedResource } from '@/utils/sharedResource'

/** Undefined until the voices are loaded, null if the user can't have any. */
const voices = sharedResource<UserVoice[] | null | undefined>({
  async load() {
    const options = unwrap(await userVoicesApi.options())
    if (!Array.isArray(options?.voices)) throw new Error('the answer lacks the voices')
    return (options.enabled ?? options.custom_voice_enabled) ? options.voices : null
  },
  dropOn: ['user'],
})

/** Refreshes the voices whenever the page appears, as another page may have added one. */
export function useCustomVoices() {
  const { isAuthenticated } = useAuth()
  onPageShow(() => {
    if (isAuthenticated()) void voices.refresh(true)
  })
  return voices.value
}
