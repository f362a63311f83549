/*
 * Checks the batch flow from the choice of songs to the end of a payment, without a server or a
 * real payment. The helpers at the top build server answers, which the mocked API functions return
 * to the real selection and submission code. The submission tests share one draft and one payment
 * outcome, which are set up again before each test because submitting changes the draft. They
 * judge a submission by its returned next step, the last analytics report, the idempotency keys
 * sent and the draft's payment attempt.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { EvidenceBatchDraft } from '@/composables/evidence/batchDraft'
import type { ProofPayment } from '@/composables/evidence/payForProof'
import { ApiError } from '@/services/base/apiError'
import { evidenceApi } from '@/services/evidenceApi'
import type { PaymentMethod } from '@/services/payments/methods'
import type { PaymentOutcome } from '@/services/payments/types'
import { estimateEvidenceBatchProgress } from './batchProgress'
import { batchIdempotencyKey, submitBatch, type SubmissionTools } from './submitBatch'
import { checkPreview, resolvePriceGroup, useBatchSelection } from './useBatchSelection'

/**
 * Answers have the server's envelope, so that `unwrap` and `isSuccess` run for real. The cast to
 * `never` lets a test give just the fields it needs.
 */
const done = (data: object = {}) => ({ status: 20000, data }) as never
const refused = (errorKey: string, data: object | null = null) =>
  ({ status: 40000, msg: 'No', errorKey, data }) as never

describe('the estimated progress of a batch', () => {
  const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()

  // The third row leaves out `isOverdue`, so it expects the default `true`: all songs are done,
  // but 9 minutes exceed the 6 expected. In the first row 4.5 minutes remain, which round up to 5.
  // Its 27.5 percent is rounded down, which leaves about two seconds between building the table
  // and running the test before 28 would appear.
  it.each([
    [{ status: 'processing', songCount: 3, submittedAt: minutesAgo(1.5) }, 27, 5, false],
    [{ status: 'processing', songCount: 3, submittedAt: minutesAgo(9) }, 95, 0, true],
    [{ status: 'processing', songCount: 3, completedCount: 3, submittedAt: minutesAgo(9) }, 100, 0],
    [{ status: 'processing', songCount: 2, completedCount: 1, submittedAt: '' }, 50, 4, false],
    [{ status: 'pending_payment', songCount: 2, submittedAt: minutesAgo(1) }, 0, 4, false],
    [{ status: 'partial_failed', songCount: 3, completedCount: 2, failedCount: 1 }, 100, 0, false],
    [{ status: 'processing' }, 0, 0, false],
  ])('%o: %d percent, %d minutes left', (batch, percent, remainingMinutes, isOverdue = true) => {
    const known = { percent, remainingMinutes, isOverdue }
    expect(estimateEvidenceBatchProgress(batch)).toMatchObject(known)
  })
})

// The server's group wins if it has songs, otherwise the first group that has some. Without counts
// no group is known to have songs, so the server's group stands, and `member` is the last resort.
it.each([
  [{ member: 3, full: 2 }, 'full', 'full'],
  [{ member: 3, full: 0 }, 'full', 'member'],
  [{ member: 0, full: 2 }, undefined, 'full'],
  [undefined, 'full', 'full'],
  [undefined, undefined, 'member'],
] as const)('song counts %o, server’s group "%s": shows "%s"', (counts, wanted, shown) => {
  const page = { price_group_counts: counts, resolved_price_group: wanted }
  expect(resolvePriceGroup(page)).toBe(shown)
})

it('loads the other price group if the first one has no songs left', async () => {
  const pageOf = (group: 'member' | 'full', items: object[]) =>
    done({
      items,
      pagination: { has_more: false },
      price_group_counts: { member: 0, full: 1 },
      resolved_price_group: group,
    })
  // The first answer names `member`, but its counts have songs only in `full`. So the group
  // changes and a second request follows within the same refresh. The empty options suffice, as
  // loading calls none of them.
  vi.spyOn(evidenceApi, 'getEvidenceBatchCandidates')
    .mockResolvedValueOnce(pageOf('member', []))
    .mockResolvedValueOnce(pageOf('full', [{ song_id: 7 }]))
  const { list, group } = useBatchSelection({} as never)
  await list.refresh()
  expect([group.value, list.items.value]).toMatchObject(['full', [{ song_id: 7 }]])
})

it('accepts a quote only for the requested songs in their order', () => {
  const quoteOf = (...songIds: number[]) =>
    ({
      can_submit: true,
      preview_token: 't',
      selected_items: songIds.map((song_id) => ({ song_id })),
    }) as never
  // Both quotes hold the same songs, so only the order can make the second one fail.
  expect(() => checkPreview(quoteOf(1, 2), [1, 2])).not.toThrow()
  expect(() => checkPreview(quoteOf(2, 1), [1, 2])).toThrow('has changed')
})

describe('submitting a batch', () => {
  let draft: EvidenceBatchDraft
  let outcome: PaymentOutcome | Error
  const api = {
    createEvidenceBatch: vi.fn<SubmissionTools['api']['createEvidenceBatch']>(),
    cancelEvidenceBatch: vi.fn<SubmissionTools['api']['cancelEvidenceBatch']>(),
    getEvidenceBatch: vi.fn<SubmissionTools['api']['getEvidenceBatch']>(),
  }
  const isPaid = vi.fn<SubmissionTools['isPaid']>()
  const tell = vi.fn<SubmissionTools['tell']>()
  const keep = vi.fn<SubmissionTools['keep']>()

  // Follows the order of calls that the tests rely on: first the check for an earlier payment,
  // then the order, then the outcome. An order that needs no payment counts as paid at once, and
  // an `Error` as outcome is thrown, as by a provider that refuses.
  async function pay({ makeOrder, isSettled }: ProofPayment) {
    if (await isSettled()) return 'paid' as const
    const { need_pay } = await makeOrder()
    if (need_pay === false) return 'paid' as const
    if (outcome instanceof Error) throw outcome
    return outcome
  }
  const submit = (method: PaymentMethod = 'alipay') =>
    submitBatch(draft, { method }, { api, pay, isPaid, keep, tell, onPaymentPage() {} })
  const keys = () => api.createEvidenceBatch.mock.calls.map(([order]) => order.idempotencyKey)

  // The reset also removes the mocks' return values, so all defaults are set anew. A draft kept
  // from the previous test would carry its batch id and payment attempt along.
  beforeEach(() => {
    vi.resetAllMocks()
    draft = {
      key: '17_ab',
      songIds: [1, 2],
      preview: { purchase_quantity: 2, preview_token: 't' },
    } as never
    outcome = 'paid'
    api.createEvidenceBatch.mockResolvedValue(done({ batch_id: 7, trade_no: 'Q7' }))
    api.cancelEvidenceBatch.mockResolvedValue(done())
    api.getEvidenceBatch.mockResolvedValue(done({ status: 'pending_payment' }))
    isPaid.mockResolvedValue(true)
  })

  // `said` is just a part of the message key. In the last two rows the payment throws after the
  // order was placed, so the server's answer decides: unpaid cancels the batch, paid still leads
  // to the result.
  it.each([
    { outcome: 'paid', paid: true, next: 'result', said: undefined, told: 'success' },
    { outcome: 'paid', paid: false, next: 'result', said: 'accepted', told: 'pending' },
    { outcome: 'pending', paid: false, next: 'result', said: 'accepted', told: 'pending' },
    { outcome: 'cancelled', paid: false, next: 'stay', said: 'not_completed', told: 'cancel' },
    { outcome: new ApiError('No'), paid: false, next: 'stay', said: undefined, told: 'cancel' },
    { outcome: new ApiError('No'), paid: true, next: 'result', said: undefined, told: 'success' },
  ] as const)(
    'payment $outcome, paid $paid according to the server: returns $next with the message $said',
    async ({ next, said, told, ...given }) => {
      outcome = given.outcome
      isPaid.mockResolvedValue(given.paid)
      const end = await submit()
      expect(end.next).toBe(next)
      const text = 'say' in end ? end.say : undefined
      if (said) expect(text).toContain(said)
      else expect(text).toBeUndefined()
      expect(tell.mock.lastCall![0]).toBe(told)
    },
  )

  it('uses a new idempotency key only after the unpaid batch was cancelled', async () => {
    outcome = 'cancelled'
    await submit()
    await submit('douyin_app')
    api.cancelEvidenceBatch.mockRejectedValue(new ApiError('No network'))
    expect(await submit()).toMatchObject({ next: 'result' })
    await submit()
    // Two confirmed cancellations raise the attempt to 1 and then 2. The third cancellation fails,
    // so that batch may still exist, and the fourth submission has to repeat its key.
    expect(keys()).toEqual(['batch_17_ab', 'batch_17_ab_1', 'batch_17_ab_2', 'batch_17_ab_2'])
    // The `ä` and the slash are dropped, then the remaining 86 characters are cut to 64.
    expect(batchIdempotencyKey({ ...draft, key: `ä/${'x'.repeat(80)}` })).toHaveLength(64)
  })

  // The stored batch id makes `isSettled` ask the server. `processing` means that the payment has
  // arrived, so no order is sent.
  it('places no second order if an earlier payment has arrived', async () => {
    Object.assign(draft, { batchId: 7, tradeNo: 'Q7' })
    api.getEvidenceBatch.mockResolvedValue(done({ status: 'processing' }))
    expect(await submit()).toEqual({ next: 'result' })
    expect(keys()).toEqual([])
  })

  it('skips the payment if credits cover the batch', async () => {
    draft.preview.purchase_quantity = 0
    // This error would be thrown if the payment were started, so the result proves that only the
    // order was placed.
    outcome = new Error('never asked')
    expect(await submit()).toEqual({ next: 'result' })
  })

  // The last column tells whether the batch was given up: 1 means that the next try gets a new
  // key, `undefined` that it repeats the old one. An expired batch is recognised by the status in
  // the refusal's data, whatever the error key.
  it.each([
    ['EVIDENCE_VERIFICATION_REQUIRED', null, 'papers', undefined],
    ['EVIDENCE_BATCH_PREVIEW_CHANGED', null, 'quote', undefined],
    ['EVIDENCE_BATCH_PAYMENT_INITIALIZATION_FAILED', null, 'stay', 1],
    ['ANYTHING', { batch_id: 7, status: 'expired' }, 'stay', 1],
    ['ANYTHING', null, 'stay', undefined],
  ])('a refusal "%s" with %o leads to "%s"', async (errorKey, data, next, attempt) => {
    api.createEvidenceBatch.mockResolvedValue(refused(errorKey, data))
    expect((await submit()).next).toBe(next)
    expect(draft.paymentAttempt).toBe(attempt)
  })
})
