/*
 * Runs the recognizer with its real frame sender and transcript against a fake microphone, session
 * request and speech connection. The tests speak frames, deliver server messages and move a fake
 * clock, then compare what was sent, what was closed and which callbacks were told. The handlers
 * in `line` are filled in by the fakes' `start` and `connect`, so recognition has to be under way
 * before a test can speak, and connected before it can hear.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { PcmFrame } from './realtimeAudioCapture'
import { createRealtimeRecognizer, type RecognizerParts } from './recognizer'
import type { SpeechSocketHandlers } from './speechSocket'

/**
 * 1,280 bytes is the one size that the frame sender accepts.
 */
const frame = (): PcmFrame => ({ data: new Uint8Array(1280), level: 0.5 })

function setUp(parts: Partial<RecognizerParts> = {}) {
  const sent: (string | Uint8Array)[] = []
  // Keeps the order of closing. "microphone" stands for a recording that was cancelled, "start"
  // for one that hadn't begun.
  const closed: string[] = []
  const line = {} as SpeechSocketHandlers & { speak(): void }
  const recognizer = createRealtimeRecognizer({
    capture: {
      async start(_limit, onFrame) {
        line.speak = () => onFrame(frame())
        return { stop: async () => {}, cancel: () => void closed.push('microphone') }
      },
      cancelPending: () => void closed.push('start'),
    },
    async connect(_url, handlers) {
      Object.assign(line, handlers)
      const send = async (data: string | Uint8Array) => void sent.push(data)
      return { send, close: () => void closed.push('socket') }
    },
    requestSession: async () => ({ socket_url: 'wss://speech.example' }),
    ...parts,
  })
  const told: unknown[] = []
  const callbacks = {
    onResult: (text: string) => void told.push(text),
    onCancel: () => void told.push('cancelled'),
    onError: (error: object) => void told.push(error),
  }
  // Code 0 means no error; a message with its own code replaces it, as the spread comes last.
  const say = (message: object) => line.onMessage(JSON.stringify({ code: 0, ...message }))
  const hear = (id: number, type: number, text: string) =>
    say({ result: { sentence_id: id, sentence_type: type, voice_text_str: text } })
  return { recognizer, callbacks, told, sent, closed, line, say, hear }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('sends all frames in order, then the end message, and returns the text', async () => {
  const { recognizer, callbacks, told, sent, closed, line, say, hear } = setUp()
  expect(await recognizer.startRecognition({ callbacks })).toBe(true)
  for (let count = 0; count < 3; count++) line.speak()
  recognizer.stopRecognition()
  // The frames go out at 0, 40 and 80 ms, and the end message at 120 ms, when the queue is found
  // empty.
  await vi.advanceTimersByTimeAsync(200)
  expect(sent.map((data) => (typeof data === 'string' ? data : data.length))).toEqual([
    1280,
    1280,
    1280,
    '{"type":"end"}',
  ])
  hear(0, 0, 'hell')
  hear(0, 2, 'hello')
  // Still a draft, yet part of the result, because a final message ends with the displayed text
  // and not just the confirmed one.
  hear(1, 0, 'world')
  say({ final: 1 })
  expect(told).toEqual(['hello world'])
  expect(closed).toEqual(['microphone', 'socket'])
  expect(recognizer.isIdle()).toBe(true)
})

it('keeps the audio that is recorded before the connection is open', async () => {
  let answer = (_session: { socket_url: string }) => {}
  const { recognizer, callbacks, sent, line } = setUp({
    requestSession: () => new Promise((resolve) => (answer = resolve)),
  })
  const started = recognizer.startRecognition({ callbacks })
  // Lets the fake microphone start, which sets `line.speak`. The session is still unanswered.
  await vi.advanceTimersByTimeAsync(0)
  // More than the 50 frames that may wait on an open connection, but before it opens there is room
  // for 250.
  for (let count = 0; count < 60; count++) line.speak()
  recognizer.stopRecognition()
  answer({ socket_url: 'wss://speech.example' })
  // The connection succeeded, but the button had been released by then, so nothing is recording
  // any more.
  expect(await started).toBe(false)
  // The backlog takes 54 × 20 + 6 × 40 = 1,320 ms. The 61 messages are the 60 frames and the end
  // message.
  await vi.advanceTimersByTimeAsync(2_000)
  expect(sent).toHaveLength(61)
  expect(sent.at(-1)).toBe('{"type":"end"}')
})

describe('if the final message never arrives', () => {
  it.each([
    { heard: 'hello', result: 'hello' },
    { heard: '', result: expect.objectContaining({ phase: 'recognize' }) },
  ])('ends with "$heard", or with an error if that is empty', async ({ heard, result }) => {
    const { recognizer, callbacks, told, hear } = setUp()
    await recognizer.startRecognition({ callbacks })
    recognizer.stopRecognition()
    hear(0, 1, heard)
    // A draft, which is left out when the confirmed text has to do.
    hear(1, 0, 'wor')
    // Just past the 3,500 ms that run from the end message, which goes out at once as no frames
    // wait.
    await vi.advanceTimersByTimeAsync(3_600)
    expect(told).toEqual([result])
  })
})

it.each([
  { message: { code: 4006, message: 'busy' }, error: { code: 4006, phase: 'recognize' } },
  { message: { final: 1 }, error: { errorKey: 'ASR_NO_SPEECH' } },
])('ends with $error after the message $message', async ({ message, error }) => {
  const { recognizer, callbacks, told, closed, say } = setUp()
  await recognizer.startRecognition({ callbacks })
  say(message)
  expect(told).toEqual([expect.objectContaining(error)])
  expect(closed).toEqual(['microphone', 'socket'])
})

it('refuses a second start, and can be stopped silently before the microphone is ready', async () => {
  const { recognizer, callbacks, told, closed } = setUp({
    capture: {
      // Never settles, so the attempt stays without a handle and keeps the recognizer busy.
      start: () => new Promise(() => {}),
      cancelPending: () => void closed.push('start'),
    },
  })
  void recognizer.startRecognition({ callbacks })
  expect(await recognizer.startRecognition({ callbacks })).toBe(false)
  expect(told).toEqual([expect.objectContaining({ code: -30011 })])
  expect(recognizer.stopRecognition()).toBe(true)
  expect(closed).toEqual(['start'])
  expect(told).toHaveLength(1)
})

it('drops the text if the recording is cancelled, even while the last words are awaited', async () => {
  const { recognizer, callbacks, told, hear, say } = setUp()
  await recognizer.startRecognition({ callbacks })
  hear(0, 1, 'hello')
  recognizer.stopRecognition()
  // A cancellation gets through although the first stop is still waiting for the last words.
  recognizer.stopRecognition('cancel')
  // Comes after the end of the attempt and must not add a result.
  say({ final: 1 })
  expect(told).toEqual(['cancelled'])
})

it('stops after the longest duration that the server allows', async () => {
  const { recognizer, callbacks, sent } = setUp({
    requestSession: async () => ({ socket_url: 'wss://speech.example', max_duration_ms: 2_000 }),
  })
  await recognizer.startRecognition({ callbacks })
  // The time counts from the start of the microphone: nothing happens at 1,900 ms, and the limit
  // of 2,000 ms has passed at the next check.
  await vi.advanceTimersByTimeAsync(1_900)
  expect(sent).toEqual([])
  await vi.advanceTimersByTimeAsync(200)
  expect(sent).toEqual(['{"type":"end"}'])
})
