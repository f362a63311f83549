/*
 * Compares the keys that each legal text shows with the English translations of its family, so a
 * clause that is missing, unknown or out of place fails. `clausesOf` flattens the nested blocks
 * into keys in reading order, and the test puts the title, dates and headings around them.
 */
import { expect, it } from 'vitest'
import { english } from '@/locales/en'
import type { Block, Run } from './legalText'
import { paidServiceAgreement } from './paidServiceAgreement'
import { privacyPolicy } from './privacyPolicy'
import { userAgreement } from './userAgreement'

/**
 * Follows the properties of a block in the order they are written. `plain`, `only` and `to` hold
 * no translation keys and are skipped.
 */
function clausesOf(block: Block | Run): string[] {
  if (typeof block === 'string') return [block]
  if (Array.isArray(block)) return block.flatMap(clausesOf)
  return Object.entries(block).flatMap(([name, part]) =>
    ['plain', 'only', 'to'].includes(name) ? [] : clausesOf(part as Block),
  )
}

it.each([
  { name: 'user agreement', family: 'legal.agreement.', text: userAgreement, elsewhere: [] },
  {
    name: 'agreement on paid services',
    family: 'legal.paid_service_agreement.',
    text: paidServiceAgreement,
    elsewhere: ['legal.paid_service_agreement.paid_service_agreement'], // the title in the top bar
  },
  {
    name: 'privacy policy',
    family: 'legal.privacy_content.',
    text: privacyPolicy,
    // These are also links in the consent dialog.
    elsewhere: ['volcano_engine', 'minimax'].map(
      (partner) => `legal.privacy_content.${partner}_privacy_policy`,
    ),
  },
])(
  'the $name shows every clause of the translations, in the same order',
  ({ family, text, elsewhere }) => {
    const { title, subtitle, dates, sections } = text
    // `elsewhere` stands first, so its keys must also be the first of their family in the
    // translations.
    const shown = [
      ...elsewhere,
      title,
      ...(subtitle ? [subtitle] : []),
      ...(dates ?? []),
      ...sections.flatMap(({ heading, body }) => [heading ?? [], body.flatMap(clausesOf)].flat()),
    ]
    const known = Object.keys(english).filter((key) => key.startsWith(family))
    const own = shown.filter((key) => key.startsWith(family))
    // A key that is shown repeatedly counts once, at its first place. Comparing arrays checks the
    // order too.
    expect([...new Set(own)]).toEqual(known)
  },
)
