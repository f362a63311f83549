/*
 * Covers what a purchase of proofs relies on: masked document numbers, the user's identity, the
 * choice of a payment method and the stored draft of a batch. The API client is spied on
 * throughout, so the tests decide what the server answers and can inspect what would be sent.
 * Identity and drafts are shared state that a logout must clear, and two tests log out to check
 * this. The draft tests also freeze the clock, because expiry is checked to the millisecond.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import { createMemoryStore, storage, useTextStore } from '@/runtime/storage'
import { apiClient } from '@/services/base/apiClient'
import { ApiError } from '@/services/base/apiError'
import { evidenceApi } from '@/services/evidenceApi'
import type { PaymentOptions } from '@/services/payments/types'
import { formatCnyAmount } from '@/utils/cnyAmount'
import { maskDocumentNumber } from '@/utils/maskDocumentNumber'
import { useAuth } from '../useAuth'
import {
  type EvidenceBatchDraft,
  loadEvidenceBatchDraft,
  saveEvidenceBatchDraft,
} from './batchDraft'
import { useIdentity } from './useIdentity'
import { usePaymentOptions } from './usePaymentOptions'

/**
 * Wraps data in the form of a successful answer.
 */
const done = <T>(data: T) => ({ status: 20000, data })

describe('a document number', () => {
  // The first number has 18 characters. Three stay in front and four at the end, and six asterisks
  // stand for the eleven between, so the result doesn't tell the length. Brackets stay in place,
  // and a number that already contains an asterisk is left as it is.
  it.each([
    ['990101199001011234', '990******1234'],
    ['AB1234(5)', 'AB****(5)'],
    ['QV1234567', 'QV****67'],
    ['12)', '1****'],
    ['1(23456)', '1(****6)'],
    ['Q*7', 'Q*7'],
    [' ', ''],
  ])('"%s" is shown as "%s"', (number, masked) => expect(maskDocumentNumber(number)).toBe(masked))
})

describe('the identity on certificates', () => {
  const { identity, take, load, submit } = useIdentity()
  // Despite its name, `id_card_masked` holds the whole number here, which is the case under test.
  const mara = { is_verified: true, real_name: 'Mara Sample', id_card_masked: '990101199001011234' }

  it('masks a document number that the server sends whole, and is cleared on logout', async () => {
    vi.spyOn(apiClient, 'get').mockResolvedValue(done({ song_id: 1, verification: mara }))
    const quota = await evidenceApi.getQuota(1)
    // Searches the entire answer, so the number can't remain in some other field either.
    expect(JSON.stringify(quota)).not.toContain(mara.id_card_masked)
    take((quota.data as { verification: unknown }).verification)
    expect(identity.value).toMatchObject({ id_card_masked: '990******1234', can_modify: true })

    // The promise runs its callback at once, so `answer` is set before it is called. This lets the
    // test log out while the request is still open.
    let answer: (data: unknown) => void
    const late = new Promise((resolve) => (answer = resolve))
    vi.spyOn(apiClient, 'get').mockReturnValue(late as never)
    const loading = load()
    useAuth().logout()
    // The identity arrives only after the logout and must be dropped, or the next user would see
    // it.
    answer!(done(mara))
    await loading
    expect(identity.value).toBeUndefined()
  })

  it('fails without repeating the document number in the error', async () => {
    const said = { status: 40000, msg: 'No', errorKey: 'WRONG', data: { id_card: '99010' } }
    const papers = { realName: 'M', documentNumber: '99010' }
    const post = vi.spyOn(apiClient, 'post')
    // The same refusal comes once as an ordinary answer and once as a rejection. Both must end in
    // an error that keeps the message and key but not the data.
    post.mockResolvedValueOnce(said).mockRejectedValueOnce(new ApiError('No', { data: said }))
    for (let turn = 0; turn < 2; turn++) {
      const failure = await submit(papers).catch((error: unknown) => error)
      expect(failure).toMatchObject({ message: 'No', errorKey: 'WRONG' })
      expect(JSON.stringify(failure)).not.toContain('99010')
    }
  })

  it.each([
    ['passport', { document_type: 'passport' }],
    ['other', { document_type: 'other', document_name: 'Permit' }],
  ] as const)('names the document only if it is "other": "%s"', async (documentType, fields) => {
    const post = vi.spyOn(apiClient, 'post').mockResolvedValue(done(mara))
    await submit({ realName: 'M', documentNumber: '1', documentType, documentName: ' Permit ' })
    // The name is sent only for "other", and without the spaces around it. `toEqual` treats a
    // field that is undefined like one that is absent.
    expect(post.mock.lastCall![1]).toEqual({ real_name: 'M', id_card: '1', ...fields })
  })
})

describe('the ways to pay', () => {
  const options = (methods: string[], usual = ''): PaymentOptions => ({
    default: usual,
    methods: methods.map((method) => ({ method })),
    hide_selector: false,
  })

  // A preferred method moves to the front and is selected. Without one, the server's order and
  // default apply. The unknown wallet is left out in both cases.
  it.each([
    { preferred: 'wechat', list: ['wechat', 'alipay'], chosen: 'wechat' },
    { preferred: undefined, list: ['alipay', 'wechat'], chosen: 'alipay' },
  ])('are $list if "$preferred" is preferred', ({ preferred, list, chosen }) => {
    const payment = usePaymentOptions(undefined, preferred)
    payment.applyPaymentOptions(options(['alipay', 'a later wallet', 'wechat'], 'alipay'))
    expect(payment.paymentMethods.value.map(({ method }) => method)).toEqual(list)
    expect(payment.selectedPaymentMethod.value).toBe(chosen)
  })

  it("keep the user's choice while it is offered", () => {
    const payment = usePaymentOptions()
    // The default isn't among the methods offered, so the first one is selected.
    payment.applyPaymentOptions(options(['wechat', 'alipay'], 'unknown'))
    expect(payment.getSelectedPaymentMethod()).toBe('wechat')
    payment.handlePaymentMethodChange('alipay')
    payment.applyPaymentOptions(options(['wechat', 'alipay'], 'wechat'))
    expect(payment.getSelectedPaymentMethod()).toBe('alipay')
    // The user's "alipay" is withdrawn here, so the selection falls back to the default. When it
    // is offered again, the old choice doesn't return.
    payment.applyPaymentOptions(options(['wechat', 'douyin_app'], 'wechat'))
    payment.applyPaymentOptions(options(['wechat', 'alipay'], 'wechat'))
    expect(payment.getSelectedPaymentMethod()).toBe('wechat')
  })

  it.each([
    { os: 'ios', channel: 'standard', method: 'apple' },
    { os: 'android', channel: 'overseas_play', method: 'google_play' },
    { os: 'android', channel: 'overseas_direct', method: 'alipay' },
  ] as const)('are only $method on $os ($channel)', async ({ os, channel, method }) => {
    // Changes the device profile for this case only. `putBack` at the end keeps it from reaching
    // later tests.
    const putBack = setDeviceProfile({ os, channel })
    const payment = usePaymentOptions()
    payment.applyPaymentOptions(undefined)
    expect(payment.getSelectedPaymentMethod()).toBe(method)
    // The server offers another method, but the one that belongs to this build stays selected.
    payment.applyPaymentOptions(options(['wechat'], 'wechat'))
    expect(payment.getSelectedPaymentMethod()).toBe(method)
    const post = vi.spyOn(apiClient, 'post').mockResolvedValue(done({}))
    // The overseas builds must refuse this method before any request is made. On the standard
    // channel the promise isn't awaited, so `createEvidence` has to call `post` before it first
    // waits.
    const other = evidenceApi.createEvidence({ songId: 1, paymentMethod: 'wechat' })
    if (channel !== 'standard') await expect(other).rejects.toThrow('unavailable')
    expect(post).toHaveBeenCalledTimes(channel === 'standard' ? 1 : 0)
    putBack()
  })

  it.each([
    [1234.5, 'en', 'CNY 1,234.5'],
    [undefined, 'en', 'CNY 0'],
    [9.999, 'no locale', 'CNY 10'],
  ])('show the amount %s in the language "%s" as "%s"', (amount, locale, text) => {
    // Fractions are rounded to two places, so 9.999 becomes 10. An invalid locale must still give
    // a text instead of an error.
    expect(formatCnyAmount(amount, locale)).toBe(text)
  })
})

describe('the draft of a batch', () => {
  // Only the fields that these tests need are set. `age` moves the creation time back by that many
  // milliseconds.
  const draft = (key: string, age = 0) =>
    ({ key, songIds: [1], createdAt: Date.now() - age }) as EvidenceBatchDraft
  const LIFE = 7_200_000

  beforeEach(() => {
    // With the clock standing still, a draft can be exactly as old as the limit.
    vi.useFakeTimers()
    // Vitest runs a returned function after each test. It ends the use of the full storage as well
    // as the fake clock.
    return () => {
      vi.useRealTimers()
      useTextStore()
    }
  })

  it('expires after two hours, and is deleted on logout', () => {
    // A draft aged exactly 7,200,000 ms is still valid, because only a greater age counts as
    // expired. One millisecond more removes it.
    saveEvidenceBatchDraft(draft('old', LIFE))
    expect(loadEvidenceBatchDraft('old')).toBeDefined()
    vi.advanceTimersByTime(1)
    expect(loadEvidenceBatchDraft('old')).toBeUndefined()

    saveEvidenceBatchDraft(draft('a', LIFE))
    vi.advanceTimersByTime(1)
    // Saving a draft also sweeps out expired ones. "a" is now one millisecond too old, so only "b"
    // is left.
    saveEvidenceBatchDraft(draft('b'))
    expect(storage.keys().filter((key) => key.includes('DRAFT'))).toHaveLength(1)
    useAuth().logout()
    expect(loadEvidenceBatchDraft('b')).toBeUndefined()
  })

  it('is kept in memory if the storage is full', () => {
    const setItem = () => {
      throw new Error('full')
    }
    // Only writing fails. The draft must then come from the copy in memory, since the storage
    // holds none.
    useTextStore({ ...createMemoryStore(), setItem })
    saveEvidenceBatchDraft(draft('a'))
    // The second `draft('a')` gets the same creation time only because the clock is frozen.
    expect(loadEvidenceBatchDraft('a')).toEqual(draft('a'))
  })
})
