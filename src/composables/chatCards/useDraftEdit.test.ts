/*
 * Edits a draft's title and lines, then checks the returned copy and that the draft itself stays
 * unchanged.
 */
import { expect, it } from 'vitest'
import { useDraftEdit } from './useDraftEdit'

const lyrics = ['[Verse 1]', 'One', '', '(softly)', 'Two']

it('changes only the sung lines, and keeps section marks and directions', () => {
  const draft = { title: 'Lisbon', lyrics, duration: 180 }
  const { title, lines, isChanged, edited } = useDraftEdit(() => draft)
  expect(isChanged.value).toBe(false)

  lines.at(-1)!.content = 'Three\nfour'
  // An emptied line keeps its place, so two blank lines follow the section mark.
  lines[1]!.content = ''
  title.value = 'Porto'
  expect(isChanged.value).toBe(true)
  expect(edited()).toEqual({
    title: 'Porto',
    styles: '',
    duration: 180,
    lyrics: '[Verse 1]\n\n\n(softly)\nThree\nfour',
  })
  expect(draft).toEqual({ title: 'Lisbon', lyrics, duration: 180 })
})
