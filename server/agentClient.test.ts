/** Tests the app's chat with this server's agent, over good and broken connections. */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { effectScope, reactive } from 'vue'
import { type SubmitChoice, useSourceChoice } from '@/composables/creationSource/useSourceChoice'
import { useMusicContinuation } from '@/composables/creationSource/useMusicContinuation'
import { setOriginMap } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { apiService } from '@/services/agent/apiService'
import { authService } from '@/services/authService'
import { apiClient } from '@/services/base/apiClient'
import { unwrap } from '@/services/base/unwrap'
import { songService } from '@/services/songService'
import { parseAssistantReply } from '@/utils/chat/replyParser'
import type { ChatExtension, SourceSelectorCard } from '@/utils/chat/types'
import type { Rule } from './rules'
import { demoAccount } from './seed/people'
import { openPort, type OpenPort } from './testing'

let server: OpenPort

// One server serves both tests of this file, so whatever a test changes has to be undone before
// the next. The pace of 0.02 cuts the server's pauses to a fiftieth.
beforeAll(async () => void (server = await openPort({ pace: 0.02 })))
afterAll(() => server.close())

// The order matters: the login has to follow the reset, because a reset signs everybody out. The
// reset also drops the rules of the test before, which would otherwise go on breaking connections.
beforeEach(async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  setOriginMap({ 'https://api.qova.example': server.address })
  storage.clear()
  await server.control('reset')
  unwrap(await authService.login({ account: demoAccount.email, password: demoAccount.password }))
})

it.each<{ what: string; rules: Rule[] }>([
  { what: 'over a good connection', rules: [] },
  {
    what: 'if the socket breaks after 5 messages',
    rules: [{ match: 'WS */chat/ws', after: 5, cut: true, times: 1 }],
  },
  { what: 'if no socket opens', rules: [{ match: 'WS */chat/ws', http: 503 }] },
])('a message gets one complete reply $what', async ({ rules }) => {
  // The rule of the second case is used up by one cut, so a later socket may open. The third has
  // no such limit, so there the reply has to arrive without a socket.
  for (const rule of rules) await server.control('rules', rule)
  const { session_id: sessionId } = apiService.createSession()
  const texts: string[] = []
  const result = await apiService.streamMessage({
    sessionId,
    message: 'My sister moves to Lisbon on Friday. Warm, a little guitar, not sad.',
    onText: (text) => texts.push(text),
  })
  const reply = apiService.getResponseContent(result)!
  expect(reply).toContain('plan_selector')
  expect(texts.length).toBeGreaterThan(4)
  // Each text shown on the way must be a beginning of the final reply. A piece that got lost or
  // repeated after a break would turn up in this list.
  expect(texts.filter((text) => !reply.startsWith(text))).toEqual([])
  expect(texts.at(-1)).toBe(reply)

  const path = `/serv/api/v1/sessions/${sessionId}/messages`
  const { messages } = unwrap(await apiClient.get<{ messages: { role: string }[] }>(path))
  // If recovering from a break stored the message or the reply twice, the history would have an
  // extra entry here.
  expect(messages.map(({ role }) => role)).toEqual(['user', 'assistant'])
})

it('revises the song that the user chose on the agent’s card, even if sending the choice failed at first', async () => {
  const { id: userId } = unwrap(await apiClient.get<{ id: number }>('/serv/api/v1/auth/me'))
  const continuation = useMusicContinuation()
  const { session_id: sessionId } = apiService.createSession()
  // Plays one turn of the chat and returns the parsed card. The flow version goes in as a
  // function, so it is read when the service asks for it, not when the turn is put together.
  const say = async (message: string, extension?: ChatExtension, chatId?: string) => {
    const requestFlowVersion = () => continuation.requestFlowVersion(userId)
    const turn = { sessionId, message, extension, chatId, requestFlowVersion }
    return parseAssistantReply(apiService.getResponseContent(await apiService.streamMessage(turn)))
      .data
  }
  await say('A song about the night bus home. Just write it')
  const { draft } = (await continuation.refresh(sessionId))!
  const document = await continuation.confirmDocument(sessionId, draft!.document!)
  const order = { ...document, session_id: sessionId, continuation_draft_id: draft!.id }
  const { task_id: task } = await apiService.directGenerateMusic({ ...order, qova_song_id: '' })
  // Repeating the order for the same draft must return the same task instead of starting a second
  // song.
  expect((await apiService.directGenerateMusic({ ...order, qova_song_id: '' })).task_id).toBe(task)

  await vi.waitFor(async () => {
    expect(unwrap(await songService.getQueueStatus(task!)).status).toBe('completed')
  })

  const data = reactive((await say('faster')) as SourceSelectorCard)
  await continuation.refresh(sessionId, true)
  let revised: unknown
  // The first call uses up the queued 'refused'. Later calls reach the implementation below, which
  // really sends the choice.
  const submit = vi.fn<SubmitChoice>().mockResolvedValueOnce('refused')
  submit.mockImplementation(async (text, extension, chatId) => {
    revised = await say(text, extension, chatId)
    return 'answered'
  })
  const facts = { data: () => data, sessionId: () => sessionId, submit }
  // The scope lets the composable run outside a component.
  const card = effectScope().run(() =>
    useSourceChoice({ ...facts, isActive: () => true, isRequesting: () => false }),
  )!
  await card.choose(`song:${data.candidates![0]!.song_id}`)
  expect([card.error.value, card.continuation.value]).toEqual(['', 'resume'])
  // Called without a choice, the card goes on with the one whose sending was refused.
  await card.choose()
  expect([card.error.value, card.state.value]).toEqual(['', 'completed'])
  expect(revised).toMatchObject({ lyrics: expect.anything(), continuation: { intent: 'revise' } })
})
