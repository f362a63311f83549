/** The creation agent. `answerTurn` answers one turn, and returns the memory that the next turn needs. */
import type { LyricsDraft, TitleOption } from '@/utils/chat/types'
import { formatClock } from '@/utils/songClips'
import { changesIn } from './changes'
import { change, sameAgain, write } from './drafting'
import { bothNamed, withWishes } from './ideas'
import { languageWithin, listen, tellsSomething } from './listen'
import { offerOf } from './offers'
import {
  agrees,
  asksAboutSong,
  asksOpenly,
  heavyHeart,
  isOffSubject,
  newSong,
  nowPlease,
  otherPlease,
  praise,
  singNow,
  startOver,
} from './phrases'
import {
  askOn,
  hearMore,
  offerOthers,
  offerPlans,
  offerTitles,
  pickedOffer,
  pickedTitle,
} from './planning'
import { referenceIn } from './references'
import { isReadyMade } from './readyMade'
import { singerIn, type SingerWish } from './singers'
import { replyText } from './speak'
import { answersIn, hasWishes, isForDraft, type Wishes, wishesIn } from './wishes'
import { askAboutPicture, monthIn, pictureName, tellOfPicture, tellOfTune } from './talk/senses'
import { talkIn } from './talk/talk'
import type {
  AgentMemory,
  AgentReply,
  AgentTurn,
  Answer,
  Idea,
  Language,
  NamedWords,
  Offer,
  Reference,
  SeenPicture,
} from './types'

export function startMemory(seed: string): AgentMemory {
  return { seed, offers: [], titles: [], written: [] }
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

/** Finds the wishes in a message. If there are none in the language it seems to have, tries that of the song. */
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
    if ([nowPlease, singNow, agrees].some((sign) => sign.test(text))) return write(memory, idea)
    const isOtherTitle = changesIn(text, language).some(
      (wish) => wish.kind === 'title' && !wish.title,
    )
    if (memory.chosen && isOtherTitle) return offerTitles(memory, idea, memory.chosen)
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
  const after = { ...memory, glimpsed: undefined }
  if (nowPlease.test(text)) return write(after, heard)
  const prose = hasMelody ? `${talk.melody}` : opening(memory, heard, heavyHeart.test(text))
  return offerPlans(after, heard, prose)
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

/** The idea for a remix if the user adds no words of their own. It only takes the theme of the original song. */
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
