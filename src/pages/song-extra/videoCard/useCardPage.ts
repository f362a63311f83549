/** Loads the card's page, and refreshes it when its user returns. */
import { computed, ref, shallowRef } from 'vue'
import { isLowEndDevice } from '@/composables/deviceTier'
import { useAuth } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { onPageHide, onPageLoad, onPageShow } from '@/runtime/lifecycle'
import { restoreSessionFromOpenToken } from '@/services/auth/openToken'
import { asksForLogin } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { openPage } from '@/services/openPage'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { songVideos } from '@/services/songVideos'
import { latestOnly } from '@/utils/latestOnly'
import { positiveWhole } from '@/utils/serverFields'
import { useCardChoice } from './useCardChoice'
import { useCardGeneration } from './useCardGeneration'
import { useClipPreview } from './useClipPreview'

export function useCardPage() {
  const { isAuthenticated } = useAuth()
  const song = shallowRef<ClientSong>()
  const isLoading = ref(true)
  const loadError = ref('')
  const needsLogin = ref(false)
  /** True while edited lyrics are being loaded. */
  const isSyncing = ref(false)
  let songId = 0
  let isEditingLyrics = false

  const choice = useCardChoice(song)
  const preview = useClipPreview(song, choice.range)
  const generation = useCardGeneration({ song, ...choice })
  const begin = latestOnly()

  async function loadOptions(reset = false): Promise<void> {
    const isLatest = begin()
    const options = await songVideos.getOptions(songId)
    if (isLatest()) choice.applyOptions(options, reset)
  }

  async function load(): Promise<void> {
    if (!songId) return
    isLoading.value = true
    loadError.value = ''
    needsLogin.value = false
    preview.stop()
    try {
      const [detail] = await Promise.all([songService.getDetail(songId), loadOptions(true)])
      song.value = mapSong(unwrap(detail))
      await generation.resumeStoredVideoJob()
    } catch (error) {
      console.warn('[VideoCard] not loaded', error)
      song.value = undefined
      needsLogin.value = asksForLogin(error)
      loadError.value = needsLogin.value
        ? translate('song_extra.video_gen.sign_in_to_make_clip')
        : translate('search.loading_failed_try_again_later')
    } finally {
      isLoading.value = false
    }
  }

  onPageLoad(async ({ song_id, id, open_token, token }) => {
    songId = positiveWhole(song_id) ?? positiveWhole(id) ?? 0
    if (!songId) {
      isLoading.value = false
      loadError.value = translate('song_extra.ai_cover.missing_song_information')
      return
    }
    // A link's token never replaces the signed-in user.
    if (!isAuthenticated()) {
      const openToken = open_token || token
      if (openToken) await restoreSessionFromOpenToken(openToken)
    }
    await load()
  })

  /** Failures are ignored, as the server has the newest lyrics itself. */
  async function refresh(): Promise<void> {
    try {
      await loadOptions()
    } catch (error) {
      console.warn('[VideoCard] the options stay as they were', error)
    }
  }

  async function takeEditedLyrics(): Promise<void> {
    isEditingLyrics = false
    isSyncing.value = true
    song.value!.lyricsRevision = undefined
    const options = choice.options.value!
    const lyricsEditor = { ...options.lyricsEditor, revision: undefined, hasTimedLyrics: true }
    choice.options.value = { ...options, lyricsEditor }
    await refresh()
    isSyncing.value = false
  }

  onPageShow(() => {
    if (isLoading.value) return
    if (needsLogin.value && isAuthenticated()) return void load()
    if (!song.value || generation.isBusy.value) return
    void (isEditingLyrics ? takeEditedLyrics() : refresh())
  })
  onPageHide(preview.stop)

  function proofreadLyrics(): void {
    preview.stop()
    isEditingLyrics = true
    openPage(`/pages/song-extra/lyrics-edit?song_id=${songId}`).catch(
      () => (isEditingLyrics = false),
    )
  }

  function start(): void {
    if (!choice.isAllowed.value || isSyncing.value || generation.state.phase !== 'idle') return
    preview.stop()
    void generation.startVideoCardGeneration()
  }

  return {
    song,
    isLoading,
    loadError,
    needsLogin,
    isSyncing,
    canReload: () => songId > 0,
    isStill: isLowEndDevice(),
    isOwner: computed(() => choice.options.value?.isOwner ?? false),
    choice,
    preview,
    generation,
    load,
    refresh,
    start,
    proofreadLyrics,
  }
}
