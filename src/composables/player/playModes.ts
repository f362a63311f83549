/** Chooses the next and the previous song. */
import type { PlaybackMode } from '@/native/qovaMediaNotification'
import { isPlayable } from './playQueue'
import type { ClientSong } from '@/services/songMapper'

/** The reason for the next song: the user's wish, or the end or failure of the one before. */
export type AdvanceTrigger = 'manual' | 'ended' | 'error'

export const playableIndexes = (queue: readonly ClientSong[]): number[] =>
  queue.flatMap((song, index) => (isPlayable(song) ? [index] : []))

export interface NextRequest {
  mode: PlaybackMode
  currentIndex: number
  trigger: AdvanceTrigger
  /** Ascending. */
  playableIndexes: readonly number[]
  random?: () => number
}

/** -1 when there is nothing to play. */
export function pickNextIndex(request: NextRequest): number {
  const { mode, currentIndex, trigger, playableIndexes: playable, random = Math.random } = request
  const [first = -1] = playable
  const current = playable.includes(currentIndex) ? currentIndex : first
  if (mode === 'loop' && trigger === 'ended') return current
  if (mode === 'shuffle') {
    const others = playable.filter((index) => index !== currentIndex)
    return others[Math.floor(random() * others.length)] ?? current
  }
  return playable.find((index) => index > currentIndex) ?? first
}

/** Returns the previous song of the list in every mode, as the played ones aren't remembered. */
export function pickPreviousIndex(currentIndex: number, playable: readonly number[]): number {
  return playable.findLast((index) => index < currentIndex) ?? playable.at(-1) ?? -1
}
