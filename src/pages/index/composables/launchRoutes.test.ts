/*
 * Feeds the query of a link to `resolveLaunchDeepLink` and compares the whole address that comes
 * back. The rows leave out the shared `/pages/`, and `undefined` stands for a link that opens
 * nothing.
 */
import { expect, it } from 'vitest'
import { resolveLaunchDeepLink } from './launchRoutes'

// 99 proofs are the most that a link may ask for, so 100 gives no page. In '3,3,0,5' the repeated
// 3 and the 0 are dropped, and the comma is encoded as %2C.
it.each([
  [
    { tierId: '12', continuous: '1', entry: ' ad ' },
    'features/membership?target_tier_id=12&continuous=1&entry=ad',
  ],
  [{ tierId: '007' }, undefined],
  [{ evidence_scene: 'quota', quantity: '99' }, 'song-extra/evidence-rights?restore_quantity=99'],
  [{ evidence_scene: 'quota', quantity: '100' }, undefined],
  [{ evidence_scene: 'single', song_id: '4' }, 'song-extra/cert-pay?song_id=4'],
  [
    { evidence_scene: 'batch', song_ids: '3,3,0,5' },
    'song-extra/evidence-batch-select?restore_song_ids=3%2C5',
  ],
  [{ evidence_scene: 'constructor' }, undefined],
  [{ song_id: '4' }, undefined],
])('a link with %o opens %s', (query, page) => {
  // `&&` keeps an undefined page undefined instead of making it "/pages/undefined".
  expect(resolveLaunchDeepLink(query)).toBe(page && `/pages/${page}`)
})
