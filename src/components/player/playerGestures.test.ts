import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { createSideSwipe, useTapGesture } from './playerGestures'

beforeEach(() => void vi.useFakeTimers())

describe('taps on the player', () => {
  function setUp(isPlain = false) {
    const like = vi.fn()
    const play = vi.fn()
    const handleTapGesture = effectScope().run(() => useTapGesture(like, () => isPlain))!
    return { like, play, tap: () => handleTapGesture(new Event('click'), play) }
  }

  it('play when one stands alone, and like with each that follows another quickly', () => {
    const { tap, like, play } = setUp()
    for (const pause of [200, 200, 299]) {
      tap()
      vi.advanceTimersByTime(pause)
    }
    expect([like.mock.calls.length, play.mock.calls.length]).toEqual([2, 0])
    vi.advanceTimersByTime(1)
    tap()
    vi.advanceTimersByTime(300)
    expect([like.mock.calls.length, play.mock.calls.length]).toEqual([2, 1])
  })

  it('play at once where nothing can be liked', () => {
    const { tap, like, play } = setUp(true)
    tap()
    tap()
    expect([like.mock.calls.length, play.mock.calls.length]).toEqual([0, 2])
  })
})

describe('a swipe to another list', () => {
  it.each([
    { what: 'to the left', from: [300, 200], to: [200, 220], ways: [1] },
    { what: 'to the right', from: [100, 200], to: [200, 220], ways: [-1] },
    { what: 'that is short', from: [300, 200], to: [240, 200], ways: [] },
    { what: 'that is steep', from: [300, 200], to: [200, 300], ways: [] },
    { what: 'over the controls', from: [300, 600], to: [200, 600], ways: [] },
    { what: 'from the edge, which goes back', from: [20, 200], to: [200, 200], ways: [] },
  ])('$what: $ways', ({ from, to, ways }) => {
    const swiped = vi.fn()
    const { begin, end } = createSideSwipe(swiped)
    const box = { left: 0, right: 390, top: 0, height: 844 }
    const pages = { getBoundingClientRect: () => box }
    const at = ([clientX, clientY]: number[]) => [{ clientX, clientY }]
    begin({ touches: at(from), currentTarget: pages } as unknown as TouchEvent)
    const target = { matches: () => false }
    end({ changedTouches: at(to), target } as unknown as TouchEvent)
    expect(swiped.mock.calls.flat()).toEqual(ways)
  })
})
