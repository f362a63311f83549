/*
 * Checks that the id of a push job is found under both spellings, in a route and inside nested
 * records or JSON text.
 */
import { expect, it } from 'vitest'
import { flattenPushPayload, readPushJobId } from './pushPayload'

it.each([
  { push_job_id: 5 },
  { pushJobId: '5' },
  { route: '/pages/song/detail?push_job_id=5#top' },
  { route: '/#/pages/song/detail?id=7&push_job_id=5' },
  { payload: { data: JSON.stringify({ push_job_id: 5 }) } },
  { payload: { data: { id: 1 } }, data: { push_job_id: 5 } },
])('finds the id of the push job in %j', (payload) => {
  expect(readPushJobId(flattenPushPayload(payload))).toBe(5)
})

it('a message is unwrapped six times, and no more', () => {
  // The outer record has depth 0, so six wraps put the id at depth 6, the last one that is read.
  const wrap = (times: number): object => (times ? { data: wrap(times - 1) } : { push_job_id: 5 })
  expect([6, 7].map((times) => readPushJobId(flattenPushPayload(wrap(times))))).toEqual([5, 0])
})
