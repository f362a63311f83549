/*
 * Checks how `normalizeVideoCardOptions` turns the server's limits, suggested clip and flags into
 * usable options.
 */
import { expect, it } from 'vitest'
import { normalizeVideoCardOptions } from './songVideos'

// The minimum of 500 is raised to 1000, and the maximum and standard length are cut to 20,000.
it('limits the length of a clip to that of the song', () => {
  const clip = { min_duration_ms: 500, max_duration_ms: 100_000, default_duration_ms: 30_000 }
  const options = normalizeVideoCardOptions({ song_duration_ms: 20_000, clip })
  expect(options.clip).toMatchObject({
    ...{ minDuration: 1000, maxDuration: 20_000, defaultStart: 0, defaultEnd: 20_000 },
  })
})

// The standard limits apply: 10,000 to 40,000, with a length of 30,000. A clip past the end moves
// back, so 90,000 to 140,000 becomes 70,000 to 100,000.
it.each([
  { asked: [60_000, 90_000], given: [60_000, 90_000] },
  { asked: [60_000, undefined], given: [60_000, 90_000] },
  { asked: [60_000, 50_000], given: [60_000, 90_000] },
  { asked: [90_000, 140_000], given: [70_000, 100_000] },
  { asked: [0, 90_000], given: [0, 40_000] },
  { asked: [95_000, 99_000], given: [90_000, 100_000] },
])('starts with the clip $given if the server suggests $asked', ({ asked, given }) => {
  const [default_start_ms, default_end_ms] = asked
  const { clip } = normalizeVideoCardOptions({
    song_duration_ms: 100_000,
    clip: { default_start_ms, default_end_ms },
  })
  expect([clip.defaultStart, clip.defaultEnd]).toEqual(given)
})

// Empty text counts as no answer, so the standard for `isOwner`, false, applies.
it.each([
  { said: 'off', isOwner: false },
  { said: 'yes', isOwner: true },
  { said: '', isOwner: false },
  { said: 1, isOwner: true },
])('reads the flag "$said" as $isOwner', ({ said, isOwner }) => {
  expect(normalizeVideoCardOptions({ is_owner: said }).isOwner).toBe(isOwner)
})
