/** The creation agent. `answerTurn` answers one turn, and returns the memory that the next turn needs. */
import type { LyricsDraft, TitleOption } from '@/utils/chat/types'
import { formatClock } from '@/utils/songClips'
import type { Change, Place } from './changes'
import { choiceIn } from './choices'
import { change, sameAgain, write } from './drafting'
import { type Clause, hear, type Heard, jointsIn, withQuotes, wordsOf } from './hearing/clauses'
import { Said, type Scene } from './hearing/said'
import { type Found, framesIn, type Sign, signsIn } from './hearing/signs'
import { bothNamed, changed, withMore } from './ideas'
import { languageWithin } from './language'
import { literal } from './lyrics/forbidden'
import { listen, tellsSomething, themeOf } from './listen'
import { sungNames } from './names'
import { offerOf } from './offers'
import { askOn, offerOthers, offerPlans, offerTitles } from './planning'
import { isReadyMade } from './readyMade'
import { referenceIn } from './references'
import { sungLines, textOf } from './sheet'
import { singerIn, type SingerWish } from './singers'
import { replyText } from './speak'
import { storyIn } from './story'
import {
  askAboutPicture,
  monthIn,
  pictureName,
  tellOfPicture,
  tellOfTune,
  threeWays,
} from './talk/senses'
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
} from './types'
import { hasWishes, ofTalk, type Wishes, wishesOf } from './wishes'

/**
 * A conversation starts without an idea, so its first words end up in begin. The two lists start
 * empty rather than undefined, because read and hearAnswer test the length of offers without a
 * guard.
 */
export function startMemory(seed: string): AgentMemory {
  return { seed, offers: [], titles: [] }
}

export function answerTurn(before: AgentMemory, turn: AgentTurn): AgentReply {
  // From here on the memory that referenceIn returns is the one to use, not `before`, because
  // begin, opening and the remix branch all look at memory.reference.
  const { memory, melody } = referenceIn(before, turn)
  const { card, questions = [], memory: after, ...said } = answer(memory, turn, !!melody)
  // Judged after the answer, so that an idea from this very turn counts. A message that shows no
  // language, such as "ok", then keeps the one of the idea.
  const language = languageWithin(turn.text, after.idea?.language)
  // For a wordless turn, read puts the remarks about pictures and tune into its own prose, so
  // adding them here as well would say them twice.
  const remarks = isWordless(turn.text) ? [] : remarksOn(turn, language)
  const prose = [...remarks, said.prose].join(' ')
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

/** Says what each picture shows, and how the recording sounds. */
const remarksOn = ({ pictures = [], tune }: AgentTurn, language: Language): string[] => [
  ...pictures.map((picture) => tellOfPicture(picture, language)),
  ...(tune ? [tellOfTune(tune, language)] : []),
]

/**
 * Handles taps before words. A tap on a plan, a title or "others" needs an idea in memory. Without
 * one, or with an empty payload, it falls through and the text of the turn is read like a typed
 * message.
 */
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
    // The tapped message comes first, then the one that was kept waiting, then the text of this
    // turn. With `||` an empty string also passes on to the next source.
    const text = chosen?.original_message || memory.waiting || turn.text
    // Clearing `waiting` keeps the same message from being answered again later. Without
    // `sources`, hearAboutDraft chooses talk.pleased instead of talk.afterSongs.
    return read({ ...memory, waiting: undefined }, { ...turn, text, sources: undefined }, hasMelody)
  }
  return read(memory, turn, hasMelody)
}

/**
 * Collects what a wish can refer to. Before there is an idea or draft, the fields are empty texts
 * and lists, so the readers of wishes need no special case. The old title is the latest one that
 * differs from the present: versions A, B, B with B as the present title give A.
 */
const sceneOf = (
  { idea, draft, titles, asked, versions = [] }: AgentMemory,
  language: Language,
): Scene => ({
  ...(asked ? { asked } : {}),
  language,
  lyrics: textOf(draft?.lyrics),
  title: draft?.title ?? '',
  names: idea?.named.who ?? [],
  times: idea?.named.time ?? [],
  places: idea?.named.place ?? [],
  oldTitle: versions.findLast(({ title }) => title !== draft?.title)?.title,
  told: idea?.told ?? '',
  titles,
})

/**
 * One wanted sign in one clause is enough. It doesn't tell which clause held it, so two calls that
 * are both true may speak of different clauses.
 */
const hasSign = ({ clauses }: Heard, ...wanted: Sign[]) =>
  clauses.some(({ signs }) => signs.some(({ sign }) => wanted.includes(sign as Sign)))

/** Answers words that the user typed, spoke or tapped. */
function read(memory: AgentMemory, turn: AgentTurn, hasMelody: boolean): Answer {
  const text = turn.text.trim()
  const { idea, draft } = memory
  const language = languageWithin(text, idea?.language)

  // This comes before everything else, because withSinger takes the wish for a voice out of the
  // message and calls read again with the rest.
  const singer = singerIn(turn)
  if (singer) return withSinger(memory, turn, singer, hasMelody)

  const isRemix = !!memory.reference && isReadyMade(text, 'remix')
  if (isRemix && turn.quotedSong) {
    // A remix starts over, so the old draft, choice, versions and offers go. The reference stays,
    // since moodOf and opening work from it. Without a quoted song, the ready-made text is treated
    // like other words further down.
    const fresh = { ...memory, draft: undefined, chosen: undefined, versions: [], offers: [] }
    const mood = moodOf(memory.reference!, language)
    return offerPlans(fresh, mood, opening(memory, mood))
  }

  if (isWordless(text)) {
    // Pictures go before a tune. If both came, showInterest tells of both, because remarksOn
    // covers the two.
    if (turn.pictures?.length) return showInterest(memory, turn, language)
    if (turn.tune) {
      // There are no pictures on this path, so the first remark is the one about the tune and
      // can't be undefined.
      const [prose] = remarksOn(turn, language)
      if (idea && draft) return sameAgain(memory, draft, prose!)
      // Without an earlier idea, listening to an empty text gives one in the right language that
      // holds nothing from the user yet.
      return offerPlans(memory, idea ?? listen('', language), `${prose} ${threeWays(language)}`)
    }
  }

  // Only `heard` comes from the text with quotes. The plain `text` goes on beside it, so what is
  // kept in the idea has no added marks.
  const heard = hear(withMarkedNames(text, memory), language)
  if (!hasMelody && hasSign(heard, 'sheet')) {
    return askOn(memory, language, talkIn(language).sheetFirst)
  }
  // A new song needs something to leave behind, a draft or offers. The clause with the sign must
  // also tell a subject or be shorter than 24 characters: "a new song please" has 17 and passes,
  // while a longer wish without a subject stays with the present song.
  if (
    idea &&
    (draft || memory.offers.length > 0) &&
    hasSign(heard, 'newSong') &&
    tellsOfAnother(heard)
  ) {
    // Idea, draft, choice and versions go, and the next line drops offers and reference too. The
    // singer from withSinger stays, as it is meant for later drafts as well.
    const fresh = { ...memory, idea: undefined, draft: undefined, chosen: undefined, versions: [] }
    return begin({ ...fresh, offers: [], reference: undefined }, text, language, heard, hasMelody)
  }
  // From here the stage decides who answers: with a draft hearAboutDraft, with offers but no draft
  // hearAnswer, and otherwise begin.
  if (idea && draft) {
    if (hasMelody) return sameAgain(memory, draft, talkIn(idea.language).melody)
    return hearAboutDraft(memory, idea, draft, turn, heard)
  }
  if (idea && memory.offers.length > 0) return hearAnswer(memory, idea, text, heard)
  return begin(memory, text, language, heard, hasMelody)
}

/** Writes lyrics for a song that is ordered without a conversation. If the words hold no idea, they are the idea. */
export function writeAtOnce(seed: string, text: string): AgentReply {
  const language = languageWithin(text)
  const idea = firstIdea(text, language)
  // Theme and wishes don't count. A message that only says how the song should sound gets its
  // whole text as the subject.
  const isEmpty = idea.facts.length + idea.about.length + sungNames(idea.named).length === 0
  const {
    card,
    questions = [],
    ...said
  } = write(startMemory(seed), isEmpty ? { ...idea, about: [text.trim()] } : idea)
  const { prose } = said
  // Other cards are no lyrics, so the draft stays undefined for them, as in answerTurn.
  const draft = card?.tpl === 'lyrics_viewer' ? card : undefined
  return { ...said, card, questions, draft, text: replyText({ prose, card, questions }) }
}

/** Puts offered names and lines of the song in quotes, because they may hold a comma: "One lamp, one piano". */
function withMarkedNames(text: string, { offers, draft }: AgentMemory): string {
  // With a draft the sung lines are looked for, without one the names of the offers. Marks at the
  // end of a line are cut off, since users seldom type the last full stop.
  const known = draft
    ? sungLines(textOf(draft.lyrics)).map((line) => line.text.replace(/[^\p{L}\p{M}\p{N}]+$/u, ''))
    : offers.map(({ plan }) => plan.name!)
  // Short lines would also match ordinary talk, so a line of the draft needs two spaces or five
  // Chinese characters in a row: "Oh yes" is left alone, "One lamp, one piano" is marked. A name
  // of an offer needs only a comma or a space.
  return known
    .filter((name) => (draft ? /\p{Script=Han}{5}| .* /u : /[,，، ]/).test(name))
    .reduce((marked, name) => {
      // The look behind skips a name that already has an opening quote or is the end of a longer
      // word, and the look ahead skips the start of one. Without the first, quoted names would get
      // a second pair.
      const typed = new RegExp(`(?<!["“„«「《\\p{L}])${literal(name)}(?!\\p{L})`, 'iu')
      // Only the first place is marked, and `$&` keeps the capitals as the user typed them.
      return marked.replace(typed, '“$&”')
    }, text)
}

/** Tells a new subject from a wish for the present song, such as "write a song that rhymes". */
const tellsOfAnother = ({ clauses, language }: Heard) =>
  clauses.some(({ text, signs }) =>
    signs.some(({ sign }) => sign === 'newSong')
      ? storyIn(text, language).about.length > 0 || text.length < 24
      : false,
  )

/** Answers the first words about an idea. */
function begin(
  memory: AgentMemory,
  text: string,
  language: Language,
  heard: Heard,
  hasMelody: boolean,
): Answer {
  const talk = talkIn(language)
  // A melody or a reference is enough to start from, even if the text tells nothing.
  const isAnything = hasMelody || !!memory.reference || tellsSomething(text)
  if (hasSign(heard, 'askOther') && !isAnything) return askOn(memory, language, talk.offSubject)
  // Asks back only if there is nothing to start from. With "now" or "any" the user leaves the
  // subject open, so it goes on even with an empty idea.
  if (!isAnything && !hasSign(heard, 'now', 'any')) {
    const isForDraft = hasSign(heard, 'line', 'verse', 'chorus', 'undo')
    const isHurt = hasSign(heard, 'hurt')
    // Comfort goes before the hint that there is no draft yet, if a message gives reason for both.
    return askOn(memory, language, isHurt ? talk.consoled : isForDraft ? talk.nothingYet : '')
  }
  // Names and months from earlier pictures join the first idea here. They are then cleared from
  // memory, so that a later new song doesn't get them again.
  const idea = withGlimpse(firstIdea(ideaText(text, memory), language), memory.glimpsed)
  const after = { ...memory, glimpsed: undefined }
  // A wish to have it now skips both the offers and the titles.
  if (hasSign(heard, 'now')) return write(after, idea)
  return offerPlans(after, idea, hasMelody ? talk.melody : opening(memory, idea))
}

/** The idea of a first message, with the wishes for its sound. */
function firstIdea(text: string, language: Language): Idea {
  // The text is read twice: listen takes the story out of it, and the wishes are then looked for
  // in idea.talk only. The scene is empty because there are no lyrics to refer to yet.
  const idea = listen(text, language)
  const { changes } = wishesOf(hear(idea.talk, language), {
    language,
    lyrics: '',
    title: '',
    names: [],
    titles: [],
  })
  // Names, facts and subjects are already in the idea from listen. A "tell" would go through
  // withMore and append its words to `told` a second time.
  const kept = changes.filter(({ kind }) => kind !== 'tell' && kind !== 'with' && kind !== 'add')
  return kept.reduce(changed, idea)
}

/**
 * A sentence with one of these signs is taken for a wish by isOfStory, unless alsoTold excuses the
 * sign.
 */
const forAgent: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['add', 'drop', 'change', 'swap', 'move', 'want', 'translate', 'title', 'call'] as const),
  ...(['line', 'verse', 'chorus', 'bridge', 'belongs', 'forgot', 'named', 'askOther'] as const),
  ...(['more', 'less', 'too', 'not', 'only'] as const),
])

/**
 * A sentence of the story must have one of these as its first sign. One further back isn't enough.
 */
const people: ReadonlySet<Found['sign']> = new Set<Sign>([
  'person',
  'whose',
  'kin',
  'friend',
  'self',
])

/** Signs that a sentence about somebody else may hold as well: "she drives too fast", "he wants to fly". */
const alsoTold: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...([
    'add',
    'drop',
    'change',
    'swap',
    'move',
    'want',
    'more',
    'less',
    'too',
    'not',
    'only',
  ] as const),
])

/** Tells a further sentence of the story from a wish. */
function isOfStory({ text, signs, isQuestion }: Clause, language: Language): boolean {
  // Signs in alsoTold are excused only if the clause doesn't begin with the writer's own words. A
  // language without a writer frame gets no such excuse, so there each sign in forAgent makes a
  // wish.
  const words = wordsOf[language]
  const isOfOthers =
    !!words.frame.writer && !framesIn(text, words, 'writer').some(({ at }) => at === 0)
  // In "she wants to fly" the person comes first and "want" is excused, so it is story. With a
  // sign for the title beside it, the sentence is a wish, because alsoTold doesn't hold that one.
  return (
    !isQuestion &&
    signs[0] !== undefined &&
    people.has(signs[0].sign) &&
    !signs.some(({ sign }) => forAgent.has(sign) && !(isOfOthers && alsoTold.has(sign)))
  )
}

/**
 * Keeps small talk out of the facts that hearAnswer adds to the idea.
 */
const isRemark = ({ signs }: Clause) => signs.some(({ sign }) => ofTalk.includes(sign as Sign))

/** Changes that need a draft, which is then written at once. */
const ofDraft: ReadonlySet<Change['kind']> = new Set<Change['kind']>([
  ...(['line', 'newLine', 'drop', 'swap', 'move', 'moveBeside', 'repeat'] as const),
])

/** "She bakes every Sunday" in "her name is Rosa and she bakes every Sunday". */
const factsBehindNames = (clauses: readonly Clause[], language: Language): string[] =>
  clauses.flatMap(({ text, signs }) => {
    // The clause must begin with a person, and the joint must come after the naming, or the name
    // itself would become a fact. If the rest has a person as its first sign it stands alone, and
    // otherwise the opening word is repeated: "she is called Rosa and bakes" can give "she bakes".
    const [who] = signs
    const named = signs.find(({ sign }) => sign === 'named')
    const joint = named && jointsIn(text, wordsOf[language]).find(({ at }) => at > named.end)
    if (!joint || who?.sign !== 'person' || who.at > 0) return []
    const rest = text.slice(joint.end)
    const isWhole = signsIn(rest, wordsOf[language])[0]?.sign === 'person'
    return [isWhole ? rest : `${who.text} ${rest}`]
  })

/** Answers words about the offered ideas or titles. */
function hearAnswer(memory: AgentMemory, idea: Idea, text: string, heard: Heard): Answer {
  // There are no lyrics yet, so facts, subjects and names take their place, one to a line, and a
  // wish can refer to their words.
  const scene = {
    ...sceneOf(memory, idea.language),
    lyrics: [...idea.facts, ...idea.about, ...Object.values(idea.named).flat()].join('\n'),
  }
  // The choice is taken out first. Only the clauses that are left over can be story or wishes.
  const choice = choiceIn(heard, text, memory, scene)
  // Story and other clauses are parted before the wishes are read, or "she wants to fly" could
  // pass for a wish to the agent.
  const [stories, others] = [true, false].map((isStory) =>
    choice.rest.clauses.filter((clause) => isOfStory(clause, heard.language) === isStory),
  )
  const wishes = wishesOf({ ...heard, clauses: others! }, scene)
  const title = wishes.changes.find((one) => one.kind === 'title')
  // The title is left out because it decides the next step below. The other wishes are applied one
  // after the other, each to the result of the one before.
  const after = wishes.changes.filter(({ kind }) => kind !== 'title').reduce(changed, idea)
  // If no clause holds a wish or something unclear, all clauses may be story, even those that
  // don't begin with a person. Questions and remarks are still filtered out next.
  const isAllStory = !hasWishes(wishes) && wishes.unclear.length === 0
  const told = (isAllStory ? choice.rest.clauses : stories!)
    .filter(
      (clause) => !clause.isQuestion && (isOfStory(clause, heard.language) || !isRemark(clause)),
    )
    .map((clause) => withQuotes(clause.text, heard.quotes))
    .concat(isAllStory ? [] : factsBehindNames(others!, heard.language))
    .join('. ')
  // beside a choice, a statement is its reason: "the first one, my brother loves trains"
  const hasChosen = !!choice.offer || !!choice.title || choice.refused.length > 0 || choice.isAny
  const next = !hasChosen && tellsSomething(told) ? withMore(after, told) : after
  // Compares the objects, not their content. It relies on `changed` giving back the same object
  // for a wish that it doesn't use; a copy there would make such a message look like news.
  const isMore = next !== idea
  // A change to a line or part needs lyrics. So the draft is written first, from the idea that
  // already has the other wishes, and then only these edits are applied to it, with the memory
  // that write returned.
  const edits = wishes.changes.filter(({ kind }) => ofDraft.has(kind))
  if (edits.length > 0) {
    const { memory: written, card } = write(memory, next)
    const draft = card as LyricsDraft
    return change(written, next, draft, { ...wishes, changes: edits }, { text })
  }
  // A title in the user's own words goes straight to the lyrics. An offer chosen in the same
  // message goes before the earlier one.
  if (title?.title)
    return write({ ...memory, chosen: choice.offer ?? memory.chosen }, next, title.title)
  // Choosing the same offer again is no news, so it goes on to the checks below.
  if (choice.offer && choice.offer !== memory.chosen) return offerTitles(memory, next, choice.offer)
  if (choice.title) return write(memory, next, choice.title)
  if (choice.refused.length > 0) return withoutRefused(memory, next, choice.refused, choice.isAny)
  if (choice.isAny) return write(memory, next)
  // Once an offer is chosen, "others" means other titles, unless the message speaks of ideas. A
  // wish for a title without its words also shows titles.
  const wantsTitles =
    !!memory.chosen && (!!title || (choice.wantsOthers && !hasSign(heard, 'idea')))
  if (wantsTitles) return offerTitles(memory, next, memory.chosen!)
  if (choice.wantsOthers || title) return offerOthers(memory, next)
  const talk = talkIn(idea.language)
  const isOfWords = hasSign(heard, 'line', 'verse', 'chorus', 'bridge')
  // With a chosen offer or more than three offers in memory, further facts lead to the lyrics and
  // not to yet another set of offers.
  const isEager = memory.chosen !== undefined || memory.offers.length > 3
  if ((isMore && isEager) || (isOfWords && wishes.unclear.length > 0)) return write(memory, next)
  if (isMore) {
    // Only names that the idea didn't have before are repeated to the user. New facts are summed
    // up in one phrase instead of being listed.
    const fresh = sungNames(next.named).filter((word) => !sungNames(idea.named).includes(word))
    if (next.facts.length > idea.facts.length) fresh.push(talk.told)
    return offerPlans(memory, next, talk.heardMore(fresh))
  }
  // Nothing could be used from here on, so each way out asks again and changes nothing in the
  // idea.
  if (heard.clauses.length === 0 || hasSign(heard, 'good', 'thanks', 'hurt'))
    return askOn(memory, idea.language, talk.whichIdea)
  if (hasSign(heard, 'askOther')) return askOn(memory, idea.language, talk.offSubject)
  const isQuestion = heard.clauses.some((clause) => clause.isQuestion)
  return askOn(memory, idea.language, isQuestion ? talk.whichIdea : talk.unclear(text))
}

/** Goes on with what is left, or shows it again with something new. */
function withoutRefused(
  memory: AgentMemory,
  idea: Idea,
  refused: readonly string[],
  isAny: boolean,
): Answer {
  // Only the latest three offers count as still on show. If the first of them is refused and any
  // other will do, the second is taken.
  const left = memory.offers.slice(-3).find(({ plan }) => !refused.includes(plan.name!))
  if (!memory.chosen && isAny && left) return offerTitles(memory, idea, left)
  // After an offer was chosen, a refusal is about its titles, so new titles are shown for the same
  // offer.
  return memory.chosen ? offerTitles(memory, idea, memory.chosen) : offerOthers(memory, idea)
}

const isOfPart = (one: Change): one is Extract<Change, { kind: 'drop' | 'another' }> =>
  one.kind === 'drop' || one.kind === 'another'

/** Repeats the last change on the part that the user really meant: "I meant the first one". */
function corrected({ done = [] }: AgentMemory, heard: Heard, scene: Scene): Wishes | undefined {
  // Finds the latest dropped or replaced part, even if changes of other kinds came after it.
  const last = done.findLast(isOfPart)
  if (!last || !hasSign(heard, 'meant', 'not')) return undefined
  const said = heard.clauses.map((clause) => new Said(clause, heard, scene))
  // The last number and the last place count, because a correction tends to end with what is
  // meant: "not the first, the second" gives 2.
  const number = said.flatMap((one) => one.all('number')).at(-1)?.value
  const place: Place | undefined = said.flatMap((one) => one.places).at(-1)
  if (number === undefined && !place) return undefined
  // The new place is laid over the old one, and a number over both. If the last change had `which`
  // 2 and the user now says 1, the kind of part stays and only `which` changes.
  const meant = { ...last.place, ...place, ...(number === undefined ? {} : { which: number }) }
  return {
    version: 'previous',
    changes: [{ ...last, place: meant }],
    unclear: [],
    isGlad: false,
    told: [],
  }
}

/** Signs of words to the agent, which are no line of a song. */
const notSung: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...([
    'line',
    'verse',
    'chorus',
    'bridge',
    'title',
    'call',
    'change',
    'undo',
    'original',
  ] as const),
  ...([
    'instead',
    'rather',
    'add',
    'swap',
    'move',
    'keep',
    'voice',
    'translate',
    'now',
    'any',
    'none',
  ] as const),
  ...([
    'song',
    'others',
    'nothing',
    'yes',
    'sing',
    'startOver',
    'newSong',
    'askSong',
    'askOther',
  ] as const),
])

/** A plain sentence right after a line was replaced is the user's own line. */
function ownLine({ asked }: AgentMemory, text: string, heard: Heard): Wishes | undefined {
  // One or two clauses, no question and no word to the agent. The check for more than 0 is needed
  // because `every` is true for an empty list. An instrument together with "add" or "drop" is a
  // wish for the sound, not a line.
  const isPlain =
    heard.clauses.length > 0 &&
    heard.clauses.length < 3 &&
    heard.clauses.every(
      ({ signs, isQuestion }) =>
        !isQuestion && !signs.some(({ sign, isMore }) => isMore || notSung.has(sign)),
    ) &&
    !(hasSign(heard, 'instrument') && hasSign(heard, 'drop', 'add', 'want', 'to'))
  if (!asked || !isPlain) return undefined
  // Takes the whole message and not its clauses, so commas in the new line stay where the user put
  // them.
  return {
    changes: [{ kind: 'line', place: asked, words: text.trim() }],
    unclear: [],
    isGlad: false,
    told: [],
  }
}

/**
 * Reads the text itself, because a message of mere praise may leave no clauses to look at.
 */
const hasPraise = (text: string, { language }: Heard) =>
  signsIn(text, wordsOf[language]).some(({ sign }) => ['good', 'thanks', 'yes'].includes(sign))

/** Answers words about the present lyrics: wishes, questions, praise. */
function hearAboutDraft(
  memory: AgentMemory,
  idea: Idea,
  draft: LyricsDraft,
  turn: AgentTurn,
  heard: Heard,
): Answer {
  const scene = sceneOf(memory, heard.language)
  const talk = talkIn(heard.language)
  // Gives the memory back as it was. `asked` therefore outlives a mere answer, and the user's own
  // line can still come a message later.
  const say = (prose: string) => ({ memory, prose, questions: talk.draftQuestions })
  const pleased = turn.sources ? talk.afterSongs : talk.pleased
  const { title = '', styles = '', duration = 0 } = draft
  const spoken = new Set(signsIn(turn.text, wordsOf[heard.language]).map(({ sign }) => sign))
  const isHurt = spoken.has('hurt')
  const isAboutSong = hasSign(heard, 'line', 'verse', 'chorus', 'bridge', 'ending', 'song', 'title')
  // Comes before the wishes, so that a sad message isn't searched for changes unless it speaks of
  // the song.
  if (isHurt && !isAboutSong) return say(`${talk.consoled} ${talk.goOn(title)}`)
  // Naming another offer is a wish to change to its idea. The name of the present one is left out,
  // since it would change nothing.
  const named = memory.offers.find(
    ({ plan }) => turn.text.includes(plan.name!) && plan.name !== draft.planName,
  )
  // The order matters, from the narrowest reading to the widest. A correction refers to the last
  // change, and an own line may happen to hold the name of an offer, so both are tried before that
  // name and the general wishes.
  const wishes =
    corrected(memory, heard, scene) ??
    ownLine(memory, turn.text, heard) ??
    (named
      ? { changes: [{ kind: 'idea', offer: named }], unclear: [], isGlad: false, told: [] }
      : wishesOf(heard, scene))
  // The line that was asked about is forgotten before the change, or the next plain sentence would
  // replace it again.
  if (hasWishes(wishes)) return change({ ...memory, asked: undefined }, idea, draft, wishes, turn)
  if (hasSign(heard, 'translate')) return say(talk.languages)
  // "perfect, make it"
  const isGoAhead =
    heard.clauses.length > 0 &&
    heard.clauses.every((clause) => new Said(clause, heard, scene).isEcho)
  if (hasSign(heard, 'sing', 'now') || isGoAhead) return say(pleased)
  if (hasSign(heard, 'askSong')) return say(talk.about(title, formatClock(duration * 1000), styles))
  const inquiry = heard.clauses
    .map((clause) => new Said(clause, heard, scene))
    .find((said) => said.isInquiry)
  if (inquiry) {
    // A question about the words or a part of the song gets an explanation, and other ones lead
    // back to the song.
    const isOfWords =
      inquiry.places.length > 0 || inquiry.has('line', 'word', 'title', 'funny', 'it')
    return say(isOfWords ? talk.explained : `${talk.offSubject} ${talk.goOn(title)}`)
  }
  const isAside = hasSign(heard, 'askOther') && heard.clauses.some((clause) => clause.isQuestion)
  if (isAside) return say(`${talk.offSubject} ${talk.goOn(title)}`)
  const [unclear] = wishes.unclear
  if (unclear) return say(talk.unclear(unclear))
  // An emoji alone leaves no clauses but still counts as praise. This class of characters doesn't
  // hold the digits, as the wider Emoji class does, so a bare "2" isn't taken for thanks.
  const isThanked = /\p{Extended_Pictographic}/u.test(turn.text) || hasPraise(turn.text, heard)
  const isGlad = wishes.isGlad || (heard.clauses.length === 0 && isThanked)
  if (isGlad || hasSign(heard, 'yes', 'thanks', 'keep')) return say(pleased)
  const isQuestion = heard.clauses.some((clause) => clause.isQuestion)
  if (hasSign(heard, 'askOther') || isQuestion) return say(`${talk.offSubject} ${talk.goOn(title)}`)
  const isThanks = spoken.has('thanks') || spoken.has('yes')
  // "No, thanks" is a friendly end, while a bare "nothing" gets the answer that nothing will
  // change.
  if (hasSign(heard, 'nothing')) return say(isThanks ? pleased : talk.nothingToChange)
  return say(isThanks ? pleased : talk.whichPart)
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
  // The voice goes into the memory for later drafts and also into the present one, which already
  // carries its own singer fields.
  const after = singer ? { ...memory, singer, draft: draft && { ...draft, ...singer } } : memory
  // Without a match it asks which voice is meant, or says that there are none if the turn brought
  // no list.
  const prose = voice ? talk.chosen(voice.name) : voices.length > 0 ? talk.which : talk.none
  if (rest) {
    // The rest is read with the new memory, so lyrics written in this same turn can have the
    // voice. `rest` must no longer hold the wish, or read would come back here.
    const reply = read(after, { ...turn, text: rest }, hasMelody)
    return { ...reply, prose: `${prose} ${reply.prose}` }
  }
  if (!singer) {
    return { memory, prose, questions: voices.map(({ name }) => talk.answer(name)) }
  }
  // Shows the draft from `after`, because the one taken from `memory` above still has the old
  // voice.
  if (draft) return sameAgain(after, after.draft!, prose)
  return askOn(after, language, prose)
}

/** Files come without any text, or with a sentence that the app adds. */
const isWordless = (text: string) => !text.trim() || isReadyMade(text, 'look')

/** Describes pictures, and remembers their names and dates for a song. */
function showInterest(memory: AgentMemory, turn: AgentTurn, language: Language): Answer {
  // Needs at least one picture, which read has checked: the reduce below has no start value and
  // throws on an empty list. A picture without a date adds no time.
  const glimpses = turn.pictures!.map((picture): NamedWords => {
    const { named } = listen(pictureName(picture) ?? '', language)
    const time = picture.taken ? [monthIn(language, picture.taken.month)] : []
    return bothNamed(named, { who: [], place: [], time, thing: [] })
  })
  const { askIdea } = talkIn(language)
  return {
    memory: { ...memory, glimpsed: glimpses.reduce(bothNamed) },
    prose: [...remarksOn(turn, language), askAboutPicture(language)].join(' '),
    questions: memory.draft ? [] : askIdea.answers,
  }
}

const withGlimpse = (idea: Idea, glimpsed?: NamedWords): Idea =>
  glimpsed ? { ...idea, named: bothNamed(idea.named, glimpsed) } : idea

/** The idea for a remix if the user adds no words of their own. It only takes the theme of the original song. */
function moodOf({ title = '', lyrics = '' }: Reference, language: Language): Idea {
  // The lyrics are used only to find the theme, with "home" if they show none. The lists stay
  // empty, so no names or phrases of the original get into the new song.
  const theme = themeOf(`${title}\n${lyrics}`, language) ?? 'home'
  const named = { who: [], place: [], time: [], thing: [] }
  return { language, told: title, theme, named, not: [], facts: [], about: [], talk: '' }
}

/** Adds the first line of the quoted song if the user has said little. */
function ideaText(text: string, { reference }: AgentMemory): string {
  return tellsSomething(text) || !reference?.lyrics
    ? text
    : `${text} ${reference.lyrics.split('\n')[0]}`
}

function opening({ reference }: AgentMemory, idea: Idea): string {
  const talk = talkIn(idea.language)
  const what = reference?.fields.cover_type
  // The cover phrase needs both a title and a known type. Otherwise quoted lyrics are answered
  // with talk.ownWords, and without any the idea itself is repeated.
  if (reference?.title && (what === 'lyrics' || what === 'style' || what === 'inspiration')) {
    return talk.cover(reference.title, what)
  }
  return reference?.lyrics ? talk.ownWords : talk.heard(idea)
}
