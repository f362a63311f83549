/** Makes the requested changes to a draft, and no others. */
import type { LyricsDraft } from '@/utils/chat/types'
import { randomFrom } from '../random'
import type { Change, SongPart } from './changes'
import { withLine } from './lines'
import { bookOf } from './lyrics/book'
import { forbidden, mentions } from './lyrics/forbidden'
import { verseAbout } from './lyrics/toldVerses'
import { freshTitles, instrumentsIn } from './offers'
import { partsOfSheet, textOf } from './sheet'
import { styleOf, tempoOf, usualTempo } from './sounds'
import { talkIn } from './talk/talk'
import type { AgentMemory, Idea, NamedWords, Part, Recipe } from './types'
import { choose, draftOf, durationOf, exchange, factsPart, sheetOf, soundOf } from './write'

/**
 * The lookahead admits "gran" and "grandma" but not "grandpa" or "grandson".
 */
const women =
  /sister|mother|mum|mom|gran(?!d(pa|dad|father|son))|daughter|wife|girlfriend|aunt|niece|bride|妈|姐|妹|婆|奶|女|schwester|mutter|oma|tochter|freundin|frau/i
/**
 * The word boundaries matter: without them "song" would match "son", and "freundin" would match
 * "freund".
 */
const men =
  /brother|father|dad|grand(pa|son)|son\b|husband|boyfriend|uncle|nephew|groom|爸|哥|弟|爷|公|儿子|bruder|vater|opa|sohn|freund\b|mann/i

/** About five minutes of music. */
const MOST_PARTS = 9

export interface Revision {
  draft: LyricsDraft & { tpl: 'lyrics_viewer' }
  recipe: Recipe
  /** Empty if nothing had to change. */
  changes: Change[]
  /** Lines and words that the user named, but that aren't in the lyric. */
  missing: string[]
}

/**
 * Works in two passes. Edits of single lines go straight into the standing text; the other changes
 * go into a copy of the recipe. The sheets of the old and the new recipe are then compared with
 * the standing text, so that the user's own edits survive. Neither `memory` nor `current` is
 * modified here.
 */
export function revise(
  memory: AgentMemory,
  idea: Idea,
  current: LyricsDraft,
  changes: readonly Change[],
  text: string,
): Revision {
  const done: Change[] = []
  const missing: string[] = []
  let standing = textOf(current.lyrics)
  for (const change of changes) {
    if (change.kind !== 'line') continue
    // `undefined` means that the line wasn't found, which the user is told through `missing`. An
    // edit that leaves the text as it was is reported in neither list.
    const edited = withLine(standing, change.place, change.words)
    if (edited === undefined) missing.push(change.place.said)
    else if (edited !== standing) done.push(change)
    standing = edited ?? standing
  }
  const before = recipeFor(changes, memory, idea, { ...current, lyrics: standing })
  // `apply` modifies the recipe in place, so it needs a deep copy; `before` must stay intact for
  // the comparisons below.
  const recipe = structuredClone(before)
  // keeps a title that the user has edited
  if (current.title) recipe.title = current.title
  for (const change of changes) {
    // An exchange needs its old word in the title or in the lyric as it stands after the changes
    // before it.
    if (change.kind === 'exchange' && !mentions(`${recipe.title}\n${standing}`, [change.from])) {
      missing.push(change.from)
      continue
    }
    // Comparing snapshots shows whether a change had an effect. "Faster" at 180 bpm has none and
    // isn't reported. Line changes leave the recipe alone here, so they aren't listed twice.
    const last = JSON.stringify(recipe)
    const told = apply(recipe, change, memory, idea, text)
    const hasChanged = last !== JSON.stringify(recipe)
    if (hasChanged && (change.kind !== 'without' || isHeard(before, recipe, change.words))) {
      // `told` may say more than `change`: `apply` fills in the title it picked or the name that
      // it replaced.
      done.push(told)
      // also changes lines that the user has edited
      if ((told.kind === 'exchange' || told.kind === 'call') && told.from) {
        standing = exchange(standing, told.from, told.to)
      }
    }
  }

  // Without a new title, both sheets are written under the old recipe's title, so a title that
  // only the user edited doesn't count as a change to the lyric.
  const isRetitled = recipe.title !== current.title
  const written = sheetOf({ ...before, title: before.title })
  const lyrics = withEdits(
    written,
    standing,
    sheetOf(isRetitled ? recipe : { ...recipe, title: before.title }),
  )
  const fresh = draftOf(recipe, idea, current.planName)
  // A description that differs from what the old recipe would give is the user's own, and is
  // extended rather than replaced.
  const usual = soundOf(before).styles
  const styles =
    current.styles && current.styles !== usual
      ? ownSound(current.styles, before, recipe)
      : fresh.styles
  // Later entries win: the fields of the reference override those of the draft. Tags stay unless
  // the style has changed.
  return {
    recipe,
    changes: done,
    missing,
    draft: {
      ...fresh,
      lyrics,
      styles,
      tags: recipe.style === before.style ? (current.tags ?? fresh.tags) : fresh.tags,
      duration: durationOf(recipe, lyrics),
      voice_id: current.voice_id,
      voice_name: current.voice_name,
      ...memory.reference?.fields,
      change_summary: done.map((change) => talkIn(idea.language).change(change)),
    },
  }
}

/** The recipe of a draft, even if it was edited since or belongs to an earlier song. */
function recipeOf({ written }: AgentMemory, idea: Idea, current: LyricsDraft): Recipe {
  const lines = textOf(current.lyrics).split('\n')
  const known = new Set(lines.filter((line) => line && !line.startsWith('[')))
  // Compares only lyrics with the same number of lines. If three of ten different lines were
  // edited, the score is 0.7 and the recipe is still recognised; an added or removed line gives 0.
  const likeness = (lyrics: string) => {
    const others = lyrics.split('\n')
    if (others.length !== lines.length) return 0
    return others.filter((line) => known.has(line)).length / known.size
  }
  const best = written
    .map(({ lyrics, recipe }) => ({ recipe, likeness: likeness(lyrics) }))
    .toSorted((a, b) => b.likeness - a.likeness)[0]
  // At half or less, the lyric counts as foreign, and its lines are taken over word for word.
  return best && best.likeness > 0.5 ? best.recipe : ownRecipe(idea, current)
}

/**
 * Returns the recipe to change. Usually, the verses are then written anew, with the words of the idea. In two cases, the
 * recipe keeps the present lines: if a verse is removed or replaced, because the words of the idea in it would move to
 * other verses, and if words are added to a lyric that the user has edited.
 */
function recipeFor(
  changes: readonly Change[],
  memory: AgentMemory,
  idea: Idea,
  current: LyricsDraft,
): Recipe {
  const recipe = recipeOf(memory, idea, current)
  // `current` already holds the line edits of this turn, so these count as edits too.
  const isEdited = sheetOf(recipe) !== textOf(current.lyrics)
  const mustStay = changes.some(
    (change) =>
      ((change.kind === 'drop' || change.kind === 'another') && change.part === 'verse') ||
      (change.kind === 'about' && change.instead) ||
      (change.kind === 'with' && isEdited),
  )
  if (!mustStay) return recipe
  const fixed = ownRecipe(idea, current)
  // The fixed parts keep their places in the book, matched by position, so that later choices can
  // tell which verses are taken. A part without a counterpart gets -1.
  const parts = fixed.parts.map((part, at) =>
    Object.assign(part, { index: recipe.parts[at]?.index ?? -1 }),
  )
  // The theme comes from the old recipe, because the indexes refer to the book of that theme.
  return { ...fixed, theme: recipe.theme, parts }
}

/** The part of a recipe that keeps given lyrics as they are, without placeholders for words of the idea. */
export const ownWords = (lyrics: string): Pick<Recipe, 'named' | 'hook' | 'not' | 'parts'> => ({
  named: { who: [], place: [], time: [], thing: [] },
  hook: '',
  not: [],
  parts: partsOfSheet(lyrics).map(({ kind, ...own }) => ({ kind, index: -1, own })),
})

/**
 * Builds a recipe around existing lyrics. Style and tempo are read from the description of the
 * sound; if it names no tempo, the usual one for the style is used.
 */
function ownRecipe(
  { language, theme }: Idea,
  { title = '', lyrics, styles = '', tags }: LyricsDraft,
): Recipe {
  const style = styleOf(styles, tags)
  return {
    language,
    title,
    theme,
    ...ownWords(textOf(lyrics)),
    voice: 'alone',
    style,
    tempo: tempoOf(styles) ?? usualTempo(style),
    extra: [],
    silent: [],
    exchanged: [],
  }
}

/** Keeps lines that the user has edited, unless the change is about them. */
function withEdits(before: string, current: string, after: string): string {
  const [old, now] = [before.split('\n'), current.split('\n')]
  // Lines are paired by position, so edits can't be carried over if the number of lines differs.
  if (before === current || old.length !== now.length) return after
  // Puts the count of its occurrence before each line, so that an edit in the second chorus
  // doesn't spill into the first.
  const numbered = (lines: readonly string[]) => {
    const counts = new Map<string, number>()
    return lines.map((line) => {
      counts.set(line, (counts.get(line) ?? 0) + 1)
      return `${counts.get(line)} ${line}`
    })
  }
  const edits = new Map(
    numbered(old).flatMap((key, index) => (old[index] === now[index] ? [] : [[key, now[index]!]])),
  )
  const lines = after.split('\n')
  // An edit is kept only where its original line still occurs. With old lines A, B, B, present
  // lines A, B, C and new lines B, B, D, the result is B, C, D. A line that the change has
  // rewritten finds no key, so its edit gives way.
  return numbered(lines)
    .map((key, index) => edits.get(key) ?? lines[index]!)
    .join('\n')
}

/** Adds new instruments, voices and tempo to the user's own description of the sound. A new style replaces it. */
function ownSound(styles: string, before: Recipe, after: Recipe): string {
  if (after.style !== before.style) return soundOf(after).styles
  const added = after.extra.filter((instrument) => !before.extra.includes(instrument))
  const voices = after.voice === before.voice ? '' : talkIn(after.language).marks[after.voice].sound
  const isFaster = after.tempo !== before.tempo
  // The old tempo has to go before the new one is added: "soft piano, 92 bpm" becomes "soft piano,
  // 103 bpm" if the tempo rises from 92 to 103. The same happens when it falls.
  const bare = isFaster ? styles.replace(/[,，،]?\s*\d{2,3}\s*bpm/i, '') : styles
  return [bare, ...added, voices, isFaster ? `${after.tempo} bpm` : ''].filter(Boolean).join(', ')
}

/** Tells whether avoiding these words changes the song. Words that aren't in it are only remembered. */
function isHeard(before: Recipe, after: Recipe, words: readonly string[]): boolean {
  // Counts a newly silenced instrument even if the lyric never names it.
  return after.silent.length > before.silent.length || mentions(sheetOf(before), forbidden(words))
}

/**
 * Modifies `recipe` in place and returns the change as it was carried out. A wish that can't be
 * met leaves the recipe as it is, which `revise` notices.
 */
function apply(
  recipe: Recipe,
  change: Change,
  memory: AgentMemory,
  idea: Idea,
  text: string,
): Change {
  // Seeded, so the same message at the same point of the conversation leads to the same picks.
  const random = randomFrom(`${memory.seed} ${text} ${memory.written.length}`)
  const book = bookOf(recipe.language, recipe.theme)
  const out = forbidden(recipe.not)
  const { parts, named } = recipe
  const indexesOf = (kind: Part['kind']) =>
    parts.filter((part) => part.kind === kind).map(({ index }) => index)
  // Taken before anything is changed. `insert` relies on it, so a case must not move parts before
  // it inserts.
  const lastChorus = parts.findLastIndex(({ kind }) => kind === 'chorus')
  // "Bridge" covers every part that is neither verse nor chorus, including the sad and bright
  // ones.
  const isOf = (wanted: SongPart) => (part: Part) =>
    part.kind === wanted || (wanted === 'bridge' && part.kind !== 'verse' && part.kind !== 'chorus')
  /** Finds the position of a part, such as the second verse. Without `which`, finds the last one. */
  const placeOf = (wanted: SongPart, which = -1) =>
    parts
      .flatMap((part, at) => (isOf(wanted)(part) ? [at] : []))
      .at(which < 0 ? which : which - 1) ?? -1
  /** Inserts before the last chorus, or at the end if there is none. */
  const insert = (part: Part) => parts.splice(lastChorus < 0 ? parts.length : lastChorus, 0, part)

  switch (change.kind) {
    case 'shorter': {
      // Takes only one step per wish: the bridge goes first, then the plain additions, then the
      // first of several choruses.
      const bridge = parts.findIndex(({ kind }) => kind !== 'verse' && kind !== 'chorus')
      const kept = parts.filter(({ isPlain }) => !isPlain)
      if (bridge >= 0 && parts.length > 2) {
        // The chorus behind the bridge goes with it, or two choruses could meet. Verse, chorus,
        // verse, chorus, bridge, chorus shrinks to the first four parts.
        parts.splice(bridge, parts[bridge + 1]?.kind === 'chorus' ? 2 : 1)
      } else if (kept.length > 0 && kept.length < parts.length) recipe.parts = kept
      else if (indexesOf('chorus').length > 1)
        parts.splice(
          parts.findIndex(({ kind }) => kind === 'chorus'),
          1,
        )
      return change
    }
    case 'longer':
      if (parts.length < MOST_PARTS) {
        const index = choose(book.verse, out, random, indexesOf('verse'))
        insert({ kind: 'verse', index, isPlain: true })
      }
      return change
    case 'sadder':
    case 'happier': {
      const kind = change.kind === 'sadder' ? 'sad' : 'bright'
      const at = parts.findIndex((part) => part.kind !== 'verse' && part.kind !== 'chorus')
      // If the part already has this mood, the next one is taken, so that asking again changes
      // something. Otherwise it is one of the first two.
      const index =
        at >= 0 && parts[at]!.kind === kind ? parts[at]!.index + 1 : Math.floor(random() * 2)
      if (at >= 0) parts[at] = { kind, index }
      else insert({ kind, index })
      // A wish for a sadder song lifts earlier refusals that would forbid sadness.
      if (kind === 'sad')
        recipe.not = recipe.not.filter((word) => !forbidden([word]).includes('sad'))
      return change
    }
    case 'faster':
      // The limits are 54 and 180 bpm. From 100, "faster" gives 112, and "slower" leads back to
      // 100.
      recipe.tempo = Math.min(180, Math.round(recipe.tempo * 1.12))
      return change
    case 'slower':
      recipe.tempo = Math.max(54, Math.round(recipe.tempo / 1.12))
      return change
    case 'tempo':
      recipe.tempo = change.tempo
      return change
    case 'style':
      // Naming the present style again must not reset a tempo that the user has adjusted.
      if (change.style !== recipe.style) {
        recipe.style = change.style
        recipe.tempo = usualTempo(change.style)
      }
      return change
    case 'instrument':
      recipe.extra = [...new Set([...recipe.extra, change.instrument])]
      return change
    case 'another': {
      const shelf = change.part === 'verse' ? book.verse : book[change.part]
      const taken = indexesOf(change.part)
      const one = placeOf(change.part, change.which)
      const index = choose(shelf, out, random, taken)
      // Without such a part to replace, the wish adds one.
      if (one < 0) {
        insert({ kind: change.part, index, isPlain: true })
        return change
      }
      for (const [at, part] of parts.entries()) {
        // All choruses change together, so that the refrain stays the same throughout the song.
        if (at === one || (one >= 0 && part.kind === 'chorus' && change.part === 'chorus')) {
          parts[at] = { kind: change.part, index }
        }
      }
      return change
    }
    case 'drop': {
      const at = placeOf(change.part, change.which)
      // The last verse or chorus can't be dropped, but a bridge can.
      if (at >= 0 && (change.part === 'bridge' || parts.filter(isOf(change.part)).length > 1))
        parts.splice(at, 1)
      return change
    }
    case 'add': {
      const index = choose(book[change.part], out, random, indexesOf(change.part))
      if (change.part !== 'chorus') insert({ kind: change.part, index, isPlain: true })
      else parts.push(lastChorus < 0 ? { kind: 'chorus', index } : { ...parts[lastChorus]! })
      return change
    }
    case 'about': {
      const sung = parts.flatMap((part) => part.told ?? [])
      const told = verseAbout(change.about, recipe.language, { random, sung })
      // An index of -1 marks a verse that isn't from the book. It takes the place of the named
      // verse, or is inserted if that isn't found.
      const at = change.instead ? placeOf('verse', change.instead) : -1
      if (at >= 0) parts[at] = { kind: 'verse', index: -1, told }
      else insert({ kind: 'verse', index: -1, told })
      return change
    }
    case 'tell':
      insert(factsPart(change.facts, recipe.language, random))
      return change
    case 'line':
      return change // `revise` has already changed the line
    case 'exchange':
      recipe.title = exchange(recipe.title, change.from, change.to)
      // The title is changed at once; for the lyric, the pair is remembered in the recipe.
      recipe.exchanged.push([change.from, change.to])
      return change
    case 'voice':
      recipe.voice = change.voice
      return change
    case 'title': {
      const title =
        change.title ?? freshTitles(memory, idea, random).find((one) => one !== recipe.title)!
      // Lines kept word for word hold the old title as plain text, so it is exchanged there. This
      // has to happen before the title is overwritten.
      if (parts.some(({ own }) => own) && mentions(sheetOf(recipe), [recipe.title])) {
        recipe.exchanged.push([recipe.title, title])
      }
      recipe.title = title
      return { kind: 'title', title }
    }
    case 'call': {
      const from = change.from ?? personCalled(named, text) ?? personCalled(idea.named, text)
      // With nobody to rename in title or lyric, the name is added as a further person.
      if (!from || !mentions(`${recipe.title}\n${sheetOf(recipe)}`, [from])) {
        named.who.push(change.to)
        return change
      }
      let isNamed = false
      for (const [kind, words] of Object.entries(named) as [keyof NamedWords, string[]][]) {
        named[kind] = words.map((word) => {
          const renamed = exchange(word, from, change.to)
          isNamed ||= renamed !== word
          return renamed
        })
      }
      recipe.title = exchange(recipe.title, from, change.to)
      const hook = exchange(recipe.hook, from, change.to)
      isNamed ||= hook !== recipe.hook
      recipe.hook = hook
      // The pair is remembered only if neither the named words nor the hook held the old name;
      // otherwise renaming those is enough.
      if (!isNamed) recipe.exchanged.push([from, change.to])
      return { ...change, from }
    }
    case 'without': {
      const silent = change.words.filter((word) => instrumentsIn(word).length > 0)
      recipe.silent = [...new Set([...recipe.silent, ...silent])]
      recipe.not = [...new Set([...recipe.not, ...change.words])]
      // The new title is chosen after `not` has grown, so the fresh refusals are taken into
      // account.
      if (mentions(recipe.title, forbidden(change.words))) {
        recipe.title = freshTitles(memory, { ...idea, not: recipe.not }, random)[0]!
      }
      return change
    }
    case 'with':
      for (const [kind, words] of Object.entries(change.named) as [keyof NamedWords, string[]][]) {
        named[kind] = [...new Set([...named[kind], ...words])]
        // Asking for something lifts an earlier refusal of it.
        recipe.not = recipe.not.filter((word) => !mentions(words.join(' '), [word]))
      }
      return change
  }
}

/** The person that "her" or "him" refers to. */
function personCalled({ who }: NamedWords, text: string): string | undefined {
  const sign = /\bher\b|她|\bsie\b/i.test(text)
    ? women
    : /\bhim\b|他|\bihn\b/i.test(text)
      ? men
      : undefined
  // Without a pronoun or a matching person, the first one named is meant; the result is
  // `undefined` only if nobody is named.
  return who.find((person) => sign?.test(person)) ?? who[0]
}
