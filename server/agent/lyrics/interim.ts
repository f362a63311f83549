/*
 * Builds a complete set of texts for one language out of its book of stanzas and its title lists,
 * and keeps the result for later calls. For each theme the book's line arrays are written back
 * into the headed text form that the other theme texts use, so the same stanza splitting can read
 * them. Openings, closings, subjects, views, endings and spare lines are fixed and identical for
 * every language.
 */
import type { Language, Theme } from '../types'
import { bookOf, turns, roomForMore } from './book'
import { plainTitles, titlesWithWords } from './titles'
import type { Texts } from './texts'
/**
 * The cast hides spelling mistakes and omissions from the compiler, so a new theme has to be added
 * here by hand. The names must be parted by exactly one space, as a double space would yield an
 * empty name.
 */
const themes =
  'love home friends little pet road party work night brave birthday wedding anniversary lullaby graduation retirement leaving missing petGone apart sorry thanks comfort team hometown feast'.split(
    ' ',
  ) as Theme[]
/**
 * Entries last as long as the module and are never rebuilt, so later changes to the books or
 * titles don't show up for a language already stored.
 */
const cache = new Map<Language, Texts>()
/**
 * Every call for a language returns the same object, so a caller that alters it alters it for all.
 * Titles with a bare {thing} are dropped, as fill in index.ts would replace that slot with
 * nothing; a title with {thing|…} and a fallback stays. If building throws, nothing is stored and
 * the next call tries again.
 */
export function interim(language: Language): Texts {
  if (!cache.has(language)) {
    // Two lists serve all nine moods: sad, calm, tender and serious share one array, the other
    // five share the bright one. Changing the list of one mood therefore changes its whole group.
    const t = turns[language]
    const b = bookOf
    cache.set(language, {
      themes: Object.fromEntries(
        themes.map((theme) => {
          // Each stanza becomes its kind on one line followed by its lines, in the order verse,
          // chorus, bridge. A verse of a and b and a chorus of c give the five lines verse, a, b,
          // chorus, c.
          const book = b(language, theme)
          return [
            theme,
            {
              opening: 'Good.',
              titles: plainTitles(language, theme),
              stanzas: (['verse', 'chorus', 'bridge'] as const)
                .flatMap((k) => book[k].map((l) => `${k}\n${l.join('\n')}`))
                .join('\n'),
            },
          ]
        }),
      ) as Texts['themes'],
      moods: {
        sad: t.sad,
        happy: t.bright,
        warm: t.bright,
        funny: t.bright,
        calm: t.sad,
        wild: t.bright,
        tender: t.sad,
        hopeful: t.bright,
        serious: t.sad,
      },
      closings: {
        light: [['and that is that,', 'for now.']],
        heavy: [['and that is that,', 'for now.']],
      },
      subjects: {
        light: [['Now sing {about},', 'once more,', 'again,', 'and on.']],
        heavy: [['Now sing {about},', 'once more,', 'again,', 'and on.']],
      },
      views: [['They call me {who|me},', 'I tell it myself,', 'la', 'la.']],
      company: roomForMore[language],
      endings: [['And then the lamp goes out.', 'Good night.']],
      lines: ['spare line one of many', 'spare line two of many', 'spare line three of many'],
      titles: titlesWithWords[language].filter((x) => !x.includes('{thing}')),
    })
  }
  // The assertion holds because the block above has stored an entry whenever there was none.
  return cache.get(language)!
}
