/** The one player: what sounds now, and the few commands that every page has for it. */
import { ref, shallowRef } from 'vue'
import { getBackgroundPlayer } from '@/runtime/audio'
import type { ClientSong } from '@/services/songMapper'

const currentSong = shallowRef<ClientSong>()
const isPlaying = ref(false)
const currentTime = ref(0)
const duration = ref(0)
const playSource = ref('recommend')
const isPlayerExpanded = ref(false)

const sound = getBackgroundPlayer()
sound.on('play', () => (isPlaying.value = true))
for (const end of ['pause', 'stop', 'ended', 'error'] as const) {
  sound.on(end, () => (isPlaying.value = false))
}
sound.on('timeupdate', (detail) => {
  currentTime.value = detail.position
  duration.value = detail.duration
})

/**
 * Sets the flag before the sound has started, so that togglePlay() called meanwhile pauses instead
 * of starting it again.
 */
async function play(): Promise<void> {
  isPlaying.value = true
  try {
    await sound.play()
  } catch (error) {
    // An AbortError means that a pause or a newer source cut this attempt short. The flag is left
    // alone then, as it may already belong to the next song.
    if (!(error instanceof Error && error.name === 'AbortError')) isPlaying.value = false
  }
}

function handlePlaySong(
  song: ClientSong,
  autoPlay = true,
  { source = 'recommend' }: { source?: string } = {},
): void {
  currentSong.value = song
  playSource.value = source
  currentTime.value = 0
  // Until the next timeupdate, seekTo() can only go to 0.
  duration.value = 0
  sound.title = song.title
  sound.singer = song.creator?.nickname ?? ''
  sound.coverUrl = song.coverUrl
  sound.src = song.audioUrl
  if (autoPlay) void play()
}

function togglePlay(): void {
  if (!currentSong.value) return
  if (isPlaying.value) sound.pause()
  else void play()
}

/**
 * Ignores NaN and infinite values and keeps the rest within the song: with a duration of 180, 200
 * becomes 180 and -5 becomes 0.
 */
function seekTo(seconds: number): void {
  if (!currentSong.value || !Number.isFinite(seconds)) return
  sound.seek(Math.min(Math.max(0, seconds), duration.value))
}

const player = {
  currentSong,
  isPlaying,
  currentTime,
  duration,
  playSource,
  isPlayerExpanded,
  handlePlaySong,
  togglePlay,
  seekTo,
}

/**
 * Hands every caller the same object, so they share one state, and a spy set on it in a test also
 * reaches usePlayableList().
 */
export const usePlayer = () => player
