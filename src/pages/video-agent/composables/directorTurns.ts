/** Sends messages to the director and receives the answers. Several can run at once. */
import { onScopeDispose } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { useAuth } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import type { ChatStreamResult, TurnCallbacks } from '@/services/agent/agentTurn'
import { apiService } from '@/services/agent/apiService'
import { readAuthToken } from '@/utils/authToken'
import { buildChatExtension } from '@/utils/chat/extension'
import type { VideoAction, VideoDirectorMessage, VideoMedia } from '../records'
import { answerId } from './conversation'
import { createMessage, parseDirectorReply } from './directorReply'
import type { DirectorState, DirectorTurn } from './directorState'
import { failureMessage } from './turnFailure'

function waitingMessage({ chatId, action }: Pick<DirectorTurn, 'chatId' | 'action'>) {
  const isAboutMaterial = action?.video_action?.intent === 'analyze_asset'
  // The id differs from that of the answer, so the final reply is a row of its own and not an
  // update of this one.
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

/**
 * Only a video command makes this a button press. An action without one is sent as plain
 * 'video_chat', so its own intent stays behind; a command with an empty intent becomes
 * 'video_action'.
 */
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

export interface DirectorTurns {
  /** Resolves when the turn has ended, even with a failure. Sends nothing without a project. */
  sendTurn(text: string, action?: VideoAction, media?: VideoMedia[]): Promise<void>
  /** Sends the same turn again. The server answers it only once. */
  retryTurn(chatId: string): Promise<void>
  /** Waits for the answer to the last question if the page was closed before it came. */
  awaitAnswer(): void
}

interface Surroundings {
  /** Scrolls along with new messages. */
  follow(): void
  /** Resolves when the sources are ready. If it rejects, the turn fails. */
  sourcesReady(): Promise<unknown>
  /** Loads the changes made by the turn. */
  refresh(): Promise<unknown>
}

export function createDirectorTurns(
  state: DirectorState,
  { follow, sourcesReady, refresh }: Surroundings,
): DirectorTurns {
  const { project, turns, stored, editingSource, hold } = state
  // Holds one abort function for each turn whose task was created, by chat id, until that turn
  // ends.
  const aborts = new Map<string, () => void>()
  onScopeDispose(() => aborts.forEach((abort) => abort()))

  // The list is a shallowRef, so a changed turn needs a new object in a new array to be drawn. An
  // id that is no longer in the list adds nothing.
  function change(chatId: string, facts: Partial<DirectorTurn>): void {
    turns.value = turns.value.map((turn) => (turn.chatId === chatId ? { ...turn, ...facts } : turn))
  }

  /** Runs a turn until its answer or its failure. */
  async function hear(
    turn: DirectorTurn,
    ask: (callbacks: TurnCallbacks) => Promise<ChatStreamResult>,
  ): Promise<void> {
    const { chatId, phase } = turn
    const isCurrent = hold()
    // After a switch to another film or the end of the page, late progress and answers are dropped
    // here.
    const end = (next: DirectorTurn['phase'], reply: VideoDirectorMessage) => {
      if (isCurrent()) change(chatId, { phase: next, reply })
    }
    try {
      const result = await ask({
        onTaskCreated: ({ abort }) => aborts.set(chatId, abort),
        onThinking(message, { stage }) {
          const step = { stage: String(stage || 'working'), message, status: 'active' as const }
          // Uses the phase the turn started with, so progress leaves a 'running' turn running and
          // an 'awaited' one awaited.
          end(phase, { ...waitingMessage(turn), text: message, progressSteps: [step] })
        },
      })
      // A result without content counts as answered, with an empty text.
      const answer = apiService.getResponseContent(result) ?? ''
      end('answered', parseDirectorReply(answerId(chatId), answer))
    } catch (failure) {
      // Leaving here also skips the refresh below, but `finally` still removes the abort function.
      if (!isCurrent()) return
      console.warn('[VideoDirector] a turn failed', failure)
      end('failed', failureMessage(turn, failure))
      renewSession(failure)
    } finally {
      aborts.delete(chatId)
    }
    // Runs after a failure too, since the turn may have changed the film before it broke off. The
    // caller's promise waits for it.
    if (isCurrent()) await refresh()
  }

  // Needs an open project. The attachments are separate from turn.media, so that a retry can show
  // the files without sending them again.
  function send(turn: DirectorTurn, attachments: VideoMedia[]): Promise<void> {
    const { project_id, session_id } = project.value!
    const { chatId, text, action } = turn
    editingSource.value = null
    follow()
    return hear(turn, async (callbacks) => {
      // Waiting inside the callback means that a rejection reaches the catch in `hear` and marks
      // the turn as failed; meanwhile the user already sees it as running.
      await sourcesReady()
      return apiService.streamMessage({
        ...callbacks,
        sessionId: session_id,
        chatId,
        message: text,
        extension: extensionOf(project_id, action),
        attachments: attachments.map(({ url, type }) => ({ url, type })),
        userId: useAuth().currentUser.value?.id,
        userToken: readAuthToken() || undefined,
      })
    })
  }

  return {
    async sendTurn(text, action, media = []) {
      if (!project.value) return
      const chatId = crypto.randomUUID()
      // `after` remembers the last stored message, which places the question in the conversation
      // until its stored copy is found by turn id.
      const turn: DirectorTurn = {
        chatId,
        text,
        action,
        media,
        after: stored.value.at(-1)?.id,
        phase: 'running',
        reply: waitingMessage({ chatId, action }),
      }
      // The turn must be in the list before it is sent, as `change` only updates turns that it
      // finds there.
      turns.value = [...turns.value, turn]
      await send(turn, media)
    },

    async retryTurn(chatId) {
      const turn = turns.value.find((one) => one.chatId === chatId)
      // A second click does nothing, because the first one has already set the phase to 'running'.
      if (!project.value || turn?.phase !== 'failed') return
      const again: DirectorTurn = {
        ...turn,
        phase: 'running',
        after: stored.value.at(-1)?.id,
        reply: waitingMessage(turn),
      }
      // The chat id stays, but `after` moves to the newest stored message, so an unstored question
      // appears at its new place.
      change(chatId, again)
      // The files of the first try are in the project already.
      await send(again, [])
    },

    awaitAnswer() {
      const { role, turn_id: chatId, template, text, media } = stored.value.at(-1) ?? {}
      // A last message from the assistant means that nothing is open. One with a template, such as
      // a stored edit, isn't waited for either.
      if (role !== 'user' || !chatId || template) return
      const { project_id: videoProjectId, session_id: sessionId } = project.value!
      const said = { chatId, text: text!, media: media! }
      const turn: DirectorTurn = { ...said, phase: 'awaited', reply: waitingMessage(said) }
      // Replaces the whole list, so call it before other turns are added. The turn needs no
      // `after`, since its question is already stored and is found by turn id.
      turns.value = [turn]
      // Nobody waits for this promise; the outcome shows only through the turn's phase and reply.
      void hear(turn, (callbacks) =>
        apiService.resumeMessage({ ...callbacks, sessionId, chatId, videoProjectId }),
      )
    },
  }
}
