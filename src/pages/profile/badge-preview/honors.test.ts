/*
 * Checks how honours of the weekly chart are gathered from a wall, looked up by code and week, and
 * worded. Each honour is built from its week and is expired unless a case says otherwise.
 */
import { expect, it } from 'vitest'
import type { HonorBadge } from '@/utils/badges'
import { chartHonors, findHonor, historyLine, validityText } from './honors'

const honor = (week: string, facts: Partial<HonorBadge> = {}): HonorBadge => ({
  kind: 'wave_rank',
  code: 'wave_top10',
  status: 'expired',
  period_key: week,
  awarded_at: `${week} 10:00:00`,
  ...facts,
})

it('finds the newest honour of a kind, or the one of a given week', () => {
  // The newest honour sits in the history, not among the active ones, so finding it needs both
  // lists sorted together. The entry of kind 'x' is no chart honour, which leaves three of four.
  const wall = {
    active_honors: [honor('2026-12-07')],
    honor_history: [honor('2026-11-02'), honor('2026-12-14'), honor('', { kind: 'x', code: 'x' })],
  }
  const honors = chartHonors(wall)
  expect(honors).toHaveLength(3)
  expect(findHonor(honors, 'wave_top10')?.period_key).toBe('2026-12-14')
  expect(findHonor(honors, 'wave_top10', '2026-11-02')?.period_key).toBe('2026-11-02')
  expect(findHonor(honors, 'wave_top10', '2026-01-01')).toBeUndefined()
})

it('names the display period of an expired honour only if it is known', () => {
  const known = honor('2026-12-07', { expires_at: '2026-12-14 10:00:00' })
  expect(historyLine(known)).toBe('Weekly chart · Dec 7, 2026 · Display period: 12/7–12/14')
  expect(historyLine(honor('2026-12-07'))).toBe('Weekly chart · Dec 7, 2026')
  // Without an end date there is no period to name, so a general text takes its place here, while
  // historyLine leaves that part out.
  expect(validityText(honor('2026-12-07'))).toBe('Archived honor')
})
