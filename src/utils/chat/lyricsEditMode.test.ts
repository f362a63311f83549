/*
 * Pins down how a remix's lyrics mode is judged, from a single value up to a whole extension or
 * draft. A value is first checked against the kind of remix, then several values are merged into
 * one, and the later cases build on these two steps. The last cases cover what a conversation
 * remembers of a quoted song and when two drafts' lyrics count as different. Sample data comes
 * from literals and a small builder, so the cases share no changing state.
 */
import { describe, expect, it } from 'vitest'
import {
  buildRemixReferenceSnapshot,
  checkLyricsEditMode,
  isLyricsChanged,
  normalizeExtensionLyricsEditMode,
  resolveDraftLyricsEditMode,
  resolveLyricsEditMode,
} from './lyricsEditMode'
import type { ChatExtension } from './types'

// A blank mode or an unknown kind of remix yields "missing" before the mode is judged, so
// "upload_cover" with "rewrite" is no error. "Preserve" fails because case matters, and "toString"
// must not pass as a kind through a property that objects inherit.
it.each([
  ['style', 'partial', 'valid'],
  ['lyrics', 'preserve', 'valid'],
  ['lyrics', 'partial', 'incompatible_mode'],
  ['inspiration', 'preserve', 'incompatible_mode'],
  ['style', 'Preserve', 'invalid_value'],
  ['style', 5, 'invalid_value'],
  ['style', ' ', 'missing'],
  ['upload_cover', 'rewrite', 'missing'],
  ['toString', 'rewrite', 'missing'],
])('checks the lyrics mode of a remix by "%s" with %j: %s', (coverType, mode, result) => {
  const check = checkLyricsEditMode(coverType, mode)
  expect(check.status === 'invalid' ? check.errorCode : check.status).toBe(result)
})

describe('the modes that one request names', () => {
  it('are accepted if they are all the same', () => {
    // The undefined and blank candidates are skipped, so the two "preserve" values agree.
    expect(resolveLyricsEditMode('lyrics', undefined, 'preserve', '', 'preserve')).toBe('preserve')
    expect(resolveLyricsEditMode('style')).toBeUndefined()
  })

  // In the first row both modes suit "style" but differ, which gives the general message. In the
  // second, "preserve" already fails for "inspiration", so the more specific message comes before
  // any comparison.
  it.each([
    ['style', 'partial', 'rewrite', /status is abnormal/],
    ['inspiration', 'preserve', 'rewrite', /Inspired reproduction/],
  ])('are refused for a remix by "%s": %s and %s', (coverType, first, second, message) => {
    expect(() => resolveLyricsEditMode(coverType, first, second)).toThrow(message)
  })
})

/**
 * Names a mode in three places: a field, the selected plan and, left blank, the payload itself.
 */
const extension = (modes: { field: string; plan: string }): ChatExtension => ({
  schema: 'qova.chat.extensions.v1',
  source: 'tpl_button',
  intent: 'select_plan',
  fields: [
    {
      key: 'lyrics_edit_mode',
      label: '',
      value: modes.field,
      value_type: 'enum',
      display: { visible: false, order: 0 },
    },
  ],
  payload: { selected_plan: { name: 'A', lyrics_edit_mode: modes.plan }, lyrics_edit_mode: '' },
})

// With "style", the field's "partial" is the only filled mode and replaces both blanks. "none" is
// no kind of remix, so the key disappears from all three places.
it.each([
  { coverType: 'style', mode: 'partial', plan: { name: 'A', lyrics_edit_mode: 'partial' } },
  { coverType: 'none', mode: undefined, plan: { name: 'A' } },
])('an extension for $coverType names the mode $mode everywhere', ({ coverType, mode, plan }) => {
  const sent = extension({ field: 'partial', plan: ' ' })
  const settled = normalizeExtensionLyricsEditMode(sent, coverType)
  expect(settled.mode).toBe(mode)
  expect(settled.extension?.fields.map(({ value }) => value)).toEqual(mode ? [mode] : [])
  expect(settled.extension?.payload).toEqual({
    selected_plan: plan,
    ...(mode && { lyrics_edit_mode: mode }),
  })
  // Compares with a freshly built extension to prove that the input was not changed.
  expect(sent).toEqual(extension({ field: 'partial', plan: ' ' }))
})

// The remembered mode is "preserve" throughout. It decides only the fifth row, where the draft has
// neither edits, a mode of its own nor the invalid flag.
it.each([
  { coverType: 'lyrics', lyricsChanged: true, result: 'lyrics_manual_edit_forbidden' },
  { coverType: 'style', lyricsChanged: true, result: 'partial' },
  { coverType: 'inspiration', lyricsChanged: true, result: 'rewrite' },
  { coverType: 'style', draftLyricsEditMode: 'rewrite', result: 'rewrite' },
  { coverType: 'style', result: 'preserve' },
  { coverType: 'style', snapshotLyricsEditModeInvalid: true, result: 'invalid_value' },
  { coverType: 'none', lyricsChanged: true, result: 'missing' },
])("checks a draft's lyrics mode against the remembered one: $result", ({ result, ...draft }) => {
  const check = resolveDraftLyricsEditMode({ snapshotLyricsEditMode: 'preserve', ...draft })
  const told = { valid: 'mode', invalid: 'errorCode', missing: 'status' }[check.status]
  expect(check).toHaveProperty(told, result)
})

it('a conversation remembers a source song only if its id and the kind of remix are known', () => {
  const quoted = { sessionId: ' s ', songId: 7, sourceLyricsRevision: 2, lyricsEditMode: 'partial' }
  // "partial" doesn't suit "lyrics", so the snapshot carries the invalid flag instead of a mode.
  expect(buildRemixReferenceSnapshot({ ...quoted, coverType: 'lyrics' })).toEqual({
    sessionId: 's',
    cover_type: 'lyrics',
    qova_song_id: '7',
    source_lyrics_revision: 2,
    lyrics_edit_mode_invalid: true,
  })
  expect(buildRemixReferenceSnapshot({ ...quoted, coverType: 'none' })).toBeUndefined()
  expect(buildRemixReferenceSnapshot({ ...quoted, coverType: 'style', songId: 0 })).toBeUndefined()
})

it('lyrics as a list of lines equal the same lyrics as one text', () => {
  expect(isLyricsChanged({ lyrics: ['a', 'b'] }, { lyrics: 'a\nb' })).toBe(false)
  expect(isLyricsChanged({ lyrics: ['a'] }, { lyrics: 'a ' })).toBe(true)
})
