/*
 * Checks the category that classifyVoiceError picks when an error carries a single clue: a code, a
 * phase, a key or a message.
 */
import { expect, it } from 'vitest'
import { classifyVoiceError } from './voiceErrors'

it.each([
  [{ code: -30011 }, 'conflict'],
  [{ phase: 'permission' }, 'permission'],
  [{ technicalMessage: 'microphone permission denied' }, 'permission'],
  [{ errorKey: 'ASR_NO_SPEECH' }, 'no_speech'],
  [{ code: 4006 }, 'rate_limited'],
  [{ errorKey: 'ASR_RATE_LIMITED' }, 'rate_limited'],
  [{ errorKey: 'ASR_UNAVAILABLE' }, 'unavailable'],
  [{ technicalMessage: 'realtime socket connection failed' }, 'transient'],
] as const)('classifies %o as %s', (error, category) => {
  // Neutral values that fit no rule, so that only the clue in the row can decide.
  const known = { phase: 'start', technicalMessage: '', durationMs: 0 } as const
  expect(classifyVoiceError({ ...known, ...error })).toBe(category)
})
