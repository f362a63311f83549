import type { VideoWorkflowTemplate } from '../../../records'

/** Cards for the steps on the way to a film. */
const WORKFLOW = new Set<string>([
  'video_creative_directions',
  'video_production_plan',
  'video_asset_intake_review',
  'video_asset_plan',
  'video_asset_generation_jobs',
  'video_asset_review',
  'video_generation_jobs',
  'video_generation_confirmation',
] satisfies VideoWorkflowTemplate[])

export const isWorkflowTemplate = (template: string) => WORKFLOW.has(template)
