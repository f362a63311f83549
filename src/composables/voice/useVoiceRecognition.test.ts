// @vitest-environment jsdom
import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { questions } from '@/runtime/feedback/messages'
import { backKeyTakers } from '@/runtime/lifecycle'
import { resetRuntime } from '@/runtime/testing'
import type { RecognitionCallbacks } from './recognizer'
import { sharedRecognizer } from './sharedRecognizer'
import { useVoiceRecognition } from './useVoiceRecognition'

let scope = effectScope()
/**
 * The callbacks of the latest start. The mocked recogniser never calls them itself, so each test
 * plays the recogniser's part through them.
 */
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
// Stopping the scope runs the composable's cleanup. A stopped scope can't run anything again, so
// the next test needs a new one.
afterEach(() => {
  scope.stop()
  scope = effectScope()
})

// With the start at 500 and the default threshold of 50, a height of 440 is 60 px up and cancels.
// Going on to 480 leaves only 20 px, which takes the cancelling back.
it.each([
  { way: [440], reason: 'cancel' },
  { way: [440, 480], reason: 'complete' }, // and down again
])('a recording ends with "$reason" if the finger moves to $way', async ({ way, reason }) => {
  const voice = scope.run(() => useVoiceRecognition())!
  await voice.startListening(500)
  for (const height of way) voice.handleTouchMoveRecording(finger(height))
  voice.stopListening()
  expect(stop).toHaveBeenCalledWith(reason)
})

/**
 * Three ways in which a recording ends without the user letting go. Each must treat the text shown
 * so far alike.
 */
const endings = {
  'the line breaks': () =>
    heard.onError!({ phase: 'recording', technicalMessage: 'closed', durationMs: 9_000 }),
  'a call comes': (voice: ReturnType<typeof useVoiceRecognition>) => voice.interruptListening(),
  'the back key is pressed': () => void backKeyTakers.ask(),
}

// At 500 the finger hasn't moved, so the shown text is delivered. At 440 the recording is marked
// as cancelled, and the shown text counts as empty.
it.each([
  { finger: 'at rest', height: 500, kept: ['A song for Ana, with'] },
  { finger: 'raised to cancel', height: 440, kept: [] },
])('an interruption keeps $kept with the finger $finger', async ({ height, kept }) => {
  for (const end of Object.values(endings)) {
    const texts: string[] = []
    const onError = vi.fn()
    const options = { onResult: (text: string) => void texts.push(text), onError }
    const voice = scope.run(() => useVoiceRecognition(options))!
    await voice.startListening(500)
    const [confirmedText, draftText] = ['A song for Ana,', ' with']
    heard.onPartialResult!({ confirmedText, draftText, displayText: confirmedText + draftText })
    voice.handleTouchMoveRecording(finger(height))
    end(voice)
    // Must add nothing: a second delivery would put the text into the list twice.
    voice.interruptListening() // over already
    expect(texts).toEqual(kept)
    // Even the broken line stays silent here, because the text was either kept or being cancelled.
    expect(onError).not.toHaveBeenCalled()
  }
})

// The first start sets the stored flag, and a refusal then shows nothing, as the phone has just
// asked. On the second start the flag is found, so the refusal opens the dialog, which is counted
// in questions.
it('offers the settings only when the microphone is refused for the second time', async () => {
  const voice = scope.run(() => useVoiceRecognition())!
  const refuse = async () => {
    await voice.startListening(500)
    // The phase alone makes this a permission error; the message 'no' matches no rule.
    heard.onError!({ phase: 'permission', technicalMessage: 'no', durationMs: 0 })
    return questions.length
  }
  expect(await refuse()).toBe(0)
  expect(await refuse()).toBe(1)
})
