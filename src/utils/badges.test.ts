/*
 * Checks the functions that badge pages share, from counting badges to reading celebrations. Days
 * are counted from a fixed moment, so the results don't depend on when the tests run.
 */
import { describe, expect, it } from 'vitest'
import {
  badge3dPreviewPath,
  type BadgeSeries,
  countOwnedBadges,
  eventBadgeYear,
  honorDaysLeft,
  honorRetentionText,
  readCelebrations,
} from './badges'

it('counts each series once, and the weekly chart once', () => {
  const owned = {
    code: '',
    name: '',
    levels: [1, 2].map((n) => ({ code: '', level_no: n, owned: true })),
  }
  const honor = (kind: string) => ({ kind, code: '', status: '' })
  // Two series with an owned level, the honour of kind `other` and the `wave_badge` make 4. The
  // series without levels and both `wave_rank` honours add nothing.
  expect(
    countOwnedBadges({
      series: [owned, owned, { code: '', name: '', levels: [] }],
      active_honors: [honor('wave_rank')],
      honor_history: [honor('wave_rank'), honor('other')],
      wave_badge: { code: 'wave_top10' },
    }),
  ).toBe(4)
  expect(countOwnedBadges(null)).toBe(0)
})

// In `route_12026_b` the digits 2026 follow a 1 instead of an underscore, so they aren't taken for
// a year.
it.each([
  [{ start_at: '2026-09-20' }, '2026'],
  [{ code: 'festival_mid_autumn_2026' }, '2026'],
  [{ code: 'route_12026_b' }, ''],
  [{ acquisition_type: 'milestone', start_at: '2026-09-20' }, ''],
] as [Partial<BadgeSeries>, string][])('the year of %j is “%s”', (series, year) =>
  expect(eventBadgeYear({ code: 'x', name: '', acquisition_type: 'event', ...series })).toBe(year),
)

describe('an honour', () => {
  // The expected days fit end times read as UTC+8: 08:00 on the 30th is then exactly seven days
  // away, and 07:00 on the 24th is 23 hours away, rounded up to 1.
  const now = Date.parse('2026-12-23T00:00:00Z')

  it.each([
    ['2026-12-30 08:00:00', 7],
    ['2026-12-24 07:00:00', 1],
    ['2026-12-01 00:00:00', 0], // never negative
    ['soon', null],
    [undefined, null],
  ])('that ends %s has %s days left', (end, days) => expect(honorDaysLeft(end, now)).toBe(days))

  it('is said to last for seven days if its end is unknown', () => {
    expect(honorRetentionText(null)).toBe(honorRetentionText(7))
    expect(honorRetentionText(6)).toContain('remaining')
  })
})

it('builds the address of a badge, with level 1 by default and with the user if there is one', () => {
  const page = '/pages/profile/badge-3d-preview'
  // Level 0 counts as missing and becomes 1.
  expect(badge3dPreviewPath('a b', 0)).toBe(`${page}?series_code=a%20b&level=1`)
  expect(badge3dPreviewPath('a', 2, 7)).toBe(`${page}?series_code=a&level=2&user_id=7`)
})

it('reads celebrations with either field name of their presentation, and skips incomplete ones', () => {
  const presentation = { model_key: 'festival_image_plaque' }
  const found = readCelebrations([
    { id: 1, series_code: 'a', presentation, celebration: { theme: 'Mid_Autumn', body: 7 } },
    { id: 2, series_code: 'b', presentation_config: presentation, interactive_3d_enabled: false },
    { id: 3 },
    null,
  ])
  // The number 7 isn't text, so `body` becomes empty. The record with only an id is dropped, as it
  // has no `series_code`.
  expect(found).toMatchObject([
    {
      theme: 'mid_autumn',
      body: '',
      level_no: 1,
      interactive_3d_enabled: true,
      presentation_config: presentation,
    },
    { theme: 'festival', interactive_3d_enabled: false, presentation_config: presentation },
  ])
  expect(readCelebrations(undefined)).toEqual([])
})
