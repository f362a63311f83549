/*
 * Checks the estimate over a long wait and how it is combined with the server's figure.
 */
import { expect, it } from 'vitest'
import { estimatedProgress, shownProgress } from './publishProgress'

it('the estimated progress never falls, and stops at 92 percent', () => {
  // Sixty steps of 5 s reach 295 s. An estimate of 18 s gives a span of 64 s, so the slow rise
  // ends at 154 s.
  const minutes = Array.from({ length: 60 }, (_, tick) => estimatedProgress(tick * 5000, 18))
  expect(minutes[0]).toBe(8)
  expect(minutes[12]).toBeLessThan(86) // after a minute
  expect(minutes).toEqual(minutes.toSorted((a, b) => a - b))
  expect(minutes.at(-1)).toBe(92)
})

it.each([
  { server: 90, estimated: 8, shown: 86 },
  { server: 100, estimated: 8, shown: 89 },
  { server: 100, estimated: 99, shown: 92 },
  { server: 3, estimated: 8, shown: 8 },
])(
  'shows $shown percent for $server from the server and an estimate of $estimated',
  ({ server, estimated, shown }) => {
    expect(shownProgress(server, estimated)).toBe(shown)
  },
)
