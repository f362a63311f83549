/** Adds what the user says to the idea of a song, until there is a first draft. */
import type { Change } from './changes'
import { isOrder } from './clauses'
import { isAway, isForeign, listen, themeOf } from './listen'
import { mentions, outOfLists } from './lyrics/forbidden'
import { isQuestion, positionIn } from './phrases'
import type { Idea, NamedWords, Theme } from './types'
import { wishesIn } from './wishes'
import { exchange } from './write'

const union = <T>(...lists: readonly (readonly T[])[]): T[] => [...new Set(lists.flat())]

const mapWords = (named: NamedWords, change: (words: string[]) => string[]): NamedWords => ({
  who: change(named.who),
  place: change(named.place),
  time: change(named.time),
  thing: change(named.thing),
})

export const bothNamed = (one: NamedWords, other: NamedWords): NamedWords => ({
  who: union(one.who, other.who),
  place: union(one.place, other.place),
  time: union(one.time, other.time),
  thing: union(one.thing, other.thing),
})

function renamed(idea: Idea, from: string, to: string): Idea {
  const change = (words: string[]) => union(words.map((word) => exchange(word, from, to)))
  return { ...idea, named: mapWords(idea.named, change), facts: change(idea.facts) }
}

function without(idea: Idea, not: readonly string[]): Idea {
  const change = (words: string[]) => words.filter((word) => !mentions(word, not))
  return {
    ...idea,
    not: union(idea.not, not),
    named: mapWords(idea.named, change),
    facts: change(idea.facts.map((fact) => outOfLists(fact, not))),
  }
}

/** Wishes that are kept until there is a first draft to change. */
const waiting: ReadonlySet<Change['kind']> = new Set([
  ...(['instrument', 'tempo', 'faster', 'slower', 'shorter', 'longer'] as const),
])

function changed(idea: Idea, change: Change): Idea {
  switch (change.kind) {
    case 'call': {
      const from = change.from ?? idea.named.who[0]
      if (from) return renamed(idea, from, change.to)
      return { ...idea, named: { ...idea.named, who: [change.to] } }
    }
    case 'exchange':
      return renamed(idea, change.from, change.to)
    case 'without':
      return without(idea, change.words)
    case 'with':
      return { ...idea, named: bothNamed(idea.named, change.named) }
    case 'about':
      return { ...idea, named: bothNamed(idea.named, listen(change.about, idea.language).named) }
    case 'tell':
      return { ...idea, facts: union(idea.facts, change.facts) }
    default:
      return waiting.has(change.kind) ? { ...idea, wishes: [...(idea.wishes ?? []), change] } : idea
  }
}

/** Keeps the wishes that come with the choice of a plan: "The second one, but faster". */
export const withWishes = (idea: Idea, text: string): Idea =>
  wishesIn(text, idea.language)
    .changes.filter(({ kind }) => waiting.has(kind))
    .reduce(changed, idea)

/** Keeps the theme of the earlier messages, unless they showed none or the new one is about a loss. */
function themeAfter({ told, theme }: Idea, text: string): Theme {
  const later = themeOf(text)
  return later && (isAway(later) || !themeOf(told)) ? later : theme
}

/** Adds a message to the idea. Questions and orders only make the changes that they ask for. */
export function withMore(idea: Idea, text: string): Idea {
  const { language } = idea
  const { changes } = wishesIn(text, language)
  const more = listen(text, language, language === 'en' && isForeign(`${idea.told}\n${text}`))
  const isWish =
    isQuestion(text) ||
    isOrder(text, language) ||
    positionIn(text) >= 0 ||
    changes.some(({ kind }) => !['with', 'tell', 'call'].includes(kind))
  // "His name is Tom" renames somebody who is known already
  const names = changes.flatMap((change) => (change.kind === 'call' ? change.to : []))
  const others = mapWords(more.named, (words) => words.filter((word) => !names.includes(word)))
  const fresh = names.length > 0 ? { ...others, who: [] } : others
  const told = `${idea.told}\n${text}`
  const next: Idea = {
    ...idea,
    told,
    theme: isWish ? idea.theme : themeAfter(idea, text),
    sound: union(more.sound, idea.sound),
    ...(!isWish && {
      named: bothNamed(idea.named, fresh),
      facts: union(idea.facts, more.facts),
    }),
  }
  return changes.reduce(changed, without(next, more.not))
}
