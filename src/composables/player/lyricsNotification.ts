/**
 * Handles two buttons of the media notification: the heart, and the one for lyrics that float above other
 * apps.
 */
import { computed, onScopeDispose, ref, watch } from 'vue'
import { translate } from '@/locales/translate'
import { onPageShow } from '@/runtime/lifecycle'
import type { ClientSong } from '@/services/songMapper'
import { SHORTEST_PAUSE } from '@/utils/clickThrottle'
import { parseLrc } from '@/utils/lrc'
import { passTime } from '@/utils/passTime'
import { firstFilled, type ServerRecord } from '@/utils/serverFields'
import { usePlayer } from './usePlayer'
import { useSocialState } from '../social/useSocialState'
import { useLyricsClock } from './lyricsClock'
import type { useSongLyrics } from './lyricsOfSong'
import { findSongIndex, songKey, songNumber } from './playQueue'

interface NotificationRequest {
  mediaId?: string
  snapshot?: ServerRecord
}

/** Timers may end a few ms early by the clock that `clickThrottle` reads. */
const EARLY = 20

export function useLyricsNotification(screen: {
  song: () => ClientSong | undefined
  visible: () => boolean
  lyrics: ReturnType<typeof useSongLyrics>
  /** Does the same as a tap on the screen's own heart. */
  toggleLike: (songId: number) => Promise<unknown>
}): void {
  const player = usePlayer()
  const { isLiked } = useSocialState()
  const { lyrics } = screen.lyrics

  // The heart

  watch(
    () => {
      const id = songKey(screen.song())
      return [id, id !== '' && isLiked(id)] as const
    },
    ([, liked]) => player.setNativeFavoriteState(liked),
    { immediate: true },
  )

  function findRequested({ mediaId, snapshot }: NotificationRequest): ClientSong | undefined {
    const id = firstFilled(snapshot?.requestedTrackId, mediaId, snapshot?.trackId)
    const shown = screen.song()
    if (!id) return shown
    const songs = shown ? [...player.queue.value, shown] : player.queue.value
    return songs[findSongIndex(songs, { id: String(id) })]
  }

  /** Runs likes one after another: two quick taps like a song and take the like back. */
  let likes: Promise<unknown> = Promise.resolve()
  function handleNativeFavoriteRequest(request: NotificationRequest): void {
    const id = songNumber(findRequested(request))
    if (!id) {
      console.warn('[MoodPlayer] ignore native favorite request without backend song id')
      return
    }
    likes = likes
      .then(() => screen.toggleLike(id))
      .catch((error: unknown) => console.warn('[MoodPlayer] a like failed', error))
      .then(() => passTime(SHORTEST_PAUSE + EARLY)) // else the next one would count as a double tap by mistake
  }

  // The lyrics

  const isFloating = ref(false)
  /** True after the button was pressed without the phone's permission, which the user may be giving now. */
  let waitsForPermission = false

  const lines = computed(() => {
    const { hasSrt, isPureMusic, rawLrc } = lyrics.value
    return hasSrt && !isPureMusic ? parseLrc(rawLrc) : []
  })
  const { sungIndex } = useLyricsClock(() => lines.value)
  const floatingLyricText = computed(
    () => lines.value[sungIndex.value]?.text ?? translate('song.player.instrumental_enjoy_music'),
  )
  watch(floatingLyricText, (text) => isFloating.value && player.updateNativeFloatingLyrics(text))

  function show(): void {
    waitsForPermission = false
    isFloating.value = player.showNativeFloatingLyrics(floatingLyricText.value)
    if (!isFloating.value) player.setNativeLyricsButtonActive(false)
  }
  function hide(): void {
    waitsForPermission = false
    if (isFloating.value) player.hideNativeFloatingLyrics()
    isFloating.value = false
  }
  function handleNativeLyricsRequest(): void {
    if (isFloating.value) return hide()
    if (player.canShowNativeFloatingLyrics()) return show()
    waitsForPermission = true
    player.setNativeLyricsButtonActive(false)
  }
  onPageShow(() => {
    if (!waitsForPermission || isFloating.value) return
    waitsForPermission = false
    if (player.canShowNativeFloatingLyrics()) show()
    else player.setNativeLyricsButtonActive(false)
  })
  watch(screen.visible, (visible) => visible || hide())

  player.onNativeFavoriteRequest(handleNativeFavoriteRequest)
  player.onNativeLyricsRequest(handleNativeLyricsRequest)
  onScopeDispose(() => {
    player.offNativeFavoriteRequest(handleNativeFavoriteRequest)
    player.offNativeLyricsRequest(handleNativeLyricsRequest)
    hide()
  })
}
