/** Adds later messages to the user's idea, before there is a draft. */
import { type Change, isSound } from './changes'
import { mentions, outOfLists } from './lyrics/forbidden'
import { isAway, listen, themeOf } from './listen'
import type { Idea, NamedWords, Theme } from './types'
import { exchange } from './edit'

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
  return {
    ...idea,
    // also not in the titles that were offered
    not: mentions(to, [from]) ? idea.not : union(idea.not, [from]),
    named: mapWords(idea.named, change),
    facts: change(idea.facts),
    about: change(idea.about),
  }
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
const isKept = (change: Change) =>
  isSound(change) || change.kind === 'shorter' || change.kind === 'longer' || change.kind === 'mood'

/** The idea after a wish. */
export function changed(idea: Idea, change: Change): Idea {
  switch (change.kind) {
    case 'exchange':
      return renamed(idea, change.from, change.to)
    case 'without':
      return without(idea, change.words)
    case 'with':
      return { ...idea, named: { ...idea.named, who: union(idea.named.who, change.names) } }
    case 'add':
    case 'another':
    case 'mention':
      return change.about ? { ...idea, about: union(idea.about, [change.about]) } : idea
    case 'tell':
      return withMore(idea, change.facts.join('. '))
    default:
      return isKept(change) ? { ...idea, wishes: [...(idea.wishes ?? []), change] } : idea
  }
}

/** Keeps the theme of the earlier messages, unless they showed none or the new one is about a loss. */
function themeAfter({ told, theme }: Idea, text: string): Theme {
  const later = themeOf(text)
  return later && (isAway(later) || !themeOf(told)) ? later : theme
}

/** Adds what a message tells to the idea. */
export function withMore(idea: Idea, text: string): Idea {
  const more = listen(text, idea.language)
  return {
    ...idea,
    told: `${idea.told}\n${text}`,
    theme: themeAfter(idea, text),
    named: bothNamed(idea.named, more.named),
    facts: union(idea.facts, more.facts),
    about: union(idea.about, more.about),
    not: union(idea.not, more.not),
  }
}
