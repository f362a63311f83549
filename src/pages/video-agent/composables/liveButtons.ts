/** Decides which buttons still work, and how a stalled film can continue. */
import { translate } from '@/locales/translate'
import type { VideoProject } from '@/services/videoAgentRecords'
import { asRecord, firstPresent, isSameId } from '@/utils/serverFields'
import type { VideoAction, VideoDirectorMessage } from '../records'

const RUNNING = new Set<string>(['queued', 'processing'])
const MAKING = new Set<string>(['generating', 'assembling', 'completed'])

/** True while something is being drawn or filmed. */
export const isWorking = ({ generation_jobs = [] }: VideoProject): boolean =>
  generation_jobs.some((job) => RUNNING.has(job.status))

const isAt = (revision: unknown, { current_revision }: VideoProject) =>
  Number(revision) === Number(current_revision)

/**
 * True if a message's buttons still work. They belong to one revision of the project. Call it only while no
 * turn is running.
 */
export function isLive(
  message: VideoDirectorMessage,
  project: VideoProject | null,
  isLast: boolean,
): boolean {
  const { role, retryable, actions, templateData } = message
  if (!project || role !== 'assistant') return false
  if (retryable) return true
  const areLive = actions.every(({ video_action: command, payload }) =>
    command
      ? isAt(command.project_revision, project) && !('target_mode' in command)
      : payload?.user_message,
  )
  const revision = firstPresent(
    templateData.project_revision,
    templateData.revision,
    ...actions.map(({ video_action }) => video_action?.project_revision),
  )
  return areLive && (revision === undefined ? isLast : isAt(revision, project))
}

const isFailed = ({ status, stage }: VideoProject) =>
  status === 'failed' && stage === 'generation_confirmation'

/** Returns the action that makes only the failed parts of a film again. */
export function failedSegmentRetryAction(project: VideoProject): VideoAction | undefined {
  const { jobs } = asRecord(asRecord(project.director_plan).generation)
  if (!isFailed(project) || !Array.isArray(jobs)) return undefined
  const failed = (project.generation_jobs ?? []).filter(
    ({ job_id, job_type, status }) =>
      job_type === 'video' &&
      status === 'failed' &&
      jobs.some((job) => isSameId(asRecord(job).job_id, job_id)),
  )
  if (failed.length === 0) return undefined
  const segment = (failed[0]!.segment_index ?? 0) + 1
  return {
    action_id: 'retry-failed-video',
    label:
      failed.length === 1
        ? translate('video_agent.director.retry_segment', { segment })
        : translate('video_agent.director.retry_failed_segments'),
    intent: 'confirm_current',
    video_action: { intent: 'start_generation', project_revision: project.current_revision },
  }
}

/** True if the film has stopped or failed, and the conversation offers no next step. */
export function isStalled(project: VideoProject | null, last?: VideoDirectorMessage): boolean {
  if (!project || last?.role !== 'assistant') return false
  const { stage, status } = project
  if (MAKING.has(stage) || status === 'completed') return false
  if (isWorking(project) && status !== 'failed') return false
  return last.actions.length === 0 || !isLive(last, project, true)
}

const RESUME_LABELS = {
  generation_confirmation: 'video_agent.director.review_confirmation',
  source_selection: 'video_agent.director.update_from_selection',
} as const

export const recoveryLabelOf = (project: VideoProject): string =>
  failedSegmentRetryAction(project)?.label ??
  translate(
    RESUME_LABELS[project.stage as keyof typeof RESUME_LABELS] ??
      'video_agent.director.continue_plan',
  )
