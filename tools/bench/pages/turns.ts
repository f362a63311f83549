/** Receives replies of the agent as a conversation does, but without showing them. */
import { growReply } from '@/composables/chat/streamingReply'
import { useChat } from '@/composables/chat/useChat'

const PIECES = 400
const LETTERS = 8000

const line = 'The kettle hums a little lower, and the window keeps the rain\n'
const lyrics = line.repeat(Math.ceil(LETTERS / line.length)).slice(0, LETTERS)
const card = {
  tpl: 'lyrics_viewer',
  title: 'Low Tide',
  lyrics,
  styles: 'Warm folk',
  tags: ['folk'],
}
const reply = `Here is your song.\n\n\`\`\`json\n${JSON.stringify(card, null, 2)}\n\`\`\``

const scope = {
  sessionId: 'bench',
  requestId: 'turn',
  owner: undefined,
  isSameOwner: () => true,
  isShown: () => true,
  isCurrent: () => true,
}

export interface TurnBench {
  /** Receives a whole draft, with `atOnce` pieces in each frame. Returns how often its message was updated. */
  hear(atOnce: number): Promise<number>
  /** Waits for as many frames as `hear(2)`, but receives nothing. */
  rest(): Promise<void>
}

const { messages } = useChat()
const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

const bench: TurnBench = {
  async hear(atOnce) {
    messages.value = []
    const grow = growReply('reply', 'placeholder', scope)
    let applied = 0
    let shown: unknown
    for (let piece = 1; piece <= PIECES; piece++) {
      grow(reply.slice(0, Math.ceil((reply.length * piece) / PIECES)))
      if (piece % atOnce === 0) await nextFrame()
      const { data, content } = messages.value[0] ?? {}
      if ((data ?? content) !== shown) applied++
      shown = data ?? content
    }
    return applied
  },
  async rest() {
    for (let frame = 0; frame < PIECES / 2; frame++) await nextFrame()
  },
}
Object.assign(window, { turns: bench })
