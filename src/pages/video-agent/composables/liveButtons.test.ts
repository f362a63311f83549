/*
 * Checks which buttons still work, what a failed film offers to retry, and when a film counts as
 * stalled. Small builders make a film at revision 4, a message, a button and a job, and each case
 * changes just the facts it is about. The cases for isLive and isStalled are tables whose first
 * column completes the test's name.
 */
import { expect, it } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import type { VideoJob, VideoProject } from '@/services/videoAgentRecords'
import type { VideoActionCommand, VideoDirectorMessage } from '../records'
import { createMessage } from './directorReply'
import { failedSegmentRetryAction, isLive, isStalled, recoveryLabelOf } from './liveButtons'

/**
 * The cast lets a test give just the fields that matter to it.
 */
const film = (facts: Partial<VideoProject> = {}) =>
  ({ project_id: 'p', current_revision: 4, stage: 'plan_review', ...facts }) as VideoProject
const card = (facts: Partial<VideoDirectorMessage> = {}) =>
  createMessage({ id: '1', role: 'assistant', text: '', ...facts })
/**
 * Without a command the button has no video_action at all and works through its text. An empty
 * command gives it a video_action with no revision, which is a different case.
 */
const button = (command?: Partial<VideoActionCommand>, user_message?: string) => ({
  action_id: 'a',
  label: 'Go',
  intent: 'confirm_current',
  payload: { user_message },
  ...(command && { video_action: { intent: 'resume_current', ...command } }),
})

// The last column tells whether the message is the last one, and is true if left out. A missing
// revision becomes NaN, which equals no number, so one such button disables its neighbour for
// revision 4 too. The old card has a usable text, but its revision 3 decides. A retryable message
// passes before its buttons are looked at.
it.each<[string, boolean, Partial<VideoDirectorMessage>, boolean?]>([
  ['for the current revision', true, { actions: [button({ project_revision: 4 })] }],
  ['for an older revision', false, { actions: [button({ project_revision: 3 })] }],
  [
    'beside one with no revision',
    false,
    { actions: [button({ project_revision: 4 }), button({})] },
  ],
  [
    'that changes the mode',
    false,
    { actions: [button({ project_revision: 4, target_mode: 'x' })] },
  ],
  ['with just a text, in the last message', true, { actions: [button(undefined, 'Yes')] }],
  ['with just a text, in an old message', false, { actions: [button(undefined, 'Yes')] }, false],
  ['on an old card', false, { templateData: { revision: 3 }, actions: [button(undefined, 'Yes')] }],
  ['in a message of the user', false, { role: 'user' }],
  ['that retries a failed turn', true, { retryable: true, actions: [button({})] }, false],
])('a button %s works: %s', (_, lives, facts, isLast = true) =>
  expect(isLive(card(facts), film(), isLast)).toBe(lives),
)

/**
 * The id is the segment's index as text, which lets failedFilm list the same jobs in the plan.
 */
const job = (segment_index: number, status: VideoJob['status']): VideoJob => ({
  job_id: `${segment_index}`,
  job_type: 'video',
  segment_index,
  status,
})
/**
 * The plan names just the given jobs. Job 9 has failed as well but isn't in the plan, so it must
 * not be counted.
 */
const failedFilm = (...jobs: VideoJob[]) =>
  film({
    stage: 'generation_confirmation',
    status: 'failed',
    director_plan: { generation: { jobs: jobs.map(({ job_id }) => ({ job_id })) } },
    generation_jobs: [...jobs, job(9, 'failed')], // belongs to an earlier version of the film
  })

it('offers to retry only the failed segments', () => {
  setLocalePreference('en')
  const one = failedFilm(job(0, 'completed'), job(1, 'failed'))
  // Segments count from 0 in the data and from 1 in the label, so index 1 is segment 2.
  expect(recoveryLabelOf(one)).toBe('Retry segment 2')
  expect(failedSegmentRetryAction(one)?.video_action).toEqual({
    intent: 'start_generation',
    project_revision: 4,
  })
  expect(recoveryLabelOf(failedFilm(job(0, 'failed'), job(1, 'failed')))).toBe(
    'Retry failed segments',
  )
  // The sole failed job here is number 9, which the plan doesn't name, so there is nothing to
  // retry.
  expect(failedSegmentRetryAction(failedFilm(job(0, 'completed')))).toBeUndefined()
})

// A queued job normally means that work goes on, but a failed status outweighs it. A last message
// from the user means that the answer is still to come, so the film isn't stalled.
it.each<[string, boolean, Partial<VideoProject>, Partial<VideoDirectorMessage>?]>([
  ['offers no next step', true, {}],
  ['offers a next step', false, {}, { actions: [button({ project_revision: 4 })] }],
  ['is being made', false, { generation_jobs: [job(0, 'processing')] }],
  ['has failed with jobs waiting', true, { status: 'failed', generation_jobs: [job(0, 'queued')] }],
  ['is finished', false, { stage: 'completed' }],
  ['waits for the director’s answer', false, {}, { role: 'user' }],
])('a film that %s is stalled: %s', (_, needsHelp, facts, last) =>
  expect(isStalled(film(facts), card(last))).toBe(needsHelp),
)
