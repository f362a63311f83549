/**
 * Sends a thousand messages over a connection that breaks in every way, while the user leaves the chat, and closes and
 * restarts the app. No message may get lost, each reply must be complete, and each song must be paid for once.
 */
import { connect, createServer, type Socket } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { WebSocket } from 'ws'
import { createMemoryStore } from '@/runtime/storage'
import type { LyricsDraft } from '@/utils/chat/types'
import { pick, randomFrom } from './random'
import type { Rule } from './rules'
import { demoAccount } from './seed/people'
import { openPort, type OpenPort } from './testing'

// Gives the app a DOM. The test itself runs in Node, because of the server.
const screen = await vi.hoisted(async () => {
  const { builtinEnvironments } = await import('vitest/runtime')
  return builtinEnvironments.jsdom.setup(globalThis, {})
})

vi.mock('@/runtime/network', async (load) => ({
  ...(await load<typeof import('@/runtime/network')>()),
  nextConnection: () => new Promise((resolve) => setTimeout(resolve, 0)),
}))

const TURNS = 1000
const SONG = 20
const random = randomFrom('broken lines')
const chance = (share: number) => random() < share
const upTo = (most: number) => Math.floor(random() * most)

const troubles: (() => Omit<Rule, 'times'>)[] = [
  () => ({ match: 'WS */chat/ws', http: 503 }),
  () => ({ match: 'WS */chat/ws', html: true }),
  () => ({ match: 'WS */chat/ws', cut: true }),
  () => ({ match: 'WS */chat/ws', after: upTo(12), cut: true }),
  () => ({ match: 'WS */chat/ws', after: upTo(12), html: true }),
  () => ({ match: 'WS */chat/ws', after: upTo(12), delayMs: 3 }),
  () => ({ match: 'POST */chat/stream', http: 503 }),
  () => ({ match: 'POST */chat/stream', html: true }),
  () => ({ match: 'POST */chat/stream', after: upTo(12), cut: true }),
  () => ({ match: 'POST */chat/stream', after: upTo(12), html: true }), // ends the stream normally, but too early
  () => ({ match: 'POST */sessions/pre-check', http: 503 }),
  () => ({ match: 'POST */sessions/pre-check', html: true }),
  () => ({ match: 'POST */sessions/pre-check', refuse: { msg: 'Closed for tonight' } }),
  () => ({ match: 'GET */music-continuation/access', cut: true }),
]
const overHttp: Rule = { match: 'POST */sessions/pre-check', data: { protocol: 'http' } }
const lostAnswers: Omit<Rule, 'times'>[] = [
  { match: 'POST */music/generate', after: 0, cut: true },
  { match: 'POST */music/generate', after: 0, html: true },
  { match: 'POST */music/generate', after: 0, http: 429 },
  { match: 'POST */music/generate', http: 503 },
]

/** A connection between app and server that can break after any byte. */
function openLine(port: number) {
  const lines = new Set<Socket>()
  const line = { bytesLeft: Infinity, port: 0, close: () => server.close() }
  const server = createServer((near) => {
    const far = connect(port, '127.0.0.1')
    const end = () => {
      near.destroy()
      far.destroy()
      lines.delete(near)
    }
    lines.add(near)
    for (const side of [near, far]) side.on('error', end).on('close', end)
    near.on('data', (bytes) => far.write(bytes))
    far.on('data', (bytes) => {
      near.write(bytes.subarray(0, line.bytesLeft))
      line.bytesLeft -= bytes.length
      if (line.bytesLeft > 0) return
      line.bytesLeft = Infinity
      near.end(end)
    })
  })
  return new Promise<typeof line>((resolve) =>
    server.listen(0, '127.0.0.1', () => {
      line.port = (server.address() as { port: number }).port
      resolve(line)
    }),
  )
}

let server: OpenPort
let line: Awaited<ReturnType<typeof openLine>>
/** The phone's storage, which outlives the app. */
const phone = createMemoryStore()

beforeAll(async () => {
  server = await openPort()
  line = await openLine(Number(new URL(server.address).port))
})
afterAll(async () => {
  line.close()
  await server.close()
  await screen.teardown(globalThis)
})

/** Starts the app again, with nothing but the phone's storage. */
async function startApp() {
  vi.resetModules()
  const { useTextStore } = await import('@/runtime/storage')
  useTextStore(phone)
  const { setOriginMap } = await import('@/runtime/http')
  setOriginMap({ 'https://api.qova.example': `http://127.0.0.1:${line.port}` })
  const { mountPage } = await import('@/runtime/testing')
  const { authService } = await import('@/services/authService')
  const { unwrap } = await import('@/services/base/unwrap')
  const { sessionsApi } = await import('@/services/sessionsService')
  const { useAuth } = await import('@/composables/useAuth')
  const { useMusicContinuation } = await import('@/composables/creationSource/useMusicContinuation')
  const { useChat } = await import('@/composables/chat/useChat')
  const { isRequesting } = await import('@/composables/chat/turnScope')
  const { useChatHandlers } = await import('@/composables/chat/useChatHandlers')
  const { useChatPage } = await import('@/pages/chat/composables/useChatPage')
  const { mapHistoryMessages } = await import('@/pages/chat/composables/historyMessages')
  const { useThreadComposer } = await import('@/pages/chat/components/list/useThreadComposer')
  const { messages } = useChat()

  if (!authService.isAuthenticated()) {
    const { email: account, password } = demoAccount
    unwrap(await authService.login({ account, password }))
  }
  const user = await useAuth().loadUser(true)
  await useMusicContinuation().initialize(user!.id)

  async function open(sessionId: string) {
    let page!: ReturnType<typeof useChatPage>
    let composer!: ReturnType<typeof useThreadComposer>
    const Chat = defineComponent(() => {
      page = useChatPage(() => false)
      composer = useThreadComposer({
        sessionId: () => page.sessionId.value,
        isActive: () => page.isActive.value,
        waitingWords: () => page.waitingWords.value,
        firstQuestion: () => undefined,
        focus() {},
      })
      return () => h('div')
    })
    const mounted = await mountPage(Chat, { query: { sessionId } })
    const isOpen = () => {
      if (page.hasFailed.value && !page.isLoading.value) page.retry()
      return page.history.snapshot.value !== undefined
    }
    await vi.waitUntil(isOpen, { interval: 1 })
    return { ...composer, leave: () => mounted.unload() }
  }

  return {
    open,
    messages,
    isRequesting,
    confirm: useChatHandlers().handleConfirmDraft,
    credit: async () => (await useAuth().loadUser(true))!.credit!,
    stored: async (sessionId: string) =>
      mapHistoryMessages(
        sessionId,
        unwrap(await sessionsApi.getMessages(sessionId, 100)).messages as never,
      ),
    /** Closes the app. Whatever still runs can't reach the phone's storage any more. */
    kill() {
      useTextStore(createMemoryStore())
      useAuth().logout()
    },
  }
}

const numbersIn = (text: string) =>
  [...text.matchAll(/#(\d+)/g)].map(([, number]) => Number(number))

it('loses no message, never takes a part of a reply for the whole, and orders no song twice', async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'error').mockReturnValue()
  await server.control('credits', { balance: TURNS * SONG })
  let app = await startApp()
  const before = await app.credit()
  const heard = new Set<number>()
  let sessionId = ''
  let chat!: Awaited<ReturnType<typeof app.open>>
  let songs = 0

  /** Waits until the server has all messages, and compares the app's replies with the server's. */
  async function finish() {
    await calm()
    await vi.waitFor(() => expect(app.isRequesting.value).toBe(false), { interval: 1 })
    await vi.waitFor(
      async () => {
        if (chat.inputValue.value) expect(await chat.handleSend()).toBe('answered')
      },
      { interval: 1 },
    )
    const stored = await app.stored(sessionId)
    for (const { role, content } of stored) {
      if (role === 'user') numbersIn(content).forEach((number) => heard.add(number))
    }
    const replies = new Map(
      stored.map((message) => [`${message.role} ${message.requestId}`, message]),
    )
    for (const { role, requestId, id, content } of app.messages.value) {
      const isReply = role === 'qova' && requestId && !id.startsWith('error-')
      if (isReply) expect(content).toBe(replies.get(`qova ${requestId}`)?.content)
    }
  }

  async function disturb() {
    await server.control('rules/clear')
    for (let count = upTo(3); count > 0; count--) {
      await server.control('rules', { ...pick(random, troubles)(), times: 1 + upTo(3) })
    }
    if (chance(0.3)) await server.control('rules', { ...overHttp, times: 2 })
    if (chance(0.3)) line.bytesLeft = upTo(4000)
  }

  async function calm() {
    await server.control('rules/clear')
    line.bytesLeft = Infinity
  }

  for (let turn = 0; turn < TURNS; turn++) {
    const isFirst = turn % 20 === 0
    if (isFirst) {
      if (chat) {
        await finish()
        chat.leave()
      }
      sessionId = `walk-${turn}`
      chat = await app.open(sessionId)
    }
    await disturb()
    const words = isFirst ? 'A song about the last tram home. Just write it' : 'sadder'
    chat.inputValue.value = `${chat.inputValue.value} ${words} #${turn}`
    const sent = chat.handleSend()
    if (chance(0.1)) {
      await wait(upTo(10))
      chat.stop()
    }
    if (chance(0.1)) {
      await wait(upTo(10))
      const isKilled = chance(0.1)
      if (isKilled) app.kill()
      chat.leave()
      if (isKilled) {
        await calm()
        app = await startApp()
      }
      chat = await app.open(sessionId)
    } else await sent

    const draft = app.messages.value.findLast(({ type }) => type === 'draft_editor')
    if (turn % 40 !== 19 || !draft || app.isRequesting.value) continue
    await calm()
    for (let count = 0; count < 4; count++) {
      await server.control('rules', { ...pick(random, lostAnswers), times: 1 })
    }
    await vi.waitFor(
      async () => expect(await app.confirm(draft.data as LyricsDraft)).toBe('answered'),
      { interval: 1 },
    )
    songs++
  }
  await finish()
  const lost = Array.from({ length: TURNS }, (_, turn) => turn).filter((turn) => !heard.has(turn))
  expect(lost).toEqual([])
  expect(songs).toBeGreaterThan(10)
  expect(before - (await app.credit())).toBe(SONG * songs)
}, 300_000)
