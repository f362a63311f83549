/*
 * Checks which records count as slow, and which view a proof shows from its first request to its
 * end. Fake timers stand in for the polling and the progress bar, and `find` for the server's
 * record. A test sets the answer, calls `follow`, then changes the answer and moves the clock to
 * the next poll. Tests that leave a proof unfinished for a while call `leave` at the end, which
 * stops its timers.
 */
import { effectScope } from 'vue'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { evidenceApi } from '@/services/evidenceApi'
import type { EvidenceRecord } from '@/services/evidenceRecords'
import { paymentService } from '@/services/paymentService'
import { isSlowProvider, useProofRecord, type WantedProof } from './useProofRecord'

/**
 * Wraps data as a successful answer that `unwrap` accepts; the cast lets it fit the result type of
 * different mocks.
 */
const done = (data: object) => ({ status: 20000, data }) as never

// A slow provider shows by its name, by an extra field, or by an id of exactly 32 hex digits in
// either case, which "P12" is not.
it.each([
  [{ provider: 'zbl' }, true],
  [{ preservation_id: '0123456789abcdefABCDEF0123456789' }, true],
  [{ preservation_id: 'P12' }, false],
  [{ preservation_extra: { evNumber: '1' } }, true],
  [undefined, false],
])('the record %o is from a slow provider: %s', (record, isSlow) => {
  expect(isSlowProvider(record as EvidenceRecord | undefined)).toBe(isSlow)
})

describe('the proof of a song', () => {
  const onClosed = vi.fn<() => void>()
  const find = vi.fn<typeof evidenceApi.getRecordBySong>()

  async function follow(wanted: WantedProof) {
    // The composable clears its timers when its scope ends, so it needs one outside a component.
    const scope = effectScope()
    const proof = scope.run(() => useProofRecord(onClosed))!
    proof.follow(wanted)
    // Moves no time, but lets the first request and its answer finish.
    await vi.advanceTimersByTimeAsync(0)
    return { ...proof, leave: () => scope.stop() }
  }
  const is = (status: string) => find.mockResolvedValue(done({ record: { id: 8, status } }))

  beforeEach(() => {
    vi.useFakeTimers()
    onClosed.mockReset()
    vi.spyOn(evidenceApi, 'getRecordBySong').mockImplementation(find)
    // Vitest runs a function returned from `beforeEach` as the cleanup after the test.
    return () => vi.useRealTimers()
  })

  it('is shown at once if it is finished, and otherwise after the progress bar has filled', async () => {
    is('completed')
    expect((await follow({ songId: 1 })).view.value).toBe('success')

    is('pending')
    const { view, phase, percent, leave } = await follow({ songId: 1 })
    expect([view.value, phase.value, percent.value]).toEqual(['waiting', 3, 40])
    is('completed')
    // One poll later the bar is full at once, but the view holds for another 1200 ms.
    await vi.advanceTimersByTimeAsync(4000)
    expect([view.value, percent.value]).toEqual(['waiting', 100])
    await vi.advanceTimersByTimeAsync(1200)
    expect(view.value).toBe('success')
    leave()
  })

  it('is unknown until the server answers, and fails without an id', async () => {
    // Without an id it fails before any request, so no answer is set yet.
    expect((await follow({})).view.value).toBe('failed')
    find.mockRejectedValue(new Error('no line'))
    const { view, isConfirming, leave } = await follow({ songId: 1 })
    expect([view.value, isConfirming.value]).toEqual(['unknown', false])
    is('completed')
    await vi.advanceTimersByTimeAsync(4000)
    // No extra 1200 ms here: the view was "unknown", so there is no progress bar to fill first.
    expect(view.value).toBe('success')
    leave()
  })

  it('waits for its payment, until the order is closed', async () => {
    find.mockResolvedValue(done({ record: null }))
    const order = vi.spyOn(paymentService, 'getOrderStatus')
    order.mockResolvedValue(done({ status: 'open' }))
    const { isConfirming, leave } = await follow({ songId: 1, tradeNo: 'Q1' })
    // An open order changes nothing; the next poll asks about it again.
    expect(isConfirming.value).toBe(true)
    expect(onClosed).not.toHaveBeenCalled()
    order.mockResolvedValue(done({ status: 'closed' }))
    await vi.advanceTimersByTimeAsync(4000)
    expect(onClosed).toHaveBeenCalledOnce()
    leave()
  })
})
