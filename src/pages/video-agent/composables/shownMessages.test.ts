/*
 * Checks which job cards vanish once a later card replaces them, and which planned designs still
 * count as unseen. The first test passes an earlier and a later card through the filter and counts
 * the rest: 1 if the earlier card is dropped, 2 if both stay.
 */
import { expect, it } from 'vitest'
import type { VideoProject } from '@/services/videoAgentRecords'
import type { VideoDirectorMessage } from '../records'
import { createMessage } from './directorReply'
import { newDesigns, withoutObsolete } from './shownMessages'

/**
 * Job ids are the positions in `statuses`, so two cards with equally long lists hold the same
 * jobs. `facts` is spread last and replaces `templateData` as a whole.
 */
const card = (
  template: string,
  statuses: string[] = [],
  facts: Partial<VideoDirectorMessage> = {},
) =>
  createMessage({
    id: template,
    role: 'assistant',
    text: '',
    template,
    templateData: { jobs: statuses.map((status, job_id) => ({ job_id, status })) },
    ...facts,
  })
const MAKING = 'video_generation_jobs'
const retry = { actions: [{ action_id: 'a', label: 'Again', intent: 'confirm_current' }] }

it.each([
  { jobs: 'has the same jobs', later: card(MAKING, ['processing', 'queued']), left: 1 },
  { jobs: 'has only one of the jobs', later: card(MAKING, ['processing']), left: 2 },
  { jobs: 'presents the finished film', later: card('video_generation_completed'), left: 1 },
  { jobs: 'only presents designs', later: card('video_asset_review'), left: 2 },
  {
    jobs: 'offers to retry the failed jobs',
    status: 'failed',
    later: card('x', ['failed', 'failed'], retry),
    left: 1,
  },
  {
    jobs: 'offers no retry',
    status: 'failed',
    later: card('x', ['failed', 'failed']),
    left: 2,
  },
])(
  'of a job card and a later card, shows $left if the later card $jobs',
  ({ later, status = 'completed', left }) =>
    expect(withoutObsolete([card(MAKING, [status, status]), later])).toHaveLength(left),
)

it('lists the planned designs that no card has shown', () => {
  const plan = (assetId: string, generationPromptZh?: string) => ({
    assetProfile: { assetId, nameZh: assetId },
    generationPromptZh,
  })
  // The roof is planned with a prompt but shown without one, so it is new. A missing prompt equals
  // the empty one on the card, and the plan without an id is skipped.
  const project = { director_plan: { asset_plans: [plan('roof', 'rain'), plan('her'), {}] } }
  const shown = card('x', [], { templateData: { assets: [plan('roof'), plan('her', '')] } })
  expect(newDesigns(project as unknown as VideoProject, [shown])).toMatchObject([{ id: 'roof' }])
})
