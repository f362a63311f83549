/** The form of a legal text. Its words are messages; here stands which of them come where. */
import type { PlainMessageKey } from '@/locales/translate'
import type { PartnerPolicy } from '@/utils/partnerPolicies'

export type LegalPlatform = 'android' | 'ios' | 'other'

/** The keys of a family of messages, without the name of the family. */
export type ClauseOf<Family extends string> = PlainMessageKey extends infer Key
  ? Key extends `${Family}${infer Clause}`
    ? Clause
    : never
  : never

/** A piece of a paragraph. */
export type Run<Family extends string> =
  | ClauseOf<Family>
  | { strong: ClauseOf<Family> }
  /** A word that the whole app uses, set off like `strong`. */
  | { general: PlainMessageKey }
  /** The same in every language. */
  | { plain: string }

export type Block<Family extends string> =
  /** A paragraph. */
  | ClauseOf<Family>
  | Run<Family>[]
  | { sub: ClauseOf<Family> }
  /** A bold line that the next blocks belong to. */
  | { lead: ClauseOf<Family> }
  | { warning: ClauseOf<Family> }
  | { link: ClauseOf<Family>; to: PartnerPolicy }
  /** Indented under the paragraph before it. */
  | { list: Block<Family>[] }
  | { entry: Run<Family>; body: Block<Family>[] }
  | { only: LegalPlatform; body: Block<Family>[] }

export interface LegalSection<Family extends string> {
  heading?: ClauseOf<Family>
  body: Block<Family>[]
  only?: LegalPlatform
  /** Framed, with its strong words in orange. */
  isNotice?: boolean
}

export interface LegalText<Family extends string> {
  family: Family
  title: ClauseOf<Family>
  subtitle?: ClauseOf<Family>
  dates?: ClauseOf<Family>[]
  sections: LegalSection<Family>[]
}
