/** Makes changes in the text of a lyric. All other lines stay as they are, also those that the user wrote. */
import { pick, type Random } from '../random'
import { capital } from './capital'
import type { Place, SongPart, Speech, TextChange } from './changes'
import { wordsOf } from './hearing/clauses'
import {
  byWeight,
  isHeavy,
  stanzaFrom,
  stanzasFor,
  textsIn,
  type StanzaKind,
  type Wanted,
} from './lyrics'
import {
  edgeBefore,
  edgeBehind,
  literal,
  mentions,
  outOfLists,
  withStandIns,
} from './lyrics/forbidden'
import { saidTogether } from './lyrics/speech'
import type { Mood } from './lyrics/texts'
import { linesAt, partsAt, type Spot } from './places'
import { partsOfSheet, type SheetPart, sheetOf } from './sheet'
import type { Idea, Language, Theme } from './types'

/**
 * Applies one change to the title and the text of a song. `edited` splits the text into parts,
 * lets a new `Editor` change them in place, and joins them again. Most changes first look up their
 * place as indexes of parts or spots of lines, which hold only until parts or lines are inserted
 * or removed. New words come from the texts of the language, or from the user's own sentences,
 * which `versesOfFacts` and `withSubject` break into lines that can be sung.
 */
export interface Lyric {
  title: string
  text: string
}

/**
 * One context serves all changes of a turn, so that the random choices go on from one change to
 * the next instead of starting again.
 */
export interface EditContext {
  idea: Idea
  random: Random
  /** Finds a title that the user hasn't seen, without the given words. */
  newTitle: (not?: readonly string[]) => string
}

/** About five minutes of music. */
const MOST_PARTS = 10

/**
 * Used when the song has no part of that kind with a header to copy.
 */
const headers: Record<StanzaKind, string> = {
  verse: '[Verse 1]',
  chorus: '[Chorus]',
  bridge: '[Bridge]',
}

export function edited(lyric: Lyric, change: TextChange, context: EditContext): Lyric {
  // Parts without words are left out first, so that "the second part" means the second one that is
  // sung.
  const parts = partsOfSheet(lyric.text).filter(({ lines }) => lines.some(Boolean))
  const editor = new Editor(lyric.title, parts, context)
  editor.apply(change)
  // A change may take all lines out of a part. Such a part goes here and not during the change,
  // where its removal would shift the indexes of the others.
  return {
    title: editor.title,
    text: sheetOf(editor.parts.filter(({ lines }) => lines.length > 0)),
  }
}

/** Replaces words, whatever their case. If they begin with a capital letter, the new words do, too. */
export function exchange(text: string, from: string, to: string): string {
  // Chinese has no gaps at the edges of a word, so a test for them would miss words in the middle
  // of a sentence.
  const isHan = /\p{Script=Han}/u.test(from)
  const edge = isHan ? ['', ''] : [edgeBefore(from), edgeBehind(from)]
  const mine = wordsOf.zh.genitive?.mine
  // A doubled word such as 妈妈 is often a single 妈 behind "my". That form is found as well,
  // together with its "my", unless a second 妈 follows, which the main pattern covers.
  const short = /^(\p{Script=Han})\1$/u.test(from) ? `|${mine}${from[0]}(?!${from[0]})` : ''
  const changed = text.replace(
    new RegExp(`${edge[0]}${literal(from)}${edge[1]}${short}`, 'giu'),
    (found, ...rest) => {
      // "on Friday" and "on the weekend", but "Friday" and "Sunday"
      const at = rest.find((one): one is number => typeof one === 'number')
      const isStart = at === 0 || text[at! - 1] === '\n'
      if (/^\p{Lu}/u.test(found) && (isStart || !to.includes(' '))) return capital(to)
      // An Arabic plural keeps the form it has in the sentence: where the old word ended in ين, a
      // new one in ون gets ين, too.
      return found.endsWith('ين') ? to.replace(/ون$/u, 'ين') : to
    },
  )
  // "my uncle Ray" is no "uncle Uncle"
  const twice = new RegExp(`(?<!\\p{L})(${literal(to)}) ${literal(to)}(?!\\p{L})`, 'giu')
  // With "Ray" to "uncle", "my uncle Ray" first becomes "my uncle Uncle" and then "my uncle". A
  // text in which nothing was exchanged keeps its own repetitions, such as those of a refrain.
  return changed === text ? text : changed.replace(twice, '$1')
}

/** Stands for a word while another one takes its place. */
const HELD = '\uE000'

class Editor {
  constructor(
    public title: string,
    public parts: SheetPart[],
    private readonly context: EditContext,
  ) {}

  /** Writes the user's words as they can be sung. */
  private written = (words: string) =>
    wordsOf[this.context.idea.language].grammar?.written?.(words) ?? words

  private get texts() {
    return textsIn(this.context.idea.language)
  }

  /**
   * Built anew at each reading, so that `sung` holds the parts as they are now, including what
   * this change has already written.
   */
  private get wanted(): Wanted {
    const { idea, random } = this.context
    return { idea, random, title: this.title, sung: sheetOf(this.parts) }
  }

  apply(change: TextChange): void {
    switch (change.kind) {
      case 'line':
        // Missing words mean "write something else" and bring a spare line. An empty string isn't
        // missing: it reaches `setLines`, which removes the line.
        return this.setLines(linesAt(this.parts, change.place), change.words ?? this.spareLine())
      case 'newLine':
        return this.addLine(change.place, change.words ?? this.spareLine(), !!change.isBefore)
      case 'another':
        return this.replace(change)
      case 'add':
        return this.insert(this.newPart(change.part, change))
      case 'drop':
        return this.drop(partsAt(this.parts, change.place))
      case 'dropOthers': {
        const kept = change.places.flatMap((place) => partsAt(this.parts, place))
        // If no place is found, nothing is dropped; otherwise every part would count as one of the
        // others.
        return kept.length > 0
          ? this.drop(this.parts.flatMap((_, at) => (kept.includes(at) ? [] : at)))
          : undefined
      }
      case 'foreign':
        return this.addForeign(change.language, change.place)
      case 'swap':
        return this.swap(...change.places)
      case 'move':
        return this.move(change.place, change.to)
      case 'moveBeside':
        return this.moveBeside(change.place, change.beside, change.isBefore)
      case 'repeat': {
        const { line, quote } = change.place
        // A single line is repeated at the end of the last part, a whole part at the end of the
        // song. The part is cloned, as later steps change lines in place and would alter both.
        const isLine = line !== undefined || quote !== undefined
        const [spot] = isLine ? linesAt(this.parts, change.place) : []
        const [at] = partsAt(this.parts, change.place)
        if (spot) this.parts.at(-1)!.lines.push(this.parts[spot.part]!.lines[spot.line]!)
        else if (at !== undefined) this.parts.push(structuredClone(this.parts[at]!))
        return
      }
      case 'all':
        return this.renew(change.except, change.isWithin)
      case 'shorter':
        return change.place ? this.trim(change.place) : this.shorten()
      case 'longer':
        if (change.place) return this.extend(change.place)
        // At the limit the song stays as it is, and the caller sees that nothing has changed.
        if (this.parts.length < MOST_PARTS) this.insert(this.newPart('verse'))
        return
      case 'mood':
        return this.setMood(change.mood)
      case 'title':
        return this.rename(change.title ?? this.context.newTitle(), change.isAlone)
      case 'exchange':
        // The title changes along with the lines, so that a chorus that begins with it still does.
        this.title = exchange(this.title, change.from, change.to)
        return this.mapLines((line) => exchange(line, change.from, change.to))
      case 'trade': {
        const [one, other] = change.words
        const trade = (text: string) =>
          exchange(exchange(exchange(text, one, HELD), other, one), HELD, other)
        this.title = trade(this.title)
        return this.mapLines(trade)
      }
      case 'without':
        return this.avoid(change.words)
      case 'once':
        return this.singOnce(change.word)
      case 'mention': {
        // The subject is given as a function, because `replace` would read a "$" in a string as
        // part of a pattern.
        const lines = this.texts.mentions.map((line) => line.replace('{about}', () => change.about))
        return this.addLine(change.place, pick(this.context.random, lines), false)
      }
      case 'speech':
        return this.speak(change.speech)
      case 'tell':
        return this.insert(
          this.partOf('verse', versesOfFacts(change.facts.map(this.written), this.context)[0]!),
        )
      case 'with':
        return this.insert(this.partOf('verse', this.company(change.names)))
      case 'view':
      case 'speakTo': {
        // Without a place the first verse is rewritten, and in a song without verses the first
        // part.
        const [at = 0] = change.place ? partsAt(this.parts, change.place) : this.indexesOf('verse')
        // The person takes the place of all others in a copy of the idea, so that the stanza is
        // filled with this name. The idea itself stays as it is.
        const idea = {
          ...this.context.idea,
          named: { ...this.context.idea.named, who: [change.who] },
        }
        const { views, letters } = this.texts
        const stanzas = change.kind === 'view' ? views : letters
        const lines = stanzaFrom(stanzas, { ...this.wanted, idea })
        this.parts[at] = { ...this.parts[at]!, lines }
        return
      }
      case 'language':
      case 'idea': // written anew, see `drafting.ts`
    }
  }

  private indexesOf(kind: StanzaKind): number[] {
    return this.parts.flatMap((part, at) => (part.kind === kind ? [at] : []))
  }

  /**
   * A function that returns undefined removes the line. An empty string is kept as a line.
   */
  private mapLines(change: (line: string) => string | undefined): void {
    for (const part of this.parts) part.lines = part.lines.flatMap((line) => change(line) ?? [])
  }

  private spareLine(): string {
    const sung = sheetOf(this.parts)
    const { lines } = this.texts
    // Prefers lines that the song doesn't have yet. When all of them are sung, a repeated one is
    // better than none.
    const fresh = lines.filter((line) => !sung.includes(line))
    return pick(this.context.random, fresh.length > 0 ? fresh : lines)
  }

  private setLines(spots: readonly Spot[], words: string): void {
    // All spots are written before empty lines are removed. Removing them one by one would shift
    // the spots that follow.
    for (const { part, line } of spots) this.parts[part]!.lines[line] = words
    if (!words) this.mapLines((line) => line || undefined)
  }

  private addLine(place: Place, words: string, isBefore: boolean): void {
    // A named part without the number of a line gets the words at its end, in each part that is
    // found. There `isBefore` has no effect.
    const isPart = place.part && place.part !== 'ending' && place.line === undefined
    if (isPart) {
      for (const at of partsAt(this.parts, place)) this.parts[at]!.lines.push(words)
      return
    }
    const hasLine = place.line !== undefined || place.quote !== undefined
    const spots = linesAt(this.parts, hasLine ? place : { line: -1, said: place.said })
    // Of several matching lines the last one counts. The words go in at its own index to stand
    // before it, or one further to stand behind it.
    const [spot] = spots.toReversed()
    if (spot) this.parts[spot.part]!.lines.splice(spot.line + Number(!isBefore), 0, words)
  }

  private addForeign(language: Language, place: Place = { part: 'chorus', said: '' }): void {
    const sung = sheetOf(this.parts)
    const fresh = textsIn(language).lines.filter((line) => !sung.includes(line))
    const at = Math.floor(this.context.random() * (fresh.length - 1))
    for (const words of fresh.slice(at, at + 2)) this.addLine(place, words, false)
  }

  private partOf(kind: StanzaKind, lines: string[]): SheetPart {
    // Copies the header of a part of the same kind, so that a new part is named in the style of
    // the song. An empty header is passed over as well.
    const header = this.parts.find((part) => part.kind === kind)?.header || headers[kind]
    return { kind, header, lines }
  }

  private newPart(
    part: SongPart,
    {
      about,
      mood,
      lines,
      language = this.context.idea.language,
    }: { about?: string; mood?: Mood; lines?: string[]; language?: Language } = {},
    sung = sheetOf(this.parts),
  ): SheetPart {
    // An ending has no kind of its own and is kept as a bridge.
    const kind = part === 'ending' ? 'bridge' : part
    const { theme } = this.context.idea
    // The first source that applies wins: given lines, then a subject, a mood, the endings, and at
    // last the stanzas for the theme.
    const stanzas = lines
      ? [lines]
      : about
        ? byWeight(this.texts.subjects, theme).map((stanza) => withSubject(stanza, about))
        : mood
          ? this.texts.moods[mood]
          : part === 'ending'
            ? this.texts.endings
            : stanzasFor(language, theme, kind)
    const { idea } = this.context
    // Names, places and times are written in the language of the song. For a stanza in another
    // language they are emptied, so that they don't get into it.
    const named = { who: [], place: [], time: [], thing: [] }
    const own = language === idea.language ? idea : { ...idea, named }
    return this.partOf(kind, stanzaFrom(stanzas, { ...this.wanted, idea: own, sung }))
  }

  /** Inserts before the last chorus. A chorus goes to the end. */
  private insert(part: SheetPart): void {
    // In verse, chorus, verse, chorus a new verse goes to index 3, before the last chorus. If a
    // chorus is added to a song that has one, the last chorus is copied and the given part isn't
    // used, so that the refrain stays the same.
    const last = this.indexesOf('chorus').at(-1)
    const at = part.kind === 'chorus' || last === undefined ? this.parts.length : last
    const chorus = part.kind === 'chorus' && last !== undefined ? this.parts[last]! : undefined
    this.parts.splice(at, 0, chorus ? structuredClone(chorus) : part)
  }

  private replace({ place, ...content }: Extract<TextChange, { kind: 'another' }>): void {
    const part = place.part ?? 'verse'
    if (part === 'ending') {
      this.parts.push(this.newPart('ending', content))
      return
    }
    const found = partsAt(this.parts, place)
    // Another mood for a verse replaces just its end, because its beginning may be the user's
    // story.
    if (part === 'verse' && content.mood && found.length > 0) {
      for (const at of found) this.endIn(at, content.mood)
      return
    }
    const fresh = this.newPart(part, content)
    if (found.length === 0) return this.insert(fresh)
    // A new subject or given lines are meant to replace the verse, so the user's story isn't kept
    // then.
    const isOther = content.about !== undefined || content.lines !== undefined
    const retold = isOther ? () => undefined : this.retold()
    // a chorus begins with the title in any mood
    if (part === 'chorus' && content.mood)
      fresh.lines.unshift(...this.newPart('chorus').lines.slice(0, 2))
    // Each part gets an array of its own. With a shared one, a line added to one part would appear
    // in the others.
    for (const at of found)
      this.parts[at]!.lines = retold(this.parts[at]!.lines) ?? [...fresh.lines]
  }

  /** Returns a function that keeps the user's own story in a verse, and ends it in another way. */
  private retold(): (verse: readonly string[]) => string[] | undefined {
    const { idea } = this.context
    // Worked out from the song before its verses are replaced, so that the closings prefer what
    // isn't sung yet. A verse counts as the user's if its first line is the same; for others the
    // result is undefined, and the caller writes a new one.
    const told = versesOfFacts(idea.facts, this.context, sheetOf(this.parts))
    return ([line]) => told.find(([first]) => first === line)
  }

  private drop(found: readonly number[]): void {
    const left = this.parts.filter((_, at) => !found.includes(at))
    // If every part would go, none does, so that a song is left.
    if (left.length > 0) this.parts = left
  }

  private swap(one: Place, other: Place): void {
    const isLine = (place: Place) => place.line !== undefined || place.quote !== undefined
    if (isLine(one) && isLine(other)) {
      const [[first], [second]] = [linesAt(this.parts, one), linesAt(this.parts, other)]
      if (!first || !second) return
      // Both may be the same array. The exchange still works, because both lines are read before
      // either is written.
      const [from, to] = [this.parts[first.part]!.lines, this.parts[second.part]!.lines]
      ;[from[first.line], to[second.line]] = [to[second.line]!, from[first.line]!]
      return
    }
    const [[first], [second]] = [partsAt(this.parts, one), partsAt(this.parts, other)]
    if (first === undefined || second === undefined) return
    ;[this.parts[first], this.parts[second]] = [this.parts[second]!, this.parts[first]!]
  }

  private move(place: Place, to: 'front' | 'end'): void {
    const [at] = partsAt(this.parts, place)
    if (at === undefined) return
    const part = structuredClone(this.parts[at]!)
    // A chorus is copied and stays where it was, too, since a song needs its refrain there. Other
    // parts really move.
    if (part.kind !== 'chorus') this.parts.splice(at, 1)
    if (to === 'front') this.parts.unshift(part)
    else this.parts.push(part)
  }

  private moveBeside(place: Place, beside: Place, isBefore: boolean): void {
    const [at] = partsAt(this.parts, place)
    const [target] = partsAt(this.parts, beside)
    const [part, other] = [this.parts[at ?? -1], this.parts[target ?? -1]]
    if (!part || !other || part === other) return
    this.parts.splice(at!, 1)
    // Removing the part may have shifted the target, so it is looked up again. To move A behind C
    // in A B C D: B C D is left, C is at 1, and A goes in at 2, which gives B C A D.
    this.parts.splice(this.parts.indexOf(other) + Number(!isBefore), 0, part)
  }

  private renew(except: readonly Place[], isWithin = false): void {
    const kept = new Set(except.flatMap((place) => partsAt(this.parts, place)))
    const old = sheetOf(this.parts)
    // Written once for all choruses, so that they stay alike.
    const chorus = this.newPart('chorus').lines
    const retold = this.retold()
    // The text of these lines is saved now, because the loop below overwrites their parts. It is
    // put back at the same positions afterwards.
    const lines = except
      .filter(({ line, quote }) => line !== undefined || quote !== undefined)
      .flatMap((place) => linesAt(this.parts, place))
      .map(({ part, line }) => ({ part, line, text: this.parts[part]!.lines[line]! }))
    for (const [at, part] of this.parts.entries()) {
      // With `isWithin`, the parts that hold the excepted lines are renewed around them and the
      // rest stays. Otherwise it is the other way round: the kept parts stay and the rest is
      // renewed.
      if (isWithin ? !lines.some(({ part: one }) => one === at) : kept.has(at)) continue
      // Both the old song and the parts renewed so far count as sung, so that the choice can avoid
      // repeating either.
      const fresh = () => this.newPart(part.kind, {}, `${old}\n${sheetOf(this.parts)}`).lines
      part.lines = part.kind === 'chorus' ? [...chorus] : (retold(part.lines) ?? fresh())
    }
    for (const { part, line, text } of lines) this.parts[part]!.lines[line] = text
  }

  private shorten(): void {
    const bridge = this.indexesOf('bridge').at(-1)
    const verses = this.indexesOf('verse')
    const choruses = this.indexesOf('chorus')
    // A song this short loses a line of its longest part instead of a part, and a last single line
    // stays.
    if (this.parts.length < 3) {
      const longest = this.parts.toSorted((a, b) => b.lines.length - a.lines.length)[0]!
      if (longest.lines.length > 1) longest.lines.pop()
      return
    }
    // A bridge goes first, together with a chorus right behind it, as two choruses would often
    // meet there otherwise. Without a bridge, verse, chorus, verse, chorus loses its last chorus,
    // and when shortened again its last verse.
    const next = bridge === undefined ? undefined : this.parts[bridge + 1]
    if (bridge !== undefined) this.parts.splice(bridge, next?.kind === 'chorus' ? 2 : 1)
    else if (choruses.length > 1 && choruses.length >= verses.length)
      this.parts.splice(choruses.at(-1)!, 1)
    else this.parts.splice(verses.at(-1)!, 1)
  }

  /** Keeps the first half of a part. */
  private trim(place: Place): void {
    for (const at of partsAt(this.parts, place)) {
      const { lines } = this.parts[at]!
      lines.length = Math.ceil(lines.length / 2)
    }
  }

  private extend(place: Place): void {
    // Both lines may turn out the same, as neither is in the song yet when the other is drawn. The
    // set then leaves one.
    const more = [this.spareLine(), this.spareLine()]
    for (const at of partsAt(this.parts, place)) this.parts[at]!.lines.push(...new Set(more))
  }

  /** Gives the bridge and the end of the last verse another mood. */
  private setMood(mood: Mood): void {
    const verse = this.indexesOf('verse').at(-1)
    if (verse !== undefined) this.endIn(verse, mood)
    const fresh = this.newPart('bridge', { mood })
    const at = this.indexesOf('bridge').at(-1)
    // A song without a bridge gets one before its last chorus. An existing one keeps its header
    // and its place.
    if (at === undefined) this.insert(fresh)
    else this.parts[at]!.lines = fresh.lines
  }

  /** Replaces the last two lines of a part. The others may be the user's own story. */
  private endIn(at: number, mood: Mood): void {
    const { lines } = this.newPart('bridge', { mood })
    const part = this.parts[at]!
    // At least the first line stays. With two new lines, a verse of 4 keeps 2, and a verse of 2
    // keeps 1 and grows to 3.
    part.lines = [...part.lines.slice(0, Math.max(part.lines.length - lines.length, 1)), ...lines]
  }

  /** Every chorus begins with the title, unless the words shall stay. */
  private rename(title: string, isAlone = false): void {
    for (const at of isAlone ? [] : this.indexesOf('chorus')) {
      const { lines } = this.parts[at]!
      // Compares with the old title, so `this.title` must change after the loop. From "Home" to
      // "Road", the line "Home again" becomes "Road again".
      if (lines[0]?.startsWith(this.title)) lines[0] = title + lines[0].slice(this.title.length)
    }
    this.title = title
  }

  /** Replaces the words or takes them out of a list. Where that isn't possible, the line is replaced. */
  private avoid(words: readonly string[]): void {
    const { language } = this.context.idea
    // before the lines, as every chorus begins with the title
    if (mentions(this.title, words)) this.rename(this.context.newTitle(words))
    this.mapLines((line) => {
      if (!mentions(line, words)) return line
      // Tries the smallest change first: the words leave a list, then others stand in for them,
      // and if that isn't possible a spare line replaces the whole line.
      const shorter = outOfLists(line, words)
      return mentions(shorter, words)
        ? (withStandIns(line, words, language) ?? this.spareLine())
        : shorter
    })
  }

  /** Puts stanzas without "I" or "you" in place of those that say so. The user's own sentences stay. */
  private speak(speech: Speech): void {
    const { idea, random } = this.context
    const { language, theme } = idea
    const wrong = this.texts.pronouns[speech === 'together' ? 'I' : 'you']
    // The first lines of the verses made from the user's facts. They show which parts mustn't be
    // replaced by a stanza.
    const told = new Set(versesOfFacts(idea.facts, { idea, random }).map(([first]) => first))
    // From the old text of a part to the new one, so that choruses that were alike get the same
    // new words.
    const replaced = new Map<string, string[]>()
    for (const part of this.parts) {
      const old = part.lines.join('\n')
      if (!wrong.test(old)) continue
      if (told.has(part.lines[0])) {
        if (speech === 'together')
          part.lines = part.lines.map((line) => saidTogether(line, language))
        continue
      }
      // The song's own theme is tried first, then plain ones of the same weight, so that a sad
      // song doesn't get a stanza for a party. If none fits, the part stays as it is.
      const themes = [theme, ...(isHeavy(theme) ? plainHeavy : plainLight)]
      const fine = themes
        .map((one) =>
          stanzasFor(language, one, part.kind).filter((lines) => !wrong.test(lines.join('\n'))),
        )
        .find((stanzas) => stanzas.length > 0)
      if (fine && !replaced.has(old)) replaced.set(old, stanzaFrom(fine, this.wanted))
      part.lines = [...(replaced.get(old) ?? part.lines)]
    }
  }

  /** Leaves a word in the first part that has it. */
  private singOnce(word: string): void {
    // Comes before the search for the word, because a new title also changes the choruses that
    // begin with the old one.
    if (mentions(this.title, [word])) this.rename(this.context.newTitle([word]))
    const { idea } = this.context
    const { named } = idea
    // The word is forbidden for the new stanzas and the people are left out, since one of their
    // names may be the word itself.
    const without = { ...idea, named: { ...named, who: [] }, not: [...idea.not, word] }
    const [, ...others] = this.parts.filter(({ lines }) => mentions(lines.join('\n'), [word]))
    for (const part of others) {
      const stanzas = stanzasFor(idea.language, idea.theme, part.kind)
      part.lines = stanzaFrom(stanzas, { ...this.wanted, idea: without })
    }
  }

  private company(names: readonly string[]): string[] {
    // Three names become "Ann and Bo" and "Cy", one for each gap in the stanza. With a single name
    // the second half is empty, and the usual words of that gap are sung.
    const half = Math.ceil(names.length / 2)
    const and = { en: ' and ', zh: '和', de: ' und ', ar: ' و' }[this.context.idea.language]
    const halves = [names.slice(0, half), names.slice(half)].map((some) => some.join(and))
    return this.texts.company.map((line) =>
      line.replace(/\{more\|([^}]*)\}/, (_, usual: string) => halves.shift() || usual),
    )
  }
}

/** Themes whose stanzas also fit other songs. */
const plainLight: readonly Theme[] = ['party', 'road', 'feast', 'home']
const plainHeavy: readonly Theme[] = ['lullaby', 'home']

/**
 * Counted in characters. Above the long limit a sentence is broken even without a pause; up to the
 * short one it stays whole.
 */
const LONG_LINE = 64
const SHORT_LINE = 40
/**
 * The least that may stand before a subject to become a line of its own.
 */
const SHORTEST_LINE = 8
/** Any others get a second verse. */
const FACTS_IN_VERSE = 4

/** No line ends with "my" or "the". */
const gap =
  /(?<!(?:^|\s)(?:the|an?|my|our|her|his|of|to|in|with|d(?:er|ie|as|en|em|es)|(?:m|d|s)?ein(?:e[mnrs]?)?|(?:ihr|unser)(?:e[mnrs]?)?|von|mit|für|im|am|zum|zur|في|من|على|عن|مع|إلى|الى|أن|إن|ما|لا|لم|لن|اللي|الذي|التي|يا|بعد|قبل|كل|أول|بين|عند|حتى|غير|بدون|أي)) (?!\p{Lu}|\d)/giu

/** The most characters of a Chinese line that holds two clauses. */
const CHINESE_LINE = 14

/** Breaks a Chinese sentence at its commas. Short clauses stay together. */
function chineseLinesOf(fact: string): string[] {
  const lines: string[] = []
  for (const clause of fact.split(/[，,]\s*/u)) {
    // The comma between the clauses counts, too. Clauses of 5, 6 and 7 characters give one line of
    // 12, and the third starts a new one, as 20 would be too long.
    const both = `${lines.at(-1)}，${clause}`
    if (lines.length > 0 && both.length <= CHINESE_LINE) lines.splice(-1, 1, both)
    else lines.push(clause)
  }
  return lines
}

/** Breaks a long sentence near the middle, if possible at a pause. A short one only breaks there. */
function linesOf(fact: string): string[] {
  if (/\p{Script=Han}.*[，,]/u.test(fact)) return chineseLinesOf(fact)
  if (fact.length <= SHORT_LINE) return [fact]
  const middle = fact.length / 2
  // Finds the break nearest to the middle whose shorter side is more than the given share. In 60
  // characters with 0.15, a break at 10 is allowed and one at 8 isn't.
  const best = (breaks: RegExp, least: number) =>
    [...fact.matchAll(breaks)]
      .map(({ index }) => index)
      .filter((at) => Math.min(at, fact.length - at) > fact.length * least)
      .toSorted((a, b) => Math.abs(a - middle) - Math.abs(b - middle))[0]
  // A comma is the best pause and may be further from the middle than a conjunction. Any other gap
  // is tried for long lines alone.
  const at =
    best(/(?<=,) /gu, 0.15) ??
    best(/ (?=(?:and|but|und|aber|who|because|weil|dass)(?!\p{L})|و\p{L})/gu, 0.3) ??
    (fact.length > LONG_LINE ? best(gap, 0.3) : undefined)
  // The space at the break is left out. Both pieces are shorter than the whole, so the repetition
  // ends.
  return at === undefined ? [fact] : [fact.slice(0, at), fact.slice(at + 1)].flatMap(linesOf)
}

/** Puts a subject into the verse that is made for it. A long one gets lines of its own. */
export function withSubject(stanza: readonly string[], about: string): string[] {
  const subject = about.replaceAll("'", '’')
  return stanza.flatMap((line) => {
    const [before = '', behind] = line.split('{about}')
    const whole = line.replace('{about}', () => subject)
    // Arabic writes no short vowels
    const longest = /\p{Script=Arabic}/u.test(subject) ? SHORT_LINE : LONG_LINE
    if (behind === undefined || whole.length <= longest) return [whole]
    // If enough words stand before the subject, they become a line and the subject begins the
    // next. A shorter beginning would be a poor line, so the whole sentence is broken instead.
    const isApart = before.length >= SHORTEST_LINE
    return isApart ? [before.trim(), ...linesOf(subject + behind)] : linesOf(whole)
  })
}

/** Verses that repeat the user's own sentences, if possible with an end that isn't sung yet. */
export function versesOfFacts(
  facts: readonly string[],
  { idea: { language, theme }, random }: Pick<EditContext, 'idea' | 'random'>,
  sung = '',
): string[][] {
  // In English and German a full stop ends each fact, but a comma ends the last one in a verse,
  // because the closing goes on from there. The other languages get no marks.
  const [stop, pause] = language === 'en' || language === 'de' ? ['.', ','] : ['', '']
  const closings = byWeight(textsIn(language).closings, theme)
  const fresh = closings.filter(([first]) => !sung.includes(first!))
  const verses: string[][] = []
  for (let at = 0; at < facts.length; at += FACTS_IN_VERSE) {
    // Five facts make a verse of four and a verse of one, each with its own closing. Without facts
    // there is no verse at all.
    const some = facts.slice(at, at + FACTS_IN_VERSE)
    const lines = some.flatMap((fact, index) => {
      const end = index < some.length - 1 ? stop : pause
      // The user's own marks at the end are removed first, so that none is doubled. The new one is
      // added before the sentence is broken and thus ends its last line.
      return linesOf(capital(fact.replace(/[,.，。،\s]+$/u, '').replaceAll("'", '’')) + end)
    })
    const closing = pick(random, fresh.length > 0 ? fresh : closings)
    verses.push([...lines, ...closing])
  }
  return verses
}
