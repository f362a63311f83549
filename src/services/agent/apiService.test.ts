import { beforeEach, describe, expect, it, vi } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { resetDevice, setDeviceProfile } from '@/runtime/device'
import { RuntimeError } from '@/runtime/error'
import { createEventBus } from '@/runtime/events'
import { type HttpRequest, request } from '@/runtime/http'
import { openSocket, type Socket } from '@/runtime/socket'
import { storage } from '@/runtime/storage'
import { parseJson } from '@/utils/serverFields'
import { apiClient } from '../base/apiClient'
import type { AgentTurn } from './agentTurn'
import { apiService } from './apiService'

vi.mock('@/runtime/socket', () => ({ openSocket: vi.fn() }))
vi.mock('@/runtime/http', async (load) => ({
  ...(await load<typeof import('@/runtime/http')>()),
  request: vi.fn(),
}))

/** The server's end of a socket. */
class Line {
  sent: any[] = []
  closedFor?: string
  private readonly events = createEventBus<{
    open: undefined
    message: any
    error: any
    close: any
  }>()

  constructor(readonly url: string) {}

  readonly socket: Socket = {
    isOpen: true,
    send: async (frame) => void this.sent.push(JSON.parse(frame as string)),
    close: (_code, reason) => {
      this.closedFor = reason
      this.events.emit('close', {})
    },
    onOpen: (handler) => this.events.on('open', handler),
    onMessage: (handler) => this.events.on('message', handler),
    onError: (handler) => this.events.on('error', handler),
    onClose: (handler) => this.events.on('close', handler),
  }

  open = () => this.events.emit('open')
  say = (frame: object) => this.events.emit('message', JSON.stringify(frame))
  drop = () => this.events.emit('close', {})
  refuse() {
    this.events.emit('error', new RuntimeError('socket:fail NetworkError'))
    this.drop()
  }
}

let lines: Line[]
let preCheck: ReturnType<typeof vi.spyOn>
const allow = (protocol: string) =>
  preCheck.mockResolvedValue({ status: 20000, data: { allowed: true, protocol } })

async function newestLine(): Promise<Line> {
  for (let second = 0; second < 10 && lines.length === 0; second++) {
    await vi.advanceTimersByTimeAsync(second && 1000)
  }
  return lines.pop()!
}

beforeEach(() => {
  vi.useFakeTimers()
  storage.clear()
  storage.set('auth_token', 'secret')
  setLocalePreference('en')
  lines = []
  vi.mocked(openSocket)
    .mockReset()
    .mockImplementation(({ url }) => {
      const line = new Line(url)
      lines.push(line)
      return line.socket
    })
  vi.mocked(request).mockReset()
  preCheck = vi.spyOn(apiClient, 'post')
  allow('websocket')
  vi.spyOn(console, 'warn').mockReturnValue()
  return () => {
    resetDevice()
    vi.useRealTimers()
  }
})

/** Starts a turn, and collects the texts that it reports. */
function start(turn: Partial<AgentTurn> = {}) {
  const texts: string[] = []
  let stop = () => {}
  const result = apiService
    .streamMessage({
      sessionId: 's 1',
      chatId: 'turn',
      message: 'Hello',
      onText: (text) => texts.push(text),
      onTaskCreated: (task) => (stop = () => task.abort()),
      ...turn,
    })
    .then(apiService.getResponseContent, (error: unknown) => error as Error)
  return { result, texts, stop: () => stop() }
}

const bytes = (text: string) => new TextEncoder().encode(text)

/** Answers the next streamed request in pieces of `size` bytes. */
function answerHttp(text: string, { size = 1000, statusCode = 200, cutWith = '' } = {}) {
  vi.mocked(request).mockImplementationOnce(async ({ onChunk, signal }: HttpRequest) => {
    for (let at = 0; at < bytes(text).length; at += size) {
      if (!signal?.aborted) onChunk!(bytes(text).slice(at, at + size))
    }
    if (signal?.aborted) throw new RuntimeError('request:fail abort', { cancelled: true })
    if (cutWith) throw new RuntimeError(cutWith)
    return { statusCode, headers: new Headers(), data: parseJson(text) ?? text }
  })
}

describe('a turn over the socket', () => {
  it('is resumed after the connection broke, and its text never gets shorter', async () => {
    const { result, texts } = start()
    const first = await newestLine()
    first.open()
    first.say({ type: 'start' })
    first.say({ type: 'chunk', data: 'Warm ', event_id: 1 })
    first.say({ type: 'chunk', data: 'guitar', event_id: 2 })
    first.drop()

    const second = await newestLine()
    second.open()
    expect(second.sent).toMatchObject([{ type: 'resume', session_id: 's 1', chat_id: 'turn' }])
    second.say({ type: 'resume', data: 'Warm ' })
    second.say({ type: 'chunk', data: 'guitar', event_id: 2 }) // arrived before the line broke
    second.say({ type: 'final', data: 'Warm guitar, no rain' })
    second.say({ type: 'ping' })
    second.say({ type: 'done' })
    expect(await result).toBe('Warm guitar, no rain')
    expect(texts).toEqual(['Warm ', 'Warm guitar', 'Warm guitar, no rain'])
    expect(second.sent[1]).toEqual({ type: 'pong', chat_id: 'turn' })
  })

  it('is sent again under the same id if the server hadn’t started on it', async () => {
    const { result } = start()
    const first = await newestLine()
    first.open()
    first.drop()
    const second = await newestLine()
    second.open()
    expect(second.sent).toEqual(first.sent)
    expect(second.sent[0]).toMatchObject({ type: 'chat', message: 'Hello', chat_id: 'turn' })
    second.say({ type: 'completed', data: { tpl: 'plan_selector' } })
    expect(await result).toBe('{"tpl":"plan_selector"}')
  })

  it('goes on over a new connection when the phone changes networks', async () => {
    setDeviceProfile({ network: 'wifi' })
    const { result } = start()
    const first = await newestLine()
    first.open()
    first.say({ type: 'start' })
    setDeviceProfile({ network: '4g' })
    const second = await newestLine()
    second.open()
    expect(second.sent[0]).toMatchObject({ type: 'resume' })
    second.say({ type: 'completed', data: 'Warm guitar' })
    expect(await result).toBe('Warm guitar')
  })

  it('goes on over a new connection after a minute without any message, even a ping', async () => {
    const { result } = start()
    const first = await newestLine()
    first.open()
    first.say({ type: 'start' })
    await vi.advanceTimersByTimeAsync(50_000)
    first.say({ type: 'ping' })
    await vi.advanceTimersByTimeAsync(50_000)
    expect(lines).toEqual([])
    await vi.advanceTimersByTimeAsync(15_000)
    const second = await newestLine()
    second.open()
    expect(second.sent[0]).toMatchObject({ type: 'resume' })
    second.say({ type: 'completed', data: 'Warm guitar' })
    expect(await result).toBe('Warm guitar')
  })

  it('fails after 30 attempts to reconnect', async () => {
    const begun = Date.now()
    const { result } = start()
    for (let count = 0; count <= 30; count++) (await newestLine()).drop()
    expect(await result).toMatchObject({
      message: 'We can’t get back to this reply right now. Please try again later.',
      noRetry: true,
    })
    expect(Date.now() - begun).toBeGreaterThanOrEqual((1 + 2 + 4 + 27 * 8) * 1000)
    expect(lines).toEqual([])
  })

  it.each([
    {
      frame: {
        type: 'error',
        data: 'Your plan was cancelled, error 500',
        error_code: 'LLM_FAILED',
      },
      error: { message: 'Your plan was cancelled, error 500', errorCode: 'LLM_FAILED' },
    },
    {
      frame: { type: 'error', data: 'Who are you?', error_code: 'NOT_SIGNED_IN' },
      error: { message: 'Please log in first.', status: 401 },
    },
    {
      frame: { type: 'business_action', data: { message: 'Join', upgrade_action: { type: 'x' } } },
      error: { message: 'Join', upgradeAction: { type: 'x' }, isBusinessAction: true },
    },
  ])('fails with a message for the user after a "$frame.type" frame', async ({ frame, error }) => {
    const { result } = start()
    const line = await newestLine()
    line.open()
    line.say(frame)
    expect(await result).toMatchObject(error)
    expect(await result).not.toHaveProperty('name', 'AbortError')
    expect(preCheck).toHaveBeenCalledOnce()
  })
})

describe('a cancelled turn', () => {
  it('ends at once, and tells the server', async () => {
    const { result, stop } = start()
    const line = await newestLine()
    line.open()
    stop()
    expect(await result).toMatchObject({ name: 'AbortError', message: 'Request canceled.' })
    expect(line.closedFor).toBe('用户取消')
  })

  it('ends at once if it wasn’t sent yet, and isn’t sent later', async () => {
    let answer: (value: unknown) => void
    preCheck.mockReturnValue(new Promise((resolve) => (answer = resolve)))
    const { result, stop } = start()
    stop()
    expect(await result).toMatchObject({ name: 'AbortError' })
    answer!({ status: 20000, data: { allowed: true, protocol: 'websocket' } })
    await vi.runAllTimersAsync()
    expect(openSocket).not.toHaveBeenCalled()
  })
})

describe('a turn over streamed HTTP', () => {
  it('is used if no socket opens, and is read correctly even from single bytes', async () => {
    answerHttp(`data: Für Inês \n\ndata: 🎸\\nsecond line\r\ndata: [DONE]\n`, { size: 1 })
    const { result, texts } = start()
    ;(await newestLine()).refuse()
    expect(await result).toBe('Für Inês 🎸\nsecond line')
    expect(texts).toEqual(['Für Inês ', 'Für Inês 🎸\nsecond line'])
  })

  it('starts again after the connection broke, without repeating any words', async () => {
    allow('http')
    answerHttp('data: Für \ndata: Inês 🎸\nda', { cutWith: 'request:fail NetworkError' })
    answerHttp('', { statusCode: 503 })
    answerHttp(`data: Für \ndata: Inês \ndata: 🎸 and more\ndata: [DONE]`)
    const { result, texts } = start()
    await vi.runAllTimersAsync()
    expect(await result).toBe('Für Inês 🎸 and more')
    expect(texts).toEqual(['Für Inês 🎸', 'Für Inês 🎸 and more'])
  })

  it('is sent again if the reply lacks its closing line', async () => {
    allow('http')
    answerHttp('data: Half a ly')
    answerHttp('data: Half a lyric, and the rest\ndata: [DONE]')
    const { result } = start()
    await vi.runAllTimersAsync()
    expect(await result).toBe('Half a lyric, and the rest')
    const ids = vi
      .mocked(request)
      .mock.calls.map(([{ body }]) => JSON.parse(body as string).chat_id)
    expect(ids).toEqual(['turn', 'turn'])
  })

  it('accepts a reply without its closing line if the next one is the same', async () => {
    allow('http')
    answerHttp('data: All of it')
    answerHttp('data: All of it')
    const { result } = start()
    await vi.runAllTimersAsync()
    expect(await result).toBe('All of it')
  })

  it.each([
    { what: 'a page', body: '<!doctype html><title>Gateway</title>', statusCode: 200 },
    { what: 'a page with status 404', body: '<html>Not here</html>', statusCode: 404 },
    { what: 'incomplete JSON', body: '{"status":20000,"da', statusCode: 200 },
    { what: 'nothing', body: '', statusCode: 200 },
  ])('is sent again if the answer is $what', async ({ body, statusCode }) => {
    allow('http')
    answerHttp(body, { statusCode })
    answerHttp(body, { statusCode })
    answerHttp('data: Here\ndata: [DONE]')
    const { result } = start()
    await vi.runAllTimersAsync()
    expect(await result).toBe('Here')
  })

  it('never shows a paywall as text', async () => {
    allow('http')
    const frame = { __qova_control: true, type: 'business_action', message: 'Credits?' }
    answerHttp(`data: Well\nevent: business_action ${JSON.stringify(frame)}\ndata: no\n`, {
      size: 7,
    })
    const { result, texts } = start()
    expect(await result).toMatchObject({ message: 'Credits?', isBusinessAction: true })
    expect(texts).toEqual(['Well'])
  })

  it.each([
    { statusCode: 401, body: '{"msg":"token"}', message: 'Please log in first.' },
    { statusCode: 400, body: '{"msg":"You need 500 credits"}', message: 'You need 500 credits' },
    { statusCode: 200, body: '{"status":50300,"msg":"Closed tonight"}', message: 'Closed tonight' },
  ])('fails at once with $statusCode: "$message"', async ({ statusCode, body, message }) => {
    allow('http')
    answerHttp(body, { statusCode })
    expect(await start().result).toMatchObject({ message })
    expect(request).toHaveBeenCalledOnce()
  })

  it('fails after ten tries without a network, with a hint to check the connection', async () => {
    allow('http')
    vi.mocked(request).mockRejectedValue(new RuntimeError('request:fail timeout'))
    const { result } = start()
    await vi.runAllTimersAsync()
    expect(await result).toMatchObject({ message: 'Check your connection and try again.' })
    expect(request).toHaveBeenCalledTimes(10)
  })
})
