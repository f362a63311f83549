/*
 * Checks that equal data keeps its old object identity, so `toBe` matters here more than
 * `toEqual`.
 */
import { expect, it } from 'vitest'
import { keepEqual, keepEqualRows } from './keepEqual'

it('keeps the old objects for unchanged parts, and takes over all changes', () => {
  const before = { jobs: [{ id: 1, done: false }, { id: 2 }], plan: { title: 'Roof' }, old: 1 }
  const now = { jobs: [{ id: 1, done: true }, { id: 2 }], plan: { title: 'Roof' } }
  const kept = keepEqual(before, now)
  expect(kept).toEqual(now)
  expect(kept.plan).toBe(before.plan)
  expect(kept.jobs[1]).toBe(before.jobs[1])
  // The clone shares no objects with `kept`, so identity can only come from the comparison.
  expect(keepEqual(kept, structuredClone(now))).toBe(kept)
  // An empty list and an empty object must not count as equal.
  expect(keepEqual([], {})).toEqual({})
})

it('keeps the old objects for rows that have only moved', () => {
  const before = [{ id: 'a' }, { id: 'b' }]
  const now = keepEqualRows(before, [{ id: 'b' }, { id: 'c' }])
  expect(now[0]).toBe(before[1])
  expect(keepEqualRows(now, structuredClone(now))).toBe(now)
})
