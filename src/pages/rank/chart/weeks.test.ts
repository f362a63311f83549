/*
 * Checks that chartWeeks counts back from a fixed local time to the chart's first Monday, newest
 * week first.
 */
import { expect, it } from 'vitest'
import { chartWeeks } from './weeks'

it.each([
  { day: 'before the first chart', now: new Date(2026, 1, 8, 23, 59), weeks: 0 },
  {
    day: 'on the chart’s first Monday',
    now: new Date(2026, 1, 9),
    weeks: 1,
    latest: [2026, 7, '02.09-02.15'],
  },
  { day: 'a week later', now: new Date(2026, 1, 16), weeks: 2, latest: [2026, 8, '02.16-02.22'] },
  {
    day: 'in a week that belongs to two years',
    now: new Date(2030, 0, 2),
    weeks: 204,
    latest: [2030, 1, '12.31-01.06'],
  },
])('$day there are $weeks weeks', ({ now, weeks, latest }) => {
  const found = chartWeeks(now)
  expect(found).toHaveLength(weeks)
  const [first] = found
  // With no weeks `first` is undefined, and so is `latest` in the first case, which makes the two
  // equal.
  expect(first && [first.year, first.weekNum, first.dateRange]).toEqual(latest)
  expect(found.map(({ offset }) => offset)).toEqual([...found.keys()])
})
