/*
 * Checks the ad services from the answer of the server to the tap on an ad. The API client,
 * navigation and dialogs are replaced where a test needs them, while the checks and list functions
 * run for real. Each test starts with a reset runtime and a clock that stands still, so expiry
 * times can be compared exactly.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { RuntimeError } from '@/runtime/error'
import * as feedback from '@/runtime/feedback'
import * as navigation from '@/runtime/navigation'
import { resetRuntime } from '@/runtime/testing'
import { apiClient } from '../base/apiClient'
import { normalizeExternalAdUrl, validateAdAction } from './adAction'
import { resolveAdSlots } from './adSlots'
import type { AdAction, AdItem } from './adTypes'
import { insertAtPositions, pickAdTags } from './feedAds'
import { openAd } from './openAd'
import { setLaunchAdEligibility, takeLaunchAdEligibility } from './launchAd'

type LaunchFacts = Parameters<typeof setLaunchAdEligibility>[0]

beforeEach(() => {
  // Fakes only Date, so promises and timers work as usual. The time is 1,000 s after 1970, the
  // base of the expiry times expected below.
  vi.useFakeTimers({ toFake: ['Date'], now: 1_000_000 })
  resetRuntime()
})
afterEach(() => void vi.useRealTimers())

// The second link fails because an app link has at most two parts before its query, and this one
// has three. The empty action has no type, so it falls through to the error that starts with
// "Only".
it.each<[AdAction, boolean]>([
  [{ type: 'internal', url: 'qova://song/player?id=1' }, true],
  [{ type: 'internal', url: 'qova://pages/song/detail?id=1' }, false],
  [{ type: 'external', url: 'https://shop.example:443/a?b#c' }, true],
  [{ type: 'external', url: 'https://shop.example:8443/' }, false],
  [{ type: 'external', url: 'https://user@shop.example/' }, false],
  [{ type: 'external', url: 'http://shop.example/' }, false],
  [{ type: 'external', url: 'https://shop.example/a b' }, false],
  [{ type: 'mini_program', app_id: 'wx0123456789abcdef' }, true],
  [{}, false],
])('an ad may lead to %j: %s', (action, isFine) => {
  const validate = () => validateAdAction(action)
  if (isFine) expect(validate()).toMatchObject({ type: action.type })
  else expect(validate).toThrow(/^(Invalid|Only)/)
})

it('decodes the address of an ad', () => {
  expect(normalizeExternalAdUrl('https%3A%2F%2Fshop.example%2Fa')).toBe('https://shop.example/a')
})

it.each([
  { ttl: 300, lives: 60, items: 1 },
  { ttl: 0, lives: 0, items: 0 },
  { ttl: -5, lives: 0, items: 0 },
])('an ad slot that is sent for $ttl s is valid for $lives s', async ({ ttl, lives, items }) => {
  const slot = { render_type: 'splash', ttl_seconds: ttl, items: [{ decision_id: 'a' }] }
  vi.spyOn(apiClient, 'post').mockResolvedValue({ status: 20000, data: { slots: { slot } } })
  const resolved = (await resolveAdSlots(['slot'])).slot!
  // With 300 s, the life is cut to 60 and the slot ends at 1,060. With 0 or -5 it ends at 1,000,
  // which is now, so its item is dropped.
  expect([resolved.valid_until, resolved.items.length]).toEqual([1_000 + lives, items])
})

describe('the launch ad', () => {
  it.each([
    { path: '', query: {}, scene: 1001, shows: true },
    { path: '/pages/mine/index', query: {}, scene: 1001, shows: true },
    { path: 'pages/song/detail', query: {}, scene: 1001, shows: false },
    { path: '', query: { id: '1' }, scene: 1001, shows: false },
    { path: '', query: {}, scene: 1044, shows: false },
  ])(
    'may be shown once after a launch with path "$path", query $query and scene $scene: $shows',
    ({ shows, ...launch }) => {
      setLaunchAdEligibility(launch as LaunchFacts)
      expect(takeLaunchAdEligibility()).toBe(shows)
      // The first call used up the permission, so the second one gets false even after a plain
      // start.
      expect(takeLaunchAdEligibility()).toBe(false)
    },
  )
})

it('ads replace the songs at their positions, and are dropped if the list has no such position', () => {
  const entry = (position: number) => ({ position, item: `ad${position}` as never })
  // "first" moves "a" to position 2, where ad2 replaces it. Positions 0 and 2.5 are no places in a
  // list, and 4 is past the end of three elements.
  expect(insertAtPositions(['a', 'b'], [0, 2, 2.5, 4].map(entry), 'first')).toEqual([
    'first',
    'ad2',
    'b',
  ])
})

it('an ad shows at most three tags, without duplicates and remarks in brackets', () => {
  const tags = ['民谣 (慢)', 'Pop', 'pop', ' ', '夜晚（安静）', 'Rock (live)', 'more']
  // "pop" counts as a repeat of "Pop", and the blank tag is dropped, so "Rock" would be the fourth
  // and is cut off.
  expect(pickAdTags(tags)).toEqual(['民谣', 'Pop', '夜晚'])
})

it.each([
  { why: 'fails to open', cancelled: false, offers: 1 },
  { why: 'is blocked, e.g. for minors', cancelled: true, offers: 0 },
])('if an ad’s page $why, its link is offered $offers times', async ({ cancelled, offers }) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const failure = new RuntimeError('navigateTo:fail', { cancelled })
  vi.spyOn(navigation, 'navigateTo').mockRejectedValue(failure)
  const ask = vi.spyOn(feedback, 'showModal').mockResolvedValue({ confirmed: false, text: '' })
  const action = { type: 'external', url: 'https://shop.example/' }
  expect(await openAd({ decision_id: 'a', action } as AdItem)).toBe(false)
  // The dialog is not awaited by openAd, but it is requested before openAd resolves, so the count
  // is final here.
  expect(ask).toHaveBeenCalledTimes(offers)
})
