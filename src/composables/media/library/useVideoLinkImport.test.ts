/*
 * Checks the import of a video from a share link, from the pasted text to the file in the library.
 * The importer is one shared object, so each test signs in afresh, resets it, loads a price of 10
 * and fills in a text. Tests then choose the service's answers, call `start`, `retry` or `resume`,
 * and move the fake clock by 3 seconds for each progress request. They compare the status and
 * message the user sees with the record in storage, which lets an import survive a restart.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { sha256Hex } from '@/runtime/digest'
import { storage } from '@/runtime/storage'
import { buildApiError } from '@/services/base/apiError'
import { authService } from '@/services/authService'
import { type ContentTransfer, contentTransferService } from '@/services/contentTransferService'
import { writeAuthToken } from '@/utils/authToken'
import { shareTextRefusal } from './shareText'
import { useVideoLinkImport } from './useVideoLinkImport'

const LINK = 'https://v.douyin.com/abc'
/**
 * Must equal the key that the importer uses. With any other key, the checks that no record is left
 * would pass without proving anything.
 */
const PENDING = 'video_link_pending_import_v1'

const importer = useVideoLinkImport()
const { draft, status, error, media, creditCost } = importer

const success = <T>(data: T) => ({ status: 20000, data })
/**
 * The default must name an archive status other than 'not_requested' and the ordered output type,
 * or `submit` rejects the answer.
 */
const transfer = (facts: Partial<ContentTransfer> = {}): ContentTransfer => ({
  id: 7,
  status: 'queued',
  title: 'Rain',
  output_type: 'video',
  archive_status: 'pending',
  ...facts,
})
/**
 * The id is text here, while the tests expect the number 31, so the conversion is covered too.
 */
const archived = transfer({ status: 'completed', archive_status: 'completed', media_id: '31' })
const refusal = (statusCode?: number, errorKey?: string) =>
  buildApiError({ statusCode, data: errorKey ? { errorKey } : undefined })

const service = vi.mocked(contentTransferService)

beforeEach(async () => {
  vi.useFakeTimers()
  setLocalePreference('en')
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(authService, 'getCurrentUser').mockResolvedValue(null)
  for (const call of ['getPricing', 'create', 'get', 'archive'] as const) {
    vi.spyOn(contentTransferService, call).mockReset()
  }
  service.getPricing.mockResolvedValue(success({ credit_cost: 10 }))
  service.create.mockResolvedValue(success(transfer()))
  service.get.mockResolvedValue(success(transfer({ status: 'downloading' })))
  // The empty token in between makes this a change of user even if the last test also ended with
  // 'a'.
  writeAuthToken('')
  writeAuthToken('a')
  importer.reset()
  // `start` sends nothing while the price is unknown. The text is filled in last because `reset`
  // empties it.
  await importer.loadPricing()
  draft.value = `Look! ${LINK}`
})
afterEach(() => vi.useRealTimers())

// In the first row the link match stops at the full stop but includes the bracket, which is cut
// off afterwards. In the second, the two links are equal once the final dot is gone, so they count
// as one. The refused hosts merely contain the name of a platform: a host must equal a listed
// domain or end with a dot and that domain.
it.each([
  [`看看这个 ${LINK}）。 复制打开`, ''],
  [`${LINK} and again ${LINK}.`, ''],
  ['http://www.kuaishou.com/f/x?y=1', ''],
  [`${LINK} ${LINK}d`, /one video at a time/],
  ['https://notdouyin.com/abc', /Paste a Douyin/],
  ['https://douyin.com.evil.example/abc', /Paste a Douyin/],
  ['https://douyin.com@evil.example/abc', /Paste a Douyin/],
  ['no link at all', /Paste a Douyin/],
])('answers the shared text "%s" with the message "%s"', (text, said) => {
  // An empty `said` is compared as it is. As a pattern it would match every message.
  expect(shareTextRefusal(text)).toEqual(said && expect.stringMatching(said))
})

it('follows an import until the video is in the library, and sends the price that was shown', async () => {
  await importer.start('video')
  expect(service.create.mock.lastCall![0]).toMatchObject({
    share_text: `Look! ${LINK}`,
    output_type: 'video',
    expected_credit_cost: 10,
  })
  await vi.advanceTimersByTimeAsync(3_000)
  expect(status.value).toBe('downloading')
  service.get.mockResolvedValue(success(archived))
  await vi.advanceTimersByTimeAsync(3_000)
  expect(media.value).toEqual({ id: 31, type: 'video', reused: false })
  expect(storage.get(PENDING)).toBeUndefined()
  expect(vi.getTimerCount()).toBe(0)
})

describe('an import that the server refuses', () => {
  // A `failed` import was refused for good, while `query_error` means that it may have begun, so
  // no reason is shown. The code 422 is final even without a key; 404 without a key and 503 with
  // one are not.
  it.each([
    { code: 422, state: 'failed', said: /Could not extract/ },
    { code: 404, state: 'query_error', said: /^$/ },
    { code: 503, key: 'BUSY', state: 'query_error', said: /^$/ },
    { code: 402, key: 'INSUFFICIENT_CREDIT', state: 'failed', said: /requires 10 credits/ },
    { code: 409, key: 'ANY_OTHER', state: 'failed', said: /Could not extract/ },
    {
      code: 422,
      key: 'THIRD_PARTY_CONTENT_IMAGE_POST_UNSUPPORTED',
      state: 'failed',
      said: /image post/,
    },
  ])('with $code $key is $state, and keeps the text', async ({ code, key, state, said }) => {
    service.create.mockRejectedValue(refusal(code, key))
    // The clock moves while `start` is pending, because any wait on a timer inside it would never
    // end by itself.
    await Promise.all([importer.start(), vi.advanceTimersByTimeAsync(1_000)])
    expect([status.value, draft.value]).toEqual([state, `Look! ${LINK}`])
    expect(error.value).toMatch(said)
  })

  it('because of a new price can be retried at that price, with the same choices', async () => {
    const audioMeta = {
      audio_kind: 'unknown',
      audio_kind_label: 'Unsure',
      license_confirmed: true,
      license_confirmed_at: '2026-01-01T00:00:00.000Z',
      license_confirmed_version: 'audio_license_v1',
    }
    service.getPricing.mockResolvedValue(success({ credit_cost: 12 }))
    service.create.mockRejectedValueOnce(refusal(409, 'LINK_IMPORT_PRICE_CHANGED'))
    await importer.start('audio', audioMeta)
    // The refusal clears the old price and loads the new one, but `start` doesn't wait for that. A
    // retry before it arrives would be stopped for lack of a price.
    await vi.waitFor(() => expect(creditCost.value).toBe(12))
    expect([status.value, error.value]).toEqual(['failed', ''])
    await importer.retry()
    expect(service.create.mock.lastCall![0]).toMatchObject({
      expected_credit_cost: 12,
      output_type: 'audio',
      audio_meta: audioMeta,
    })
  })

  it('is reported until the user changes the text', async () => {
    service.create.mockRejectedValue(refusal(422))
    await importer.start()
    draft.value = `${LINK}d`
    // The text is watched synchronously, so the refusal is gone right after the assignment,
    // without waiting for a tick.
    expect([status.value, error.value]).toEqual(['idle', ''])
  })
})

it('reports an unconfirmed result only after the server has timed out twice', async () => {
  service.create.mockRejectedValue(refusal(504))
  await importer.start()
  // The first failure leaves `query_error` without a task, so this sends the same order again and
  // marks it as repeated. Only a repeated order ends as unconfirmed.
  await importer.retry()
  expect([status.value, error.value]).toEqual(['failed', expect.stringMatching(/unconfirmed/)])
})

it('imports no sound before the user has chosen its audio type', async () => {
  await importer.start('audio')
  expect(service.create).not.toHaveBeenCalled()
  expect(error.value).toMatch(/audio type/)
})

it('ignores an answer for another output type, and asks again on a retry', async () => {
  // The order is for a video, so the mismatch is handled like a missing answer and no task is
  // kept. That is why the retry creates again instead of asking for progress.
  service.create.mockResolvedValue(success(transfer({ output_type: 'audio' })))
  await importer.start('video')
  expect(status.value).toBe('query_error')
  service.create.mockResolvedValue(success(transfer({ reused: true })))
  await importer.retry()
  expect([status.value, importer.reused.value]).toEqual(['queued', true])
})

it('asks the server again to store a video that it has downloaded', async () => {
  service.create.mockResolvedValue(success({ ...archived, archive_status: 'failed' }))
  await importer.start()
  expect(status.value).toBe('save_error')
  // With a task in `save_error`, a retry calls `archive` and not `create`. The first attempt fails
  // and keeps the task, so the second can still succeed.
  service.archive.mockRejectedValueOnce(refusal(500)).mockResolvedValue(success(archived))
  await importer.retry()
  expect(status.value).toBe('save_error')
  await importer.retry()
  expect(media.value?.id).toBe(31)
})

it('pauses after 200 requests, until it is resumed', async () => {
  await importer.start()
  // The 200th request raises the counter to the limit, so its answer pauses the import and sets no
  // further timer. Resuming sets the counter to 0 and asks at once.
  await vi.advanceTimersByTimeAsync(200 * 3_000)
  expect(status.value).toBe('paused')
  expect(vi.getTimerCount()).toBe(0)
  await importer.resume()
  expect(status.value).toBe('downloading')
})

describe('an import that was running when the app closed', () => {
  // Imitates a restart: `reset` empties the importer but also deletes the record, so the record is
  // read before and written back after it.
  async function leave(change = (kept: object): object => kept) {
    await importer.start()
    const kept = storage.get(PENDING) as object
    importer.reset()
    storage.set(PENDING, change(kept))
  }

  it('continues by itself', async () => {
    await leave()
    await importer.resume()
    expect([status.value, draft.value]).toEqual(['downloading', `Look! ${LINK}`])
    expect(service.create).toHaveBeenCalledOnce()
  })

  // Each row spoils one field: a foreign owner, a task id that isn't positive, a blank text or a
  // negative price. One is enough to discard the whole record.
  it.each([{ owner: 'somebody else' }, { taskId: 0 }, { shareText: ' ' }, { creditCost: -1 }])(
    'is dropped if its record has %j',
    async (change) => {
      await leave((kept) => ({ ...kept, ...change }))
      await importer.resume()
      expect([status.value, storage.get(PENDING)]).toEqual(['idle', undefined])
    },
  )
})

it('ignores an answer after the session has ended, and can retry after the next sign-in', async () => {
  let answer = (_value: ReturnType<typeof success<ContentTransfer>>) => {}
  service.create.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const begun = importer.start()
  // Ending the session replaces the order with a copy. The late answer belongs to the former
  // object, so it sets no task and starts no timer.
  writeAuthToken('')
  answer(success(transfer()))
  await begun
  expect([status.value, error.value]).toEqual(['query_error', expect.stringMatching(/Sign in/)])
  expect(vi.getTimerCount()).toBe(0)

  writeAuthToken('b')
  // The waiting order passes to the new session: its record is written again with the new owner,
  // and the retry sends the same text.
  expect(storage.get(PENDING)).toMatchObject({ owner: sha256Hex('b') })
  await importer.retry()
  expect([status.value, error.value]).toEqual(['queued', ''])
  expect(service.create.mock.lastCall![0]).toMatchObject({ share_text: `Look! ${LINK}` })
})
