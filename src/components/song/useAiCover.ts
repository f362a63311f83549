/** Tells whether AI covers are available for a song, and opens the page that makes them. */
import { computed, ref, watch } from 'vue'
import { songNumber } from '@/composables/player/playQueue'
import { useConfig } from '@/composables/useConfig'
import { usePagePayload } from '@/composables/navigation/usePagePayload'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { navigateTo } from '@/runtime/navigation'
import { aiCoverApi } from '@/services/aiCoverApi'
import { unwrap } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { keepTrying } from '@/utils/keepTrying'
import { latestOnly } from '@/utils/latestOnly'
import { getClientPlatformCode } from '@/utils/systemInfo'

export interface CoverCandidate {
  candidateId: number
  imageUrl: string
}

export function useAiCover(song: () => ClientSong, onSelect: (cover: CoverCandidate) => void) {
  const { globalConfig } = useConfig()
  const isAsking = ref(false)
  /** Undefined until the server has answered. */
  const hasHistory = ref<boolean>()
  const begin = latestOnly()

  // Everything must be exactly `true`. A missing setting, an unknown platform or a platform that
  // isn't listed counts as off.
  const isConfigured = computed(() => {
    const platform = getClientPlatformCode()
    const { manual_aigc_cover_enabled: isOn, manual_aigc_cover_platforms: platforms } =
      globalConfig.value
    return isOn === true && platform !== undefined && platforms?.[platform] === true
  })

  watch(
    () => song().id,
    () => {
      // Makes a request for the previous song outdated. That request then no longer resets
      // `isAsking` itself, so it has to be done here.
      begin()
      isAsking.value = false
      hasHistory.value = undefined
    },
  )

  /**
   * Called each time the user opens the choice of covers. Asks the server whether the song already has AI
   * covers, unless that is known or new ones can be made anyway.
   */
  const ask = keepTrying('[AiCover] the earlier covers', async () => {
    const songId = songNumber(song())
    // A known `false` also counts as an answer, hence the comparison with undefined. After a
    // failed request the value is still undefined, so the next call may ask again.
    if (isConfigured.value || !songId || isAsking.value || hasHistory.value !== undefined) return
    const isLatest = begin()
    isAsking.value = true
    try {
      const options = unwrap(await aiCoverApi.getOptions(songId))
      // A job that is still running counts as history, so the user can return to it before any
      // cover is finished.
      if (isLatest()) hasHistory.value = options?.has_history === true || !!options?.active_job
    } finally {
      // An outdated request must not clear the flag, as it may already belong to the request for
      // the next song.
      if (isLatest()) isAsking.value = false
    }
  })

  async function choose(): Promise<void> {
    const songId = songNumber(song())
    if (!songId) return showToast(translate('song.actions.song_information_not_ready_yet'))
    // Receives the choice from the opened page. An event without a candidate or picture, or with a
    // candidate id of 0, is ignored, so `onSelect` gets complete covers only.
    const hear = ({ candidateId, imageUrl }: Partial<CoverCandidate> = {}) => {
      if (!candidateId || !imageUrl) return
      onSelect({ candidateId, imageUrl })
      showToast(translate('song.actions.selected_cover_saved'))
    }
    // Set before navigating, so the song is there when the page starts. If the page doesn't open,
    // the `catch` below removes it again.
    usePagePayload().set('aiCoverSong', song())
    try {
      await navigateTo(`/pages/song-extra/ai-cover?songId=${songId}`, {
        events: { aiCoverSelected: hear },
      })
    } catch (error) {
      console.warn('[AiCover] the page did not open', error)
      usePagePayload().remove('aiCoverSong')
      showToast(translate('song.actions.temporarily_unable_open_try_again'))
    }
  }

  return {
    isConfigured,
    isAvailable: computed(() => isConfigured.value || hasHistory.value === true),
    isAsking,
    ask,
    choose,
  }
}
