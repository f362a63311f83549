/** Understands typed messages: answers to the director's questions, and changes. */
import { isOrder } from './clauses'
import { wordsOf } from '../agent/hearing/clauses'
import { type Sign, signsIn } from '../agent/hearing/signs'
import { tellsSomething } from '../agent/listen'
import type { Language } from '../agent/types'
import {
  asksOpenly,
  chosenFrom,
  isOffSubject as isAboutElse,
  isQuestion,
  nowPlease,
  otherPlease,
  praise,
} from './phrases'
import { scenesNamed } from '../media/sceneWords'
import { requestButtonIn } from './appTexts'
import { directionsCard, reviewCard } from './cards'
import { describeAnew, PERSON, redressed } from './designs'
import { filmNextVersion, note } from './feedback'
import { picture, type Wish, wishesIn } from './hear'
import { heed, remarksIn, sorryFor } from './heed'
import type { Design, Direction } from './plan'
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

const yes =
  /^\W*(yes|yep|yeah|ok(ay)?|sure|go (on|ahead)|(just |please )*(film|shoot) it( now| already| again| like this)?(?=[.! ]*$)|continue|do it|looks? (good|great|right)|(they|these|that|this|it)['’]?( are| is|re|s) (right|good|great|fine)|perfect|right|fine|let['’]s go|ja|gut|passt|weiter|genau|los|dreh(en)? (es|das|wir)( jetzt| so)?|mach (es|das) so)\b|^(好|可以|行|继续|开拍|直接拍|就这样|就是这样|没错|很好|没问题|对|是的)|^(نعم|حسنا|حسنًا|تابع|ممتاز|موافق)/iu

const anew =
  /\b(start (over|again)|new idea|(different|another|other) (film|idea|story))\b|重新开始|换个(故事|想法)|新想法|von vorn|andere idee|فكرة (جديدة|أخرى)|من البداية/iu

const takes =
  /\b(love|like|take|choose|pick|prefer|go with|go for|let['’]s do|nehm\w*|nimm)\b|\bone\b|选|就要|喜欢|اختر|خذ/iu
const places: readonly RegExp[] = [
  /\b(first|1st|erste\w*)\b|第一/iu,
  /\b(second|2nd|middle|zweite\w*)\b|第二/iu,
  /\b(third|3rd|last|dritte\w*|letzte\w*)\b|第三|最后/iu,
]
const noneOfThem =
  /^\W*(none|neither|nope|no|what else|kein\w*)\W*$|\b(don['’]t (really )?like|hate) (them|any|these|those|it)\b|gefallen? mir nicht|都不(喜欢|行|要|好)|لا تعجبني/iu

/** Finds the direction that the user means by its title, number or place. */
function pickedFrom(shown: readonly Direction[], words: string): Direction | undefined {
  const said = words.toLowerCase()
  const titled = shown.find(({ title }) => said.includes(title.toLowerCase()))
  const numbered = titled ?? chosenFrom(shown, words)
  if (numbered || !takes.test(words) || noneOfThem.test(words)) return numbered
  const place = places.findIndex((sign) => sign.test(words))
  return shown[place] ?? shown.find((one) => said.includes(one.place.name.toLowerCase()))
}

/** Chooses a direction, with the changes that the message also asks for: "The second one, but at night". */
function take(desk: Desk, { id, title }: Direction, words: string): Reply {
  const { local, project } = desk
  const taken = choose(desk, id)
  const { changes } = heed(local, project, [words.replace(title, ' ')])
  if (changes.length === 0) return taken
  touch(local, project)
  const text = joined(project.language, taken.text, talkOf(desk).changed(changes))
  return present(desk, text)
}

/** Answers, and then leads back to the film with a question. */
const andAsk = (desk: Desk, answer: string) =>
  joined(desk.project.language, answer, questionOf(desk))

/** Tells whether a message has nothing to do with the film, unlike "Why is there a cactus?". */
const isOffSubject = (words: string): boolean =>
  (isAboutElse(words) || (asksOpenly.test(words) && isQuestion(words))) &&
  scenesNamed(words).length === 0

const talkOf = ({ project }: Desk) => directorTalk(project.language)

/** Does the same as the main button of the newest card. */
function agree(desk: Desk): Reply {
  const { project } = desk
  switch (project.step) {
    case 'directions':
      return choose(desk, project.plan.directions.at(-3)?.id ?? '')
    case 'designs':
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
  if (wishes.some(({ kind }) => kind === 'place' || kind === 'drop')) return false
  const { who, place, thing } = picture(words, project.language).named
  const named = who.length + place.length + thing.length
  return wishes.length > 0 ? named > 1 : named > 0 || tellsSomething(words)
}

/** Makes changes, and goes back as many steps as they require. */
function change(desk: Desk, remarks: readonly string[]): Reply {
  const { local, project } = desk
  const { plan, language, step } = project
  const talk = talkOf(desk)
  const { done, changes, missed } = heed(local, project, remarks)
  const sorry = sorryFor(missed, language)
  if (changes.length === 0) {
    return { text: andAsk(desk, sorry || (plan.isRemake ? talk.cutsStay : talk.sameAgain)) }
  }
  const text = [talk.changed(changes), sorry].filter(Boolean).join(language === 'zh' ? '' : ' ')
  if (step === 'directions') {
    plan.wishes.push(...done)
    touch(local, project)
    return { text, card: directionsCard(project) }
  }
  if (step === 'designs') {
    if (plan.isWithoutPeople && isWaiting(project)) project.request!.status = 'skipped'
    touch(local, project)
    return present(desk, text)
  }
  const hasMoved = done.some(({ kind }) => kind === 'place')
  const isDrawn = step === 'review' || done.some(({ kind }) => kind === 'photo')
  if (hasMoved || (isDrawn && needsNewPictures(project))) {
    const drawing = draw(desk)
    return { ...drawing, text: joined(language, text, drawing.text) }
  }
  touch(local, project)
  if (step === 'review') return { text, card: reviewCard(project) }
  project.step = 'shots'
  return showShots(desk, text)
}

/** Shows a changed design: only its new description if no pictures have been drawn yet, otherwise a new picture. */
function redress(desk: Desk, design: Design): Reply {
  const { step, request } = desk.project
  if (step !== 'designs') return draw(desk, [design])
  if (request?.status === 'waiting') request.status = 'consumed'
  return planDesigns(desk)
}

const unclear = (desk: Desk, words: string): Reply => {
  const { language } = desk.project
  const sorry = isOrder(words, language) ? sorryFor([words], language) : ''
  return { text: andAsk(desk, sorry || talkOf(desk).unclear) }
}

/** "By the sea instead" is about the film, even if it was said about a person. */
function isAboutFilm(words: string, { project: { language } }: Desk): boolean {
  const { who, thing } = picture(words, language).named
  return who.length + thing.length === 0 && wishesIn(words, language).length > 0
}

/** Changes the part of the film that the user was looking at. */
function changePart(desk: Desk, about: string, words: string): Reply | undefined {
  const { local, project } = desk
  const { plan } = project
  const talk = talkOf(desk)
  const design = plan.designs.find(({ name }) => name === about)
  if (design) {
    const isRedressed = design.id === PERSON && redressed(project, words)
    if (!isRedressed && isAboutFilm(words, desk)) return undefined
    if (!isRedressed && !describeAnew(project, design, words)) return unclear(desk, words)
    return redress(desk, design)
  }
  const shot = plan.shots.find((_, index) => talk.shotTitle(index + 1) === about)
  if (!shot) return undefined
  const count = plan.shots.length
  if (!changeShot(project, shot, words)) return unclear(desk, words)
  project.step = 'shots'
  touch(local, project)
  const isGone = plan.shots.length < count
  return showShots(desk, talk.changed([isGone ? talk.change({ kind: 'drop', shot: 0 }) : about]))
}

/** The idea after or before words such as "start over". Empty if the user leaves it to the director. */
function freshIdeaIn(words: string): string | undefined {
  const [asked] = anew.exec(words) ?? []
  if (!asked) return undefined
  const [before = '', after = ''] = words.split(asked)
  const told = after.replace(/^[^\p{L}\p{N}]+/u, '').trim()
  return told || (tellsSomething(before) ? before.trim() : '')
}

function beginAnew(desk: Desk, idea: string): Reply {
  const { sources, plan } = desk.project
  sources.brief = undefined
  plan.wishes = []
  return propose(desk, idea, true)
}

const hasSign = (words: string, language: Language, ...wanted: Sign[]): boolean =>
  signsIn(words, wordsOf[language]).some(({ sign }) => wanted.includes(sign as Sign))

const FEW_LETTERS = 24

export function hear(desk: Desk, words: string, about?: string): Reply {
  const { project } = desk
  const { step, plan, language, feedback } = project
  const talk = talkOf(desk)
  if (!words) return goOn(desk)
  const isPlanned = step !== 'sources' && step !== 'directions'
  const remarks = isPlanned ? remarksIn(words, language) : [words]
  const wishes = remarks.flatMap((remark) => wishesIn(remark, language))
  if (isBeingMade(project)) {
    const noted = note(desk, remarks)?.text
    return { text: noted ? joined(language, noted, talk.stillFilming) : talk.stillFilming }
  }
  const part = about && changePart(desk, about, words)
  if (part) return part

  if (step === 'directions') {
    const picked = pickedFrom(plan.directions.slice(-3), words)
    if (picked) return take(desk, picked, words)
    if (noneOfThem.test(words)) return propose(desk, '', true)
  }
  const request = step === 'designs' && isWaiting(project) ? project.request : undefined
  if (request) {
    const pressed = requestButtonIn(words)
    if (pressed === 'design') return agree(desk)
    const isRefused = pressed === 'skip' || hasSign(words, language, 'drop', 'none', 'nothing')
    if (isRefused && !request.isRequired && wishes.length === 0) {
      request.status = 'skipped'
      return planDesigns(desk)
    }
  }
  const fresh = freshIdeaIn(words)
  if (fresh) return beginAnew(desk, fresh)
  if (otherPlease.test(words) || hasSign(words, language, 'others')) {
    const isOfPictures = step === 'review' && !hasSign(words, language, 'idea')
    return isOfPictures ? drawAnew(desk) : propose(desk, '', true)
  }
  if (step === 'sources') {
    if (isOffSubject(words)) return { text: andAsk(desk, talk.offSubject) }
    return tellsSomething(words) || nowPlease.test(words) || wishes.length > 0
      ? propose(desk, words)
      : { text: questionOf(desk) }
  }
  const isShort = words.length < FEW_LETTERS
  if (step === 'directions' && isShort && praise.test(words)) {
    return { text: andAsk(desk, talk.pleased) }
  }
  if (step === 'directions' && isIdea(words, wishes, desk) && !yes.test(words)) {
    return isOffSubject(words) ? { text: andAsk(desk, talk.offSubject) } : propose(desk, words)
  }
  if (fresh !== undefined) return beginAnew(desk, fresh)
  const isYes = wishes.length === 0 && yes.test(words)
  if (step === 'directions' && wishes.some(({ kind }) => kind === 'without')) {
    return propose(desk, '', true)
  }
  if (step === 'done') {
    if (isYes && feedback.length > 0) return filmNextVersion(desk)
    const noted = note(desk, remarks)
    if (noted) return noted
    if (wishes.length > 0) return { text: andAsk(desk, talk.sameAgain) }
  } else {
    if (wishes.length > 0) return change(desk, remarks)
    if (isYes || nowPlease.test(words)) return agree(desk)
  }
  if (isOffSubject(words)) return { text: andAsk(desk, talk.offSubject) }
  const person = step === 'done' ? undefined : redressed(project, words)
  if (person) return redress(desk, person.design)
  if (praise.test(words)) return { text: andAsk(desk, talk.pleased) }
  return unclear(desk, words)
}
