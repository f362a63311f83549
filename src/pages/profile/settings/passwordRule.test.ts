/*
 * Checks that passwords are measured in UTF-8 bytes, from 6 to 32, and that half a surrogate pair
 * is refused.
 */
import { expect, it } from 'vitest'
import { isGoodPassword } from './passwordRule'

it.each([
  ['12345', false],
  ['123456', true],
  ['x'.repeat(32), true],
  ['x'.repeat(33), false],
  ['密码', true],
  ['密'.repeat(11), false], // 33 bytes
  ['half a sign \ud83c', false],
])('accepts the password "%s": %s', (password, good) => {
  expect(isGoodPassword(password)).toBe(good)
})
