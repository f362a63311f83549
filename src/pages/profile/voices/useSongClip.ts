/** The part of the user's own song from which a voice is made. */
import { computed, ref, shallowRef } from 'vue'
import { onLogout } from '@/composables/useAuth'
import { usePagedList } from '@/composables/usePagedList'
import { unwrapLoosely } from '@/services/base/unwrap'
import { toPositiveNumber } from '@/services/upload/mediaDuration'
import { userVoicesApi, type VoiceSourceSong } from '@/services/userVoicesApi'
import { latestOnly } from '@/utils/latestOnly'
import {
  type Clip,
  type ClipBounds,
  firstClip,
  isClipValid,
  moveClip,
  moveEnd,
  moveStart,
} from './clipRange'
import { probeVoiceSampleDuration, type SampleLimits } from './userVoiceAudio'

const PAGE_SIZE = 30
const NOTHING: Clip = { start: 0, end: 0 }

export type ClipHandle = 'start' | 'end' | 'whole'
export function useSongClip(limits: () => SampleLimits) {
  const songs = usePagedList<VoiceSourceSong>(
    async (page, pageSize) => {
      const answer = unwrapLoosely(await userVoicesApi.sourceSongs(page, pageSize), [0], '')
      const { list = [], pagination } = answer
      // Without a page count, a full page is taken as the sign that more songs follow.
      const pages = pagination?.total_pages ?? 0
      // Songs without a positive id or an audio address are dropped here, while `hasMore` looks at
      // the unfiltered list. A page that loses songs to the filter is therefore not mistaken for
      // the last.
      return {
        list: list.filter(({ id, audio_url }) => Number(id) > 0 && audio_url),
        hasMore: pages > 0 ? page < pages : list.length >= pageSize,
      }
    },
    { pageSize: PAGE_SIZE },
  )
  onLogout(songs.reset)

  const song = shallowRef<VoiceSourceSong>()
  /** 0 while unknown. */
  const duration = ref(0)
  const isReading = ref(false)
  const hasFailed = ref(false)
  const clip = shallowRef(NOTHING)
  const begin = latestOnly()

  // The limits arrive in milliseconds, while clips use seconds. As this is computed, limits loaded
  // later take effect without choosing the song again.
  const bounds = computed<ClipBounds>(() => ({
    duration: duration.value,
    shortest: limits().minDurationMs / 1000,
    longest: limits().maxDurationMs / 1000,
  }))

  // Takes the length stated in the song's record, or else probes the audio. It clears the old clip
  // first, and can be called again for the same song after a failure.
  async function readDuration(): Promise<void> {
    const isLatest = begin()
    const { duration_seconds, audio_url = '' } = song.value ?? {}
    hasFailed.value = false
    duration.value = 0
    clip.value = NOTHING
    let seconds = toPositiveNumber(duration_seconds)
    if (!seconds) {
      isReading.value = true
      seconds = await probeVoiceSampleDuration(audio_url).then(
        (milliseconds) => milliseconds / 1000,
        () => undefined,
      )
      // A newer read or a reset owns the state by now, so a late result must change nothing, not
      // even `isReading`.
      if (!isLatest()) return
    }
    // This also ends the reading state of an outdated probe, which returned above without clearing
    // it.
    isReading.value = false
    hasFailed.value = !seconds
    duration.value = seconds ?? 0
    // `bounds` reads `duration`, so the duration has to be set before this line.
    if (seconds) clip.value = firstClip(bounds.value)
  }

  const moves = { start: moveStart, end: moveEnd, whole: moveClip }

  return {
    songs,
    loadSongs(): void {
      // A list that already has songs, or is loading, is left as it is.
      if (!songs.items.value.length && !songs.isLoading.value) void songs.refresh()
    },
    song,
    duration,
    isReading,
    /** True when the song's length could not be read. */
    hasFailed,
    clip,
    isValid: computed(() => duration.value > 0 && isClipValid(clip.value, bounds.value)),
    select(chosen: VoiceSourceSong): void {
      song.value = chosen
      void readDuration()
    },
    readDuration,
    move(handle: ClipHandle, time: number): void {
      clip.value = moves[handle](clip.value, time, bounds.value)
    },
    reset(): void {
      // Outdates a running probe, which would otherwise fill in a length after the reset.
      begin()
      song.value = undefined
      isReading.value = false
      hasFailed.value = false
      duration.value = 0
      clip.value = NOTHING
    },
  }
}
