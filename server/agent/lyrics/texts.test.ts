/*
 * Checks the texts of each language against the rules that let verses, choruses and titles be
 * mixed freely. The stanzas of a theme are split by `stanzasOf` and grouped by kind, and `kindsIn`
 * then lists the placeholders in each group. It keeps repeats, so comparing arrays also checks how
 * often a placeholder occurs, while comparing sets checks only which ones occur.
 */
import { describe, expect, it } from 'vitest'
import { stanzasOf } from '../../seed/songText'
import { arabic } from './arabic/index'
import { chinese } from './chinese/index'
import { english } from './english/index'
import { german } from './german/index'
import type { Texts } from './texts'

const languages: Record<string, Texts> = { english, chinese, german, arabic }

const placeholder = /\{(\w+)(?:\|[^{}|]+)?\}/g
const kindsIn = (text: string) => [...text.matchAll(placeholder)].map(([, kind]) => kind!)

describe.each(Object.entries(languages))('the texts in %s', (_, texts) => {
  it.each(Object.entries(texts.themes))('have a whole song about %s', (_theme, { stanzas }) => {
    const songs = stanzasOf(stanzas)
    const textsOf = (kind: string) =>
      songs.filter((stanza) => stanza.kind === kind).map(({ lines }) => lines.join('\n'))
    const verses = textsOf('verse')
    const choruses = textsOf('chorus')

    // Whatever isn't a well-formed placeholder stays behind and is caught here, such as `{who|}`
    // with nothing after the bar.
    expect(stanzas.replace(placeholder, '')).not.toMatch(/[{}|]/)
    expect(stanzas).not.toMatch(/\p{Script=Arabic}\{/u) // a prefix that doesn't fit every word
    expect(verses).toHaveLength(4)
    // The verses need all three kinds between them, but a single verse may lack some.
    expect(new Set(verses.flatMap(kindsIn))).toEqual(new Set(['who', 'place', 'time']))
    expect(choruses.length).toBeGreaterThan(1)
    for (const chorus of choruses) expect(chorus).toMatch(/^\{title\}/)
    expect(choruses.flatMap(kindsIn).filter((kind) => !/^(?:title|hook)$/.test(kind))).toEqual([])
    expect(textsOf('bridge').flatMap(kindsIn)).toEqual([])
  })

  it('have the placeholders that belong there', () => {
    const { views, letters, company, subjects, titles } = texts
    for (const lines of [...views, ...letters]) expect(kindsIn(lines.join())).toEqual(['who'])
    expect(kindsIn(company.join())).toEqual(['more', 'more'])
    for (const lines of [...subjects.light, ...subjects.heavy]) {
      expect(kindsIn(lines.join())).toEqual(['about'])
    }
    // One placeholder per title, since `freshTitles` fills in only one.
    for (const title of titles)
      expect(kindsIn(title)).toEqual([expect.stringMatching(/^(?:who|place|time)$/)])
  })
})
