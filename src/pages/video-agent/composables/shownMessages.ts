/** Filters a film's messages, and decides which changes the film still allows. */
import type { VideoProject } from '@/services/videoAgentRecords'
import { asRecord, recordsOf, type ServerRecord } from '@/utils/serverFields'
import type { VideoDirectorMessage } from '../records'
import { isWorking } from './liveButtons'

/** The cards that replace finished job cards. */
const RESULTS: Partial<Record<string, string>> = {
  video_asset_generation_jobs: 'video_asset_review',
  video_generation_jobs: 'video_generation_completed',
}

const jobsOf = ({ templateData }: VideoDirectorMessage) => recordsOf(templateData.jobs)

/**
 * Only a card with an entry in `RESULTS` and at least one job can become obsolete. A renewed copy
 * replaces it in any state; without one, a card that has buttons of its own stays, and otherwise
 * the statuses decide.
 */
function isObsolete(message: VideoDirectorMessage, later: VideoDirectorMessage[]): boolean {
  const { template, actions } = message
  const result = RESULTS[template]
  const jobs = jobsOf(message)
  if (!result || jobs.length === 0) return false
  // Looks in one direction only, so `other` may hold further jobs. The renewal check therefore
  // compares the lengths too: a card with jobs 0, 1 and 2 does not renew one with jobs 0 and 1.
  const hasSameJobs = (other: VideoDirectorMessage) => {
    const ids = new Set(jobsOf(other).map(({ job_id }) => job_id))
    return jobs.every(({ job_id }) => ids.has(job_id))
  }
  const areAll = (status: string) => jobs.every((job) => job.status === status)
  const isRenewed = later.some(
    (other) =>
      other.template === template && jobsOf(other).length === jobs.length && hasSameJobs(other),
  )
  if (isRenewed) return true
  if (actions.length > 0) return false
  // The result card is matched by template alone, since it need not list any jobs.
  if (areAll('completed')) return later.some((other) => other.template === result)
  // A mix such as completed and failed meets neither condition, so that card stays visible.
  return areAll('failed') && later.some((other) => other.actions.length > 0 && hasSameJobs(other))
}

/** Leaves out job cards that a later card replaces. */
export const withoutObsolete = (messages: VideoDirectorMessage[]): VideoDirectorMessage[] =>
  messages.filter((message, at) => !isObsolete(message, messages.slice(at + 1)))

/** Returns planned designs that no card has shown yet. */
export function newDesigns(project: VideoProject | null, messages: VideoDirectorMessage[]) {
  // The prompt is part of the name, so a design whose prompt has changed counts as new although
  // its id was shown before.
  const nameOf = ({ assetProfile, generationPromptZh = '' }: ServerRecord) =>
    `${asRecord(assetProfile).assetId} ${generationPromptZh}`
  const shown = new Set(
    messages.flatMap(({ templateData }) => recordsOf(templateData.assets)).map(nameOf),
  )
  return recordsOf(asRecord(project?.director_plan).asset_plans)
    .filter((plan) => asRecord(plan.assetProfile).assetId && !shown.has(nameOf(plan)))
    .map(({ assetProfile: { assetId, nameZh, summaryZh } }) => ({
      id: String(assetId),
      name: String(nameZh ?? ''),
      summary: String(summaryZh ?? ''),
    }))
}

const SETTLED = new Set<string>(['generating', 'assembling', 'completed', 'cancelled'])

/** False while something is being made, and once the film is finished or cancelled. */
export const canChangeSources = (project: VideoProject): boolean =>
  !SETTLED.has(project.status) && !isWorking(project)

const ALIGNING = new Set<string>(['asset_alignment', 'asset_review', 'plan_review'])

/**
 * A film without any request passes too, because `undefined` differs from 'waiting'.
 */
export const takesInspiration = ({ stage, input_request: request }: VideoProject): boolean =>
  ALIGNING.has(stage) && request?.status !== 'waiting'
