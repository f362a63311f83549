/** Sends a turn over streamed HTTP, for when no socket opens or the server doesn't want one. */
import { translate } from '@/locales/translate'
import { createAbortController, request } from '@/runtime/http'
import { parseJson, recordOf } from '@/utils/serverFields'
import { ApiError, buildApiError } from '../base/apiError'
import { jsonBody } from '../base/jsonBody'
import { agentHeaders, agentUrl } from './agentAddress'
import type { TurnCallbacks } from './agentTurn'
import { loginRequired, readBusinessAction, type TurnError } from './turnError'
import type { ChatStreamRequest } from './turnRequest'

const LONGEST_SILENCE = 300_000

export interface HttpTurn extends Pick<TurnCallbacks, 'onText'> {
  signal: AbortSignal
  /** Decides whether a reply without its closing line is complete. The connection may have broken. */
  confirmEnd(text: string): boolean
}

/** Resolves with the reply. */
export async function streamChatHttp(
  body: ChatStreamRequest,
  { signal, onText, confirmEnd }: HttpTurn,
): Promise<string> {
  const own = createAbortController()
  const stop = () => own.abort()
  signal.addEventListener('abort', stop, { once: true })
  const lines = new StreamedLines()
  let refusal: TurnError | undefined

  function take(bytes?: Uint8Array) {
    if (refusal) return
    const before = lines.text
    refusal = lines.take(bytes)
    if (refusal) stop()
    else if (lines.text !== before) onText?.(lines.text)
  }

  try {
    const answer = await request({
      url: agentUrl('/agent/api/v1/chat/stream'),
      method: 'POST',
      headers: agentHeaders(),
      body: jsonBody(body),
      timeoutMs: LONGEST_SILENCE,
      signal: own.signal,
      onChunk: take,
    })
    take()
    if (refusal) throw refusal
    if (answer.statusCode === 401) throw loginRequired()
    const isAnswered = answer.statusCode >= 200 && answer.statusCode < 300
    // A plain record in place of a stream is a refusal too.
    if (!isAnswered || (!lines.text && recordOf(answer.data))) throw buildApiError(answer)
    if (!lines.isWhole && !confirmEnd(lines.text)) {
      throw new ApiError(translate('common.network_retry_hint'), {
        errMsg: 'request:fail cut short',
      })
    }
    return lines.text
  } catch (error) {
    throw refusal ?? error
  } finally {
    signal.removeEventListener('abort', stop)
  }
}

const DATA = 'data: '
const EVENT = 'event: business_action '

/** Puts the pieces of a streamed answer together. They may end in the middle of a line or a character. */
class StreamedLines {
  text = ''
  /** The closing line, "[DONE]", has arrived. */
  isWhole = false
  private unfinished = ''
  private readonly decoder = new TextDecoder()

  /** Call it without bytes at the end. Returns an error if the server refuses in the middle of its reply. */
  take(bytes?: Uint8Array): TurnError | undefined {
    this.unfinished += this.decoder.decode(bytes, { stream: bytes !== undefined })
    const lines = this.unfinished.split(/\r?\n/)
    this.unfinished = (bytes && lines.pop()) || ''
    for (const line of lines) {
      const refusal = this.read(line)
      if (refusal) return refusal
    }
    return undefined
  }

  private read(line: string): TurnError | undefined {
    if (line.startsWith(EVENT)) return findRefusal(line.slice(EVENT.length))
    if (!line.startsWith(DATA)) return undefined
    const content = line.slice(DATA.length)
    const refusal = findRefusal(content)
    if (refusal) return refusal
    this.isWhole = content.trim() === '[DONE]'
    if (this.isWhole) return undefined
    this.text += content.replaceAll('\\n', '\n')
    return undefined
  }
}

function findRefusal(text: string): TurnError | undefined {
  if (!text.trim().startsWith('{')) return undefined
  const frame = recordOf(parseJson(text))
  const isRefusal = frame?.__qova_control === true && frame.type === 'business_action'
  return isRefusal ? readBusinessAction(frame) : undefined
}
