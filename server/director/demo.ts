/** The demo account's first films: one is finished, and one waits for the user to approve its pictures. */
import { areaState } from '../areaState'
import { Fields } from '../fields'
import type { Local } from '../local'
import { demoAccount } from '../seed/people'
import { personNamed, songWithScene } from '../world/world'
import { answer } from './answer'
import { filmCard, reviewCard } from './cards'
import { drawLater } from './drawing'
import { filmLater } from './filming'
import { musicOf } from './music'
import { addMessage, newProject, touch } from './projects'
import type { SceneName } from '../media/scenes'
import type { Project } from './records'
import { planDesigns, type Reply } from './road'
import { takeSong } from './sources'
import { directorTalk } from './talk/talk'

const HOUR = 3_600_000

const begun = areaState(() => ({ isDone: false }))

/** Creates the demo account's films once, when somebody first looks for films. */
export function demoFilms(local: Local): void {
  const state = begun(local)
  if (state.isDone) return
  // Set before the films are made, so a call that comes in meanwhile returns at once instead of
  // making them twice.
  state.isDone = true
  const waiting = toReview(local, 'snow', 'My grandmother’s kitchen on the first day of snow')
  const done = toReview(local, 'roof', 'My sister on the roof, just before the rain')
  finish(local, done)
  // The times are set last, so that nothing done while making the films replaces them. The
  // finished film counts as the more recent one, 3 hours against 30 before the start.
  waiting.activeAt = local.world.startedAt - 30 * HOUR
  done.activeAt = local.world.startedAt - 3 * HOUR
}

/** Adds a past turn. Without `words`, only the director speaks. */
function keep(local: Local, project: Project, reply: () => Reply, words?: string): void {
  // Taken before anything is added, so the user's words and the director's reply share one id. The
  // first turn of an empty project is "demo-0".
  const turnId = `demo-${project.messages.length}`
  if (words) addMessage(local, project, { turnId, role: 'user', text: words })
  // The reply is worked out only here, after the user's words are stored, so the director answers
  // with them already in the conversation.
  addMessage(local, project, { turnId, role: 'assistant', ...reply() })
}

/**
 * Plays the conversation up to the review through `answer()`, and takes the later steps directly.
 */
function toReview(local: Local, scene: SceneName, idea: string): Project {
  const user = personNamed(local.world, demoAccount.person)
  const song = songWithScene(local.world, scene)
  const project = newProject(local, user, { sessionId: `video-demo-${song.id}` })
  const desk = { local, project, turnId: '' }
  const talk = directorTalk(project.language)
  takeSong(local, project, song)
  project.sources.mode = 'original'

  keep(local, project, () => answer(desk, idea), idea)
  // The directions exist only once the idea has been answered, and the command needs the revision
  // that this turn left behind.
  const { id: choice, title: taken } = project.plan.directions[0]!
  const command = new Fields({
    intent: 'choose_direction',
    choice,
    project_revision: project.revision,
  })
  keep(local, project, () => answer(desk, '', command), talk.buttons.take(taken)[1])
  project.request!.status = 'consumed'
  planDesigns(desk)
  // Needs the designs that `planDesigns()` has just put into the plan.
  for (const design of project.plan.designs) drawLater(local, project, design)
  // The step changes before the review card is built from the project.
  project.step = 'review'
  keep(local, project, () => ({ text: talk.review, card: reviewCard(project) }))
  return project
}

/**
 * Expects a project that `toReview()` has brought to the review, with a song, since the title
 * comes from its music.
 */
function finish(local: Local, project: Project): void {
  const talk = directorTalk(project.language)
  const { title } = musicOf(local, project)!
  const command = new Fields({ intent: 'approve_assets', project_revision: project.revision })
  const [, approved] = talk.buttons.approveDesigns
  keep(local, project, () => answer({ local, project, turnId: '' }, '', command), approved)
  // Must come before the film card, which takes the id of the newest entry in `filming`.
  filmLater(local, project)
  touch(local, project)
  project.step = 'done'
  const card = filmCard(project, project.filming.at(-1)!.id)
  keep(local, project, () => ({ text: talk.filmed(title), card }))
}
