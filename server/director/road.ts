/** The road from a song to its film: what the director lays on the table at each step. */
import type { Local } from '../local'
import {
  designsCard,
  directionsCard,
  drawingCard,
  filmingCard,
  nextVersionCard,
  requestCard,
  reviewCard,
  shotsCard,
  confirmationCard,
} from './cards'
import { designFilm, nameInText, PERSON, PLACE, redesign, shownDesigns } from './designs'
import { type Proposal, bare, proposeDirections, proposeRemakes } from './directions'
import { drawDesigns } from './drawing'
import { startFilming } from './filming'
import { musicOf, type Music } from './music'
import { type Design, newPlan } from './plan'
import { touch } from './projects'
import type { Card, Project } from './records'
import { isWaiting, openRequest } from './requests'
import { arrangeShots } from './shots'
import { referenceOf } from './sources'
import { isBeingMade, isRunning } from './state'
import { directorTalk } from './talk/talk'

export interface Reply {
  text: string
  card?: Card
}

export interface Desk {
  local: Local
  project: Project
  turnId: string
}

const talkOf = ({ project }: Desk) => directorTalk(project.language)

/** Nothing can be filmed to silence. */
function askForSong(desk: Desk): Reply {
  const { local, project } = desk
  const { askSong, song } = talkOf(desk)
  touch(local, project)
  const request = openRequest(project, {
    needId: 'music',
    name: song,
    kind: 'music',
    role: 'content_audio',
    isRequired: true,
    canDesign: false,
  })
  return { text: askSong, card: requestCard(local, project, request) }
}

const LONGEST_BRIEF = 2000

export function propose(desk: Desk, words: string, isAnother = false): Reply {
  const { local, project } = desk
  const { plan, sources, id, language } = project
  if (words) sources.brief = words.slice(0, LONGEST_BRIEF)
  const music = musicOf(local, project)
  if (!music) return askForSong(desk)
  const idea = sources.brief ?? ''
  const reference = referenceOf(local, project)
  const isRemake = sources.mode === 'faithful' && reference !== undefined
  const subject = {
    language,
    idea,
    music,
    look: sources.mode === 'original' ? undefined : reference?.look,
    isWithoutPeople: plan.isWithoutPeople,
    before: plan.directions,
    seed: `${id} ${idea}`,
  }
  const proposal = isRemake ? proposeRemakes(subject, reference.name) : proposeDirections(subject)
  plan.who = proposal.who || plan.who
  plan.directions.push(...proposal.directions)
  plan.chosen = undefined
  plan.isRemake = isRemake
  // Whoever is asked for now may have no part in the new ones.
  if (isWaiting(project)) project.request!.status = 'skipped'
  project.step = 'directions'
  project.hasNewSources = false
  touch(local, project)
  const text = isAnother && !words ? talkOf(desk).others : openingOf(desk, proposal, music)
  return { text, card: directionsCard(project) }
}

function openingOf(desk: Desk, { directions, isTold }: Proposal, { title, lines }: Music): string {
  const talk = talkOf(desk)
  const { place, line = lines[0]?.text } = directions[0]!
  if (desk.project.plan.isRemake) return talk.remake(place.name)
  if (isTold) return talk.told(place.name, title)
  return talk.asked(line ? talk.quote(bare(line)) : talk.loudest)
}

export function choose(desk: Desk, directionId: string): Reply {
  const { local, project } = desk
  const { plan } = project
  const talk = talkOf(desk)
  const chosen = plan.directions.find(({ id }) => id === directionId)
  if (!chosen) return present(desk, talk.outdated)
  plan.chosen = chosen
  plan.shots = []
  plan.designs = plan.designs.filter(({ id }) => id !== PLACE)
  for (const design of plan.designs) redesign(design, { place: chosen.place, hour: chosen.hour })
  const place = plan.directions.slice(-3).indexOf(chosen)
  if (plan.isRemake) {
    plan.isWithoutPeople = place === 2
    if (place === 1) plan.who = ''
  }
  designFilm(local, project)
  project.step = 'designs'
  touch(local, project)
  const person = plan.designs.find(({ id }) => id === PERSON)!
  if (plan.isWithoutPeople || person.materialId) return planDesigns(desk)
  const request = openRequest(project, {
    needId: PERSON,
    name: plan.who ? talk.plain(plan.who) : talk.lead,
    kind: 'character',
    role: 'lead',
    isRequired: false,
    canDesign: true,
  })
  const who = plan.who ? talk.yours(plan.who) : talk.lead
  return { text: talk.askWho(chosen.title, who), card: requestCard(local, project, request) }
}

/** What will be drawn, in words that can still be changed. */
export function planDesigns(desk: Desk): Reply {
  const { local, project } = desk
  designFilm(local, project)
  project.step = 'designs'
  touch(local, project)
  const names = shownDesigns(project).map((design) => nameInText(project, design))
  return { text: talkOf(desk).designs(names), card: designsCard(project) }
}

export function draw(desk: Desk, designs?: Design[]): Reply {
  const { local, project, turnId } = desk
  designFilm(local, project)
  const shown = shownDesigns(project)
  const undrawn = shown.filter(({ isChanged }) => isChanged)
  const wanted = designs ?? (undrawn.length > 0 ? undrawn : shown)
  touch(local, project)
  drawDesigns(local, project, wanted, turnId)
  return { text: talkOf(desk).drawing, card: drawingCard(project) }
}

/** From the pictures, or from new music, to the shots. */
export function planShots(desk: Desk, isKept = false): Reply {
  const { local, project } = desk
  const { plan } = project
  const music = musicOf(local, project)
  if (!music) return askForSong(desk)
  if (!isKept || plan.shots.length === 0) {
    arrangeShots(project, music, referenceOf(local, project)?.look)
  }
  project.step = 'shots'
  project.hasNewSources = false
  touch(local, project)
  return showShots(desk)
}

export function showShots(desk: Desk, text?: string): Reply {
  const { project } = desk
  const { shots } = project.plan
  const talk = talkOf(desk)
  const closest = shots.find(({ move, line }) => move === 'closer' && line) ?? shots.at(-1)!
  const line = closest.line ? talk.quote(bare(closest.line)) : talk.loudest
  const told = project.plan.isRemake
    ? talk.sameShots(shots.length)
    : talk.shots(shots.length, shots[0]!.place.name, line)
  return { text: text ?? told, card: shotsCard(project) }
}

export function confirm(desk: Desk): Reply {
  const { local, project } = desk
  const music = musicOf(local, project)
  if (!music) return askForSong(desk)
  project.step = 'confirm'
  touch(local, project)
  const text = talkOf(desk).confirm(Math.round(music.seconds), music.title)
  return { text, card: confirmationCard(local, project, music) }
}

export function film(desk: Desk): Reply {
  const { local, project, turnId } = desk
  const talk = talkOf(desk)
  if (isBeingMade(project)) return { text: talk.stillFilming, card: filmingCard(project) }
  if (project.plan.shots.length === 0 || !musicOf(local, project)) return goOn(desk)
  project.step = 'confirm'
  project.hasNewSources = false
  touch(local, project)
  startFilming(local, project, turnId)
  return { text: talk.filming, card: filmingCard(project) }
}

/** What leads back to the film. */
export function questionOf(desk: Desk): string {
  const talk = talkOf(desk)
  return isWaiting(desk.project) ? talk.askAgain : talk.question[desk.project.step]
}

/** The newest card once more, whose buttons live. */
export function present(desk: Desk, text?: string): Reply {
  const { local, project } = desk
  const { step, request, feedback } = project
  const talk = talkOf(desk)
  const say = (card?: Card, usual = questionOf(desk)): Reply => ({ text: text ?? usual, card })
  if (isBeingMade(project)) return say(filmingCard(project), talk.stillFilming)
  if (project.drawing.some(isRunning)) return say(drawingCard(project), talk.drawing)
  if (request && isWaiting(project)) return say(requestCard(local, project, request))
  const music = musicOf(local, project)
  switch (step) {
    case 'directions':
      return say(directionsCard(project))
    case 'designs':
      return say(designsCard(project))
    case 'review':
      return say(reviewCard(project))
    case 'shots':
      return say(shotsCard(project))
    case 'confirm':
      return say(music && confirmationCard(local, project, music))
    case 'done':
      return say(feedback.length > 0 ? nextVersionCard(project) : undefined)
    default:
      return say()
  }
}

/** Whoever says "go on" gets the next thing that is still missing. */
export function goOn(desk: Desk, words = ''): Reply {
  const { project } = desk
  const { step, hasNewSources, plan } = project
  if (step === 'sources') return propose(desk, words)
  if (!hasNewSources) return present(desk)
  const isOtherKind = (project.sources.mode === 'faithful') !== plan.isRemake
  if (isOtherKind) {
    project.plan = { ...newPlan(), who: plan.who, designs: plan.designs }
    return propose(desk, words)
  }
  if (!plan.chosen) return propose(desk, words)
  if (step === 'designs') {
    project.hasNewSources = false
    return planDesigns(desk)
  }
  return planShots(desk)
}
