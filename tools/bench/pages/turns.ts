/** Replies of the agent as they grow in the conversation, without a screen. */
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
  /** Hears a whole draft; answers how often it was applied to its message. */
  hear(): Promise<number>
}

const { messages } = useChat()
const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

const bench: TurnBench = {
  async hear() {
    messages.value = []
    const grow = growReply('reply', 'placeholder', scope)
    let applied = 0
    let shown = ''
    for (let piece = 1; piece <= PIECES; piece++) {
      grow(reply.slice(0, Math.ceil((reply.length * piece) / PIECES)))
      if (piece % 2 === 0) await nextFrame()
      const now = JSON.stringify(messages.value[0] ?? '')
      if (now !== shown) applied++
      shown = now
    }
    return applied
  },
}
Object.assign(window, { turns: bench })
