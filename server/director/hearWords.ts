/** Understands typed messages: answers to the director's questions, and changes. */
import { choiceIn } from '../agent/choices'
import { tellsSomething } from '../agent/listen'
import { requestButtonIn } from './appTexts'
import { directionsCard, reviewCard } from './cards'
import { describeAnew, PERSON } from './designs'
import { filmNextVersion, note } from './feedback'
import { picture, type Wish, wishesIn } from './hear'
import { heed, missedIn, sorryFor } from './heed'
import { hearFilm, nothingSung, remarksIn } from './hearing/remarks'
import { type FilmFound, type FilmSign, filmSignsIn } from './hearing/signs'
import type { Direction } from './plan'
import { scenesNamed } from '../media/sceneWords'
import { touch } from './projects'
import { isWaiting } from './requests'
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
  questionOf,
  type Reply,
  showShots,
} from './road'
import { changeShot } from './shots'
import { isBeingMade } from './state'
import { directorTalk, joined } from './talk/talk'
import { needsNewPictures } from './wishes'

/**
 * Every check on raw words in `hearWords.ts` reads them in the project's language. The signs come
 * with their positions, which `freshIdeaIn` needs to cut the text behind a sign.
 */
const signsOf = (words: string, { project }: Desk) => filmSignsIn(words, project.language)
const has = (signs: readonly FilmFound[], ...wanted: FilmSign[]): boolean =>
  signs.some(({ sign }) => wanted.includes(sign))

/** Reads the answer to the proposed directions as the song agent reads the answer to his ideas. */
function choiceOf(words: string, { project }: Desk) {
  // Only the last three directions are on offer. After a second round of proposals the plan holds
  // older ones too, and "the second one" has to mean the second of the newest three. `choiceIn`
  // gets them wrapped so that each title stands as a plan's name; `as never` turns off the type
  // check for this borrowed shape.
  const { plan, language } = project
  const offers = plan.directions.slice(-3).map((direction) => ({
    plan: { name: direction.title },
    direction,
  }))
  const { offer, wantsOthers, isAny } = choiceIn(
    hearFilm(words, language),
    words,
    { offers: offers as never, titles: [] },
    nothingSung(language),
  )
  // A second way to pick, for when `choiceIn` finds no offer: naming the motif of a direction is
  // enough if the words also point at an idea, praise one or say "it". A bare motif isn't, since
  // it may be a wish for the film. The offer itself is compared by identity, so `choiceIn` must
  // get the same objects that are searched here.
  const isPicked = has(filmSignsIn(words, language), 'idea', 'good', 'it') && !wantsOthers
  const [scene] = isPicked ? scenesNamed(words) : []
  const picked = offers.find((one) =>
    offer ? one === (offer as unknown) : one.direction.place.scene === scene,
  )
  return { wantsOthers, isAny, direction: picked?.direction }
}

/** Chooses a direction, with the changes that the message also asks for: "The second one, but at night". */
function take(desk: Desk, { id, title }: Direction, words: string): Reply {
  // The direction is chosen first, so that the other wishes change the chosen plan. Its title is
  // cut out of the words before `heed` reads them; otherwise a title that names an hour or a place
  // would count as a wish of its own. Heeding a wish can change the chosen title, so the reply
  // swaps the old title for the present one.
  const { local, project } = desk
  const taken = choose(desk, id)
  const { changes } = heed(local, project, words.replace(title, ' '))
  if (changes.length === 0) return taken
  touch(local, project)
  // the app shows the open request below the answer
  const asked = taken.text.replace(title, project.plan.chosen!.title)
  return { text: joined(project.language, talkOf(desk).changed(changes), asked) }
}

/** Answers, and then leads back to the film with a question. */
const andAsk = (desk: Desk, answer: string) =>
  joined(desk.project.language, answer, questionOf(desk))

/**
 * Takes the whole desk but needs only the language, so callers don't have to unpack the project
 * first.
 */
const talkOf = ({ project }: Desk) => directorTalk(project.language)

/** Does the same as the main button of the newest card. */
function agree(desk: Desk): Reply {
  // The step alone decides what a yes means, so any code that moves `project.step` also changes
  // what the next yes does: at "shots" it leads to `confirm`, at "confirm" it starts `film`.
  const { project } = desk
  switch (project.step) {
    case 'directions':
      // Takes the first of the newest three: of six directions, the fourth. With fewer than three
      // there is no such entry, and `choose` gets an empty id.
      return choose(desk, project.plan.directions.at(-3)?.id ?? '')
    case 'designs':
      // A yes while a picture is still requested settles that request and plans the designs. Only
      // with no request open does it start the drawing.
      if (!isWaiting(project)) return draw(desk)
      project.request!.status = 'consumed'
      return planDesigns(desk)
    case 'review':
      return planShots(desk, true)
    case 'shots':
      return confirm(desk)
    case 'confirm':
      return film(desk)
    case 'done':
      return filmNextVersion(desk)
    default:
      return goOn(desk)
  }
}

/** Tells whether a message holds a new idea. A single name beside a wish isn't enough. */
function isIdea(words: string, wishes: readonly Wish[], { project }: Desk): boolean {
  // Wishes for a place, a dropped shot or a removed motif are changes to the present film, however
  // many names the message holds.
  if (wishes.some(({ kind }) => ['place', 'drop', 'without'].includes(kind))) return false
  const { who, place, thing } = picture(words, project.language).named
  const named = who.length + place.length + thing.length
  // Beside a wish for the light, say, one name gives 1 > 1, which is false, and the message stays
  // a change; two names make it an idea. Without wishes, one name is enough, or none if
  // `tellsSomething` accepts the words.
  return wishes.length > 0 ? named > 1 : named > 0 || tellsSomething(words)
}

/** Makes changes, and goes back as many steps as they require. */
function change(desk: Desk, words: string): Reply {
  const { local, project } = desk
  const { plan, language, step } = project
  const talk = talkOf(desk)
  // `done` holds the wishes that were met and decides below how far to go back, `changes` is what
  // the reply tells the user, and `missed` becomes the apology.
  const { done, changes, missed } = heed(local, project, words)
  const sorry = sorryFor(missed, language)
  // With no change made, nothing is saved or redrawn, and the step stays. The user hears the
  // apology, or else that the film is already like this, and then the open question again.
  if (changes.length === 0) {
    return { text: andAsk(desk, sorry || (plan.isRemake ? talk.cutsStay : talk.sameAgain)) }
  }
  // The empty apology is filtered out first, so that no stray space is left at the end. Chinese
  // sentences are joined without a space.
  const text = [talk.changed(changes), sorry].filter(Boolean).join(language === 'zh' ? '' : ' ')
  if (step === 'directions') {
    // No direction is chosen yet, so the wishes are also kept in the plan. `beginAnew` empties
    // this list when the user wants another idea.
    plan.wishes.push(...done)
    touch(local, project)
    return { text, card: directionsCard(project) }
  }
  if (step === 'designs') {
    // the request was for a picture of the lead, who is described now, or isn't in the film
    const isSettled = plan.isWithoutPeople || done.some(({ kind }) => kind === 'look')
    if (isSettled && isWaiting(project)) project.request!.status = 'skipped'
    touch(local, project)
    return present(desk, text)
  }
  // A new place leads back to drawing in any later step. For other changes, `needsNewPictures` is
  // asked only during the review or after a wish about a photo or a look; a new pace at "shots",
  // for example, goes straight on to the shots.
  const hasMoved = done.some(({ kind }) => kind === 'place')
  const isDrawn = step === 'review' || done.some(({ kind }) => kind === 'photo' || kind === 'look')
  if (hasMoved || (isDrawn && needsNewPictures(project))) {
    const drawing = draw(desk)
    return { ...drawing, text: joined(language, text, drawing.text) }
  }
  touch(local, project)
  if (step === 'review') return { text, card: reviewCard(project) }
  // This also leads back from "confirm": the user sees the changed shots, and the next yes
  // confirms them instead of filming at once.
  project.step = 'shots'
  return showShots(desk, text)
}

/**
 * Prefers to name what it can't do, if `missedIn` finds something, over saying that it didn't
 * understand. It changes nothing in the project.
 */
function unclear(desk: Desk, words: string): Reply {
  const { language } = desk.project
  const sorry = sorryFor(missedIn(words, language), language)
  return { text: andAsk(desk, sorry || talkOf(desk).unclear) }
}

/** Changes the part of the film that the user was looking at. */
function changePart(desk: Desk, about: string, words: string): Reply | undefined {
  // Returns undefined if `about` fits no design and no shot, or if the message is about the whole
  // film. `hear` then treats the words as if no part had been named.
  const { local, project } = desk
  const { plan } = project
  const talk = talkOf(desk)
  const design = plan.designs.find(({ name }) => name === about)
  if (design) {
    // "by the sea instead" is about the film, even if it was said about a person
    const wishes = wishesIn(words, project.language)
    const isOfFilm = wishes.length > 0 && !wishes.some(({ kind }) => kind === 'look')
    if (design.id === PERSON && isOfFilm) return undefined
    // A description that can't be used leaves the step alone and is answered as unclear. In later
    // steps only this one design is drawn again; during "designs" the open request is settled and
    // the planning goes on.
    if (!describeAnew(project, design, words)) return unclear(desk, words)
    if (project.step !== 'designs') return draw(desk, [design])
    if (isWaiting(project)) project.request!.status = 'consumed'
    return planDesigns(desk)
  }
  // Shots have no name here, so `about` is compared with the title shown for each position,
  // counted from 1. Those titles depend on the language.
  const shot = plan.shots.find((_, index) => talk.shotTitle(index + 1) === about)
  if (!shot) return undefined
  // Counted before `changeShot`, which can remove the shot from the plan. A shorter list
  // afterwards means that the reply must speak of a dropped shot, not a changed one.
  const count = plan.shots.length
  if (!changeShot(project, shot, words)) return unclear(desk, words)
  project.step = 'shots'
  touch(local, project)
  const isGone = plan.shots.length < count
  return showShots(desk, talk.changed([isGone ? talk.change({ kind: 'drop', shot: 0 }) : about]))
}

/** The idea behind words such as "start over" and "a different idea". Undefined if the user says no such thing. */
function freshIdeaIn(words: string, desk: Desk): string | undefined {
  // The result has three meanings: a text is the new idea, an empty string asks for a fresh start
  // without one, and undefined means no fresh start. Callers must compare with undefined, because
  // an empty string is falsy.
  const signs = signsOf(words, desk)
  const at = signs.findIndex(({ sign }) =>
    ['startOver', 'newSong', 'others', 'other'].includes(sign),
  )
  const asked = signs[at]
  if (!asked) return undefined
  // Only the sign right behind the request may extend it, as in "another idea". The told part
  // starts after both, and leading commas, colons and spaces are stripped: ", a boat in fog"
  // becomes "a boat in fog".
  const isNamed = has(signs.slice(at + 1, at + 2), 'idea', 'film')
  const end = isNamed ? signs[at + 1]!.end : asked.end
  const told = words.slice(end).replace(/^[^\p{L}\p{N}]+/u, '')
  // "Other" without "idea" or "film" behind it may be about a coat or a place, so it doesn't throw
  // the plan away.
  if (asked.sign === 'other' && !isNamed) return undefined
  // "film it again, but in autumn" keeps the plan
  if (asked.sign === 'startOver' && wishesIn(told, desk.project.language).length > 0)
    return undefined
  if (tellsSomething(told)) return told
  return asked.sign === 'startOver' || asked.sign === 'newSong' ? '' : undefined
}

/**
 * The old brief and the collected wishes go before `propose` runs, so that they don't flow into
 * the new directions.
 */
function beginAnew(desk: Desk, idea: string): Reply {
  const { sources, plan } = desk.project
  sources.brief = undefined
  plan.wishes = []
  return propose(desk, idea, true)
}

/** The answer to the director's request for a picture: the user has none, and leaves it to the director. */
function withoutPicture(desk: Desk, words: string, wishes: readonly Wish[]): Reply | undefined {
  // Steps aside if the picture is required or the message asks for something else; a wish about a
  // photo doesn't count as something else here. If both kinds of answer are found, as in "no
  // photo, draw one", designing wins and the request counts as consumed.
  const { request } = desk.project
  const signs = signsOf(words, desk)
  const pressed = requestButtonIn(words)
  const isOthers = wishes.some(({ kind }) => kind !== 'photo') || has(signs, 'others')
  if (!request || request.isRequired || isOthers) return undefined
  const isDesigned = pressed === 'design' || has(signs, 'design', 'any', 'now', 'yes', 'goOn')
  const isSkipped =
    pressed === 'skip' || has(signs, 'skip', 'photo', 'drop', 'none', 'nothing', 'not')
  if (!isDesigned && !isSkipped) return undefined
  request.status = isDesigned ? 'consumed' : 'skipped'
  return planDesigns(desk)
}

/**
 * Undefined means that the message doesn't answer the proposal, and `hear` goes on with it as a
 * change, a yes or praise. The order matters: a clear pick comes first, then the call for other
 * directions, then "any", and a new idea last.
 */
function answerDirections(desk: Desk, words: string, wishes: readonly Wish[]): Reply | undefined {
  const { direction, wantsOthers, isAny } = choiceOf(words, desk)
  // Naming a motif to rule it out can look like picking it. Such a direction isn't taken, and the
  // "without" wish leads to new proposals below.
  const isRefused = wishes.some(
    (one) => one.kind === 'without' && one.place.scene === direction?.place.scene,
  )
  if (direction && !isRefused) return take(desk, direction, words)
  // A wish with a place, or with an hour that was really asked for, says what to change, so
  // "others" alone doesn't discard the proposals then. A mere mood is still vague.
  const isVague = wishes.every((one) => !('place' in one) && !(one.kind === 'hour' && !one.isMood))
  const signs = signsOf(words, desk)
  if (
    (wantsOthers && isVague && !has(signs, 'want')) ||
    wishes.some(({ kind }) => kind === 'without')
  )
    return propose(desk, '', true)
  if (isAny && wishes.length === 0) return agree(desk)
  const isPraise = remarksIn(words, desk.project.language).every((one) => one.isBare)
  if (isPraise && has(signs, 'good', 'thanks')) return undefined
  return isIdea(words, wishes, desk) ? propose(desk, words) : undefined
}

/**
 * The order of the checks decides between readings of the same words: the named part comes before
 * the whole film, a fresh idea before the answer to the current step, and wishes before a plain
 * yes. So "yes, but at night" changes the film and doesn't approve it.
 */
export function hear(desk: Desk, words: string, about?: string): Reply {
  const { project } = desk
  const { step, language, feedback } = project
  const talk = talkOf(desk)
  if (!words) return goOn(desk)
  // While the film is being made, a message can only leave a note; neither plan nor step is
  // changed from here.
  if (isBeingMade(project)) {
    const noted = note(desk, words)?.text
    return { text: noted ? joined(language, noted, talk.stillFilming) : talk.stillFilming }
  }
  const part = about && changePart(desk, about, words)
  if (part) return part

  const signs = signsOf(words, desk)
  const remarks = remarksIn(words, language)
  const wishes = wishesIn(words, language)
  const isElse =
    wishes.length === 0 &&
    (has(signs, 'askOther') || remarks.some((one) => one.isQuestion && one.signs.length === 0))
  if (isElse) return { text: andAsk(desk, talk.offSubject) }
  // During the review, words such as "start over" are about the pictures, so they don't reset the
  // plan here and can reach `drawAnew` below.
  const fresh = freshIdeaIn(words, desk)
  if (fresh !== undefined && step !== 'review') return beginAnew(desk, fresh)
  if (step === 'sources') {
    return tellsSomething(words) || has(signs, 'now', 'any') || wishes.length > 0
      ? propose(desk, words)
      : { text: questionOf(desk) }
  }
  const reply =
    step === 'directions'
      ? answerDirections(desk, words, wishes)
      : isWaiting(project)
        ? withoutPicture(desk, words, wishes)
        : undefined
  if (reply) return reply
  const isRefused = has(signs, 'bad', 'not', 'none')
  const isRetry = has(signs, 'others', 'other', 'change', 'repeat', 'startOver') || isRefused
  if (step === 'review' && isRetry && wishes.length === 0 && !has(signs, 'idea')) {
    return drawAnew(desk)
  }
  if (has(signs, 'others') && wishes.length === 0) return propose(desk, '', true)
  // Praise counts as a yes only where pictures or shots are on show. At "confirm", "good" alone
  // doesn't start the filming; it gets a friendly answer and the question again.
  const isPraise =
    has(signs, 'good') && !has(signs, 'want') && ['designs', 'review', 'shots'].includes(step)
  // "Go on" holds even if a remark asks something, as in "can you film it?", while "yes" and
  // praise don't. A refusal anywhere in the message cancels all three.
  const isYes =
    !isRefused &&
    (has(signs, 'goOn') || ((isPraise || has(signs, 'yes')) && !remarks.some((one) => one.asks)))
  // A finished film isn't changed in place: wishes become notes for the next version, and a yes
  // films that version only if there is some feedback to work with.
  if (step === 'done') {
    if (wishes.length === 0 && isYes && feedback.length > 0) return filmNextVersion(desk)
    const noted = note(desk, words)
    if (noted) return noted
    if (wishes.length > 0) return { text: andAsk(desk, talk.sameAgain) }
  } else {
    if (wishes.length > 0) return change(desk, words)
    if (isYes) return agree(desk)
  }
  return has(signs, 'good', 'thanks') ? { text: andAsk(desk, talk.pleased) } : unclear(desk, words)
}
