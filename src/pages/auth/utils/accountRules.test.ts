/*
 * Checks that accounts are judged after normalizing, so blanks in a phone number or around an
 * address do no harm.
 */
import { expect, it } from 'vitest'
import { isLoginAccount, isLongEnough, normalizeLoginAccount } from './accountRules'

it.each([
  [' 138 0000 1111', 'phone', true],
  ['+8613800001111', 'phone', true],
  ['noor@qova.example', 'phone', false],
  [' noor@qova.example ', 'email', true],
  ['noor@qova', 'email', false],
] as const)('accepts "%s" as %s: %s', (text, type, taken) => {
  expect(isLoginAccount(normalizeLoginAccount(text), type)).toBe(taken)
})

it('doesn’t count the spaces around a password', () => {
  // Trimmed, these have 5 and 6 characters, just below and at the minimum.
  expect(['12345 ', ' 123456 '].map(isLongEnough)).toEqual([false, true])
})
