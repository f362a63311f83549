/** A line of text for each running job: drawing, filming and cutting. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { numberOf, type ServerRecord } from '@/utils/serverFields'

const CARD = 'video_agent.video_workflow_card'

/**
 * The keys are `unknown` because a record's `status` is untyped. Looking up a missing status just
 * finds nothing.
 */
const STATES = new Map<unknown, PlainMessageKey>([
  ['queued', 'chat.message.waiting'],
  ['processing', 'chat.attachment_preview.processing'],
  ['completed', 'chat.message.completed'],
  ['failed', `${CARD}.need_to_retry`],
])

export function jobName(
  { job_type, segment_index }: ServerRecord,
  index: number,
  count: number,
): string {
  if (job_type === 'assembly') return translate(`${CARD}.automatic_clipping`)
  if (job_type !== 'asset') {
    // `??` keeps a segment index of 0, which gives clip 1. Without a segment index the place in
    // the list counts: index 2 gives clip 3.
    return translate(`${CARD}.video_clip`, { value1: (numberOf(segment_index) ?? index) + 1 })
  }
  // A single design gets no number.
  return count > 1
    ? translate(`${CARD}.preview`, { value1: index + 1 })
    : translate(`${CARD}.preview_2`)
}

export const jobState = ({ status }: ServerRecord): string =>
  translate(STATES.get(status) ?? 'song.actions.saved')

export function jobsHeading(jobs: ServerRecord[], areDesigns: boolean): string {
  const has = (status: string) => jobs.some((job) => job.status === status)
  // `every` is true for an empty list, so without the length check a list with no jobs would be
  // called completed.
  if (jobs.length > 0 && jobs.every(({ status }) => status === 'completed')) {
    return translate(`${CARD}.preview_completed`)
  }
  // One failed job decides the heading even while others are queued or processing.
  if (has('failed')) return translate(`${CARD}.one_item_was_not_completed`)
  return translate(areDesigns ? `${CARD}.preview_in_progress` : `${CARD}.making_video`)
}
