/** Each thing said to the director, from the tap to the answer. Several may be on their way at once. */
import { onScopeDispose } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { useAuth } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import type { RunningTask } from '@/services/agent/agentTurn'
import { apiService } from '@/services/agent/apiService'
import { readAuthToken } from '@/utils/authToken'
import { buildChatExtension } from '@/utils/chat/extension'
import { uuidV4 } from '@/utils/uuid'
import type { VideoAction, VideoDirectorMessage, VideoMedia } from '../records'
import { answerId } from './conversation'
import { createMessage, parseDirectorReply } from './directorReply'
import type { DirectorState, DirectorTurn } from './directorState'
import { failureMessage } from './turnFailure'

function waitingMessage({ chatId, action }: Pick<DirectorTurn, 'chatId' | 'action'>) {
  const isAboutMaterial = action?.video_action?.intent === 'analyze_asset'
  return createMessage({
    id: `pending-${chatId}`,
    role: 'assistant',
    message_type: 'progress',
    text: translate(
      isAboutMaterial
        ? 'video_agent.director.thinking_reference'
        : 'video_agent.director.thinking_idea',
    ),
  })
}

const extensionOf = (projectId: string, action?: VideoAction) =>
  buildChatExtension({
    source: action?.video_action ? 'tpl_button' : 'system',
    intent: action?.video_action ? action.video_action.intent || 'video_action' : 'video_chat',
    fields: [],
    payload: {
      video_agent: { project_id: projectId },
      ...(action?.video_action && { video_action: action.video_action }),
    },
  })

/** ms after which an answer that an earlier visit had asked for is given up. */
const LONGEST_WAIT = 60_000

export interface DirectorTurns {
  /** Resolves once the turn has ended, well or not; without a project nothing is sent. */
  sendTurn(text: string, action?: VideoAction, media?: VideoMedia[]): Promise<void>
  /** The same turn once more, which the server answers once. */
  retryTurn(chatId: string): Promise<void>
  /** The last question may be one whose page was left before its answer came. */
  awaitAnswer(): void
}

interface Surroundings {
  /** Shows what is said from here on. */
  follow(): void
  /** What a turn has to wait for, and fails with. */
  sourcesReady(): Promise<unknown>
  /** Learns what the turn has changed. */
  refresh(): Promise<unknown>
}

export function createDirectorTurns(
  state: DirectorState,
  { follow, sourcesReady, refresh }: Surroundings,
): DirectorTurns {
  const { project, turns, stored, editingSource, hold } = state
  const tasks = new Map<string, RunningTask>()
  onScopeDispose(() => tasks.forEach((task) => task.abort()))

  function change(chatId: string, facts: Partial<DirectorTurn>): void {
    turns.value = turns.value.map((turn) => (turn.chatId === chatId ? { ...turn, ...facts } : turn))
  }

  async function hear(turn: DirectorTurn, attachments: VideoMedia[]): Promise<void> {
    const { project_id, session_id } = project.value!
    const { chatId, text, action } = turn
    const isCurrent = hold()
    const end = (phase: DirectorTurn['phase'], reply: VideoDirectorMessage) => {
      if (isCurrent()) change(chatId, { phase, reply })
    }
    editingSource.value = null
    follow()
    try {
      await sourcesReady()
      const result = await apiService.streamMessage({
        sessionId: session_id,
        chatId,
        message: text,
        extension: extensionOf(project_id, action),
        attachments: attachments.map(({ url, type }) => ({ url, type })),
        userId: useAuth().currentUser.value?.id,
        userToken: readAuthToken() || undefined,
        onTaskCreated: (task) => tasks.set(chatId, task),
        onThinking(message, { stage }) {
          const step = { stage: String(stage || 'working'), message, status: 'active' as const }
          end('running', { ...waitingMessage(turn), text: message, progressSteps: [step] })
        },
      })
      const answer = apiService.getResponseContent(result) ?? ''
      end('answered', parseDirectorReply(answerId(chatId), answer))
    } catch (failure) {
      if (!isCurrent()) return
      console.warn('[VideoDirector] a turn failed', failure)
      end('failed', failureMessage(turn, failure))
      renewSession(failure)
    } finally {
      tasks.delete(chatId)
    }
    if (isCurrent()) await refresh()
  }

  return {
    async sendTurn(text, action, media = []) {
      if (!project.value) return
      const chatId = uuidV4()
      const turn: DirectorTurn = {
        chatId,
        text,
        action,
        media,
        after: stored.value.at(-1)?.id,
        phase: 'running',
        reply: waitingMessage({ chatId, action }),
      }
      turns.value = [...turns.value, turn]
      await hear(turn, media)
    },

    async retryTurn(chatId) {
      const turn = turns.value.find((one) => one.chatId === chatId)
      if (!project.value || turn?.phase !== 'failed') return
      change(chatId, {
        phase: 'running',
        after: stored.value.at(-1)?.id,
        reply: waitingMessage(turn),
      })
      // What it brought is in the project already.
      await hear(turn, [])
    },

    awaitAnswer() {
      const { role, turn_id: chatId, template, text, media } = stored.value.at(-1) ?? {}
      if (role !== 'user' || !chatId || template) return
      const turn = { chatId, text: text!, media: media! }
      turns.value = [{ ...turn, phase: 'awaited', reply: waitingMessage(turn) }]
      const isCurrent = hold()
      setTimeout(() => {
        const isAwaited = turns.value.some(
          (one) => one.chatId === chatId && one.phase === 'awaited',
        )
        if (!isCurrent() || !isAwaited) return
        change(chatId, { phase: 'failed', reply: failureMessage(turn, undefined) })
      }, LONGEST_WAIT)
    },
  }
}
