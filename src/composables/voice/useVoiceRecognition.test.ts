// @vitest-environment jsdom
import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { questions } from '@/runtime/feedback/messages'
import { resetRuntime, setAppVisible } from '@/runtime/testing'
import type { RecognitionCallbacks } from './recognizer'
import { sharedRecognizer } from './sharedRecognizer'
import { useVoiceRecognition } from './useVoiceRecognition'

let scope = effectScope()
let heard: RecognitionCallbacks
const stop = vi.fn<typeof sharedRecognizer.stopRecognition>()
const finger = (clientY: number) => ({ touches: [{ clientY }] }) as unknown as Event

beforeEach(() => {
  resetRuntime()
  vi.spyOn(sharedRecognizer, 'startRecognition').mockImplementation(async ({ callbacks }) => {
    heard = callbacks
    return true
  })
  vi.spyOn(sharedRecognizer, 'stopRecognition').mockImplementation(stop.mockReset())
})
afterEach(() => {
  scope.stop()
  scope = effectScope()
})

it.each([
  { way: [440], reason: 'cancel' },
  { way: [440, 480], reason: 'complete' }, // and down again
])('a finger that went from 500 over $way ends with "$reason"', async ({ way, reason }) => {
  const voice = scope.run(() => useVoiceRecognition())!
  await voice.startListening(500)
  for (const height of way) voice.handleTouchMoveRecording(finger(height))
  voice.stopListening()
  expect(stop).toHaveBeenCalledWith(reason)
})

it.each([
  { finger: 'down', height: 500, kept: ['A song for Ana, with'] },
  { finger: 'up, to throw it away', height: 440, kept: [] },
])('keeps what was heard when the line breaks with the finger $finger', async (row) => {
  const texts: string[] = []
  const onError = vi.fn()
  const options = { onResult: (text: string) => void texts.push(text), onError }
  const voice = scope.run(() => useVoiceRecognition(options))!
  await voice.startListening(500)
  const [confirmedText, draftText] = ['A song for Ana,', ' with']
  heard.onPartialResult!({ confirmedText, draftText, displayText: confirmedText + draftText })
  voice.handleTouchMoveRecording(finger(row.height))
  heard.onError!({ phase: 'recording', technicalMessage: 'closed', durationMs: 9_000 })
  expect(texts).toEqual(row.kept)
  expect(onError).toHaveBeenCalledTimes(row.kept.length)
})

it('leads to the settings when the microphone is refused again, not at the first question', async () => {
  const voice = scope.run(() => useVoiceRecognition())!
  const refuse = async () => {
    await voice.startListening(500)
    heard.onError!({ phase: 'permission', technicalMessage: 'no', durationMs: 0 })
    return questions.length
  }
  expect(await refuse()).toBe(0)
  expect(await refuse()).toBe(1)
})

it('lets the microphone go when another app takes the screen', async () => {
  const voice = scope.run(() => useVoiceRecognition())!
  await voice.startListening(500)
  setAppVisible(false)
  expect(stop).toHaveBeenCalledWith('cancel')
  setAppVisible(true)
})
