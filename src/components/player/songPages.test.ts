/*
 * Drives the ring of three pages with a fake player and fake timers; each letter is the id of a
 * song. The open helper runs useSongPages in a scope of its own, around reads the pages in ring
 * order, and swipe goes through hold, turn and release as a finger would. Tests that change the
 * song or the queue wait for nextTick, because the watcher runs later, and those about swipes move
 * the clock.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import type { ClientSong } from '@/services/songMapper'
import { useSongPages } from './songPages'

const songOf = (id: string) => ({ id }) as ClientSong
const scopes: (() => void)[] = []

function open(ids: string, current = ids[0]!) {
  const queue = ref([...ids].map(songOf))
  const song = ref<ClientSong | undefined>(songOf(current))
  // Takes over the song as a player would, so that the pages see the swipe as completed.
  const play = vi.fn<(next: ClientSong) => void>((next) => void (song.value = next))
  // Owns the watcher and the onScopeDispose callback, as there is no component here.
  const scope = effectScope()
  scopes.push(() => scope.stop())
  const pages = scope.run(() => useSongPages({ song, queue, play }))!
  /** The songs on the three pages, from the one above the current page. */
  const around = () =>
    [-1, 0, 1]
      .map((step) => pages.displayQueue.value[(pages.page.value + step + 3) % 3]?.id)
      .join('')
  const swipe = (step: number) => {
    pages.hold()
    // Adding 3 keeps the remainder from being negative: from page 0, a step of -1 gives 2.
    pages.page.value = (pages.page.value + step + 3) % 3
    pages.release()
  }
  return { ...pages, queue, song, play, around, swipe }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  // Stopping a scope clears its timers, which belong to the fake clock, so this comes before the
  // real one returns. The splice empties the list, so that no scope is stopped twice.
  scopes.splice(0).forEach((stop) => stop())
  vi.useRealTimers()
})

describe('the pages around the current song', () => {
  it.each([
    ['abcd', 'b', 'abc'],
    ['abcd', 'a', 'dab'],
    ['abcd', 'd', 'cda'],
    ['ab', 'a', 'bab'],
    ['a', 'a', 'aaa'],
  ])('for the queue %s with %s playing are %s', (ids, current, expected) => {
    expect(open(ids, current).around()).toBe(expected)
  })

  it('are reduced to one page if the queue doesn’t contain the song', () => {
    const pages = open('abc', 'x')
    expect(pages.displayQueue.value.map((song) => song?.id)).toEqual(['x'])
    expect(pages.page.value).toBe(0)
  })

  it('follow when the player changes the song, and don’t play it again', async () => {
    const pages = open('abcd')
    // Song b is already on the next page, so the ring moves there. Song d, further down, is on
    // none of the three pages, so the page on screen is filled anew.
    pages.song.value = songOf('b')
    await nextTick()
    expect(pages.around()).toBe('abc')
    pages.song.value = songOf('d')
    await nextTick()
    expect(pages.around()).toBe('cda')
    expect(pages.play).not.toHaveBeenCalled()
  })

  it('show a song added to the end of the queue instead of the first one', async () => {
    const pages = open('abc', 'c')
    expect(pages.around()).toBe('bca')
    // The place after c is 3. In a queue of three it wrapped around to 0, which is a; now it
    // exists.
    pages.queue.value = [...pages.queue.value, songOf('d')]
    await nextTick()
    expect(pages.around()).toBe('bcd')
  })
})

describe('a swipe', () => {
  it('plays the song that it ends on, once the page has come to rest', () => {
    const pages = open('abcd')
    pages.swipe(1)
    // The landing takes 300 ms for the turn and 50 ms of rest, so nothing may play yet.
    vi.advanceTimersByTime(300)
    expect(pages.play).not.toHaveBeenCalled()
    vi.advanceTimersByTime(50)
    expect(pages.play.mock.lastCall![0].id).toBe('b')
  })

  it('in a quick series plays only the last song', () => {
    const pages = open('abcdef')
    for (let turn = 0; turn < 4; turn++) {
      pages.swipe(1)
      // Shorter than the 350 ms of a landing, so the hold of the next swipe cancels it. Four steps
      // from a lead to e.
      vi.advanceTimersByTime(120)
    }
    vi.runAllTimers()
    expect(pages.play.mock.calls.map(([song]) => song.id)).toEqual(['e'])
    expect(pages.around()).toBe('def')
  })

  it('that is reversed at once plays nothing', () => {
    const pages = open('abcd')
    pages.swipe(1)
    // The page shows the player's own song again, so release plans no landing and just centres the
    // pages later.
    pages.swipe(-1)
    vi.runAllTimers()
    expect(pages.play).not.toHaveBeenCalled()
    expect(pages.around()).toBe('dab')
  })

  it.each([
    {
      change: 'gets songs at its start',
      queue: 'xyabcd',
      current: 'a',
      played: ['b'],
      around: 'abc',
    },
    { change: 'is replaced', queue: 'xyz', current: 'x', played: [], around: 'zxy' },
  ])('plays $played if the queue $change meanwhile', async ({ queue, current, played, around }) => {
    const pages = open('abcd')
    pages.swipe(1)
    // In the first row b is still in the queue, at place 3, so its landing goes on and plays it.
    // In the second b is gone, so the landing is cancelled and the pages move to x.
    pages.queue.value = [...queue].map(songOf)
    pages.song.value = songOf(current)
    await nextTick()
    vi.runAllTimers()
    await nextTick()
    expect(pages.play.mock.calls.map(([song]) => song.id)).toEqual(played)
    expect(pages.around()).toBe(around)
  })
})
