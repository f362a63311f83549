/** Which song comes next, and which came before. */
import type { PlaybackMode } from '@/native/qovaMediaNotification'
import { isPlayable } from './playQueue'
import type { ClientSong } from '@/services/songMapper'

/** Why the next song is wanted: the user said so, or the one before has ended or failed. */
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

/** In every mode the one before in the list: what was played is not remembered. */
export function pickPreviousIndex(currentIndex: number, playable: readonly number[]): number {
  return playable.findLast((index) => index < currentIndex) ?? playable.at(-1) ?? -1
}
