/*
 * Plays through visits to a song page with fake timers, so that a delay of a minute and a pause of
 * a day pass at once. Each visit creates a modal in the current scope and schedules it, and the
 * tests then watch `isOpen`.
 */
import { effectScope } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { takeBackKey } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { writeAuthToken } from '@/utils/authToken'
import { useInviteLoginModal } from './inviteLoginModal'

const DAY = 86_400_000

let scope = effectScope()
// Clearing the storage removes the time of the last invitation, which would hold back the next
// test's.
beforeEach(() => {
  vi.useFakeTimers()
  storage.clear()
  writeAuthToken('')
  scope = effectScope()
})
afterEach(() => {
  // Disposes the modals and their timers while the fake clock is still in place.
  scope.stop()
  vi.useRealTimers()
})

function visit(isQuiet = false) {
  const modal = scope.run(() =>
    useInviteLoginModal({ delay: () => 60_000, isQuiet: () => isQuiet, onShown: vi.fn() }),
  )!
  modal.schedule()
  return modal
}

describe('the invitation to sign up', () => {
  it('appears after its delay, and again only after a day', () => {
    const first = visit()
    vi.advanceTimersByTime(59_999)
    expect(first.isOpen.value).toBe(false)
    vi.advanceTimersByTime(1)
    expect(first.isOpen.value).toBe(true)
    first.close()

    // The first invitation appeared at 60 s. This visit comes exactly at one day, 60 s too early,
    // so `schedule` starts no timer.
    vi.advanceTimersByTime(DAY - 60_000)
    const tooSoon = visit()
    // The extra millisecond matters, as the pause must be exceeded and not just reached.
    vi.advanceTimersByTime(60_001)
    expect(tooSoon.isOpen.value).toBe(false)
    const next = visit()
    vi.advanceTimersByTime(60_000)
    expect(next.isOpen.value).toBe(true)
  })

  it.each([
    { who: 'a visitor who has signed in meanwhile', isQuiet: false, signsIn: true },
    { who: 'a visitor for whom invitations are turned off', isQuiet: true, signsIn: false },
  ])('never appears for $who', ({ isQuiet, signsIn }) => {
    const { isOpen } = visit(isQuiet)
    vi.advanceTimersByTime(30_000)
    // The wait has already begun, so this relies on the second check when the timer ends.
    if (signsIn) writeAuthToken('token')
    vi.advanceTimersByTime(DAY)
    expect(isOpen.value).toBe(false)
  })

  it('waits until no sheet is open', () => {
    const closeSheet = takeBackKey(() => true)
    const { isOpen } = visit()
    // The first attempt at 60 s finds the page occupied, and further ones follow every second. So
    // one second after closing is enough.
    vi.advanceTimersByTime(90_000)
    expect(isOpen.value).toBe(false)
    closeSheet()
    vi.advanceTimersByTime(1_000)
    expect(isOpen.value).toBe(true)
  })
})
