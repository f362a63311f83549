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
  vi.useFakeTimers({ toFake: ['Date'], now: 1_000_000 })
  resetRuntime()
})
afterEach(() => void vi.useRealTimers())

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

it('an address that was encoded twice is read', () => {
  expect(normalizeExternalAdUrl('https%3A%2F%2Fshop.example%2Fa')).toBe('https://shop.example/a')
})

it.each([
  { ttl: 300, lives: 60, items: 1 },
  { ttl: 0, lives: 0, items: 0 },
  { ttl: -5, lives: 0, items: 0 },
])('a slot for $ttl s is shown for $lives', async ({ ttl, lives, items }) => {
  const slot = { render_type: 'splash', ttl_seconds: ttl, items: [{ decision_id: 'a' }] }
  vi.spyOn(apiClient, 'post').mockResolvedValue({ status: 20000, data: { slots: { slot } } })
  const resolved = (await resolveAdSlots(['slot'])).slot!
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
    'shows after a launch with $path $query $scene: $shows, and only once',
    ({ shows, ...launch }) => {
      setLaunchAdEligibility(launch as LaunchFacts)
      expect(takeLaunchAdEligibility()).toBe(shows)
      expect(takeLaunchAdEligibility()).toBe(false)
    },
  )
})

it('ads take the place of songs, and only where there is one', () => {
  const entry = (position: number) => ({ position, item: `ad${position}` as never })
  expect(insertAtPositions(['a', 'b'], [0, 2, 2.5, 4].map(entry), 'first')).toEqual([
    'first',
    'ad2',
    'b',
  ])
})

it('tags are few, without remarks and without repetition', () => {
  const tags = ['民谣 (慢)', 'Pop', 'pop', ' ', '夜晚（安静）', 'Rock (live)', 'more']
  expect(pickAdTags(tags)).toEqual(['民谣', 'Pop', '夜晚'])
})

it.each([
  { why: 'fails', cancelled: false, offers: 1 },
  { why: 'is refused, as to minors', cancelled: true, offers: 0 },
])('a page that $why is offered as a link $offers times', async ({ cancelled, offers }) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const failure = new RuntimeError('navigateTo:fail', { cancelled })
  vi.spyOn(navigation, 'navigateTo').mockRejectedValue(failure)
  const ask = vi.spyOn(feedback, 'showModal').mockResolvedValue({ confirmed: false, text: '' })
  const action = { type: 'external', url: 'https://shop.example/' }
  expect(await openAd({ decision_id: 'a', action } as AdItem)).toBe(false)
  expect(ask).toHaveBeenCalledTimes(offers)
})
