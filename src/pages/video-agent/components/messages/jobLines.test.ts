/*
 * Compares the texts made from bare job records with the English words that a user reads. A
 * changed translation therefore breaks these tests as well as changed logic.
 */
import { expect, it } from 'vitest'
import { jobName, jobsHeading, jobState } from './jobLines'

// The clip at index 4 is called 1, as its `segment_index` of 0 wins over its place in the list.
it.each([
  [{ job_type: 'asset' }, 0, 1, 'Preview'],
  [{ job_type: 'asset' }, 1, 2, 'Preview 2'],
  [{ job_type: 'video', segment_index: 0 }, 4, 5, 'Video clip 1'],
  [{ job_type: 'video' }, 2, 3, 'Video clip 3'],
  [{ job_type: 'assembly' }, 5, 6, 'Automatic clipping'],
])('names the job %o at index %i of %i "%s"', (job, index, count, name) => {
  expect(jobName(job, index, count)).toBe(name)
})

// An empty list must not count as completed, and one failure outranks a job that is still running.
it.each([
  [[], true, 'Preview in progress'],
  [[], false, 'Making video'],
  [['completed', 'completed'], false, 'Preview completed'],
  [['completed', 'failed', 'processing'], false, 'One item was not completed'],
  [['completed', 'queued'], true, 'Preview in progress'],
])('jobs with states %o (designs: %s) have the heading "%s"', (states, areDesigns, heading) => {
  const jobs = states.map((status) => ({ status }))
  expect(jobsHeading(jobs, areDesigns)).toBe(heading)
})

it('shows "Saved" for an unknown state', () => {
  expect([{ status: 'failed' }, { status: 'cancelled' }, {}].map(jobState)).toEqual([
    'Need to retry',
    'Saved',
    'Saved',
  ])
})
