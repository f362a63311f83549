/*
 * Checks when an update is put to the user again: a required one comes back until the server
 * reports none, an optional one is offered once per version. The server call, the dialogs and the
 * way out to the store are replaced by spies, and the timers are fake, so a case steps through the
 * waiting itself. Each case ends with the server reporting no update, so that nothing stays
 * pending for the next. The last table checks which store belongs to a phone's brand.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import * as feedback from '@/runtime/feedback'
import * as navigation from '@/runtime/navigation'
import { resetRuntime } from '@/runtime/testing'
import { buildEnv } from '@/utils/buildEnv'
import { apiClient } from '../base/apiClient'
import { isForcedUpdatePending } from '../forcedUpdate'
import { findVendorStore } from './appStores'
import { checkAppUpdate, resumeAppUpdate } from '.'

const forced = { has_update: true, update_level: 'force', action: { type: 'open_app_store' } }
const none = { has_update: false }

/**
 * Unless a case says otherwise, the user agrees to the required update, picks the first choice for
 * an optional one, and the store opens.
 */
const spies = () => ({
  check: vi.spyOn(apiClient, 'post'),
  demand: vi.spyOn(feedback, 'showModal').mockResolvedValue({ confirmed: true, text: '' }),
  propose: vi.spyOn(feedback, 'showChoiceDialog').mockResolvedValue(0),
  leave: vi.spyOn(navigation, 'openOutside').mockResolvedValue(),
})
let phone: ReturnType<typeof spies>

const serverSays = (data?: object, status = 20000) =>
  phone.check.mockResolvedValue({ status, data, msg: 'no' })

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
  resetRuntime()
  setDeviceProfile({ os: 'ios', consent: 'given' })
  phone = spies()
  // Without an id, `openAppStore` gives up before it opens anything. It is set again for each case
  // because one of them empties it.
  buildEnv.APP_STORE_ID = '1000000000'
})
// The real timers return last, so that whatever these two calls schedule still runs on the fake
// ones.
afterEach(async () => {
  serverSays(none)
  await resumeAppUpdate()
  await checkAppUpdate()
  vi.useRealTimers()
})

describe('a required update', () => {
  // The answers are functions because the table is built before `beforeEach` has created the
  // spies.
  it.each([
    { answer: 'nothing', says: () => phone.check.mockRejectedValue(new Error('offline')), asks: 2 },
    { answer: 'a refusal', says: () => serverSays(undefined, 50000), asks: 2 },
    { answer: 'the same update', says: () => serverSays(forced), asks: 2 },
    { answer: 'no update', says: () => serverSays(none), asks: 1 },
  ])('is shown $asks times if the next check returns $answer', async ({ says, asks }) => {
    serverSays(forced)
    await checkAppUpdate()
    // Moves no time forward, but lets the waiting promises go on until the store has been opened.
    await vi.advanceTimersByTimeAsync(0)
    expect(phone.leave).toHaveBeenCalledOnce()

    says()
    await resumeAppUpdate()
    // The update must be pending exactly when it was shown a second time: only a clear "no update"
    // ends it, not a failed or refused check.
    expect([phone.demand.mock.calls.length, isForcedUpdatePending()]).toEqual([asks, asks > 1])
  })

  it('opens no store page if the build has no App Store id', async () => {
    buildEnv.APP_STORE_ID = ''
    serverSays(forced)
    await checkAppUpdate()
    await vi.advanceTimersByTimeAsync(0)
    // The update stays required although there was no page to open.
    expect([phone.leave.mock.calls.length, isForcedUpdatePending()]).toEqual([0, true])
  })

  it('is shown again after the back key, and after the store failed to open', async () => {
    // Only the first showing is dismissed; later ones are confirmed again. So the first ends with
    // the back key, the second with a store that doesn't open, and the third appears within the
    // 1,600 ms.
    phone.demand.mockResolvedValueOnce({ confirmed: false, text: '' })
    phone.leave.mockRejectedValue(new Error('no store'))
    serverSays(forced)
    await checkAppUpdate()
    await vi.advanceTimersByTimeAsync(1_600)
    expect(phone.demand).toHaveBeenCalledTimes(3)
  })
})

it.each([
  { choice: 0, what: 'opened in its store' },
  { choice: 1, what: 'postponed' },
  { choice: 2, what: 'skipped' },
])('a version that was $what isn’t offered again, but the next one is', async ({ choice }) => {
  phone.propose.mockResolvedValue(choice)
  const offers = []
  for (const version of ['2', '2', '3']) {
    const action = { type: 'open_app_store' }
    // The choice is part of the version ("0.2", "1.2", "2.2"), so a version settled in one case
    // can't be mistaken for one in the next.
    serverSays({ has_update: true, version: `${choice}.${version}`, action })
    await checkAppUpdate()
    await vi.advanceTimersByTimeAsync(0)
    await resumeAppUpdate()
    offers.push(phone.propose.mock.calls.length)
  }
  // These are running totals: version 2 is offered, its repeat isn't, and version 3 is.
  expect(offers).toEqual([1, 1, 2])
})

// "huawei honor" matches two rows, and the earlier one, Huawei, must win. An unknown brand gives
// an empty text.
it.each([
  ['HONOR', 'honor'],
  ['Redmi', 'xiaomi'],
  ['realme', 'oppo'],
  ['iQOO', 'vivo'],
  ['huawei honor', 'huawei'],
  ['google', ''],
])('the store of a phone by %s: %j', (brand, store) => {
  expect(findVendorStore(brand)).toBe(store)
})
