/** The structure of a legal text. The words themselves are in the translations. */
import type { ShownKey } from '@/locales/translate'
import type { PartnerPolicy } from '@/utils/partnerPolicies'

export type LegalPlatform = 'android' | 'ios' | 'other'

/** A piece of a paragraph. */
export type Run =
  | ShownKey
  | { strong: ShownKey }
  /** Text that is the same in every language; "." is the language's full stop. */
  | { plain: string }

export type Block =
  | ShownKey
  | Run[]
  | { sub: ShownKey }
  /** A bold line above the next blocks. */
  | { lead: ShownKey }
  | { warning: ShownKey }
  | { link: ShownKey; to: PartnerPolicy }
  /** A list indented under the paragraph before it. */
  | { list: Block[] }
  | { entry: Run; body: Block[] }
  | { only: LegalPlatform; body: Block[] }

export interface LegalSection {
  heading?: ShownKey
  body: Block[]
  only?: LegalPlatform
  /** Shows a frame, with important words in orange. */
  isNotice?: boolean
}

export interface LegalText {
  title: ShownKey
  subtitle?: ShownKey
  dates?: ShownKey[]
  sections: LegalSection[]
}
