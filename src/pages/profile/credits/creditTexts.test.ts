/*
 * Checks the label of a credit record, whether its description is worth showing beside that label,
 * and the choice and order of credits that expire soon. The records and batches are built here
 * from a few facts each, and the current time is passed in, so the results don't depend on the day
 * of the run.
 */
import { expect, it } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import type { CreditRecord } from '@/services/paymentService'
import { creditActionLabel, creditRecordShowsDescription, expiringBatches } from './creditTexts'

const record = (facts: Partial<CreditRecord>): CreditRecord => ({
  id: 1,
  action: 'music_generation',
  credit: -20,
  created_at: '',
  ...facts,
})

it.each([
  {
    facts: { description: '生成音乐', action_text: 'Music Generation' },
    label: 'Music Generation',
    shows: false,
  },
  {
    facts: { action: 'stem', description: '<b>Two parts</b', action_text: 'Stems' },
    label: 'Stems',
    shows: true,
  },
  {
    facts: { action: 'aigc_cover_refund', description: 'x' },
    label: 'Credit adjustment',
    shows: false,
  },
])('a record with $facts has the label "$label"', ({ facts, label, shows }) => {
  // The label depends on the language: in zh-Hans the description would go before action_text.
  setLocalePreference('en')
  expect(creditActionLabel(record(facts))).toBe(label)
  expect(creditRecordShowsDescription(record(facts))).toBe(shows)
})

it('lists credits that expire within 30 days, counted in calendar days', () => {
  // An hour before midnight in local time, so that two hours ahead is already tomorrow.
  const now = new Date(2026, 2, 5, 23).getTime()
  const ends = (hours: number) => new Date(now + hours * 3_600_000).toISOString().slice(0, 19) + 'Z'
  const batch = (id: number, hours: number, status = 'active') => ({
    id,
    status,
    balance: 1,
    expire_time: ends(hours),
  })
  // Batch 1 ends after 31 days and batch 4 is used, so both drop out. Batch 3 ends at 23:30 today,
  // batch 2 at 1:00 tomorrow.
  const batches = [batch(1, 24 * 31), batch(2, 2), batch(3, 0.5), batch(4, 1, 'used')]
  const found = expiringBatches(batches, now).map(({ id, daysUntilExpiry }) => [
    id,
    daysUntilExpiry,
  ])
  expect(found).toEqual([
    [3, 0],
    [2, 1],
  ])
})
