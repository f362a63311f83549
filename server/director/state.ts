/** The state of a film in the app's terms. */
import type { VideoStage } from '@/services/videoAgentRecords'
import type { Job, Project, Step } from './records'

/**
 * Directions and designs share a stage, so a stage can't be turned back into a step.
 */
const stages: Record<Step, VideoStage> = {
  sources: 'source_selection',
  directions: 'asset_alignment',
  designs: 'asset_alignment',
  review: 'asset_review',
  shots: 'plan_review',
  confirm: 'generation_confirmation',
  done: 'completed',
}

export const isRunning = ({ status }: Job): boolean =>
  status === 'queued' || status === 'processing'

/** Marks interrupted jobs as failed, so that the user can start them again. */
export function giveUp(jobs: readonly Job[]): void {
  // Finished jobs keep their status. Afterwards isBeingMade is false for these jobs, so checkIdle
  // lets changes through again.
  for (const job of jobs.filter(isRunning)) job.status = 'failed'
}

export const isBeingMade = ({ filming }: Project): boolean => filming.some(isRunning)

export function stageOf(project: Project): VideoStage {
  const { filming, hasNewSources, step } = project
  if (isBeingMade(project)) {
    // An assembly that is still queued counts as generating.
    const isAssembled = filming.some(
      ({ type, status }) => type === 'assembly' && status === 'processing',
    )
    return isAssembled ? 'assembling' : 'generating'
  }
  // Running jobs outrank new sources, and new sources outrank the step.
  return hasNewSources ? 'source_selection' : stages[step]
}

export function statusOf(project: Project): string {
  const stage = stageOf(project)
  if (stage === 'generating' || stage === 'assembling' || stage === 'completed') return stage
  const hasFailed = project.filming.some(({ status }) => status === 'failed')
  // A failed job shows only while the film waits for confirmation. At the other remaining stages
  // the status stays active.
  return hasFailed && stage === 'generation_confirmation' ? 'failed' : 'active'
}
