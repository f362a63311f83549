import { expect, it } from 'vitest'
import { voiceFaceOf } from './VoiceIdentityArt.vue'

it.each([
  ['', 0],
  [undefined, 0],
  [1, 1],
  ['1', 1],
  [42, 0],
  // its hash overflows 32 bits and becomes negative
  ['a-rather-long-voice-id', 2],
])('the voice with the id %j has face %i', (seed, face) => {
  expect(voiceFaceOf(seed)).toBe(face)
})
