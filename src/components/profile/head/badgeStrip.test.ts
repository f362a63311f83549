/*
 * Checks the order, the limit and the total of a profile's badge strip, and the address of a
 * badge's small picture. The helpers series and honor build little more than the levels and ranks
 * from which the expected entries follow.
 */
import { expect, it } from 'vitest'
import { badgeThumbnail, composeBadgeStrip } from './badgeStrip'

const series = (code: string, ...owned: number[]) => ({
  code,
  name: code,
  levels: owned.map((level_no) => ({ code: `${code}${level_no}`, level_no, owned: true })),
})
const honor = (source_rank: number, status = 'active', code = 'wave_top10') => ({
  kind: 'wave_rank',
  code,
  status,
  source_rank,
})

it('shows the best active honour, then the worn badge, then the best badge of every other series', () => {
  // The expired honour is dropped before ranks are compared, and rank 1 beats 10. In series b the
  // worn b1 displaces the higher b2, and c has no owned level, so it gives no entry.
  const { entries, total } = composeBadgeStrip({
    active_honors: [honor(10), honor(1, 'active', 'unheard_of'), honor(0, 'expired')],
    equipped_badge: { code: 'b1', series_code: 'b' },
    series: [series('a', 1, 3, 2), series('b', 1, 2), { code: 'c', name: 'c', levels: [] }],
  })
  expect(entries.map(({ key, kind }) => [key, kind])).toEqual([
    ['wave:unheard_of', 'wave'],
    ['owned:b', 'equipped'],
    ['owned:a', 'owned'],
  ])
  expect(entries[0]!.icon).toContain('sheaf-rank-1.png')
  expect(total).toBe(3)
})

it('shows seven badges at most, but counts all of them', () => {
  const { entries, total } = composeBadgeStrip({
    active_honors: [honor(4)],
    wave_badge: { code: 'wave_top10' },
    series: [...'abcdefghi'].map((code) => series(code, 1)),
  })
  // One honour and nine series make ten entries before the cut. The total of ten can't come from
  // the seven that are left, so it has to come from countOwnedBadges.
  expect(entries).toHaveLength(7)
  expect(total).toBe(10)
})

it.each([
  ['https://a.example/b.svg?v=1', 'https://a.example/b.svg?v=1'],
  ['https://a.example/b.png#x', 'https://a.example/b.png?imageMogr2/thumbnail/96x96#x'],
  ['https://a.example/b.png?v=1', 'https://a.example/b.png?v=1&imageMogr2/thumbnail/96x96'],
  ['', ''],
])('requests the small version of %s as %s', (url, small) =>
  expect(badgeThumbnail(url)).toBe(small),
)
