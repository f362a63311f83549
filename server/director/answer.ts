/** Answers the buttons on the director's cards. */
import type { Fields } from '../fields'
import { intakeCard, requestCard, reviewCard } from './cards'
import { designFilm, nameInText, PERSON, PLACE, restorePicture, takeOut } from './designs'
import { hear } from './hearWords'
import { materialOf } from './materials'
import type { Design } from './plan'
import { touch } from './projects'
import type { Material } from './records'
import { openRequest } from './requests'
import {
  choose,
  confirm,
  type Desk,
  draw,
  drawAnew,
  film,
  goOn,
  planDesigns,
  planShots,
  present,
  propose,
  type Reply,
} from './road'
import { capital } from '../agent/capital'
import { directorTalk, joined } from './talk/talk'
import { filmNextVersion } from './feedback'

/**
 * Turns a press on a card's button, or a typed message, into a reply: a sentence and usually a
 * card. `answer` passes both to `replyTo`, which looks up the command's intent in two tables.
 * Handlers in `decisions` run if the button's revision is still the project's; those in `others`
 * run at any revision. Whatever neither table knows goes to `hear` as plain words. The handlers
 * share the project on the desk and change it in place, so a card has to be built after the change
 * that it shows.
 */
const talkOf = ({ project }: Desk) => directorTalk(project.language)

/** Closes the request that the button answers. */
function settle({ project }: Desk, command: Fields, status: 'consumed' | 'skipped'): void {
  const { request } = project
  // A late press on a card whose request has since been replaced matches no id, so the newer
  // request stays open.
  if (request?.id === command.text('request_id')) request.status = status
}

const designNamed = ({ project }: Desk, command: Fields): Design | undefined =>
  project.plan.designs.find(({ id }) => id === command.text('asset_id'))

/** From this ratio of height to width, a picture is taken to show a person from head to foot. */
const TALL = 1.5

function seenIn(desk: Desk, material: Material): string {
  const { seen, soundKept } = talkOf(desk)
  if (material.file.media_type !== 'image') return soundKept
  if (material.kind !== 'character') return seen.thing
  return isWholeFigure(material) ? seen.figure : seen.face
}

/**
 * A picture without a known size counts as not whole. 800 × 1200 gives 1.5 and passes; 1000 × 1200
 * gives 1.2 and doesn't.
 */
const isWholeFigure = ({ size }: Material) => !!size && size.height / size.width >= TALL

/** Looks at the user's picture, and says how the film will use it. */
function lookAt(desk: Desk, command: Fields, text: string): Reply {
  const { local, project } = desk
  const request = project.request?.id === command.text('request_id') ? project.request : undefined
  // If the command names no material, the one attached to the matching request is used.
  const material = materialOf(local, command.text('asset_id') || request?.materialId)
  settle(desk, command, 'consumed')
  if (!material || material.kind === 'reference_video' || request?.role === 'content_audio') {
    return goOn(desk, text)
  }
  const seen = seenIn(desk, material)
  // Without a chosen direction there is no film to design yet, and a sound has no intake card. The
  // remark then goes in front of whatever the next step says.
  if (!project.plan.chosen || material.file.media_type !== 'image') {
    const next = goOn(desk)
    return { ...next, text: joined(project.language, seen, next.text) }
  }
  designFilm(local, project)
  touch(local, project)
  return { text: seen, card: intakeCard(project, material.kind, isWholeFigure(material)) }
}

function ask(desk: Desk, command: Fields): Reply {
  const { local, project } = desk
  const talk = talkOf(desk)
  const kind = command.text('asset_kind', 'object')
  const needId = command.text('need_id')
  const design = project.plan.designs.find(({ id }) => id === needId)
  touch(local, project)
  const canDesign = needId === PERSON || needId === PLACE
  // The name falls back from the design's own name to the word for its kind, and then to the raw
  // kind. As the request isn't required, its card also offers to skip it.
  const request = openRequest(project, {
    needId,
    name: (design && nameInText(project, design)) ?? talk.kinds[kind] ?? kind,
    kind: kind as Material['kind'],
    role: command.text('usage_role', kind),
    isRequired: false,
    canDesign,
  })
  return { text: talk.askFor(request.name, canDesign), card: requestCard(project, request) }
}

function restore(desk: Desk, command: Fields): Reply {
  const { local, project } = desk
  const design = designNamed(desk, command)
  const wanted = command.number('preview_revision')
  const picture = design?.pictures.find(({ revision }) => revision === wanted)
  // If the design or that revision of its picture is gone, nothing is changed and the present step
  // is shown again.
  if (!design || !picture) return present(desk, talkOf(desk).outdated)
  restorePicture(project, design, picture)
  project.step = 'review'
  touch(local, project)
  return { text: talkOf(desk).restored(nameInText(project, design)), card: reviewCard(project) }
}

function drawAsked(desk: Desk, command: Fields): Reply {
  const design = designNamed(desk, command)
  // Without a named design, `draw` receives undefined instead of a list.
  return command.text('choice') === 'others' ? drawAnew(desk) : draw(desk, design && [design])
}

type Answer = (desk: Desk, command: Fields, text: string) => Reply

/** These buttons refer to the present plan, so they only work at its revision. */
const decisions: Record<string, Answer> = {
  choose_direction: (desk, command) => choose(desk, command.text('choice')),
  suggest_directions: (desk) => propose(desk, '', true),
  plan_assets: planDesigns,
  prepare_assets: drawAsked,
  generate_standard_asset: drawAsked,
  preview_key_visual: drawAsked,
  restore_asset_preview: restore,
  approve_assets: (desk) => planShots(desk, true),
  approve_plan: confirm,
  start_generation: film,
  apply_pending_feedback: filmNextVersion,
}

const others: Record<string, Answer> = {
  resume_current: (desk, _command, text) => goOn(desk, text),
  complete_input: lookAt,
  analyze_asset: lookAt,
  request_input: ask,
  skip_input(desk, command) {
    settle(desk, command, 'skipped')
    return desk.project.step === 'designs' ? planDesigns(desk) : present(desk)
  },
  choose_asset_source(desk, command) {
    const { project } = desk
    settle(desk, command, 'consumed')
    const needId = command.text('need_id', PERSON)
    const given = project.plan.designs.find(({ id }) => id === needId)?.materialId
    // The user asked for a design instead, so material tied to this need has to leave the project
    // before the designs are planned again.
    if (given) takeOut(project, given)
    return planDesigns(desk)
  },
}

/** `text` holds the user's own words. */
export function answer(desk: Desk, text: string, command?: Fields, about?: string): Reply {
  const reply = replyTo(desk, text, command, about)
  return { ...reply, text: capital(reply.text) }
}

function replyTo(desk: Desk, text: string, command?: Fields, about?: string): Reply {
  const intent = command?.text('intent') ?? ''
  // The intent comes from the client. A plain lookup of a word such as "constructor" would find
  // what objects inherit, so only the table's own keys count.
  const decide = Object.hasOwn(decisions, intent) && decisions[intent]
  if (command && decide) {
    // A button made at revision 6 no longer decides anything at revision 7; the user sees the
    // present step with a note instead.
    const isCurrent = command.number('project_revision') === desk.project.revision
    return isCurrent ? decide(desk, command, text) : present(desk, talkOf(desk).outdated)
  }
  const known = Object.hasOwn(others, intent) && others[intent]
  // The suggestion buttons arrive here with the intent `say`, which is in neither table, so their
  // message is heard as if typed.
  return command && known ? known(desk, command, text) : hear(desk, text, about)
}
