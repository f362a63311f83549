/** Three hundred turns over lines that break in every way: each ends once, and no credit goes astray. */
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { useChat } from '@/composables/chat/useChat'
import { useChatHandlers } from '@/composables/chat/useChatHandlers'
import { useChatSession } from '@/composables/chat/useChatSession'
import { useAuth } from '@/composables/useAuth'
import { setOriginMap } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import type { GenerationQueueTask, LyricsDraft } from '@/utils/chat/types'
import { createLocalServer } from './app'
import { pick, randomFrom } from './random'
import type { Rule } from './rules'
import { demoAccount } from './seed/people'

vi.mock('@/runtime/network', async (load) => ({
  ...(await load<typeof import('@/runtime/network')>()),
  nextConnection: () => new Promise((resolve) => setTimeout(resolve, 0)),
}))

const TURNS = 300
const troubles: Omit<Rule, 'times'>[] = [
  { match: 'WS */chat/ws', http: 503 },
  { match: 'WS */chat/ws', cut: true },
  { match: 'WS */chat/ws', after: 1, cut: true },
  { match: 'WS */chat/ws', after: 9, cut: true },
  { match: 'WS */chat/ws', after: 4, delayMs: 3 },
  { match: 'WS */chat/ws', html: true },
  { match: 'POST */chat/stream', http: 503 },
  { match: 'POST */chat/stream', after: 3, cut: true },
  { match: 'POST */sessions/pre-check', http: 503 },
  { match: 'POST */sessions/pre-check', refuse: { msg: 'Closed for tonight' } },
  { match: 'POST */sessions/pre-check', data: { protocol: 'http' } },
  { match: 'GET */music-continuation/access', cut: true },
  { match: 'POST */music/generate', after: 0, cut: true },
  { match: 'POST */music/generate', http: 503 },
]

let server: Server
let address: string

beforeAll(async () => {
  storage.clear()
  const local = createLocalServer({ log: () => {}, pace: 0 })
  server = createServer(
    getRequestListener((request, environment) => local.fetch(request, environment)),
  )
  local.attachSockets(server)
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  setOriginMap({ 'https://api.qova.example': address })
})
afterAll(() => void server.close())

const control = (path: string, body: object) =>
  fetch(`${address}/control/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })

it('ends every turn once', async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'error').mockReturnValue()
  const { email: account, password } = demoAccount
  unwrap(await authService.login({ account, password }))
  const credit = async () => (await useAuth().loadUser(true))!.credit!
  const { messages } = useChat()
  const { handleUserReply, handleConfirmDraft } = useChatHandlers()
  const random = randomFrom('broken lines')
  const before = await credit()
  const tasks = new Set<unknown>()

  for (let turn = 0; turn < TURNS; turn++) {
    if (turn % 20 === 0) {
      useChatSession().createNewSession()
      messages.value = []
    }
    for (let count = Math.floor(random() * 3); count > 0; count--) {
      await control('rules', { ...pick(random, troubles), times: 1 })
    }
    const requestId = `turn-${turn}`
    const text = turn % 20 === 0 ? 'A song about the last tram home. Just write it' : 'sadder'
    const isTaken = await handleUserReply(text, [], undefined, requestId)
    const answers = messages.value.filter(
      (message) => message.requestId === requestId && message.role === 'qova',
    )
    expect(answers, `${turn}: ${isTaken}`).toHaveLength(1)
    expect(answers[0]!.isThinking || answers[0]!.isStreaming || false).toBe(false)

    const draft = messages.value.findLast(({ type }) => type === 'draft_editor')
    if (turn % 40 === 19 && draft) {
      await control('rules', { match: 'POST */music/generate', after: 0, cut: true, times: 1 })
      for (let tap = 0; tap < 4; tap++) await handleConfirmDraft(draft.data as LyricsDraft)
      for (const { type, data } of messages.value) {
        if (type === 'music_queue') tasks.add((data as GenerationQueueTask).task_id)
      }
    }
    await control('rules/clear', {})
  }
  expect(tasks.size).toBeGreaterThan(1)
  expect(before - (await credit())).toBe(20 * tasks.size)
}, 120_000)
