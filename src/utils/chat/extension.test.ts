/*
 * Checks extensions in both directions: built from fields and a payload, and read back from the
 * several places where a stored message may hold them. The visibility and presentation cases rest
 * on the same data.
 */
import { expect, it } from 'vitest'
import {
  buildChatExtension,
  type ChatExtensionFieldInput,
  extensionPresentationId,
  isMessageVisible,
  readMessageExtensions,
} from './extension'

const field = (key: string, value: unknown, display?: ChatExtensionFieldInput['display']) => ({
  key,
  label: key,
  value,
  value_type: 'text' as const,
  ...(display && { display }),
})

it('an extension leaves out empty fields, and numbers the others', () => {
  // Blank text, null and an empty list count as empty, but 0 and false are values.
  const fields = [
    field('empty', ' '),
    field('none', null),
    field('list', []),
    undefined,
    field('zero', 0, { visible: false }),
    field('no', false, { order: 7 }),
    field('last', 'x'),
  ]
  // `last` gets order 2, its place among the kept fields and not in the input. The explicit 7
  // before it doesn't shift the count.
  const built = buildChatExtension({ source: 'tpl_button', intent: 'select_plan', fields })
  expect(built?.fields.map(({ key, display }) => [key, display.visible, display.order])).toEqual([
    ['zero', false, 0],
    ['no', true, 7],
    ['last', true, 2],
  ])
})

it('an extension needs at least one filled field or a payload', () => {
  const input = { source: 'tpl_button', intent: 'refine_plan', fields: [field('action', '')] }
  expect(buildChatExtension(input)).toBeUndefined()
  expect(buildChatExtension({ ...input, payload: {} })).toMatchObject({ fields: [], payload: {} })
})

const schema = 'qova.chat.extensions.v1'
const fields = [field('title', 'Lisbon')]

// `extras.ext` wins over `ext` even with no fields. Forms without a schema get the current one,
// and `system` as their source.
it.each([
  { stored: { extras: { ext: { schema, fields: [] } }, ext: { fields } }, read: { fields: [] } },
  { stored: { extra_fields: fields }, read: { source: 'system', intent: 'legacy_extra_fields' } },
  { stored: { extra: { fields, intent: 'old' } }, read: { source: 'system', intent: 'old' } },
  { stored: { ext: { fields: 'none' } }, read: undefined },
  { stored: {}, read: undefined },
])('a stored message $stored has the extension $read', ({ stored, read }) => {
  const extension = readMessageExtensions(stored)
  if (read) expect(extension).toMatchObject({ schema, ...read })
  else expect(extension).toBeUndefined()
})

// One filled entry in a list of addresses is enough, but a field with `visible: false` doesn't
// make its message visible.
it.each([
  [{ role: 'qova', content: ' ', audio_url: 'a.mp3' }, false],
  [{ role: 'qova', content: 'Hi' }, true],
  [{ role: 'user', audio_url: ['', ' '] }, false],
  [{ role: 'user', image_url: ['', 'a.png'] }, true],
  [{ role: 'user', referenced_song: { songId: 1 } }, true],
  [{ role: 'user', ext: { fields } }, true],
  [{ role: 'user', ext: { fields: [field('mode', 'x', { visible: false })] } }, false],
])('a stored message %j is visible: %s', (message, isVisible) => {
  expect(isMessageVisible(message)).toBe(isVisible)
})

// The id must be a text and the presentation the known one, or the result is an empty text.
it.each([
  ['lyrics_reference_card_v1', 'm1', 'm1'],
  ['lyrics_reference_card_v1', 1, ''],
  ['another', 'm1', ''],
])('a message presented as %s with the id %j is found by %j', (presentation, id, found) => {
  const payload = { message_presentation: presentation, message_presentation_id: id }
  const input = { source: 'draft_confirm', intent: 'confirm', fields: [], payload }
  expect(extensionPresentationId(buildChatExtension(input))).toBe(found)
})
