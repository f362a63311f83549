/*
 * Checks how covers are dealt into three groups, and how many columns and rows then fill a narrow
 * or a wide window.
 */
import { expect, it } from 'vitest'
import { dealCovers, wallColumns } from './coverWall'

const covers = (count: number) => Array.from({ length: count }, (_, index) => `cover ${index}`)

// With 4 covers, the share is ceil(4 / 3) = 2, so the groups get 2, 2 and 0; the first two are
// repeated up to 4, and the empty one stays empty.
it.each([
  { count: 40, lengths: [6, 6, 6] },
  { count: 15, lengths: [5, 5, 5] },
  { count: 4, lengths: [4, 4, 0] },
  { count: 1, lengths: [4, 0, 0] },
])('deals $count covers into groups of $lengths', ({ count, lengths }) => {
  expect(dealCovers(covers(count)).map(({ length }) => length)).toEqual(lengths)
})

// For 1024 × 768, the room is 1.4 × 1024 + 20 = 1453.6, which gives 6 columns about 242 wide;
// 1075.2 / 242 rounds up to 5, plus 1 makes 6 rows.
it.each([
  { width: 390, height: 844, columns: 3, rows: 5 },
  { width: 1024, height: 768, columns: 6, rows: 6 },
  { width: 1366, height: 1024, columns: 8, rows: 7 },
])('fills a window of $width × $height', ({ width, height, columns, rows }) => {
  const wall = wallColumns(dealCovers(covers(15)), { width, height })
  expect(wall.map(({ covers }) => covers.length)).toEqual(
    Array.from({ length: columns }, () => rows),
  )
})
