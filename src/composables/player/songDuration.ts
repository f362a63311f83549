import type { ClientSong } from '@/services/songMapper'
import { parseClockToSeconds } from '@/utils/time'

/** Returns a song's length from its record, which is known before the sound has loaded, or 0 without one. */
export const songDurationSeconds = (song?: Partial<ClientSong>): number =>
  parseClockToSeconds(song?.duration)
