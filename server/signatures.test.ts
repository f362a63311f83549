import { describe, expect, it } from 'vitest'
import { createLocalServer } from './app'
import { Caller } from './testing'

const quiet = { log: () => {} }

describe('a request that is not what its sender signed', () => {
  it.each([
    ['without any signature', (headers) => delete headers['X-Qova-Session'], 'SIGN_REQUIRED'],
    [
      'of an unknown session',
      (headers) => (headers['X-Qova-Session'] = 'f'.repeat(48)),
      'SIGN_SESSION_EXPIRED',
    ],
    [
      'sent for somebody else',
      (headers) => (headers.Authorization = 'Bearer stolen'),
      'SIGN_SESSION_MISMATCH',
    ],
    [
      'from another time',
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
      const clientMayRetry = code === 'SIGN_SESSION_EXPIRED' || code === 'SIGN_TIME_SKEW'
      expect(Boolean(reply.data.pre_execution)).toBe(clientMayRetry)
    },
  )

  it('cannot be sent twice', async () => {
    const caller = new Caller(createLocalServer(quiet))
    let first: Record<string, string> = {}
    await caller.get('/v1/songs', { forge: (headers) => (first = { ...headers }) })
    const again = await caller.get('/v1/songs', {
      forge: (headers) => Object.assign(headers, first),
    })
    expect(again).toMatchObject({ http: 403, code: 'SIGN_NONCE_INVALID' })
  })
})

it('signs lists, blanks and signs of a query as the app writes them', async () => {
  const caller = new Caller(createLocalServer(quiet))
  const reply = await caller.get(
    '/v1/songs?search=it%27s%20a%20(test)%21&ids%5B1%5D=1&ids%5B0%5D=3',
  )
  expect(reply.status).toBe(20000)
})
