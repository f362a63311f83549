/** The part of the song on a card: all of it, or a clip. At first the clip is the song's highlight. */
import { computed, type Ref, ref, shallowRef } from 'vue'
import type { ClientSong } from '@/services/songMapper'
import type { DurationMode, VideoCardOptions, VideoCardRequest } from '@/services/songVideos'
import { type AudioRange, normalizeAudioRange } from '@/utils/audioRange'

/** Difference in seconds up to which two positions count as the same. */
const SAME = 0.15
/** Seconds by which a clip may be too long. The server cuts them off. */
const TOLERANCE = 0.2

const secondsOf = (start: number, end: number): AudioRange => ({
  start: start / 1000,
  end: end / 1000,
})

export function useCardChoice(song: Ref<ClientSong | undefined>) {
  const options = shallowRef<VideoCardOptions>()
  const durationMode = ref<DurationMode>('clip')
  const range = shallowRef<AudioRange>({ start: 0, end: 0 })

  /** In seconds. */
  const limits = computed(() => {
    const { duration = 0, clip } = options.value ?? {}
    const minDuration = (clip?.minDuration ?? 0) / 1000
    const maxDuration = Math.max(minDuration, (clip?.maxDuration ?? 0) / 1000)
    return { duration: duration / 1000, minDuration, maxDuration }
  })
  const highlight = computed(() =>
    secondsOf(options.value?.clip.defaultStart ?? 0, options.value?.clip.defaultEnd ?? 0),
  )
  const clipLength = computed(() => Math.max(0, range.value.end - range.value.start))
  const isAtHighlight = computed(
    () =>
      Math.abs(range.value.start - highlight.value.start) < SAME &&
      Math.abs(range.value.end - highlight.value.end) < SAME,
  )
  const isAllowed = computed(() => {
    if (!options.value?.isEnabled) return false
    if (durationMode.value === 'full') return options.value.full.isAllowed
    const { duration, minDuration, maxDuration } = limits.value
    return (
      options.value.clip.isAllowed &&
      clipLength.value >= Math.min(minDuration, duration) &&
      clipLength.value <= maxDuration + TOLERANCE
    )
  })

  /** With `reset` the highlight is chosen again. Otherwise the user's choice stays, as far as it fits. */
  function applyOptions(next: VideoCardOptions, reset = false): void {
    options.value = next
    const isChosen = range.value.end > range.value.start
    range.value =
      reset || !isChosen ? highlight.value : normalizeAudioRange(range.value, limits.value)
    const isWanted = next.isOwner && durationMode.value === 'full' // only the owner can choose
    const isWhole = next.full.isAllowed && (isWanted || !next.clip.isAllowed)
    durationMode.value = isWhole ? 'full' : 'clip'
  }

  function request(): VideoCardRequest {
    const { start, end } = range.value
    const isClip = durationMode.value === 'clip'
    return {
      template: 'cover_audio_vertical',
      scene: 'share',
      target: 'share',
      aspect_ratio: '9:16',
      duration_mode: durationMode.value,
      clip_start_ms: isClip ? Math.round(start * 1000) : undefined,
      clip_end_ms: isClip ? Math.round(end * 1000) : undefined,
      lyrics_revision:
        options.value?.lyricsEditor.revision || song.value?.lyricsRevision || undefined,
    }
  }

  return {
    options,
    durationMode,
    range,
    limits,
    highlight,
    clipLength,
    isAtHighlight,
    isAllowed,
    applyOptions,
    request,
  }
}
