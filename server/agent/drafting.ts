/** Writes the draft, changes it, and goes back to earlier versions. */
import type { LyricsDraft } from '@/utils/chat/types'
import { hashText, randomFrom } from '../random'
import { type Change, isSound } from './changes'
import { edited, type Lyric } from './edit'
import { forbidden, mentions } from './lyrics/forbidden'
import { sungNames } from './names'
import { freshTitles, newOffers, styleAfter } from './offers'
import { textOf } from './sheet'
import { styleOf, tempoOf } from './sounds'
import { newSound, type Sound, styleFor, withSound } from './soundText'
import { tellOf } from './talk/changes'
import { talkIn } from './talk/talk'
import type { AgentMemory, AgentTurn, Answer, Idea } from './types'
import { goBack, keepVersion } from './versions'
import type { Wishes } from './wishes'
import { durationOf, lyricsFor, withMarks, withMarksAt } from './write'

/**
 * Turns an idea and the wishes of a turn into an answer: prose, mostly with a card, and the memory
 * for the next turn. `write` makes a first draft with `newDraft` and passes it through `revise`.
 * `change` decides between going back, asking for a source, writing anew and revising the present
 * draft. Whatever path a new draft takes, `remember` puts the old one among the versions before
 * the new one replaces it in the memory, so that there is something to go back to.
 */
type Card = LyricsDraft & { tpl: 'lyrics_viewer' }

export function write(memory: AgentMemory, idea: Idea, wanted?: string): Answer {
  const talk = talkIn(idea.language)
  // A title that the user asked for leads to the offer it belongs to. Otherwise the offer chosen
  // before is used, then the third from the end. With fewer than three offers, `at(-3)` is
  // undefined and new ones are made.
  const offer =
    (wanted === undefined ? undefined : memory.titled?.[wanted]) ??
    memory.chosen ??
    memory.offers.at(-3) ??
    newOffers(memory, idea)[0]!
  const random = randomFrom(`${memory.seed} ${idea.told}`)
  // The offer may be older than the words that the user has refused since, so its title is checked
  // again. A wanted title is used as it is, without this check.
  const isRefused = mentions(offer.plan.title!, forbidden(idea.not))
  const title = wanted ?? (isRefused ? freshTitles(memory, idea, random)[0]! : offer.plan.title!)
  const draft = newDraft({ ...memory, chosen: offer }, idea, title)
  const first = revise(memory, idea, draft, idea.wishes ?? [], '').draft
  // Words taken over from the reference hold nothing of what the user told, so the prose doesn't
  // claim that names or facts are sung in them. Without a reference the comparison is with
  // undefined, and the text counts as new.
  const isNew = textOf(draft.lyrics) !== memory.reference?.lyrics
  const words = isNew ? sungNames(idea.named) : []
  if (isNew && idea.facts.length > 0) words.push(talk.told)
  return {
    memory: remember({ ...memory, idea, chosen: offer }, first),
    prose: talk.draft(title, words),
    card: first,
    questions: talk.draftQuestions,
  }
}

/**
 * Needs `memory.chosen`; both callers set it in the object that they pass.
 */
function newDraft(memory: AgentMemory, idea: Idea, title: string): Card {
  const { lyrics: given, styles: heard = '', fields } = memory.reference ?? {}
  const { plan, style, voice } = memory.chosen!
  // The reference lends its sound but not its words. With the mode "preserve" or without a
  // description of its styles this is false, and lyrics that came with it are kept.
  const isInStyle =
    fields?.cover_type === 'style' && fields.lyrics_edit_mode !== 'preserve' && !!heard
  const isNew = !given || isInStyle || fields?.cover_type === 'inspiration'
  const lyrics = isNew ? lyricsFor(idea, title, voice, memory.seed) : given
  const sound = newSound(isInStyle ? styleOf(heard) : style, voice, idea.language)
  // The sound is derived from the style found in the reference, but its styles are then written
  // just as they came. This has to precede `durationOf`, which reads the sound.
  if (isInStyle) sound.styles = heard
  // Later entries win: the fields of the reference replace computed values of the same name, the
  // singer replaces those, and the lyrics replace any that came along.
  return {
    tpl: 'lyrics_viewer',
    title,
    planName: plan.name,
    ...sound,
    duration: durationOf(title, lyrics, sound),
    inspiration_prompt: idea.told,
    ...fields,
    ...memory.singer,
    lyrics, // last, because it is the longest: the app shows the card while it streams
  }
}

interface Revision {
  draft: Card
  /** Differences from the draft before. */
  done: Change[]
}

/** A draft only follows the song or the recording that the conversation refers to now. */
const withoutReference: Partial<LyricsDraft> = {
  audio_url: undefined,
  cover_type: undefined,
  lyrics_edit_mode: undefined,
  melody_reference_id: undefined,
  qova_song_id: undefined,
}

/**
 * Changes of the tempo. `revise` looks for them in the whole list, as a change of style in the
 * same sentence may otherwise set another tempo.
 */
const isPace = ({ kind }: Change) => kind === 'faster' || kind === 'slower' || kind === 'tempo'

/** Makes the changes one by one, and keeps those that made a difference. */
function revise(
  memory: AgentMemory,
  idea: Idea,
  current: LyricsDraft,
  changes: readonly Change[],
  text: string,
): Revision {
  const { language } = idea
  // The number of versions is part of the key, so that the same request, made again after another
  // draft was kept, doesn't start from the same key.
  const random = randomFrom(`${memory.seed} ${text} ${memory.versions?.length ?? 0}`)
  const newTitle = (not: readonly string[] = []) =>
    freshTitles(memory, idea, random).find((one) => one !== current.title && !mentions(one, not))!
  const context = { idea, random, newTitle }
  // From here on the words and the sound are changed apart from each other, and they only come
  // together again in the draft at the end.
  let lyric: Lyric = { title: current.title ?? '', text: textOf(current.lyrics) }
  const { styles, tags, style_negative, make_instrumental } = current
  let sound: Sound = {
    ...{ styles, tags, make_instrumental },
    ...(style_negative ? { style_negative } : {}),
  }
  const done: Change[] = []
  // The order counts, because each wish starts from what the wishes before it have left.
  for (const wish of changes) {
    const style = () => styleAfter(styleOf(sound.styles ?? '', sound.tags), idea.theme)
    // "Another style" becomes a definite one here, chosen from the sound as it is at this point.
    // `done` and the summary thus name the style that was really set.
    const change: Change =
      wish.kind === 'otherStyle' ? { kind: 'style', style: style(), said: '' } : wish
    // A snapshot of both, as a mood or a voice can change the words and the sound at once.
    // Comparing the content also works where a change returns a new object with the same values.
    const before = JSON.stringify([lyric, sound])
    if (isSound(change)) {
      // Read before the style changes. If "faster" comes later in the list, it starts from this
      // tempo; if it came earlier, its result is what is put back.
      const tempo = tempoOf(sound.styles ?? '')
      sound = withSound(sound, change, language)
      // "faster, as a waltz" is faster than before
      if (change.kind === 'style' && tempo && changes.some(isPace))
        sound = withSound(sound, { kind: 'tempo', tempo }, language)
      if (change.kind === 'voice') {
        const { voice, place } = change
        const text = place
          ? withMarksAt(lyric.text, voice, place, language)
          : withMarks(lyric.text, voice, language)
        lyric = { title: lyric.title, text }
      }
    } else {
      // A mood also has a side in the sound: where `styleFor` finds a style for it, that is set in
      // the same step and counts as one change.
      lyric = edited(lyric, change, context)
      if (change.kind === 'mood') {
        const style = styleFor(change.mood, sound)
        if (style) sound = withSound(sound, { kind: 'style', style, said: '' }, language)
      }
    }
    const hasChanged = JSON.stringify([lyric, sound]) !== before
    // A wish for a new title may come without one. The title that was found is filled in, so that
    // the summary can tell it.
    if (hasChanged) done.push(change.kind === 'title' ? { ...change, title: lyric.title } : change)
  }
  // The order matters: the old draft's ties to a reference are cleared first, and the fields of
  // the present reference, if there is one, then set them again. The other way round they would be
  // lost.
  const draft: Card = {
    ...current,
    ...withoutReference,
    tpl: 'lyrics_viewer',
    title: lyric.title,
    ...sound,
    duration: durationOf(lyric.title, lyric.text, sound),
    ...memory.reference?.fields,
    change_summary: done.map((change) => tellOf(change, language)),
    lyrics: lyric.text,
  }
  return { draft, done }
}

function remember(memory: AgentMemory, draft: LyricsDraft): AgentMemory {
  // `memory.draft` is still the draft before this one. When there is none, the list of versions
  // starts empty.
  const versions = memory.draft ? keepVersion(memory.versions ?? [], memory.draft) : []
  return { ...memory, draft, versions, titles: [...new Set([...memory.titles, draft.title!])] }
}

/**
 * Shows a draft again with the fields of the present reference. No version is kept and no title is
 * added, since nothing was written.
 */
export function sameAgain(memory: AgentMemory, draft: LyricsDraft, prose: string): Answer {
  const card = { ...draft, ...memory.reference?.fields, tpl: 'lyrics_viewer' as const }
  return { memory: { ...memory, draft: card }, prose, card, questions: [] }
}

/**
 * The order of the checks decides what a turn means: an earlier version first, then the question
 * for the source, then a song written anew, and single changes last.
 */
export function change(
  memory: AgentMemory,
  idea: Idea,
  draft: LyricsDraft,
  wishes: Wishes,
  turn: AgentTurn,
): Answer {
  const talk = talkIn(idea.language)
  const { sources, text } = turn
  // `restore` calls this function again for the other wishes, with the version taken out, so that
  // the two don't call each other forever.
  if (wishes.version) return restore(memory, idea, wishes, turn)
  if (sources && sources.songs.length > 0) return askForSource(memory, idea, turn)
  const anew = wishes.changes.find(({ kind }) => kind === 'idea' || kind === 'language')
  if (anew) return writeAnew(memory, idea, draft, wishes, anew, turn)
  // Where the words of the reference must stay, the changes of the sound are still made. If none
  // is left, the memory goes back as it came.
  const keepsWords = memory.reference?.fields.lyrics_edit_mode === 'preserve'
  const possible = keepsWords ? wishes.changes.filter(isSound) : wishes.changes
  if (keepsWords && possible.length === 0) return { memory, prose: talk.wordsStay, questions: [] }
  const revision = revise(memory, idea, draft, possible, text)
  const told = [...new Set(revision.draft.change_summary)].map((one) => `- ${one}`).join('\n')
  // Collects what couldn't be found, such as the old word of an exchange or the words for a place.
  // Kinds are compared and not objects, because `revise` may put a new object into `done`.
  const missing = possible.flatMap((one) => {
    if (revision.done.some(({ kind }) => kind === one.kind)) return []
    if (one.kind === 'exchange') return [one.from]
    if (one.kind === 'without') return one.words
    return 'place' in one && one.place ? [one.place.said] : []
  })
  const notes = [
    ...missing.map(talk.notFound),
    ...wishes.unclear.map(talk.unclear),
    ...(keepsWords && possible.length < wishes.changes.length ? [talk.wordsStay] : []),
  ]
  const isChanged = revision.done.length > 0
  const prose = [
    ...(isChanged ? [`${talk.changed}\n\n${told}`] : []),
    ...(isChanged || notes.length > 0 ? notes : [talk.nothingToChange]),
  ].join('\n\n')
  // Without a change there is no card and no new version, so going back later doesn't lead to an
  // identical draft.
  if (!isChanged) return { memory, prose, questions: talk.draftQuestions }
  // A line that was changed without given words got a spare one. Its place is remembered as
  // `asked`; after any other change that is set to undefined, which clears an older place.
  const open = revision.done.find((one) => one.kind === 'line' && one.words === undefined)
  const asked = open?.kind === 'line' ? open.place : undefined
  const after = { ...memory, asked, done: revision.done, idea: ideaAfter(idea, revision.done) }
  return {
    memory: remember(after, revision.draft),
    prose,
    card: revision.draft,
    questions: talk.draftQuestions,
  }
}

/** Keeps unwanted words out of everything that is written later. */
function ideaAfter(idea: Idea, done: readonly Change[]): Idea {
  const not = done.flatMap((one) => (one.kind === 'without' ? one.words : []))
  const who = done.flatMap((one) => (one.kind === 'with' ? one.names : []))
  const renamed = done.flatMap((one) => (one.kind === 'exchange' ? [one] : []))
  // Applies the exchanges in turn: with "Anna" to "Eva", the fact "Anna sings" becomes "Eva
  // sings". The new word is given as a function, because `replaceAll` would read "$&" in a string
  // as a pattern.
  const rename = (words: readonly string[]) =>
    words.map((word) => renamed.reduce((now, { from, to }) => now.replaceAll(from, () => to), word))
  const { named } = idea
  return {
    ...idea,
    not: [...new Set([...idea.not, ...not])],
    facts: rename(idea.facts),
    about: rename(idea.about),
    named: {
      ...named,
      who: rename([...named.who, ...who]),
      place: rename(named.place),
      time: rename(named.time),
    },
  }
}

/** Writes the song again, after another idea or in another language. */
function writeAnew(
  memory: AgentMemory,
  idea: Idea,
  draft: LyricsDraft,
  wishes: Wishes,
  anew: Change,
  turn: AgentTurn,
): Answer {
  // Facts, subjects and wishes are in the words of the old language and would stand untranslated
  // in the new song, so they are emptied. The names stay.
  const next: Idea =
    anew.kind === 'language'
      ? { ...idea, language: anew.language, facts: [], about: [], wishes: [] }
      : idea
  const offer = anew.kind === 'idea' ? anew.offer : undefined
  const isOffered = draft.title !== undefined && memory.titled?.[draft.title] !== undefined
  // A title that was never offered counts as the user's own and survives a change of language. An
  // offered one is replaced by a title for the new language.
  const isOwn = !isOffered && !memory.offers.some(({ plan }) => plan.title === draft.title)
  const random = randomFrom(`${memory.seed} ${turn.text}`)
  const title =
    offer?.plan.title ??
    (anew.kind === 'language' && !isOwn ? freshTitles(memory, next, random)[0] : draft.title)
  const { chosen = memory.offers[0]! } = memory
  const written = newDraft({ ...memory, chosen: offer ?? chosen }, next, title!)
  // The change that led here is done by writing anew. The others are made on the new text, and its
  // own entry is put before theirs in the summary.
  const others = wishes.changes.filter((one) => one !== anew)
  const revision = revise(memory, next, written, others, turn.text)
  const card = {
    ...revision.draft,
    change_summary: [tellOf(anew, next.language), ...revision.draft.change_summary!],
  }
  const talk = talkIn(next.language)
  return {
    memory: remember({ ...memory, idea: next, chosen: offer ?? chosen }, card),
    prose: `${talk.changed}\n\n${card.change_summary.map((one) => `- ${one}`).join('\n')}`,
    card,
    questions: talk.draftQuestions,
  }
}

function askForSource(memory: AgentMemory, idea: Idea, { sources, text }: AgentTurn): Answer {
  const { revision, songs, audios, melodies } = sources!
  // The text waits in the memory while the user chooses, and the draft stays as it is. The id
  // comes from the seed, the revision and the text, so the same question has the same id.
  return {
    memory: { ...memory, waiting: text },
    prose: talkIn(idea.language).askSource,
    card: {
      tpl: 'creation_source_selector',
      pending_message: text,
      state_revision: revision,
      choice_id: `choice-${hashText(`${memory.seed} ${revision} ${text}`)}`,
      target_intent: 'revise',
      candidates: songs,
      audio_candidates: audios,
      melody_candidates: melodies,
    },
  }
}

/** Goes back to an earlier version, and then makes the other changes. */
function restore(memory: AgentMemory, idea: Idea, wishes: Wishes, turn: AgentTurn): Answer {
  const talk = talkIn(idea.language)
  const back = goBack(memory, wishes.version!)
  if (!back) return { memory, prose: talk.nothingBefore, questions: talk.draftQuestions }
  const card = { ...back.draft, tpl: 'lyrics_viewer' as const }
  // The draft and the versions are replaced together, as `goBack` returns them. `remember` isn't
  // used, because nothing new has been written yet.
  const restored = { ...memory, draft: card, versions: back.versions }
  const prose = talk.restored(card.title ?? '', wishes.version!)
  const rest = { ...wishes, version: undefined }
  if (rest.changes.length === 0) {
    return { memory: restored, prose, card, questions: talk.draftQuestions }
  }
  // The sources are left out, since otherwise `change` could ask which song is meant after the
  // version has already answered that.
  const answer = change(restored, idea, card, rest, { ...turn, sources: undefined })
  // If none of the other changes could be made, the answer has no card, and the restored draft is
  // shown.
  return { ...answer, card: answer.card ?? card, prose: `${prose} ${answer.prose}` }
}
