/** Tests that an error ends only the work in which it happens, and that the user gets an answer. */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Hono } from 'hono'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { setOriginMap } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { apiService } from '@/services/agent/apiService'
import { recoveryErrorMessage } from '@/services/agent/recoveryError'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { writeAtOnce } from './agent'
import { createLocalServer } from './app'
import { area } from './area'
import { makeSongs } from './chat/newSongs'
import { answer as answerFilm } from './director/answer'
import { converse } from './director/conversing'
import type { Local } from './local'
import type { Rule } from './rules'
import { demoAccount } from './seed/people'
import { attachSockets } from './sockets'
import { openPort, type OpenPort, signIn } from './testing'
import { createWorld } from './world/world'

// With `spy`, the modules keep their real behaviour, and a test can replace a single call with
// `mockImplementationOnce`.
vi.mock('./agent/index', { spy: true })
vi.mock('./chat/newSongs', { spy: true })
vi.mock('./director/answer', { spy: true })

describe('a turn that throws', () => {
  const log = vi.fn()
  let server: OpenPort

  beforeAll(async () => void (server = await openPort({ log })))
  afterAll(() => server.close())
  // The cases share one server, log and storage, so each starts by clearing them. The sign-in
  // comes last, because a reset replaces the data, including the tokens, and would end an earlier
  // session.
  beforeEach(async () => {
    vi.stubGlobal('WebSocket', WebSocket)
    setOriginMap({ 'https://api.qova.example': server.address })
    storage.clear()
    log.mockClear()
    await server.control('reset')
    unwrap(await authService.login({ account: demoAccount.email, password: demoAccount.password }))
  })

  it.each<{ road: string; rules: Rule[] }>([
    { road: 'the socket', rules: [] },
    { road: 'HTTP', rules: [{ match: 'WS */chat/ws', http: 503 }] },
  ])(
    'is reported over $road, and answered when the user sends the message again',
    async ({ rules }) => {
      // In the second case the socket is refused with 503, which leaves HTTP as the way for the
      // message.
      for (const rule of rules) await server.control('rules', rule)
      // The rule holds for one job only, so the first turn fails and the repeated one can succeed.
      await server.control('rules', { match: 'JOB */turn/1', times: 1 })
      const { session_id: sessionId } = apiService.createSession()
      // Both sendings use this same object, with the same `chatId`, so the second is a repetition
      // and not a new message.
      const turn = { sessionId, message: 'A song about the night bus', chatId: 'one' }
      // Turns the rejection into the text that the user would read. If the turn succeeded by
      // mistake, the response would come through instead and fail the match below.
      const failure = await apiService.streamMessage(turn).catch(recoveryErrorMessage)
      expect(failure).toMatch(/Please send your message again/)
      // The line break after the message shows that the stack was logged too, not just the
      // message.
      expect(log.mock.lastCall![0]).toMatch(/agent failed: Error: by a rule\n/)
      const reply = apiService.getResponseContent(await apiService.streamMessage(turn))
      expect(reply).toContain('plan_selector')
    },
  )
})

it('a turn with the director that throws is refused, and answered when it is sent again', async () => {
  const talk = await converse()
  // `expect.unreachable` throws whenever it is called, which makes it a handy fault here. It is
  // used up by the first call, after which the real `answerFilm` runs again.
  vi.mocked(answerFilm).mockImplementationOnce(() => expect.unreachable())
  const idea = 'my mother’s kitchen, before anyone is up'
  expect((await talk.say(idea, undefined, 'one')).text).toContain('REQUEST_FAILED')
  // The same idea with the same id must now get a full answer, so the failed attempt may not count
  // as the answer to it.
  expect((await talk.say(idea, undefined, 'one')).data.directions).toHaveLength(3)
})

it('a request whose handler throws gets status 500, and the next one is answered', async () => {
  const server = createLocalServer({ log() {}, pace: 0 })
  const { token } = await signIn(server)
  const order = { creation_entry: 'quick_create', gpt_description_prompt: 'Rain' }
  // Returns the status with the error key, which is undefined in a successful answer.
  const ask = async () => {
    const answer = await server.fetch(
      new Request('http://localhost/agent/api/v1/music/generate', {
        method: 'POST',
        headers: { Authorization: `Bearer ${token}` },
        body: JSON.stringify(order),
      }),
    )
    return [answer.status, ((await answer.json()) as { errorKey?: string }).errorKey]
  }
  vi.mocked(writeAtOnce).mockImplementationOnce(() => expect.unreachable())
  // The items are awaited from left to right, so the first request meets the fault, and the second
  // is sent only after its answer.
  expect([await ask(), await ask()]).toEqual([
    [500, 'SERVER_FAILED'],
    [200, undefined],
  ])
})

it('the credits for a song that can’t be made are refunded', async () => {
  const server = createLocalServer({ log() {}, pace: 0 })
  const user = await signIn(server)
  const credits = async () => (await user.get('/v1/auth/me')).data.credit as number
  // Read before the order, so that the final comparison covers both the charge and the refund.
  const before = await credits()
  vi.mocked(makeSongs).mockImplementationOnce(() => {
    throw new Error('out of tune')
  })
  const order = { creation_entry: 'quick_create', lyrics: 'La la la', creation_request_id: 'one' }
  const answer = await server.fetch(
    new Request('http://localhost/agent/api/v1/music/generate', {
      method: 'POST',
      headers: { Authorization: `Bearer ${user.token}` },
      body: JSON.stringify(order),
    }),
  )
  // The order itself is answered with a task although the song fails. The failure shows only when
  // the queue is asked for that task.
  const { task_id: task } = (await answer.json()) as { task_id: number }
  const { data } = await user.get(`/v1/queue/${task}`)
  expect([data.status, await credits()]).toEqual(['failed', before])
})

it('a socket whose handler throws is closed, and the next one works', async () => {
  // A hand-made `Local` is enough here, as sockets are attached to a plain HTTP server without the
  // rest of the app. Its log is a mock, so that its calls can be counted.
  const local: Local = { world: createWorld(0), now: () => 0, log: vi.fn(), pace: 0 }
  const fragile = area('/fragile', () => new Hono(), {
    '': ({ line }) =>
      line.onMessage((text) => {
        // The error is thrown while a message is handled, after the connection has been opened.
        // Any other text is sent back as it came.
        if (text === 'break') throw new Error('broken')
        line.send(text)
      }),
  })
  const server = createServer()
  attachSockets(server, local, [fragile])
  // Port 0 lets the system pick a free port, which is known only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as AddressInfo
  // Resolves with the first answer, or with the close code if the socket closes without one. A
  // promise settles only once, so the close that follows an answer changes nothing.
  const say = (text: string) =>
    new Promise((resolve) => {
      const socket = new WebSocket(`ws://127.0.0.1:${port}/fragile`)
      socket.on('open', () => socket.send(text))
      socket.on('message', (answer) => {
        resolve(String(answer))
        socket.close()
      })
      socket.on('close', resolve)
    })
  // 1011 is the standard close code for an unexpected error on the server.
  expect([await say('break'), await say('hello')]).toEqual([1011, 'hello'])
  expect(local.log).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/failed: Error: broken/))
  server.close()
})
