/*
 * Runs requestDouyinShare against a fake plugin that records the JSON it is sent and lets a test
 * answer through the callback it was given. Fake timers cover the wait after a return to the app
 * and the overall time limit. The module allows one share at a time, so each test has to bring its
 * share to an end, or the next would be refused as busy.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { replacePlugin, resetPlugins } from '@/native'
import { setDeviceProfile } from '@/runtime/device'
import { resetRuntime, setAppVisible } from '@/runtime/testing'
import { buildEnv } from '@/utils/buildEnv'
import { type DouyinShareRequest, requestDouyinShare } from './douyinShare'

const link = `${buildEnv.H5_BASE_URL}/pages/song/share`
const request: DouyinShareRequest = {
  scene: 'im',
  title: 'Porch Light',
  summary: 'Listen',
  href: `${link}?id=7`,
  imageUrl: 'https://media.qova.example/cover.jpg',
}

let answer: (status: object) => void
let sent: Record<string, unknown> | undefined
const plugin = {
  isDouyinShareAvailableByJs: () => true,
  requestDouyinShareByJs(json: string, listener: (json: string) => void) {
    sent = JSON.parse(json)
    answer = (status) => listener(JSON.stringify(status))
  },
  resumeDouyinShareByJs: vi.fn(() => answer({ status: 'unconfirmed' })),
  releaseDouyinShareByJs: vi.fn(),
}

beforeEach(() => {
  vi.useFakeTimers()
  resetRuntime()
  // This forgets the recorded calls but keeps the implementations, so a resume still answers
  // "unconfirmed".
  vi.clearAllMocks()
  sent = undefined
  setDeviceProfile({ os: 'android', consent: 'given' })
  replacePlugin('qovaDouyinShare', plugin)
})
afterEach(() => {
  vi.useRealTimers()
  resetPlugins()
})

describe('a share to Douyin', () => {
  // A known refusal gets its own text, with the stage and codes in brackets. The code 0 is falsy
  // and drops out, which leaves "(save)". "odd" is neither an outcome nor a known refusal, so it
  // gets the general text.
  it.each([
    { status: { status: 'success' }, end: 'success' },
    { status: { status: 'cancel' }, end: 'cancel' },
    {
      status: { status: 'album_denied', stage: 'save', code: 0 },
      end: 'Please allow photo library access and try again (save)',
    },
    { status: { status: 'odd' }, end: 'Could not share to Douyin. Please try again' },
  ])('ends with "$end", and ignores later answers', async ({ status, end }) => {
    const share = requestDouyinShare(request).catch((error: Error) => error.message)
    // The first share is still open. The refusal comes before the second call has changed any
    // state, so it doesn't end the first.
    await expect(requestDouyinShare(request)).rejects.toThrow('Waiting for the Douyin share')
    answer(status)
    // The promise is settled by now, so this answer changes nothing.
    answer({ status: 'success' })
    expect(await share).toBe(end)
    expect(plugin.releaseDouyinShareByJs).toHaveBeenCalledOnce()
  })

  it('is checked when the user returns, and given up after three minutes', async () => {
    const first = requestDouyinShare(request)
    // The second hide comes 1,000 ms after the first return, before the 1,200 ms are over, and
    // cancels the pending check. After the second return, 1,000 and 200 ms complete the wait, so
    // the plugin is asked once.
    for (const isVisible of [false, true, false, true]) {
      setAppVisible(isVisible)
      await vi.advanceTimersByTimeAsync(1_000)
    }
    await vi.advanceTimersByTimeAsync(200)
    expect(await first).toBe('unconfirmed')
    expect(plugin.resumeDouyinShareByJs).toHaveBeenCalledOnce()

    // The user doesn't leave the app this time, so no check is started and the limit of 180,000 ms
    // ends the share.
    const second = requestDouyinShare(request)
    await vi.advanceTimersByTimeAsync(180_000)
    expect(await second).toBe('unconfirmed')
  })

  // Each case spoils a valid request. An id may not begin with 0, and of two ids neither is
  // picked.
  it.each([
    { why: 'another site’s link', change: { href: 'https://www.qova.example.evil/pages' } },
    { why: 'an image without https', change: { imageUrl: 'http://a.example/b.jpg' } },
    { why: 'no title', change: { title: ' ' } },
    { why: 'no video', change: { scene: 'publish' } },
    { why: 'an invalid song id', change: { scene: 'daily', href: `${link}?id=0012` } },
    { why: 'two song ids', change: { scene: 'daily', href: `${link}?id=1&id=2` } },
    {
      why: 'an invalid inviter id',
      change: { scene: 'daily', href: `${link}?id=1&invite_uid=x` },
    },
  ] as { why: string; change: Partial<DouyinShareRequest> }[])(
    'is refused for $why',
    async ({ change }) => {
      const share = requestDouyinShare({ ...request, ...change })
      await expect(share).rejects.toThrow('Share content is incomplete')
      expect(sent).toBeUndefined()
    },
  )

  it('links a daily story to the page of the song in the mini app', async () => {
    // The path is rebuilt from the known names, so "other" is dropped and the id moves to the
    // front.
    const share = requestDouyinShare({
      ...request,
      scene: 'daily',
      href: `${link}?from=share&other=1&id=7`,
    })
    answer({ status: 'success' })
    await share
    expect(sent?.miniAppUrl).toBe('pages/song/share?id=7&from=share')
  })
})
