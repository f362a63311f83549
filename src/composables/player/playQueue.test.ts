/*
 * Checks which queue a song is played in and which song follows or precedes it. The queue tests
 * pass a song with an active and perhaps a new list to the resolver, then compare the resulting
 * order, position and reason. The tests for the next song work on bare indexes instead, with a
 * fixed random number where shuffling needs one. Both parts are plain function calls without
 * shared player state.
 */
import { describe, expect, it } from 'vitest'
import { mapSong } from '@/services/songMapper'
import { pickNextIndex, pickPreviousIndex } from './playModes'
import { resolvePlayQueue } from './playQueue'

/**
 * Without a backendId the song can be found by its own id only.
 */
const song = (id: string, backendId?: number) => ({ ...mapSong({ title: id }), id, backendId })
const [a, b, c] = [song('a'), song('b'), song('c')]

describe('the queue that a song is played in', () => {
  // Letters give the expected order and "at" the position of song a in it. An empty new list still
  // counts as provided: it doesn't fall back to the active queue, and the song is played alone.
  it.each([
    { policy: 'standalone', newQueue: [b, a], queue: 'a', at: 0, reason: 'standalone' },
    { newQueue: [b, a, c], queue: 'bac', at: 1, reason: 'provided_queue' },
    { newQueue: [b, c], queue: 'a', at: 0, reason: 'provided_queue_mismatch' },
    { newQueue: [], queue: 'a', at: 0, reason: 'provided_queue_mismatch' },
    { activeQueue: [c, a], queue: 'ca', at: 1, reason: 'active_queue' },
    { activeQueue: [c, b], queue: 'a', at: 0, reason: 'active_queue_mismatch' },
  ] as const)('is "$queue" for the reason $reason', ({ queue, at, reason, ...given }) => {
    const {
      activeQueue = [],
      newQueue,
      policy,
    } = { newQueue: undefined, policy: undefined, ...given }
    // Copies the lists, because the constant rows are readonly and the request takes mutable
    // arrays.
    const lists = { activeQueue: [...activeQueue], newQueue: newQueue && [...newQueue] }
    const resolved = resolvePlayQueue({ song: a, ...lists, policy })
    expect(resolved.queue.map(({ id }) => id).join('')).toBe(queue)
    expect(resolved).toMatchObject({ currentIndex: at, reason })
    expect(resolved.shouldReplaceQueue).toBe(reason !== 'active_queue')
  })

  it('contains each song once, even if two copies share only one of their ids', () => {
    // Song y shares the number 7 with x, and the third song has "7" as its own id, so both are
    // dropped. Song z stays and moves from index 3 to 1, where "8" finds it by its backendId.
    const newQueue = [song('x', 7), song('y', 7), song('7'), song('z', 8)]
    const { queue, currentIndex } = resolvePlayQueue({ song: song('8'), activeQueue: [], newQueue })
    expect([queue.map(({ id }) => id), currentIndex]).toEqual([['x', 'z'], 1])
  })
})

it('leaves out songs that were deleted after their list had loaded', () => {
  const likes = ['a', 'b', 'c'].map((id) => song(id))
  likes[0]!.isDeleted = true
  const { queue } = resolvePlayQueue({ song: likes[2]!, activeQueue: [], newQueue: likes })
  expect(queue.map(({ id }) => id)).toEqual(['b', 'c'])
})

describe('the song that comes next', () => {
  // The gaps at 0 and 2 stand for songs that can't be played and must be skipped.
  const playableIndexes = [1, 3, 4]

  it.each([
    { mode: 'sequence', trigger: 'ended', from: 1, next: 3 },
    { mode: 'sequence', trigger: 'manual', from: 4, next: 1 },
    { mode: 'loop', trigger: 'ended', from: 3, next: 3 },
    { mode: 'loop', trigger: 'manual', from: 3, next: 4 },
    { mode: 'loop', trigger: 'error', from: 3, next: 4 }, // or a broken song would be tried for ever
    { mode: 'shuffle', trigger: 'ended', from: 3, next: 4 },
    { mode: 'shuffle', trigger: 'ended', from: 4, next: 3 },
  ] as const)('after $from is $next ($mode, $trigger)', ({ mode, trigger, from, next }) => {
    // Picks the last candidate. From 3 the others are [1, 4], and floor(0.99 * 2) = 1 gives 4;
    // from 4 they are [1, 3], which gives 3.
    const random = () => 0.99
    expect(pickNextIndex({ mode, trigger, currentIndex: from, playableIndexes, random })).toBe(next)
  })

  it('is the same song if there is no other, and none if nothing can be played', () => {
    const request = { mode: 'shuffle', trigger: 'manual', currentIndex: 2 } as const
    expect(pickNextIndex({ ...request, playableIndexes: [2] })).toBe(2)
    expect(pickNextIndex({ ...request, playableIndexes: [] })).toBe(-1)
    // Going back from 3 finds 1. Nothing playable comes before 1 or 0, so both wrap round to the
    // last index, 4.
    expect([3, 1, 0].map((from) => pickPreviousIndex(from, playableIndexes))).toEqual([1, 4, 4])
  })
})
