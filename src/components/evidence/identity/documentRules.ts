/** The accepted identity documents, with the rules for their fields. */
import type { PlainMessageKey } from '@/locales/translate'
import type { DocumentType } from '@/services/evidenceRecords'

/** "modal" is the short form before a certificate, "page" the one in the settings. */
export type IdentityFrame = 'modal' | 'page'
/**
 * Tells the form which field a fault belongs to.
 */
export type IdentityField = 'realName' | 'number' | 'documentName'

/**
 * The fields as typed; `findFlaw` trims them itself. `documentName` matters only for the type
 * "other".
 */
export interface TypedPapers {
  type: DocumentType
  realName: string
  number: string
  documentName: string
}

/**
 * The number's texts depend on the form, while the name's hint and the length limits are the same
 * in both.
 */
interface DocumentTexts {
  label: PlainMessageKey
  nameHint: PlainMessageKey
  longestName: number
  number: Record<IdentityFrame, { label: PlainMessageKey; hint: PlainMessageKey }>
  longestNumber: number
}

/**
 * `DOCUMENT_NAME` repeats this limit, so change both together.
 */
export const LONGEST_DOCUMENT_NAME = 40

/**
 * For documents whose number has the same texts in both forms.
 */
const inBoth = (label: PlainMessageKey, hint: PlainMessageKey) => ({
  modal: { label, hint },
  page: { label, hint },
})

/**
 * The order of the keys is the order of the picker. The `Record` type makes the compiler ask for
 * an entry for each new document type.
 */
export const documents: Record<DocumentType, DocumentTexts> = {
  id_card: {
    label: 'song_extra.verification_modal.identity_card',
    nameHint: 'profile.verification.please_enter_your_real_name',
    longestName: 20,
    number: {
      modal: {
        label: 'song_extra.verification_modal.id_number',
        hint: 'song_extra.verification_modal.please_enter_your_id_number',
      },
      page: {
        label: 'profile.verification.id_card_number',
        hint: 'profile.verification.please_enter_the_complete_id_number',
      },
    },
    longestNumber: 18,
  },
  passport: {
    label: 'song_extra.verification_modal.passport',
    nameHint: 'song_extra.verification_modal.passport_name',
    longestName: 64,
    number: inBoth(
      'song_extra.verification_modal.passport_number',
      'song_extra.verification_modal.enter_passport_number',
    ),
    longestNumber: 20,
  },
  other: {
    label: 'song_extra.verification_modal.other_document',
    nameHint: 'profile.verification.please_enter_your_real_name',
    longestName: 64,
    number: inBoth(
      'song_extra.verification_modal.document_number',
      'song_extra.verification_modal.enter_document_number',
    ),
    longestNumber: 40,
  },
}

/** The documents in the order of the picker. */
export const documentTypes = Object.keys(documents) as DocumentType[]

/**
 * Applies only in the modal; the page leaves short numbers to the server.
 */
const SHORTEST_CARD_NUMBER = 7
/**
 * Latin letters and digits only, so spaces, hyphens and the "*" of a masked number are refused.
 */
const PASSPORT_NUMBER = /^[a-z\d]{3,20}$/i
/**
 * Letters of any script are accepted. `\p{M}` admits combining marks, so an accent stored as a
 * separate character passes too. The `u` flag is required for `\p`.
 */
const DOCUMENT_NAME = /^[\p{L}\p{M}\d .,'’·()/-]{1,40}$/u
const DOCUMENT_NUMBER = /^[\p{L}\p{M}\d .()/-]{3,40}$/u
/**
 * The two patterns above also match punctuation alone, such as "(-)", so a text must contain a
 * letter or digit as well.
 */
const SOMETHING = /[\p{L}\d]/u

export interface Flaw {
  field: IdentityField
  key: PlainMessageKey
}

/** Returns the first fault. Only the server can tell whether a card's number exists. */
export function findFlaw(typed: TypedPapers, frame: IdentityFrame): Flaw | undefined {
  const { type } = typed
  // Trimming comes before all checks, so a text of spaces counts as empty and outer spaces don't
  // count towards a length.
  const [name, number, documentName] = [typed.realName, typed.number, typed.documentName].map(
    (text) => text.trim(),
  ) as [string, string, string]
  // A "*" means that part of the number is hidden, as in "990******1234", so the user has to type
  // it in full.
  const isMasked = number.includes('*')
  const flaw = (field: IdentityField, key: PlainMessageKey): Flaw => ({ field, key })

  if (!name) return flaw('realName', 'profile.verification.please_enter_your_real_name')
  // Comes before the document's name is checked, so a missing or masked number is reported first.
  // "***" asks for the complete number instead of calling it invalid.
  if (type === 'other' && (!number || isMasked)) {
    return flaw('number', 'song_extra.verification_modal.complete_document_number')
  }
  // An empty passport number fails the pattern too, so it needs no check of its own.
  if (type === 'passport' && !PASSPORT_NUMBER.test(number)) {
    return flaw('number', 'song_extra.verification_modal.invalid_passport_number')
  }
  if (type === 'id_card') {
    // Must precede the check for masks: in the modal "990***" has 6 characters and is reported as
    // invalid, while "990******1234" has 13 and gets the request to complete it.
    if (frame === 'modal' && number.length < SHORTEST_CARD_NUMBER) {
      return flaw('number', 'song_extra.verification_modal.please_enter_a_valid_id_number')
    }
    // In the modal only masked numbers get this far, as an empty one is already too short. On the
    // page, both end here.
    if (!number || isMasked) {
      return frame === 'modal'
        ? flaw('number', 'song_extra.verification_modal.please_complete_the_complete_id_number')
        : flaw('number', 'profile.verification.please_enter_the_complete_id_number')
    }
  }
  // Cards and passports are done. What follows needs a document name, which only "other" has.
  if (type !== 'other') return undefined
  if (!DOCUMENT_NAME.test(documentName) || !SOMETHING.test(documentName)) {
    return flaw('documentName', 'song_extra.verification_modal.invalid_document_name')
  }
  // "SAMPLE 12/3-4 (ü)" passes both tests. "12" is shorter than 3 characters, "12_3" has a
  // character that isn't permitted, and "(-)" has no letter or digit.
  return DOCUMENT_NUMBER.test(number) && SOMETHING.test(number)
    ? undefined
    : flaw('number', 'song_extra.verification_modal.invalid_document_number')
}
