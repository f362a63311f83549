/** Sends the sound at the pace at which it was spoken, and a backlog at twice that. */
import type { SpeechSocket } from './speechSocket'

const FRAME_BYTES = 1_280
const FRAME_MS = 40
/** Most frames that may wait for the connection: 10 s of sound. */
const MOST_AHEAD = 250
const MOST_BEHIND = 50
/** Number of waiting frames that is normal. More are a backlog. */
const USUALLY_WAITING = 5

export interface FrameSender {
  /** Throws for an invalid frame, and when too many are waiting. */
  add(frame: Uint8Array): void
  open(socket: SpeechSocket): void
  /** Ends the sound. `onDrained` is called once all frames are sent. */
  finish(): void
  drop(): void
}

export function createFrameSender({
  onDrained,
  onError,
}: {
  onDrained(): void
  onError(error: unknown): void
}): FrameSender {
  const waiting: Uint8Array[] = []
  let socket: SpeechSocket | undefined
  let isCatchingUp = false
  let isFinished = false
  let isSending = false
  let timer: ReturnType<typeof setTimeout> | undefined
  /** The time for the next frame. A busy phone may miss it, and then sends all due frames at once. */
  let dueAt = 0

  async function sendNext(): Promise<void> {
    timer = undefined
    const to = socket
    if (!to || isSending) return
    const frame = waiting.shift()
    if (!frame) {
      if (isFinished) onDrained()
      return
    }
    isSending = true
    try {
      await to.send(frame)
    } catch (error) {
      return onError(error)
    } finally {
      isSending = false
    }
    const isBehind = waiting.length > USUALLY_WAITING
    isCatchingUp &&= isBehind
    dueAt += isBehind ? FRAME_MS / 2 : FRAME_MS
    const pause = dueAt - Date.now()
    if (!socket) return
    if (pause > 0) timer = setTimeout(sendNext, pause)
    else await sendNext()
  }
  function wake() {
    if (timer || isSending) return
    dueAt = Date.now()
    void sendNext()
  }

  return {
    add(frame) {
      if (frame.byteLength !== FRAME_BYTES) throw new Error('invalid realtime pcm frame')
      const room = socket && !isCatchingUp ? MOST_BEHIND : MOST_AHEAD
      if (waiting.length >= room) throw new Error('realtime audio queue overflow')
      waiting.push(frame)
      wake()
    },
    open(line) {
      socket = line
      isCatchingUp = waiting.length > USUALLY_WAITING
      wake()
    },
    finish() {
      isFinished = true
      wake()
    },
    drop() {
      clearTimeout(timer)
      socket = undefined
      waiting.length = 0
    },
  }
}
