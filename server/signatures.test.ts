/*
 * Checks which requests the server's signature check refuses, and with which code. Caller prepares
 * a signed request, and the "forge" callback then alters its headers just before sending, so each
 * case breaks one thing in an otherwise valid request. Every test creates its own server, so
 * sessions and used nonces are not shared.
 */
import { describe, expect, it } from 'vitest'
import { createLocalServer } from './app'
import { Caller } from './testing'

const quiet = { log: () => {} }

describe('a request', () => {
  it.each([
    ['without a signing session', (headers) => delete headers['X-Qova-Session'], 'SIGN_REQUIRED'],
    [
      'from an unknown signing session',
      (headers) => (headers['X-Qova-Session'] = 'f'.repeat(48)),
      'SIGN_SESSION_EXPIRED',
    ],
    [
      'with another user’s token',
      (headers) => (headers.Authorization = 'Bearer stolen'),
      'SIGN_SESSION_MISMATCH',
    ],
    [
      'with an old timestamp',
      (headers) => (headers['X-Qova-Timestamp'] = '1500000000'),
      'SIGN_TIME_SKEW',
    ],
    [
      'with a changed signature',
      (headers) => (headers['X-Qova-Signature'] = '0'.repeat(64)),
      'SIGN_INVALID',
    ],
  ] satisfies [string, (headers: Record<string, string>) => unknown, string][])(
    '%s is refused',
    async (_, forge, code) => {
      const reply = await new Caller(createLocalServer(quiet)).get('/v1/songs?page=1', { forge })
      expect(reply).toMatchObject({ http: 403, code })
      // Only these two refusals carry pre_execution, which tells the client that a new session or
      // a corrected clock may make a retry succeed.
      const clientMayRetry = code === 'SIGN_SESSION_EXPIRED' || code === 'SIGN_TIME_SKEW'
      expect(Boolean(reply.data.pre_execution)).toBe(clientMayRetry)
    },
  )

  it('cannot be sent twice', async () => {
    const caller = new Caller(createLocalServer(quiet))
    let first: Record<string, string> = {}
    // Copies the headers of a request that succeeds. Sending them again repeats the nonce, the
    // timestamp and the signature.
    await caller.get('/v1/songs', { forge: (headers) => (first = { ...headers }) })
    const again = await caller.get('/v1/songs', {
      forge: (headers) => Object.assign(headers, first),
    })
    expect(again).toMatchObject({ http: 403, code: 'SIGN_NONCE_INVALID' })
  })
})

// The query holds characters that encoders treat differently, and its list indices are out of
// order. Client and server must still arrive at the same canonical text.
it('accepts a signed query with a list, spaces and punctuation', async () => {
  const caller = new Caller(createLocalServer(quiet))
  const reply = await caller.get(
    '/v1/songs?search=it%27s%20a%20(test)%21&ids%5B1%5D=1&ids%5B0%5D=3',
  )
  expect(reply.status).toBe(20000)
})
