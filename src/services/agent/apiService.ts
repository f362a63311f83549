/** Talks to the creation agent: sends turns of a conversation, and has songs made from a confirmed draft. */
import { translate } from '@/locales/translate'
import { createAbortController } from '@/runtime/http'
import { asRecord } from '@/utils/serverFields'
import { buildApiError } from '../base/apiError'
import type { AgentTurn, ChatStreamResult, TurnCallbacks } from './agentTurn'
import { type HttpTurn, streamChatHttp } from './chatHttpStream'
import { streamChatWebSocket } from './chatSocket'
import { directGenerateMusic } from './musicGeneration'
import { askPatiently } from './patience'
import { preCheck } from './preCheck'
import { loginRequired, TurnError } from './turnError'
import {
  buildTurnRequest,
  type ChatStreamRequest,
  videoProjectFields,
  withContinuationHint,
} from './turnRequest'

const MOST_ATTEMPTS = 10

export const apiService = {
  /** Makes no request, as the server creates a conversation with its first turn. */
  createSession: () => ({ success: true as const, session_id: crypto.randomUUID() }),

  /** Sends a turn, and tries again if the connection fails. The server answers each turn id only once. */
  streamMessage(turn: AgentTurn): Promise<ChatStreamResult> {
    return cancellable(turn, async (signal) => {
      const request = buildTurnRequest(turn, turn.chatId || crypto.randomUUID())
      const callbacks = { signal, onText: growing(turn.onText), onThinking: turn.onThinking }
      const confirmEnd = twiceTheSame()
      const ask = () => runAttempt(turn, request, { ...callbacks, confirmEnd })
      return askPatiently(ask, MOST_ATTEMPTS, signal).catch((error: unknown) => {
        throw forUser(error)
      })
    })
  },

  /** Joins a turn that the server is still working on, or that ended without a listener. */
  resumeMessage(
    turn: { sessionId: string; chatId: string; videoProjectId?: string } & TurnCallbacks,
  ) {
    const { sessionId: session_id, chatId: chat_id, videoProjectId, onText, onThinking } = turn
    return cancellable(turn, async (signal) => {
      const video = videoProjectId === undefined ? {} : videoProjectFields(videoProjectId)
      const body = { session_id, chat_id, ...video }
      const connection = { body, resumeOnly: true, signal, onText: growing(onText), onThinking }
      return asResult(body, await streamChatWebSocket(connection))
    })
  },

  /** The reply's text; null when it is empty. */
  getResponseContent: ({ result }: ChatStreamResult): string | null =>
    result.result_message.result || null,

  directGenerateMusic,
}

interface AttemptCallbacks extends HttpTurn, Pick<TurnCallbacks, 'onThinking'> {}

async function runAttempt(
  turn: AgentTurn,
  request: ChatStreamRequest,
  callbacks: AttemptCallbacks,
): Promise<ChatStreamResult> {
  const isVideo = request.session_domain === 'video'
  const [flowVersion = 0, { usesSocket }] = isVideo
    ? [0, { usesSocket: true }]
    : await Promise.all([turn.requestFlowVersion?.(), preCheck(turn.sessionId)])
  const body = withContinuationHint(request, flowVersion)
  callbacks.signal.throwIfAborted()

  if (usesSocket) {
    try {
      return asResult(body, await streamChatWebSocket({ ...callbacks, body }))
    } catch (error) {
      if (!(error instanceof TurnError && error.beforeOpen)) throw error
    }
  }
  return asResult(body, await streamChatHttp(body, callbacks))
}

const asResult = (
  { session_id, chat_id }: Pick<ChatStreamRequest, 'session_id' | 'chat_id'>,
  reply: string,
): ChatStreamResult => ({
  success: true,
  session_id,
  chat_id,
  result: { result_message: { result: reply } },
})

/** Runs `work` so that cancelling it rejects at once, whatever it is waiting for. */
function cancellable<T>(
  { onTaskCreated }: TurnCallbacks,
  work: (signal: AbortSignal) => Promise<T>,
): Promise<T> {
  const { signal, abort } = createTask()
  const cancelled = new Promise<never>((_resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason), { once: true })
  })
  onTaskCreated?.({ abort })
  return signal.aborted ? cancelled : Promise.race([cancelled, work(signal)])
}

function createTask() {
  const controller = createAbortController()
  return {
    signal: controller.signal,
    abort: () => controller.abort(cancellation()),
  }
}

const cancellation = () =>
  Object.assign(new Error(translate('common.request_cancelled')), { name: 'AbortError' })

/** Skips the text that a new attempt repeats, until it gets past the shown part. */
function growing(onText: TurnCallbacks['onText']): TurnCallbacks['onText'] {
  let shown = ''
  return (text) => {
    if (shown.startsWith(text)) return
    shown = text
    onText?.(text)
  }
}

/** Accepts a reply without its closing line if the previous attempt ended with the same text. */
function twiceTheSame(): HttpTurn['confirmEnd'] {
  let before = ''
  return (text) => {
    const isSame = text !== '' && text === before
    before = text
    return isSame
  }
}

/** Replaces the runtime's own errors, which are English notes for developers, with a text for the user. */
function forUser(error: unknown): unknown {
  const { status, errMsg, name } = asRecord(error)
  if (status === 401) return loginRequired()
  const isRaw = name === 'RuntimeError' && errMsg !== undefined
  return isRaw ? buildApiError(error, translate('common.network_retry_hint')) : error
}
