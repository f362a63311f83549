/**
 * A turn over the agent's socket. The server keeps working while the connection is down. If it had started on
 * the turn, a new connection resumes it; otherwise the turn is sent again under the same id.
 */
import { currentLocale, translate } from '@/locales/translate'
import { nextConnection, onNetworkChange } from '@/runtime/network'
import { openSocket, type Socket } from '@/runtime/socket'
import { readAuthToken } from '@/utils/authToken'
import { buildEnv } from '@/utils/buildEnv'
import { asRecord, parseRecord, type ServerRecord } from '@/utils/serverFields'
import { jsonBody } from '../base/jsonBody'
import type { TurnCallbacks } from './agentTurn'
import { loginRequired, readBusinessAction, TurnError } from './turnError'
import type { ChatStreamRequest } from './turnRequest'

const OPEN_TIMEOUT = 10_000
const REOPEN_TIMEOUT = 15_000
const MOST_RECONNECTS = 30
const LONGEST_WAIT = 8000
/** The server pings while it works, so a connection that is silent for this long is dead. */
const LONGEST_SILENCE = 60_000

/** Closing a socket with this reason ends the turn. After any other reason the server keeps working on it. */
const CANCELLED = '用户取消'

export interface SocketTurn extends Pick<TurnCallbacks, 'onText' | 'onThinking'> {
  body: Pick<ChatStreamRequest, 'session_id' | 'chat_id'> & Partial<ChatStreamRequest>
  /** Joins a running turn instead of sending one. */
  resumeOnly?: boolean
  signal: AbortSignal
}

/** Resolves with the reply. */
export async function streamChatWebSocket(turn: SocketTurn): Promise<string> {
  const { body, signal } = turn
  const token = readAuthToken()
  if (!token) throw loginRequired()
  const url = socketAddress(token, body)
  const chat = chatFrame(body)
  const reply = new Reply(turn)

  for (let reconnects = 0; reconnects <= MOST_RECONNECTS; reconnects++) {
    if (reconnects > 0) await nextConnection(Math.min(1000 * 2 ** (reconnects - 1), LONGEST_WAIT))
    signal.throwIfAborted()
    const greeting = reply.isUnderWay ? resumeFrame(body) : chat
    if (
      await converse({
        url,
        greeting,
        reply,
        signal,
        isFirst: reconnects === 0 && !turn.resumeOnly,
      })
    ) {
      return reply.text
    }
  }
  throw new TurnError(translate('chat.recovery.resume_unavailable'), { noRetry: true })
}

/** Browsers send no headers with a socket, so the token travels in the address. */
function socketAddress(token: string, { session_id, chat_id }: SocketTurn['body']): string {
  const query = { authorization: `Bearer ${token}`, client_id: session_id, chat_id }
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  return `${buildEnv.AGENT_API_URL.replace(/^http/, 'ws')}/agent/api/v1/chat/ws?${pairs.join('&')}`
}

/** Leaves out the user, whom the address identifies. */
function chatFrame(body: SocketTurn['body']) {
  return {
    ...resumeFrame(body),
    type: 'chat',
    resume: false,
    ui_locale: currentLocale(),
    message: body.message,
    image_url: body.image_url,
    audio_url: body.audio_url,
    video_url: body.video_url,
    doc_url: body.doc_url,
    link_url: body.link_url,
    cover_type: body.cover_type,
    referenced_song: body.referenced_song,
    ext: body.ext,
  }
}

function resumeFrame(body: SocketTurn['body']) {
  const { session_id, chat_id, session_domain, video_project_id, client_type } = body
  return { type: 'resume', session_id, chat_id, session_domain, video_project_id, client_type }
}

/** Runs one connection until it closes. Resolves with true if the reply is complete. */
function converse(connection: {
  url: string
  greeting: object
  reply: Reply
  signal: AbortSignal
  isFirst: boolean
}): Promise<boolean> {
  const { url, greeting, reply, signal, isFirst } = connection
  return new Promise((resolve, reject) => {
    const socket = openSocket({ url, timeoutMs: isFirst ? OPEN_TIMEOUT : REOPEN_TIMEOUT })
    let wasOpened = false
    const cancel = () => {
      reject(signal.reason)
      socket.close(1000, CANCELLED)
    }
    signal.addEventListener('abort', cancel, { once: true })
    // Gives up the connection. The phone itself may take minutes to notice that it is dead.
    const leave = () => {
      resolve(false)
      socket.close(1000, '准备恢复')
    }
    const unwatch = onNetworkChange(() => {
      if (wasOpened) leave()
    })
    let silence: ReturnType<typeof setTimeout> | undefined
    const listen = () => {
      clearTimeout(silence)
      silence = setTimeout(leave, LONGEST_SILENCE)
    }

    socket.onOpen(() => {
      wasOpened = true
      listen()
      send(socket, greeting)
    })
    socket.onMessage((message) => {
      listen()
      let isWhole: boolean
      try {
        isWhole = reply.read(message, socket)
      } catch (error) {
        reject(error)
        socket.close(1008, '错误')
        return
      }
      if (!isWhole) return
      resolve(true)
      socket.close(1000, '完成')
    })
    socket.onError(({ errMsg }) => {
      if (wasOpened || !isFirst) return
      console.warn('[Agent] no socket opened', errMsg)
      reject(new TurnError(translate('common.network_retry_hint'), { beforeOpen: true }))
    })
    socket.onClose(() => {
      clearTimeout(silence)
      signal.removeEventListener('abort', cancel)
      unwatch()
      resolve(false)
    })
  })
}

/** Sends a frame, or closes the socket if that fails, so that a new connection is made. */
function send(socket: Socket, frame: object): void {
  socket.send(jsonBody(frame)).catch(() => socket.close())
}

/** The part of a reply that has arrived, over all connections of its turn. */
class Reply {
  text = ''
  /** The server is working on the turn. From now on, a new connection resumes it. */
  isUnderWay: boolean
  private readonly seen = new Set<unknown>()

  constructor(private readonly turn: SocketTurn) {
    this.isUnderWay = turn.resumeOnly === true
  }

  /** True once the reply is whole. */
  read(message: unknown, socket: Socket): boolean {
    const frame = parseRecord(message)
    if (!frame) return false
    const { event_id, type } = frame
    if (event_id !== undefined && event_id !== null) {
      if (this.seen.has(event_id)) return false
      this.seen.add(event_id)
    }
    if (type === 'ping') {
      send(socket, { type: 'pong', chat_id: this.turn.body.chat_id })
      return false
    }
    return this.apply(frame)
  }

  private apply(frame: ServerRecord): boolean {
    const text = textOf(frame.data)
    switch (frame.type) {
      case 'start':
      case 'resuming':
        break
      case 'chunk':
      case 'message_delta':
        if (text && text !== '[DONE]') this.show(this.text + text)
        break
      case 'resume':
      case 'final':
        this.show(text)
        break
      case 'progress':
        if (asRecord(frame.payload).tpl) return this.finish(text)
        this.turn.onThinking?.(text, asRecord(frame.payload))
        break
      case 'decision':
      case 'asset_ready':
      case 'completed':
        return this.finish(text)
      case 'done':
        return this.finish('')
      case 'business_action':
        throw readBusinessAction(frame)
      case 'error':
        if (frame.error_code === 'NOT_SIGNED_IN') throw loginRequired()
        throw new TurnError(reasonOf(frame) ?? translate('chat.recovery.resume_not_found'), {
          noRetry: true,
          errorCode: frame.error_code,
          retryable: frame.retryable === true,
          recoveryAction: frame.recovery_action,
          projectId: frame.project_id,
        })
      default:
        return false
    }
    this.isUnderWay = true
    return false
  }

  private show(text: string): void {
    this.text = text
    this.turn.onText?.(text)
  }

  private finish(text: string): true {
    if (text) this.text = text
    return true
  }
}

const reasonOf = ({ data, message }: ServerRecord): string | undefined =>
  [data, message].find((text) => typeof text === 'string' && text.trim())

/** Cards may arrive as objects instead of JSON text. */
function textOf(data: unknown): string {
  if (typeof data === 'string') return data
  return data === undefined || data === null ? '' : JSON.stringify(data)
}
