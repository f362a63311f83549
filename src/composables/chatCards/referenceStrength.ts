/** How closely a song follows its reference: three settings, each with the weights that the server reads. */
import type { PlainMessageKey } from '@/locales/translate'
import type { LyricsDraft, ReferencePreset } from '@/utils/chat/types'

export interface ReferenceStrength {
  value: ReferencePreset
  label: PlainMessageKey
  weirdness_constraint: number
  style_weight: number
  audio_weight: number
}

const balanced: ReferenceStrength = {
  value: 'balanced',
  label: 'chat.draft.balance',
  weirdness_constraint: 0.5,
  style_weight: 0.6,
  audio_weight: 0.45,
}

export const referenceStrengthPresets: readonly ReferenceStrength[] = [
  {
    value: 'creative',
    label: 'chat.draft.creativity',
    weirdness_constraint: 0.6,
    style_weight: 0.5,
    audio_weight: 0.25,
  },
  balanced,
  {
    value: 'faithful',
    label: 'chat.draft.close_reference',
    weirdness_constraint: 0.35,
    style_weight: 0.65,
    audio_weight: 0.7,
  },
]

export const findReferenceStrength = (preset: unknown): ReferenceStrength | undefined =>
  referenceStrengthPresets.find(({ value }) => value === preset)

/** Returns "balanced" for a draft without a strength. */
export const referenceStrengthOf = (draft: LyricsDraft): ReferenceStrength =>
  findReferenceStrength(draft.audio_reference_preset) ?? balanced

/** Returns a draft's fields for a strength. They belong together, so always set all of them. */
export function strengthFields({ value, label: _label, ...weights }: ReferenceStrength) {
  return { audio_reference_preset: value, ...weights }
}
