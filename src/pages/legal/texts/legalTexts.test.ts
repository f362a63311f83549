import { expect, it } from 'vitest'
import { english } from '@/locales/en'
import type { Block, LegalText, Run } from './legalText'
import { paidServiceAgreement } from './paidServiceAgreement'
import { privacyPolicy } from './privacyPolicy'
import { joinRuns } from './joinRuns'
import { userAgreement } from './userAgreement'

type AnyBlock = Block<string> | Run<string>

function clausesOf(block: AnyBlock): string[] {
  if (typeof block === 'string') return [block]
  if (Array.isArray(block)) return block.flatMap(clausesOf)
  return Object.entries(block).flatMap(([name, part]) =>
    ['plain', 'general', 'only', 'to'].includes(name) ? [] : clausesOf(part as AnyBlock),
  )
}

it.each([
  { name: 'user agreement', text: userAgreement, elsewhere: [] },
  {
    name: 'agreement on paid services',
    text: paidServiceAgreement,
    elsewhere: ['paid_service_agreement'], // titles the bar
  },
  { name: 'privacy policy', text: privacyPolicy, elsewhere: [] },
])('the $name shows every clause, in the order of the catalogue', ({ text, elsewhere }) => {
  const { family, title, subtitle, dates, sections } = text as unknown as LegalText<string>
  const shown = [
    ...elsewhere,
    title,
    ...(subtitle ? [subtitle] : []),
    ...(dates ?? []),
    ...sections.flatMap(({ heading, body }) => [heading ?? [], body.flatMap(clausesOf)].flat()),
  ]
  const known = Object.keys(english).filter((key) => key.startsWith(family))
  expect([...new Set(shown)].map((clause) => family + clause)).toEqual(known)
})

it.each([
  [['We store', 'voice data', ', never names.'], 'We store voice data, never names.'],
  [['We store ', 'voice data'], 'We store voice data'],
  [['我们会收集', '手机号', '。'], '我们会收集手机号。'],
])('puts %j together as one sentence', (pieces, sentence) => {
  const runs = joinRuns(pieces.map((text) => ({ text })))
  expect(runs.map(({ text }) => text).join('')).toBe(sentence)
})
