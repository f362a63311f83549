/*
 * Runs the shared welcome gift through its life: requested, shown, closed, or dropped on a
 * sign-out. The gift is one object for the whole module, so each test begins with a change of the
 * user, empty storage and a later time. The clock is mocked and moves only when a test says so,
 * which decides whether a sync falls within the 30-second pause between requests. Tests that show
 * the gift also need a host and the top place among the popups.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { storage } from '@/runtime/storage'
import { welcomeGiftService } from '@/services/welcomeGiftService'
import { writeAuthToken } from '@/utils/authToken'
import { popupPriorities, registerPopup, releasePopup } from '../popupCoordinator'
import { useAppWelcomeGift } from './useAppWelcomeGift'

const gift = useAppWelcomeGift()
const data = { granted: true, show_receipt: true, quota_batch_id: 5, reward_count: 1 }

let now = 1_000_000
const later = () => (now += 60_000)
beforeEach(() => {
  writeAuthToken('')
  storage.clear()
  writeAuthToken(`token-${(now += 100_000)}`)
  vi.spyOn(Date, 'now').mockImplementation(() => now)
  vi.spyOn(welcomeGiftService, 'sync').mockResolvedValue({ status: 20000, data })
  vi.spyOn(welcomeGiftService, 'touch').mockResolvedValue({ status: 20000, data: null })
})

describe('the welcome gift', () => {
  it('is requested once for all tabs, and not shown again after it was closed', async () => {
    const leaveHome = gift.host()
    // The clock stands still, so the second and third sync fall within the pause and wait for the
    // first answer.
    await Promise.all([gift.sync(12), gift.sync(12)])
    await gift.sync(12)
    expect(welcomeGiftService.sync).toHaveBeenCalledOnce()
    expect([gift.isShown.value, gift.suppressOperations.value]).toEqual([true, true])

    // The new page joins before the old one leaves: the hosts go from 1 to 2 to 1, and the popup
    // stays registered.
    const leaveMine = gift.host()
    leaveHome()
    expect(gift.isShown.value).toBe(true)
    gift.acknowledge('receipt_dismiss')
    // A minute exceeds the pause, so the gift is requested again. The stored acknowledgement keeps
    // it closed, but other offers remain hidden.
    later()
    await gift.sync(12)
    expect([gift.isShown.value, gift.suppressOperations.value]).toEqual([false, true])
    leaveMine()
  })

  it('is requested only once while the first request is still running', async () => {
    let answer = (_answer: { status: number; data: typeof data }) => {}
    vi.mocked(welcomeGiftService.sync).mockReturnValue(new Promise((done) => (answer = done)))
    void gift.sync(15)
    const second = gift.sync(15).then(() => gift.suppressOperations.value)
    answer({ status: 20000, data })
    expect(await second).toBe(true)
    expect(welcomeGiftService.sync).toHaveBeenCalledOnce()
  })

  it('waits until more important popups have closed', async () => {
    registerPopup('consent', popupPriorities.aiConsent)
    const leave = gift.host()
    await gift.sync(13)
    expect(gift.isShown.value).toBe(false)
    releasePopup('consent')
    expect(gift.isShown.value).toBe(true)
    leave()
  })

  it('is dropped if the user signs out before it arrives', async () => {
    let answer = (_answer: { status: number; data: typeof data }) => {}
    vi.mocked(welcomeGiftService.sync).mockReturnValue(new Promise((done) => (answer = done)))
    const asked = gift.sync(14)
    // The sign-out makes the running request outdated, so its answer changes nothing.
    writeAuthToken('')
    answer({ status: 20000, data })
    await asked
    expect([gift.receipt.value, gift.suppressOperations.value]).toEqual([undefined, false])
  })
})
