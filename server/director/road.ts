/** The steps from a song to its film, and the director's card at each. */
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
import {
  designFilm,
  drawOthers,
  nameInText,
  nameOfLead,
  PERSON,
  PLACE,
  redesign,
  shownDesigns,
} from './designs'
import { type Proposal, bare, personIn, proposeDirections, proposeRemakes } from './directions'
import { drawDesigns } from './drawing'
import { startFilming } from './filming'
import { picture, wishesIn } from './hear'
import { musicOf, type Music } from './music'
import { withoutRequest } from './orders'
import { type Design, type Direction, newPlan } from './plan'
import { touch } from './projects'
import type { Card, Project } from './records'
import { isWaiting, openRequest } from './requests'
import { arrangeShots, countPictures, hangPrints } from './shots'
import { referenceOf } from './sources'
import { isBeingMade, isRunning } from './state'
import { directorTalk } from './talk/talk'
import { fulfil, heedDirection, sungLines } from './wishes'

/**
 * Takes a project from one step to the next and answers with a text and usually a card. The usual
 * way is propose, choose, planDesigns, draw, planShots, confirm and film, all changing the same
 * project in place. Steps that change it call touch before they build the card. propose, planShots
 * and confirm ask for a song if there is none. goOn finds the step that is due, and present shows
 * the current state again without moving on.
 */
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

/** Asks for a song, since a film needs a sound. */
function askForSong(desk: Desk): Reply {
  const { local, project } = desk
  const { askSong, song } = talkOf(desk)
  touch(local, project)
  // The step stays as it is, so goOn can pick up the way from there. A song can't be designed, so
  // the user has to give one.
  const request = openRequest(project, {
    needId: 'music',
    name: song,
    kind: 'music',
    role: 'content_audio',
    isRequired: true,
    canDesign: false,
  })
  return { text: askSong, card: requestCard(project, request) }
}

const LONGEST_BRIEF = 2000

/** Adds words to the user's idea, in front of the earlier ones. */
function addToBrief({ sources, plan, language }: Project, told: string): void {
  const { brief = '' } = sources
  const words = withoutRequest(told, language)
  // If the words hold several wishes about people, the last one counts.
  for (const wish of wishesIn(words, language)) {
    if (wish.kind === 'people') plan.isWithoutPeople = !wish.isWanted
  }
  if (words && !brief.includes(words)) {
    // The newest words stand first, so the cut at the limit takes away the oldest.
    sources.brief = [words, brief].filter(Boolean).join('\n').slice(0, LONGEST_BRIEF)
  }
}

/** Proposes directions. Repeats earlier proposals, unless the user wants others. */
export function propose(desk: Desk, words: string, isAnother = false): Reply {
  const { local, project } = desk
  const { plan, sources, id, language } = project
  // Done before the music is looked up, so the words aren't lost if the answer is a request for a
  // song.
  addToBrief(project, words)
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
    unwanted: isAnother ? plan.directions : [],
    avoided: plan.motifs.unwanted,
    count: plan.directions.length,
    seed: `${id} ${idea}`,
  }
  const proposal = isRemake ? proposeRemakes(subject, reference.name) : proposeDirections(subject)
  plan.who = proposal.who || plan.who
  // New directions are added behind the earlier ones, so choose still finds the earlier ids.
  plan.directions.push(...proposal.directions)
  plan.chosen = undefined
  plan.isRemake = isRemake
  fulfil(
    local,
    project,
    plan.wishes.filter(({ kind }) => !isAnother || kind !== 'place'),
  )
  // The open request may not fit the new proposals.
  if (isWaiting(project)) project.request!.status = 'skipped'
  project.step = 'directions'
  project.hasNewSources = false
  touch(local, project)
  const { others, cutsStay } = talkOf(desk)
  const again = isRemake ? cutsStay : others // a remake always has the same three proposals
  const text = isAnother && !words ? again : openingOf(desk, proposal, music)
  return { text, card: directionsCard(project) }
}

function openingOf(desk: Desk, { isTold }: Proposal, { title, lines }: Music): string {
  const talk = talkOf(desk)
  const { isRemake, directions } = desk.project.plan
  // Speaks of the first of the newest three, so it relies on three directions being added at a
  // time: of six, at(-3) is the fourth. If it has no line, the first line of the song is used.
  const { place, line = lines[0]?.text } = directions.at(-3)!
  if (isRemake) return talk.remake(place.name)
  if (isTold) return talk.told(place.name, title)
  return talk.asked(line ? talk.quote(bare(line)) : talk.loudest)
}

/** The main person of this direction. */
function whoIn({ plan, language }: Project, { told = '', lead }: Direction): string {
  if (lead === 'new') return ''
  // If the direction already speaks of the user's person, that person is kept. Otherwise its text
  // may name somebody else; sung lines are taken out first, so that a person in the lyrics isn't
  // taken for the lead.
  const isMeant = plan.who && told.includes(directorTalk(language).yours(plan.who))
  return (!isMeant && told && personIn(picture(told.replace(sungLines, ' '), language))) || plan.who
}

export function choose(desk: Desk, directionId: string): Reply {
  const { local, project } = desk
  const { plan } = project
  const talk = talkOf(desk)
  const chosen = plan.directions.find(({ id }) => id === directionId)
  if (!chosen) return present(desk, talk.outdated)
  plan.chosen = chosen
  // Shots of an earlier direction don't fit this one. With none left, planShots can't keep them
  // and arranges new ones.
  plan.shots = []
  // Set before nameOfLead is called, whose result decides below whether a drawn lead can stay.
  plan.who = whoIn(project, chosen)
  // In a remake the direction decides whether there are people. In other films the user's own wish
  // stands.
  if (plan.isRemake) plan.isWithoutPeople = chosen.lead === 'nobody'
  // The place is drawn again, and so is the lead if the person has changed. The user's pictures stay.
  const lead = nameOfLead(project)
  plan.designs = plan.designs.filter(
    ({ id, name, materialId }) => id !== PLACE && (id !== PERSON || !!materialId || name === lead),
  )
  for (const design of plan.designs) redesign(design, { place: chosen.place, hour: chosen.hour })
  designFilm(local, project)
  heedDirection(local, project)
  project.step = 'designs'
  touch(local, project)
  const person = plan.designs.find(({ id }) => id === PERSON)!
  // Without people, or with a picture of the lead, there is nothing to ask, so the designs are
  // described at once.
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
  return { text: talk.askWho(chosen.title, who), card: requestCard(project, request) }
}

/** Describes the designs before they are drawn, so that the user can change them. */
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
  // Designs passed in are drawn as given. Otherwise only the changed ones are drawn, or all if
  // none has changed: with three shown and one changed, just that one.
  const wanted = designs ?? (undrawn.length > 0 ? undrawn : shown)
  touch(local, project)
  drawDesigns(local, project, wanted, turnId)
  return { text: talkOf(desk).drawing, card: drawingCard(project) }
}

/** Draws the lead again. The user's own pictures stay. */
export function drawAnew(desk: Desk): Reply {
  const { isWithoutPeople, isRemake } = desk.project.plan
  const others = drawOthers(desk.project)
  if (others.length > 0) return draw(desk, others)
  // Reached if there is nothing to draw again. The answer depends on the film: one with people, a
  // remake without people, or another film without people.
  const { givenStays, cutsStay, unclear } = talkOf(desk)
  if (!isWithoutPeople) return present(desk, givenStays)
  return present(desk, isRemake ? cutsStay : unclear)
}

/** Plans the shots once the pictures are approved, or after a change of music. */
export function planShots(desk: Desk, isKept = false): Reply {
  const { local, project } = desk
  const { plan } = project
  const music = musicOf(local, project)
  if (!music) return askForSong(desk)
  // Earlier shots are kept only if there is at least one, and enough for a picture each: with
  // three shots and four pictures, all are planned anew.
  const isRoomy = plan.shots.length >= Math.max(1, countPictures(project))
  if (isKept && isRoomy) hangPrints(project)
  else arrangeShots(project, music, referenceOf(local, project)?.look)
  project.step = 'shots'
  project.hasNewSources = false
  touch(local, project)
  return showShots(desk)
}

export function showShots(desk: Desk, text?: string): Reply {
  const { project } = desk
  const { shots } = project.plan
  const talk = talkOf(desk)
  // Needs at least one shot. The line quoted is that of the first closer shot with singing, or
  // else of the last shot.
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
  // The film uses the sources as they are now, so goOn mustn't take them for new ones and plan
  // again.
  project.hasNewSources = false
  touch(local, project)
  startFilming(local, project, turnId)
  return { text: talk.filming, card: filmingCard(project) }
}

/** A question that leads back to the film. */
export function questionOf(desk: Desk): string {
  const talk = talkOf(desk)
  return isWaiting(desk.project) ? talk.askAgain : talk.question[desk.project.step]
}

/** Shows the newest card again, with buttons that work. */
export function present(desk: Desk, text?: string): Reply {
  const { local, project } = desk
  const { step, request, feedback } = project
  const talk = talkOf(desk)
  const say = (card?: Card, usual = questionOf(desk)): Reply => ({ text: text ?? usual, card })
  // Running work comes before an open request, and a request before the step, for the step alone
  // doesn't show that something is still going on.
  if (isBeingMade(project)) return say(filmingCard(project), talk.stillFilming)
  if (project.drawing.some(isRunning)) return say(drawingCard(project), talk.drawing)
  if (request && isWaiting(project)) return say(requestCard(project, request))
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

/** Goes on with the next missing step. */
export function goOn(desk: Desk, words = ''): Reply {
  const { project } = desk
  const { step, hasNewSources, plan } = project
  if (step === 'sources') return propose(desk, words)
  if (!hasNewSources) return present(desk)
  const isOtherKind = (project.sources.mode === 'faithful') !== plan.isRemake
  if (isOtherKind) {
    // A remake and a free film have different directions and shots, so the plan starts anew. Only
    // the person, the designs and the wishes are carried over.
    const { who, designs, wishes } = plan
    project.plan = { ...newPlan(), who, designs, wishes }
    return propose(desk, words)
  }
  if (!plan.chosen) return propose(desk, words)
  if (step === 'designs') {
    // propose and planShots clear this flag themselves, but planDesigns doesn't. If it stayed set,
    // goOn would describe the designs again instead of showing what is open.
    project.hasNewSources = false
    return planDesigns(desk)
  }
  return planShots(desk)
}
