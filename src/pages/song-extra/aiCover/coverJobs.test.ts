/*
 * Checks the helpers for a cover job: how its candidates fill the slots, which states count as
 * running, finished or repeatable, and which status text it gets. The jobs go through
 * normalizeAiCoverJob first, as they do in useCoverJobs.
 */
import { expect, it } from 'vitest'
import { type AiCoverJob, normalizeAiCoverJob } from '@/services/aiCoverApi'
import { canRepeat, hasResults, isRunning, slotsOf, statusText } from './coverJobs'

const job = (facts: Partial<AiCoverJob>) =>
  normalizeAiCoverJob({ id: 1, ...facts }, { outputCount: 4 })

it('puts each cover in its place, or in the first free one if that is taken or missing', () => {
  // The first candidate takes slot 2. The second finds it taken, 9 is out of range and undefined
  // is no number, so these three fill slots 1, 3 and 4 in order.
  const places = [2, 2, 9, undefined]
  const candidates = places.map((variant_index, id) => ({ id, variant_index }))
  const slots = slotsOf(job({ output_count: 4, candidates }))
  expect(slots.map((candidate) => candidate?.id)).toEqual([1, 0, 2, 3])
  expect(slotsOf(job({ output_count: 2, candidates: [{ id: 5, rank: 2 }] }))[0]).toBeUndefined()
})

const ready = { id: 1, image_url: 'a.png', status: 'ready' }
const failed = { id: 2, status: 'failed', prompt: 'a boat' }

// The last case is a name that every plain object inherits, so a careless lookup would take it for
// a known status.
it.each([
  { status: 'prompt_failed', candidates: [], running: true, results: false, repeat: false },
  { status: 'completed', candidates: [ready], running: false, results: true, repeat: true },
  { status: 'completed', candidates: [], running: false, results: false, repeat: true },
  { status: 'failed', candidates: [failed], running: false, results: false, repeat: true },
  { status: 'constructor', candidates: [], running: false, results: false, repeat: false },
])(
  '$status job with $candidates.length covers: running $running, results $results, repeatable $repeat',
  ({ status, candidates, ...expected }) => {
    const one = job({ status, candidates })
    expect({ running: isRunning(one), results: hasResults(one), repeat: canRepeat(one) }).toEqual(
      expected,
    )
  },
)

it.each([
  { facts: { status: 'partial_success', refunded_credit: 5 }, text: /1.*refunded: 5/ },
  { facts: { status: 'partial_success' }, text: /^Covers generated: 1$/ },
  { facts: { status: 'odd', error_message: 'The queue is full' }, text: /^The queue is full$/ },
])('returns the status text for $facts', ({ facts, text }) => {
  expect(statusText(job({ ...facts, candidates: [ready] }))).toMatch(text)
})
