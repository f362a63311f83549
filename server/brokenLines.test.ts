/** Three hundred turns over lines that break in every way: each ends once, and no credit goes astray. */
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
import { pick, randomFrom } from './random'
import type { Rule } from './rules'
import { demoAccount } from './seed/people'
import { openPort, type OpenPort } from './testing'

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

let server: OpenPort

beforeAll(async () => {
  storage.clear()
  server = await openPort()
  setOriginMap({ 'https://api.qova.example': server.address })
})
afterAll(() => server.close())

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
      await server.control('rules', { ...pick(random, troubles), times: 1 })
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
      await server.control('rules', {
        match: 'POST */music/generate',
        after: 0,
        cut: true,
        times: 1,
      })
      for (let tap = 0; tap < 4; tap++) await handleConfirmDraft(draft.data as LyricsDraft)
      for (const { type, data } of messages.value) {
        if (type === 'music_queue') tasks.add((data as GenerationQueueTask).task_id)
      }
    }
    await server.control('rules/clear')
  }
  expect(tasks.size).toBeGreaterThan(1)
  expect(before - (await credit())).toBe(20 * tasks.size)
}, 120_000)
