/** Loads a page for a song's video. The link names the song, and may sign in its user. */
import { ref } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { onPageLoad, onPageShow } from '@/runtime/lifecycle'
import { restoreSessionFromOpenToken } from '@/services/auth/openToken'
import { asksForLogin } from '@/services/base/refusal'
import { positiveWhole } from '@/utils/serverFields'

export function useVideoPage(
  read: (songId: number) => Promise<void>,
  /** Returns the message for a failure of `read`. */
  explain: (error: unknown) => string,
) {
  const { isAuthenticated } = useAuth()
  const songId = ref(0)
  const isLoading = ref(true)
  const loadError = ref('')
  const needsLogin = ref(false)

  async function load(): Promise<void> {
    isLoading.value = true
    loadError.value = ''
    needsLogin.value = false
    try {
      await read(songId.value)
    } catch (error) {
      console.warn('[SongVideo] the page was not loaded', error)
      needsLogin.value = asksForLogin(error)
      loadError.value = explain(error)
    } finally {
      isLoading.value = false
    }
  }

  onPageLoad(async ({ song_id, id, open_token, token }) => {
    songId.value = positiveWhole(song_id) ?? positiveWhole(id) ?? 0
    if (!songId.value) {
      isLoading.value = false
      loadError.value = translate('song_extra.ai_cover.missing_song_information')
      return
    }
    const openToken = open_token || token
    // A link's token never replaces the signed-in user.
    if (openToken && !isAuthenticated()) await restoreSessionFromOpenToken(openToken)
    await load()
  })

  onPageShow(() => {
    if (needsLogin.value && isAuthenticated()) void load()
  })

  return { songId, isLoading, loadError, needsLogin, load }
}
