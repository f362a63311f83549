/** The creation agent. Each call answers one turn, and the conversation is kept in its memory. */
import { isDeepStrictEqual } from 'node:util'
import type { LyricsDraft, TitleOption } from '@/utils/chat/types'
import { formatClock } from '@/utils/songClips'
import { hashText } from '../random'
import { changesIn, type Change } from './changes'
import { isOrder } from './clauses'
import { bothNamed, withMore, withWishes } from './ideas'
import { isAway, languageWithin, listen, tellsSomething } from './listen'
import { newOffers, offerOf, titleOptions } from './offers'
import {
  agrees,
  asksAboutSong,
  asksOpenly,
  heavyHeart,
  isOffSubject,
  newSong,
  nowPlease,
  otherPlease,
  otherTitles,
  positionIn,
  praise,
  singNow,
  startOver,
} from './phrases'
import { referenceIn } from './references'
import { isReadyMade } from './readyMade'
import { ownWords, revise } from './revise'
import { textOf } from './sheet'
import { singerIn, type SingerWish } from './singers'
import { styleOf } from './sounds'
import { replyText } from './speak'
import { goBack, keepVersion } from './versions'
import { answersIn, hasWishes, isForDraft, type Wishes, wishesIn } from './wishes'
import { askAboutPicture, monthIn, pictureName, tellOfPicture, tellOfTune } from './talk/senses'
import { talkIn } from './talk/talk'
import type {
  AgentCard,
  AgentMemory,
  AgentReply,
  AgentTurn,
  Idea,
  Language,
  NamedWords,
  Offer,
  Reference,
  SeenPicture,
} from './types'
import { draftOf, newRecipe } from './write'

export function startMemory(seed: string): AgentMemory {
  return { seed, offers: [], titles: [], written: [] }
}

interface Answer {
  memory: AgentMemory
  prose: string
  card?: AgentCard
  questions?: string[]
}

export function answerTurn(before: AgentMemory, turn: AgentTurn): AgentReply {
  const { memory, melody } = referenceIn(before, turn)
  const { card, questions = [], memory: after, ...said } = answer(memory, turn, !!melody)
  const isShown = turn.picture && !isWordless(turn.text)
  const language = languageWithin(turn.text, after.idea?.language)
  const prose = isShown ? `${tellOfPicture(turn.picture!, language)} ${said.prose}` : said.prose
  return {
    memory: after,
    prose,
    card,
    questions,
    text: replyText({ prose, card, questions }),
    ...(card?.tpl === 'lyrics_viewer' ? { draft: card } : {}),
    ...(melody ? { melody } : {}),
  }
}

function answer(memory: AgentMemory, turn: AgentTurn, hasMelody: boolean): Answer {
  const { payload = {}, intent } = turn.ext ?? {}
  const { idea } = memory
  if (idea) {
    const plan = payload.selected_plan as Offer['plan'] | undefined
    if (intent === 'select_plan' && plan) return offerTitles(memory, idea, offerOf(memory, plan))
    const title = payload.selected_title as TitleOption | undefined
    if (intent === 'select_title' && title?.title) return write(memory, idea, title.title)
    if (intent === 'refine_plan') return offerOthers(memory, idea)
  }
  if (intent === 'continuation_select') {
    const chosen = payload.continuation_selection as { original_message?: string } | undefined
    const text = chosen?.original_message || memory.waiting || turn.text
    return hear({ ...memory, waiting: undefined }, { ...turn, text, sources: undefined }, hasMelody)
  }
  return hear(memory, turn, hasMelody)
}

/** Also tries the song's language, in case the message is written in it. */
function wishesOf(text: string, spoken: Language, sung: Language): Wishes {
  const wishes = wishesIn(text, spoken)
  return hasWishes(wishes) || spoken === sung ? wishes : wishesIn(text, sung)
}

/** Answers words that the user typed, spoke or tapped. */
function hear(memory: AgentMemory, turn: AgentTurn, hasMelody: boolean): Answer {
  const text = turn.text.trim()
  const { idea, draft } = memory
  const language = languageWithin(text, idea?.language)
  const talk = talkIn(language)

  const singer = singerIn(turn)
  if (singer) return withSinger(memory, turn, singer, hasMelody)

  const isRemix = !!memory.reference && isReadyMade(text, 'remix')
  if (isRemix && turn.quotedSong) {
    const fresh = { ...memory, draft: undefined, chosen: undefined, versions: [], offers: [] }
    const mood = moodOf(memory.reference!, language)
    return offerPlans(fresh, mood, opening(memory, mood, false))
  }

  if (isWordless(text)) {
    if (turn.picture) return showInterest(memory, turn.picture, language)
    if (turn.tune) {
      const prose = tellOfTune(turn.tune, language)
      if (idea && draft) return sameAgain(memory, draft, prose)
      return offerPlans(memory, idea ?? listen('', language), prose)
    }
  }

  if (idea && draft) {
    if (hasMelody) return sameAgain(memory, draft, talkIn(idea.language).melody)
    if (!newSong.test(text)) return hearAboutDraft(memory, idea, draft, turn)
    const fresh = { ...memory, idea: undefined, draft: undefined, chosen: undefined, versions: [] }
    return hear({ ...fresh, offers: [], reference: undefined }, turn, hasMelody)
  }

  if (idea && memory.offers.length > 0) {
    const picked = pickedOffer(memory, text)
    if (picked && !memory.chosen) {
      const words = text.replace(picked.plan.name!, '')
      return offerTitles({ ...memory, idea: withWishes(idea, words) }, idea, picked)
    }
    if (nowPlease.test(text) || singNow.test(text)) return write(memory, idea)
    if (memory.chosen && otherTitles.test(text)) return offerTitles(memory, idea, memory.chosen)
    if (otherPlease.test(text)) return offerOthers(memory, idea)
    const title = pickedTitle(memory, text)
    if (title) return write(memory, idea, title)
  }
  if (isForDraft(text, language)) return askOn(memory, language, talk.nothingYet)
  if (idea && memory.offers.length > 0 && !isOffSubject(text) && !newSong.test(text)) {
    return hearMore(memory, idea, text)
  }

  if (isOffSubject(text)) return askOn(memory, language, talk.offSubject)
  const isAnything = hasMelody || !!memory.reference || tellsSomething(text)
  if (!isAnything && !nowPlease.test(text)) {
    return askOn(memory, language, heavyHeart.test(text) ? talk.consoled : '')
  }
  const heard = withGlimpse(listen(ideaText(text, memory), language), memory.glimpsed)
  if (nowPlease.test(text)) return write(memory, heard)
  const prose = hasMelody ? `${talk.melody}` : opening(memory, heard, heavyHeart.test(text))
  return offerPlans(memory, heard, prose)
}

/** Leads back to the idea, or asks for one. */
function askOn(memory: AgentMemory, language: Language, prose: string): Answer {
  const { askIdea, ideaQuestions } = talkIn(language)
  if (memory.idea) return { memory, prose, questions: ideaQuestions(memory.idea.named) }
  const asked = [prose, askIdea.prose].filter(Boolean).join(' ')
  return { memory, prose: asked, questions: askIdea.answers }
}

/** Answers words about the present lyrics: wishes, questions, praise. */
function hearAboutDraft(
  memory: AgentMemory,
  idea: Idea,
  draft: LyricsDraft,
  turn: AgentTurn,
): Answer {
  const text = turn.text.trim()
  const language = languageWithin(text, idea.language)
  const talk = talkIn(language)
  const wishes = answersIn(memory, text, wishesOf(text, language, idea.language))
  if (hasWishes(wishes)) return change({ ...memory, asked: undefined }, idea, draft, wishes, turn)
  if (startOver.test(text)) return offerOthers(memory, idea)
  const say = (prose: string) => ({ memory, prose, questions: talk.draftQuestions })
  const { title = '', styles = '', duration = 0 } = draft
  if (singNow.test(text)) return say(talk.pleased)
  if (asksAboutSong.test(text)) return say(talk.about(title, formatClock(duration * 1000), styles))
  const isHeavy = heavyHeart.test(text)
  if (isHeavy || isOffSubject(text) || asksOpenly.test(text)) {
    return say(`${isHeavy ? talk.consoled : talk.offSubject} ${talk.goOn(title)}`)
  }
  const [unclear] = wishes.unclear
  const isGlad = praise.test(text) || agrees.test(text)
  if (isGlad) return say(unclear ? talk.unclear(unclear) : talk.pleased)
  const isAskedAgain = memory.asked && unclear
  return {
    ...say(isAskedAgain ? talk.unclear(unclear) : talk.whichPart),
    memory: { ...memory, asked: {} },
  }
}

/** Sets the voice for this and later drafts, and then answers the rest of the message. */
function withSinger(
  memory: AgentMemory,
  turn: AgentTurn,
  { voice, rest }: SingerWish,
  hasMelody: boolean,
): Answer {
  const { voices = [] } = turn
  const language = languageWithin(turn.text, memory.idea?.language)
  const { singer: talk } = talkIn(language)
  const { draft } = memory
  const singer = voice && { voice_id: voice.id, voice_name: voice.name }
  const after = singer ? { ...memory, singer, draft: draft && { ...draft, ...singer } } : memory
  const prose = voice ? talk.chosen(voice.name) : voices.length > 0 ? talk.which : talk.none
  if (rest) {
    const answer = hear(after, { ...turn, text: rest }, hasMelody)
    return { ...answer, prose: `${prose} ${answer.prose}` }
  }
  if (!singer) {
    return { memory, prose, questions: voices.map(({ name }) => talk.answer(name)) }
  }
  if (draft) return sameAgain(after, after.draft!, prose)
  return askOn(after, language, prose)
}

/** Files come without any text, or with a sentence that the app adds. */
const isWordless = (text: string) => !text.trim() || isReadyMade(text, 'look')

/** Describes a picture, and remembers it for a song. */
function showInterest(memory: AgentMemory, picture: SeenPicture, language: Language): Answer {
  const { thing, ...named } = listen(pictureName(picture) ?? '', language).named
  const time = picture.taken ? [monthIn(language, picture.taken.month)] : []
  const { askIdea } = talkIn(language)
  return {
    memory: { ...memory, glimpsed: { ...named, thing, time: [...named.time, ...time] } },
    prose: `${tellOfPicture(picture, language)} ${askAboutPicture(language)}`,
    questions: memory.draft ? [] : askIdea.answers,
  }
}

const withGlimpse = (idea: Idea, glimpsed?: NamedWords): Idea =>
  glimpsed ? { ...idea, named: bothNamed(idea.named, glimpsed) } : idea

/** The idea behind a remix whose user has said nothing: only the mood of the first song. */
function moodOf({ title = '', lyrics = '' }: Reference, language: Language): Idea {
  const { theme } = listen(`${title}\n${lyrics}`, language)
  const named = { who: [], place: [], time: [], thing: [] }
  return { language, told: title, theme, named, not: [], sound: [], facts: [] }
}

/** Adds the first line of the quoted song if the user has said little. */
function ideaText(text: string, { reference }: AgentMemory): string {
  return tellsSomething(text) || !reference?.lyrics
    ? text
    : `${text} ${reference.lyrics.split('\n')[0]}`
}

function opening({ reference }: AgentMemory, idea: Idea, isHeavy: boolean): string {
  const talk = talkIn(idea.language)
  const what = reference?.fields.cover_type
  if (reference?.title && (what === 'lyrics' || what === 'style' || what === 'inspiration')) {
    return talk.cover(reference.title, what)
  }
  if (reference?.lyrics) return talk.ownWords
  return (
    (isHeavy && idea.theme !== 'missing' && idea.theme !== 'apart' ? `${talk.consoled} ` : '') +
    talk.heard(idea)
  )
}

function offerPlans(memory: AgentMemory, idea: Idea, prose: string, request = ''): Answer {
  const offers = newOffers(memory, idea, request)
  const plans = offers.map(({ plan }) => plan)
  return {
    memory: {
      ...memory,
      idea,
      draft: undefined,
      chosen: undefined,
      offers: [...memory.offers, ...offers],
      titles: [...memory.titles, ...plans.map(({ title }) => title!)],
    },
    prose,
    card: { tpl: 'plan_selector', plans },
    questions: talkIn(idea.language).ideaQuestions(
      isAway(idea.theme) ? { ...idea.named, who: [] } : idea.named,
    ),
  }
}

function offerOthers(memory: AgentMemory, idea: Idea): Answer {
  const { otherIdeas } = talkIn(idea.language)
  const round = Math.floor(memory.offers.length / 3)
  return offerPlans(memory, idea, otherIdeas[(round - 1) % otherIdeas.length]!)
}

/** Takes in a further message about the idea. An order that changes nothing wasn't understood. */
function hearMore(memory: AgentMemory, idea: Idea, text: string): Answer {
  const talk = talkIn(idea.language)
  const more = withMore(idea, text)
  const known = new Set(Object.values(idea.named).flat())
  const fresh = Object.values(more.named)
    .flat()
    .filter((word) => !known.has(word))
  if (more.facts.length > idea.facts.length) fresh.push(talk.told)
  const isQuestion = /[?？؟]\s*$/.test(text)
  if (
    isDeepStrictEqual({ ...more, told: idea.told }, idea) &&
    (!isQuestion || asksOpenly.test(text))
  ) {
    if (!isQuestion && !isOrder(text, idea.language)) return offerOthers(memory, idea)
    return askOn(memory, idea.language, isQuestion ? talk.offSubject : talk.unclear(text))
  }
  return offerPlans(memory, more, talk.heardMore(fresh), text)
}

function pickedOffer({ offers }: AgentMemory, text: string): Offer | undefined {
  const lower = text.toLowerCase()
  const named = offers.findLast(({ plan }) => lower.includes(plan.name!.toLowerCase()))
  return named ?? offers.slice(-3)[positionIn(text)]
}

/** A title of the user's own, while titles are on offer. */
const ownTitle = /^(?:what|how) about ["“]?(.+?)["”]?[?.!]*$/i

function pickedTitle({ titles, chosen }: AgentMemory, text: string): string | undefined {
  const lower = text.toLowerCase()
  const known = titles.findLast((title) => lower.includes(title.toLowerCase()))
  if (known) return known
  const shown = chosen && (titles.slice(-4)[positionIn(text)] ?? ownTitle.exec(text)?.[1])
  const [asked] = changesIn(text).flatMap((wish) => (wish.kind === 'title' && wish.title) || [])
  return asked ?? shown
}

function offerTitles(memory: AgentMemory, idea: Idea, offer: Offer): Answer {
  const titles = titleOptions(memory, idea, offer.plan.title!)
  return {
    memory: {
      ...memory,
      draft: undefined,
      chosen: offer,
      titles: [...memory.titles, ...titles.map(({ title }) => title)],
    },
    prose: talkIn(idea.language).titles(offer),
    card: { tpl: 'title_selector', titles },
  }
}

function write(memory: AgentMemory, idea: Idea, wanted?: string): Answer {
  const talk = talkIn(idea.language)
  const { lyrics, styles = '', fields } = memory.reference ?? {}
  const offer = memory.chosen ?? memory.offers.at(-3) ?? newOffers(memory, idea)[0]!
  const isInStyle =
    fields?.cover_type === 'style' && fields.lyrics_edit_mode !== 'preserve' && !!styles
  const isNew = !lyrics || isInStyle || fields?.cover_type === 'inspiration'
  const title = wanted ?? offer.plan.title!

  const sound = isInStyle ? { ...offer, style: styleOf(styles) } : offer
  const composed = newRecipe(idea, sound, title, memory.seed)
  const recipe = isNew ? composed : { ...composed, ...ownWords(lyrics) }
  const draft = { ...draftOf(recipe, idea, offer.plan.name), ...fields, ...memory.singer }
  if (isInStyle) draft.styles = styles
  const wishes = idea.wishes?.filter(({ kind }) => isNew || ofSound.has(kind)) ?? []
  const before = { ...memory, written: [{ lyrics: textOf(draft.lyrics), recipe }] }
  const first = wishes.length > 0 ? revise(before, idea, draft, wishes, '') : { draft, recipe }
  const words = isNew ? Object.values(recipe.named).flat() : []
  if (isNew && idea.facts.length > 0) words.push(talk.told)
  return {
    memory: remember({ ...memory, idea, chosen: offer }, first.draft, first.recipe),
    prose: talk.draft(title, words),
    card: first.draft,
    questions: talk.draftQuestions,
  }
}

/** Changes that leave the lyric as it is. */
const ofSound: ReadonlySet<Change['kind']> = new Set([
  'faster',
  'slower',
  'tempo',
  'style',
  'instrument',
])

const KEPT_DRAFTS = 20

function remember(
  memory: AgentMemory,
  draft: LyricsDraft,
  recipe: AgentMemory['written'][0]['recipe'],
): AgentMemory {
  const versions = memory.draft ? keepVersion(memory.versions ?? [], memory.draft) : []
  const written = [...memory.written, { lyrics: textOf(draft.lyrics), recipe }].slice(-KEPT_DRAFTS)
  return {
    ...memory,
    draft,
    versions,
    written,
    titles: [...new Set([...memory.titles, recipe.title])],
  }
}

function sameAgain(memory: AgentMemory, draft: LyricsDraft, prose: string): Answer {
  const card = { ...draft, ...memory.reference?.fields, tpl: 'lyrics_viewer' as const }
  return { memory: { ...memory, draft: card }, prose, card, questions: [] }
}

function change(
  memory: AgentMemory,
  idea: Idea,
  draft: LyricsDraft,
  wishes: Wishes,
  turn: AgentTurn,
): Answer {
  const talk = talkIn(idea.language)
  const { sources, text } = turn
  if (wishes.version) return restore(memory, idea, wishes, turn)
  if (sources && sources.songs.length > 0) {
    return {
      memory: { ...memory, waiting: text },
      prose: talk.askSource,
      card: {
        tpl: 'creation_source_selector',
        pending_message: text,
        state_revision: sources.revision,
        choice_id: `choice-${hashText(`${memory.seed} ${sources.revision} ${text}`)}`,
        target_intent: 'revise',
        candidates: sources.songs,
        audio_candidates: sources.audios,
        melody_candidates: sources.melodies,
      },
    }
  }
  const { changes, open, unclear } = wishes
  const keepsWords = memory.reference?.fields.lyrics_edit_mode === 'preserve'
  const possible = keepsWords ? changes.filter(({ kind }) => ofSound.has(kind)) : changes
  if (keepsWords && possible.length === 0) return { memory, prose: talk.wordsStay, questions: [] }
  const revision = revise(memory, idea, draft, possible, text)
  const { not, named: sung } = revision.recipe
  const named = Object.values(sung).flat().length > 0 ? sung : idea.named
  const isChanged = revision.changes.length > 0
  const told = revision.changes.map((one) => `- ${talk.change(one)}`).join('\n')
  const notes = [
    ...revision.missing.map(talk.notFound),
    ...unclear.map(talk.unclear),
    ...(keepsWords && possible.length < changes.length ? [talk.wordsStay] : []),
    ...(open ? [talk.whichWords(open.said)] : []),
  ]
  const prose = [
    ...(isChanged ? [`${talk.changed}\n\n${told}`] : []),
    ...(isChanged || notes.length > 0 ? notes : [talk.nothingToChange]),
  ].join('\n\n')
  const asked = open ? { line: open } : undefined
  const questions = open ? [] : talk.draftQuestions
  if (!isChanged) return { memory: { ...memory, asked }, prose, questions }
  const after = { ...memory, asked, done: revision.changes, idea: { ...idea, not, named } }
  return {
    memory: remember(after, revision.draft, revision.recipe),
    prose,
    card: revision.draft,
    questions,
  }
}

/** Goes back to an earlier version, and then makes the other changes. */
function restore(memory: AgentMemory, idea: Idea, wishes: Wishes, turn: AgentTurn): Answer {
  const talk = talkIn(idea.language)
  const back = goBack(memory, wishes.version!)
  if (!back) return { memory, prose: talk.nothingBefore, questions: talk.draftQuestions }
  const card = { ...back.draft, tpl: 'lyrics_viewer' as const }
  const restored = { ...memory, draft: card, versions: back.versions }
  const prose = talk.restored(card.title ?? '', wishes.version!)
  const rest = { ...wishes, version: undefined }
  if (rest.changes.length === 0 && !rest.open) {
    return { memory: restored, prose, card, questions: talk.draftQuestions }
  }
  const answer = change(restored, idea, card, rest, { ...turn, sources: undefined })
  return { ...answer, card: answer.card ?? card, prose: `${prose} ${answer.prose}` }
}
