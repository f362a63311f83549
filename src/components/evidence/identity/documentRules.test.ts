/*
 * Checks which fault `findFlaw` reports first, for numbers and then for names. Every row starts
 * from valid names and changes only what it tests, so the fault can come from nothing else.
 */
import { expect, it } from 'vitest'
import { findFlaw, type IdentityFrame } from './documentRules'

const typed = { realName: 'Mara', documentName: 'Residence permit (B)' }

// The third value is the error in the modal. A fourth is given only where the page differs, so an
// explicit `undefined` there means that the page accepts the number.
it.each([
  ['id_card', '990101199001011234', undefined],
  ['id_card', '990101', 'please_enter_a_valid_id_number', undefined],
  ['id_card', '', 'please_enter_a_valid_id_number', 'please_enter_the_complete_id_number'],
  [
    'id_card',
    '990******1234',
    'please_complete_the_complete_id_number',
    'please_enter_the_complete_id_number',
  ],
  ['passport', 'QV1234567', undefined],
  ['passport', 'QV', 'invalid_passport_number'],
  ['passport', 'QV-123', 'invalid_passport_number'],
  ['other', 'SAMPLE 12/3-4 (ü)', undefined],
  ['other', '***', 'complete_document_number'],
  ['other', '(-)', 'invalid_document_number'],
  ['other', '12', 'invalid_document_number'],
  ['other', '12_3', 'invalid_document_number'],
] as const)('checks the %s number "%s" (error: %s)', (type, number, ...flaws) => {
  // Compares only the last part of the message key, without its namespace.
  const said = (frame: IdentityFrame) =>
    findFlaw({ ...typed, type, number }, frame)
      ?.key.split('.')
      .at(-1)
  expect(said('modal')).toBe(flaws[0])
  expect(said('page')).toBe(flaws.length > 1 ? flaws[1] : flaws[0])
})

// "(.)" has only permitted characters, but no letter or digit.
it.each([
  [{ realName: '  ' }, 'realName'],
  [{ documentName: '!!!' }, 'documentName'],
  [{ documentName: '(.)' }, 'documentName'],
  [{ documentName: '(1)' }, undefined],
])('checks the names in %o (invalid field: %s)', (part, field) => {
  // Only the type "other" has its document name checked.
  const papers = { ...typed, type: 'other' as const, number: 'SAMPLE 1', ...part }
  expect(findFlaw(papers, 'modal')?.field).toBe(field)
})
