import type { ClientSong } from '@/services/songMapper'
import { parseClockToSeconds } from '@/utils/time'

/** A song's length by its record, which knows it before the sound is loaded; 0 when it doesn't. */
export const songDurationSeconds = (song?: Partial<ClientSong>): number =>
  parseClockToSeconds(song?.duration)
