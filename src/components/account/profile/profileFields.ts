/** The server's rules for a name, a bio and an ID, checked before sending. */
import { translate } from '@/locales/translate'

export type ProfileField = 'nickname' | 'signature' | 'qovaNo'

export const longest = { nickname: 12, signature: 50, qovaNo: 15 } as const
const SHORTEST_ID = 6

/** Returns the error message for an invalid ID, or "" if it is valid. */
export function validateQovaId(id: string): string {
  if (id && !/^[A-Za-z0-9]+$/.test(id)) {
    return translate('ui.qova_no.qova_id_can_only_contain_english')
  }
  if (id.length < SHORTEST_ID) {
    return translate('ui.qova_no.qova_id_requires_at_least_characters', { value1: SHORTEST_ID })
  }
  if (id.length > longest.qovaNo) {
    return translate('ui.qova_no.qova_id_cannot_exceed_characters', { value1: longest.qovaNo })
  }
  return /^\d+$/.test(id) ? translate('ui.qova_no.qova_id_cannot_be_a_pure') : ''
}

/** Returns the error message for a text that can't be saved, or "" if it can. */
export function flawOf(field: ProfileField, text: string): string {
  if (field === 'qovaNo') return validateQovaId(text)
  const limit = longest[field]
  if (field === 'signature') {
    return text.length > limit ? translate('profile.edit.bio_length_limit', { limit }) : ''
  }
  if (!text) return translate('profile.edit.nickname_required')
  return text.length > limit ? translate('profile.edit.nickname_length_limit', { limit }) : ''
}
