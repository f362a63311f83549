/*
 * Checks how rules disturb HTTP answers, background work and sockets. The first suite runs
 * `applyRules` in a small Hono app without a port and pushes rules straight into the list that
 * `rules(local)` returns. The second opens a real server, sets rules and sends pushes through its
 * `control` calls, and watches them from a WebSocket client. Rules outlive a single request in
 * both, so each suite clears them after every test.
 */
import { Hono } from 'hono'
import { afterAll, afterEach, beforeAll, describe, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import type { Local } from './local'
import { applyRules, rules, takeRule, type Rule } from './rules'
import { openPort, type OpenPort } from './testing'
import { createWorld } from './world/world'

describe('a rule', () => {
  // Shared by the whole suite, with a clock that stands still at 0.
  const local: Local = { world: createWorld(0), now: () => 0, log() {}, pace: 0 }
  // Counts how often the handler of /work really ran, which the answer alone can't show once a
  // rule has dropped or replaced it.
  let done = 0
  const app = new Hono()
  app.use('*', applyRules(local))
  // Rethrowing lets a cut reach the caller as a rejected request. Hono's default handler would
  // turn the error into a 500 answer, and the expected 'fetch failed' would not be seen.
  app.onError((error) => {
    throw error
  })
  app.post('/work', (context) => {
    done++
    // The body is exactly 20 bytes long. The header is set by hand so that the test can tell
    // whether it disappears when a rule replaces the body.
    return context.body('{"data":{"ok":true}}', 200, { 'Content-Length': '20' })
  })
  app.get('/stream', () => {
    // Three separate pieces, all queued before reading starts, so a rule can act between them
    // without the test depending on timing.
    const pieces = new ReadableStream({
      start(stream) {
        for (const piece of ['a', 'b', 'c']) stream.enqueue(new TextEncoder().encode(piece))
        stream.close()
      },
    })
    return new Response(pieces, { headers: { 'Content-Type': 'text/event-stream' } })
  })
  // Empties the array in place, because the middleware reads the same list through `rules(local)`.
  afterEach(() => void (rules(local).length = 0))

  it('with "after" lets the server do its work, and then drops or replaces the answer', async () => {
    const work = () => app.request('/work', { method: 'POST' })
    // `times: 1` uses this rule up with the first request, so that the second one meets the 503
    // rule instead of another cut.
    rules(local).push({ match: '/work', after: 0, cut: true, times: 1 })
    await expect(work()).rejects.toThrow('fetch failed')
    expect(done).toBe(1)
    rules(local).push({ match: '/work', after: 0, http: 503 })
    const refused = await work()
    // The old length of 20 must not survive, since it would describe a body that is no longer
    // sent.
    expect([refused.status, refused.headers.get('Content-Length')]).toEqual([503, null])
    expect(done).toBe(2)
  })

  it('applies to background work only if it names the method JOB', () => {
    // This rule has no `times` and stays in the list, so the match further down has to come from
    // the rule that names JOB.
    rules(local).push({ match: '*', delayMs: 1 })
    expect(takeRule(local, 'JOB', '/music/1')).toBeUndefined()
    rules(local).push({ match: 'JOB *', times: 1 })
    expect(takeRule(local, 'JOB', '/music/1')).toBeDefined()
  })

  // All three cases let "a" and "b" through. Then a cut breaks the stream, a web page takes the
  // place of "c" and ends normally, and a delay only holds "c" back.
  it.each([
    { effect: { cut: true }, seen: 'ab', broken: true },
    { effect: { html: true }, seen: 'ab<!doctype html><title>Gateway</title>', broken: false },
    { effect: { delayMs: 1 }, seen: 'abc', broken: false },
  ])(
    'with "after" lets the first pieces of a stream pass before $effect',
    async ({ effect, seen, broken }) => {
      rules(local).push({ match: '/stream', after: 2, ...effect })
      const { body } = await app.request('/stream')
      // Collected outside the pipeline, so the text that arrived before a break can still be
      // compared after the pipeline has failed.
      let text = ''
      const reading = body!
        .pipeThrough(new TextDecoderStream())
        .pipeTo(new WritableStream({ write: (piece) => void (text += piece) }))
      // Turns the outcome into a boolean: false if the stream ended normally, true if it failed. A
      // cut is thus an expected result and doesn't abort the test.
      expect(
        await reading.then(
          () => false,
          () => true,
        ),
      ).toBe(broken)
      expect(text).toBe(seen)
    },
  )
})

describe('a socket', () => {
  let server: OpenPort

  beforeAll(async () => void (server = await openPort()))
  afterEach(() => server.control('rules/clear'))
  afterAll(() => server.close())

  /** Returns what a phone's socket receives while two pushes are sent, followed by its close code. */
  async function listen(headers = {}): Promise<unknown[]> {
    // Only the scheme changes: an address that begins with http becomes one that begins with ws.
    const socket = new WebSocket(`${server.address.replace('http', 'ws')}/simulation/push`, {
      headers,
    })
    const heard: unknown[] = []
    socket.on('message', (data) => {
      heard.push(JSON.parse(String(data)))
      // The client closes after the second message, so code 1000 at the end means that nothing
      // ended the socket earlier.
      if (heard.length === 2) socket.close(1000)
    })
    // Runs when the server answers the handshake with an ordinary HTTP status. With this listener
    // in place, `ws` leaves the request to it, so `terminate` is needed to bring about the close
    // event that `listen` waits for.
    socket.on('unexpected-response', (_, answer) => {
      heard.push(answer.statusCode)
      socket.terminate()
    })
    // Failed handshakes also emit an error, and without a listener Node would throw it. The close
    // code that follows is what the tests compare.
    socket.on('error', () => {})
    socket.on('open', async () => {
      // Waits for each push before sending the next, which keeps the two messages in order.
      for (const data of [{ n: 1 }, { n: 2 }]) await server.control('push', { message: { data } })
    })
    // Close is the last event in every case, whether the socket was refused, cut or ended
    // normally, so the list is complete by then.
    return new Promise((resolve) => {
      socket.on('close', (code) => resolve([...heard, code]))
    })
  }

  // Codes tell the endings apart: 1000 is the client's own close, 1006 means that the connection
  // ended without a close frame, and 1011 is sent by the server after a refusal. A refused
  // handshake gives its HTTP status first and then 1006. The rule with `data` has no `times`, so
  // it replaces both pushes.
  it.each<{ rule: Omit<Rule, 'match'>; heard: unknown[] }>([
    { rule: {}, heard: [{ data: { n: 1 } }, { data: { n: 2 } }, 1000] },
    { rule: { data: { n: 7 } }, heard: [{ data: { n: 7 } }, { data: { n: 7 } }, 1000] },
    { rule: { cut: true }, heard: [1006] },
    { rule: { http: 503 }, heard: [503, 1006] },
    { rule: { after: 1, cut: true }, heard: [{ data: { n: 1 } }, 1006] },
    {
      rule: { after: 1, refuse: { errorKey: 'TIRED' } },
      heard: [{ data: { n: 1 } }, expect.objectContaining({ errorKey: 'TIRED' }), 1011],
    },
  ])('follows the rule $rule', async ({ rule, heard }) => {
    // The rule has to be in place before the socket connects, because some cases already act on
    // the handshake.
    await server.control('rules', { match: 'WS */push', ...rule })
    expect(await listen()).toEqual(heard)
  })

  it('is closed to pages of other hosts', async () => {
    // A lone 1006, without a status before it, means that the handshake was dropped with no HTTP
    // answer and that neither push was received.
    expect(await listen({ Origin: 'https://evil.example' })).toEqual([1006])
  })
})
