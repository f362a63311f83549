/*
 * Drives the log pipeline from a written entry to the native transport, with a fake clock and with
 * mocks for the credentials request and the plugin. The setup before each test creates a pipeline
 * and leaves its `write` in a shared variable. A test then chooses the answers of `post` and
 * `report`, writes entries and moves the clock with `wait`. The first delivery needs several
 * promises to settle, so a test must wait before it looks at `sent`.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { type ClsNativePlugin } from '@/native/qovaClsNative'
import { replacePlugin } from '@/native'
import { setPrivacyConsent } from '@/runtime/consent'
import { storage } from '@/runtime/storage'
import { apiClient } from '../base/apiClient'
import { ApiError } from '../base/apiError'

const MINUTE = 60_000
const START = 1_800_000_000_000

const post = vi.fn<() => Promise<unknown>>()
const report = vi.fn<ClsNativePlugin['reportNativeClsLog']>()
const init = vi.fn<ClsNativePlugin['initNativeClsLogger']>()
let write: (eventName: string) => void
let putBack: () => void

/**
 * Includes entries that the transport refused, since it reads the calls and not their results.
 */
const sent = () => report.mock.calls.map(([json]) => JSON.parse(json))

/**
 * Times are in seconds, as the pipeline multiplies them by 1000. By default renewal is due after
 * an hour, and expiry follows ten minutes later.
 */
function credentials(seconds = 3600) {
  const now = Math.floor(Date.now() / 1000)
  return {
    status: 20000,
    data: {
      environment: 'testing',
      endpoint: 'log.example',
      topicId: 'topic',
      credentials: { tmpSecretId: 'a', tmpSecretKey: 'b', sessionToken: 'c' },
      refreshAfter: now + seconds,
      expiredTime: now + seconds + 600,
    },
  }
}

/** Each test starts the app anew, with the fake clock at the same time. */
beforeEach(async () => {
  vi.useFakeTimers({ now: START })
  vi.spyOn(console, 'warn').mockReturnValue()
  storage.clear()
  setPrivacyConsent(true)
  // A reset also discards one-time answers that an earlier test left unused.
  report.mockReset().mockReturnValue(true)
  init.mockReset().mockResolvedValue()
  post.mockReset().mockImplementation(async () => credentials())
  vi.spyOn(apiClient, 'post').mockImplementation(post as typeof apiClient.post)
  putBack = replacePlugin('qovaClsNative', {
    reportNativeClsLog: report,
    initNativeClsLogger: init,
    flushNativeClsLogs() {},
  })
  const { createLogPipeline } = await import('./pipeline')
  const pipeline = await createLogPipeline()
  write = (eventName) =>
    pipeline.write({
      level: 'info',
      eventName,
      message: '',
      fields: {},
      time: Date.now(),
      page: 'pages/index/index',
      userId: '7',
    })
})

afterEach(() => {
  putBack()
  vi.clearAllTimers()
  vi.useRealTimers()
})

/**
 * Promises settle too, so `wait(0)` is enough to fetch credentials and start the transport without
 * moving the clock.
 */
const wait = (time: number) => vi.advanceTimersByTimeAsync(time)

it('requests credentials once, and delivers entries in order', async () => {
  for (const name of ['a', 'b', 'c']) write(name)
  await wait(0)
  // The credentials are ready by now, so this entry is delivered within `write` itself and needs
  // no wait.
  write('d')
  expect(post).toHaveBeenCalledTimes(1)
  expect(sent().map((entry) => entry.event_name)).toEqual(['a', 'b', 'c', 'd'])
  // `START` is 08:00 UTC, which is 16:00 in the UTC+8 time of the record. The page comes from the
  // written entry because its fields name none.
  expect(sent()[0]).toMatchObject({
    uid: '7',
    page_path: 'pages/index/index',
    cls_environment: 'testing',
    event_time: '2027-01-15 16:00:00.000',
    log_type: 'event',
  })
})

it('keeps the newest 200 entries while there are no credentials', async () => {
  post.mockRejectedValueOnce(new ApiError('offline', {}))
  // Writes 201 entries, "0" to "200", before the request can fail. The queue drops only the
  // oldest, so "1" comes first.
  for (let count = 0; count <= 200; count++) write(String(count))
  await wait(MINUTE)
  expect(sent()).toHaveLength(200)
  expect(sent()[0].event_name).toBe('1')
})

it('waits 1, 2, 5, then 10 minutes while the transport accepts no entries', async () => {
  report.mockReturnValue(false)
  write('a')
  await wait(0)
  // The second 10 shows that the pause stops growing. Together they take 28 minutes, within the
  // hour before the credentials need renewal.
  const pauses = [1, 2, 5, 10, 10]
  for (const [tries, minutes] of pauses.entries()) {
    expect(report).toHaveBeenCalledTimes(tries + 1)
    // Stops a millisecond short to prove that no attempt comes early. The attempt due in the last
    // millisecond is counted at the start of the next round.
    await wait(minutes * MINUTE - 1)
    expect(report).toHaveBeenCalledTimes(tries + 1)
    await wait(1)
  }
})

describe('requests for credentials', () => {
  // The oldest of the six attempts, at -6 minutes, leaves the one-hour window at -6 + 60 = 54.
  // Attempts a day ahead lie in the future and are dropped, so a request is allowed at once.
  it.each([
    { spent: 'in the last minutes', at: [-6, -5, -4, -3, -2, -1], pause: 54 },
    {
      spent: 'while the clock was a day ahead',
      at: [1440, 1440, 1440, 1440, 1440, 1440],
      pause: 0,
    },
  ])('wait $pause minutes after six $spent, even after a restart', async ({ at, pause }) => {
    const attempts = at.map((minutes) => START + minutes * MINUTE)
    write('a') // creates the install id, which is part of the key
    await wait(0)
    const key = storage.keys().find((name) => name.startsWith('qova_cls_request_budget:'))!
    // Must come before the new pipeline's first entry, because the budget is read from storage at
    // the first request and then kept in memory.
    storage.set(key, { attempts, blockedUntil: 0 })
    const { createLogPipeline } = await import('./pipeline')
    // A second pipeline has no credentials of its own, which makes it act like a restarted app.
    const { write: writeAgain } = await createLogPipeline()
    let askedAt: number | undefined
    post.mockImplementation(async () => {
      askedAt ??= Date.now()
      return credentials()
    })
    const entry = {
      level: 'info',
      message: '',
      fields: {},
      time: START,
      page: '',
      userId: '',
    } as const
    writeAgain({ ...entry, eventName: 'b' })
    await wait(55 * MINUTE)
    expect(askedAt).toBe(START + pause * MINUTE)
  })

  // The header holds either seconds (120 are 2 minutes) or a date. Without it, the hour that
  // `RequestBudget.block` uses by default applies.
  it.each([
    { header: { 'Retry-After': '120' }, minutes: 2 },
    { header: { 'Retry-After': new Date(START + 5 * MINUTE).toUTCString() }, minutes: 5 },
    { header: undefined, minutes: 60 },
  ])('wait as long as the server demands: $minutes minutes', async ({ header, minutes }) => {
    const response = { statusCode: 429, headers: new Headers(header) }
    post.mockRejectedValueOnce(new ApiError('too many', { status: 429, response }))
    write('a')
    await wait(minutes * MINUTE - 1)
    expect(post).toHaveBeenCalledTimes(1)
    await wait(1)
    expect(post).toHaveBeenCalledTimes(2)
    expect(sent()).toHaveLength(1)
  })

  it('count as failed when the answer is incomplete', async () => {
    const incomplete = credentials()
    incomplete.data.topicId = ''
    post.mockResolvedValueOnce(incomplete)
    write('a')
    await wait(MINUTE - 1)
    // The incomplete credentials never reach the transport; a new request follows after the first
    // pause of one minute.
    expect(init).not.toHaveBeenCalled()
    await wait(1)
    expect(sent()).toHaveLength(1)
  })
})

it('drops all entries if the user withdraws consent meanwhile', async () => {
  // Holds back the answer so that it arrives after consent is gone. The pipeline tests consent
  // again after the request and then deletes credentials and entries.
  let answer = (_value: unknown) => {}
  post.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  write('a')
  setPrivacyConsent(false)
  storage.clear()
  answer(credentials())
  await wait(10 * MINUTE)
  write('b')
  await wait(10 * MINUTE)
  expect(init).not.toHaveBeenCalled()
  expect(report).not.toHaveBeenCalled()
})
