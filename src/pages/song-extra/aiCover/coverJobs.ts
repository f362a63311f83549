/** Texts and states of a cover job. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { AiCoverCandidate, AiCoverJob } from '@/services/aiCoverApi'
import { parseDateTime, twoDigits } from '@/utils/time'

/**
 * The keys double as the list of running states, so useCoverJobs also polls a job with a status
 * added here. `prompt_failed` is among them: such a job has not ended yet.
 */
const runningTexts: Record<string, PlainMessageKey> = {
  queued: 'song_extra.ai_cover.waiting_to_begin',
  prompting: 'song_extra.ai_cover.conceiving',
  prompt_failed: 'song_extra.ai_cover.confirming_the_generated_results',
  generating: 'song_extra.ai_cover.drawing',
  transferring: 'song_extra.ai_cover.saving',
}

/**
 * Object.hasOwn keeps inherited names such as `constructor` from counting as a state. No job means
 * not running.
 */
export const isRunning = (job?: AiCoverJob): boolean =>
  job !== undefined && Object.hasOwn(runningTexts, job.status)

const isDone = ({ status }: AiCoverJob) => status === 'completed' || status === 'partial_success'

/**
 * A picture without a status counts as ready; one with a status other than `ready` doesn't, even
 * if it has an address.
 */
export const isReady = ({ image_url, status }: AiCoverCandidate): boolean =>
  Boolean(image_url) && (!status || status === 'ready')

export const readyOnes = (job: AiCoverJob): AiCoverCandidate[] => job.candidates.filter(isReady)

/**
 * A failed job has no results here, even if some of its pictures are ready.
 */
export const hasResults = (job: AiCoverJob): boolean => isDone(job) && readyOnes(job).length > 0

/** True for finished jobs, and for failed ones if the server had written a prompt. */
export const canRepeat = (job: AiCoverJob): boolean =>
  isDone(job) || job.candidates.some(({ prompt }) => prompt)

/** Returns one entry for each picture of the job. A candidate whose place is taken gets the first free one. */
export function slotsOf(job: AiCoverJob): (AiCoverCandidate | undefined)[] {
  // Array.from fills the array with real undefined entries, so `place in slots` below is a plain
  // range check. In a sparse array it would be false for free places too.
  const slots = Array.from<AiCoverCandidate | undefined>({ length: job.output_count })
  const others = job.candidates.filter((candidate) => {
    // Places count from 1 and indexes from 0. Without either number this gives NaN, which fails
    // the integer test.
    const place = Number(candidate.variant_index ?? candidate.rank) - 1
    const isFree = Number.isInteger(place) && place in slots && slots[place] === undefined
    if (isFree) slots[place] = candidate
    return !isFree
  })
  // With four slots and candidates A and B both at place 2, A stays at index 1 and B is shifted
  // into index 0, while indexes 2 and 3 stay undefined. Candidates beyond the number of slots are
  // dropped.
  return slots.map((candidate) => candidate ?? others.shift())
}

export function statusText(job: AiCoverJob): string {
  const running = runningTexts[job.status]
  if (running) return translate(running)
  const ready = readyOnes(job).length
  const refunded = job.refunded_credit ?? 0
  if (job.status === 'partial_success' && refunded > 0) {
    return translate('song_extra.ai_cover.tickets_have_been_generated_credits_have', {
      value1: ready,
      value2: refunded,
    })
  }
  if (isDone(job)) {
    return translate('song_extra.ai_cover.pictures_have_been_generated', { value1: ready })
  }
  return coverFailureText(job)
}

export function coverFailureText({ status, error_message }: AiCoverJob): string {
  if (status === 'failed_refunded') {
    return translate('song_extra.ai_cover.generation_failed_credits_have_been_returned')
  }
  return error_message || translate('song_extra.ai_cover.generation_failed_please_try_again_later')
}

/** Returns the text in an empty place of a running job. */
export function slotText(job: AiCoverJob, candidate: AiCoverCandidate | undefined, place: number) {
  const values = { value1: place }
  // Comes before the job's status, as one picture can have failed while the job is still drawing
  // the others.
  if (candidate?.status === 'failed') {
    return translate('song_extra.ai_cover.plan_has_not_been_generated_yet', values)
  }
  switch (job.status) {
    case 'prompt_failed':
      return translate('song_extra.ai_cover.confirming_the_generated_results')
    case 'transferring':
      return translate('song_extra.ai_cover.saving_plan', values)
    case 'generating':
      return translate('song_extra.ai_cover.drawing_plan', values)
    default:
      return translate('song_extra.ai_cover.conceiving_a_plan', values)
  }
}

/** Returns a text like "Today 09:05" or "4/12 09:05". */
export function jobTime({ created_at }: AiCoverJob): string {
  if (!created_at) return translate('song.comments.just_now')
  const at = new Date(parseDateTime(created_at))
  if (Number.isNaN(at.getTime())) return ''
  const hours = twoDigits(at.getHours())
  const minutes = twoDigits(at.getMinutes())
  // Compares local calendar days, so a job from 23:59 is no longer "today" two minutes later.
  return at.toDateString() === new Date().toDateString()
    ? translate('song_extra.ai_cover.today', { value1: hours, value2: minutes })
    : translate('song_extra.ai_cover.april', {
        value1: at.getMonth() + 1,
        value2: at.getDate(),
        value3: hours,
        value4: minutes,
      })
}
