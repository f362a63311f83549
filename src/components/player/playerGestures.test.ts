/*
 * Checks how taps are sorted into single and double ones on a fake clock, so that the limit of 300
 * ms can be tested to the millisecond. The gesture is set up in an effect scope, because it
 * registers a clean-up there.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useTapGesture } from './playerGestures'

beforeEach(() => void vi.useFakeTimers())

describe('taps on the player', () => {
  function setUp(isPlain = false) {
    const like = vi.fn()
    const play = vi.fn()
    const handleTapGesture = effectScope().run(() => useTapGesture(like, () => isPlain))!
    return { like, play, tap: () => handleTapGesture({} as MouseEvent, play) }
  }

  it('play the song if single, and like it with each further tap of a quick series', () => {
    const { tap, like, play } = setUp()
    // Taps two and three each come 200 ms after the one before, so both like the song, and the
    // second drops the play that the first had scheduled.
    for (const pause of [200, 200, 299]) {
      tap()
      vi.advanceTimersByTime(pause)
    }
    expect([like.mock.calls.length, play.mock.calls.length]).toEqual([2, 0])
    // Now exactly 300 ms have passed since the last tap, which is no longer quick, so the next tap
    // starts anew and plays after its own wait.
    vi.advanceTimersByTime(1)
    tap()
    vi.advanceTimersByTime(300)
    expect([like.mock.calls.length, play.mock.calls.length]).toEqual([2, 1])
  })

  it('play at once, without waiting for a second tap, if double taps do nothing', () => {
    const { tap, like, play } = setUp(true)
    tap()
    tap()
    expect([like.mock.calls.length, play.mock.calls.length]).toEqual([0, 2])
  })
})
