/** Draws designs one after the other, even if the user has left the page, and then shows them. */
import { isDeepStrictEqual } from 'node:util'
import { guarded } from '../guard'
import { type Local, pause } from '../local'
import { pictureOf } from '../media/film'
import { takeRule } from '../rules'
import { designsCard, reviewCard } from './cards'
import { pictureFacts } from './designs'
import { keepFile } from './files'
import type { Design, DesignFacts } from './plan'
import { addMessage, newKey } from './projects'
import type { Job, Project } from './records'
import { ratioOf } from './sources'
import { giveUp } from './state'
import { directorTalk } from './talk/talk'

/**
 * Passed to `pause`, which runs beside the gathering of facts in `draw`, so the two waits overlap
 * instead of adding up.
 */
const DRAWING_MS = 2000

export function drawDesigns(
  local: Local,
  project: Project,
  designs: readonly Design[],
  turnId: string,
): void {
  // One job per design, in the same order: `drawAll` uses a job's position to find its design.
  const jobs = designs.map((_, index): Job => ({
    id: newKey(),
    type: 'asset',
    status: 'queued',
    index,
  }))
  // This array also marks the current round. `drawAll` compares it by identity, so a later call
  // that puts another array here silences the earlier round's closing message.
  project.drawing = jobs
  guarded(
    local,
    'Drawing',
    () => drawAll(local, project, designs, jobs, turnId),
    () => giveUp(jobs),
  )
}

const factsOf = ({ look, place, hour, summary, materialId }: Design): DesignFacts => ({
  ...{ look, place, hour, summary, materialId },
})

/** Treats the design as drawn. The picture is only made when somebody looks at it. */
export function drawLater(local: Local, project: Project, design: Design): void {
  // Facts, ratio and key are fixed now, so later edits to the design's own fields don't reach a
  // picture that is opened afterwards.
  const facts = factsOf(design)
  const key = newKey()
  const ratio = ratioOf(local, project)
  keepFile(local, `pictures/${key}.png`, async () =>
    pictureOf(await pictureFacts(local, facts), ratio),
  )
  design.pictures.push({ revision: project.revision, key, facts })
  design.restoredRevision = undefined
  design.isChanged = false
}

async function drawAll(
  local: Local,
  project: Project,
  designs: readonly Design[],
  jobs: readonly Job[],
  turnId: string,
): Promise<void> {
  const { world } = local
  for (const [index, job] of jobs.entries()) {
    job.status = 'processing'
    const isDrawn = await draw(local, project, designs[index]!, index)
    // The world was replaced during the wait, so the run ends without touching the job's status or
    // the conversation.
    if (local.world !== world) return
    job.status = isDrawn ? 'completed' : 'failed'
  }
  // The user has asked for other pictures meanwhile.
  if (project.drawing !== jobs) return
  const talk = directorTalk(project.language)
  // One failure is enough to show the designs again and leave `project.step` as it was. Pictures
  // that did succeed stay with their designs.
  const hasFailed = jobs.some(({ status }) => status === 'failed')
  const text = hasFailed ? talk.drawingFailed : talk.review
  const card = hasFailed ? designsCard(project) : reviewCard(project)
  addMessage(local, project, { turnId, role: 'assistant', text, card })
  if (!hasFailed) project.step = 'review'
}

async function draw(
  local: Local,
  project: Project,
  design: Design,
  index: number,
): Promise<boolean> {
  const facts = factsOf(design)
  try {
    const [shot] = await Promise.all([pictureFacts(local, facts), pause(local, DRAWING_MS)])
    // Rules count pictures from 1, so the design at index 0 is matched as `/asset/1`.
    if (takeRule(local, 'JOB', `/${project.id}/asset/${index + 1}`)) return false
    const picture = await pictureOf(shot, ratioOf(local, project))
    const key = newKey()
    keepFile(local, `pictures/${key}.png`, picture)
    design.pictures.push({ revision: project.revision, key, facts })
    design.restoredRevision = undefined
    // If the design was changed while it was being drawn, it needs another picture.
    design.isChanged = !isDeepStrictEqual(factsOf(design), facts)
    return true
  } catch (error) {
    // The error ends here as `false`, so one failed design doesn't stop `drawAll` from drawing the
    // rest.
    local.log(`"${design.name}" can't be drawn: ${String(error)}`)
    return false
  }
}
