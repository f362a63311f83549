/** Tests the app's own client against this server, which must accept the client's signatures. */
import { beforeEach, expect, it, vi } from 'vitest'
import { setOriginMap } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { apiClient } from '@/services/base/apiClient'
import { unwrap } from '@/services/base/unwrap'
import { createLocalServer } from './app'
import { demoAccount } from './seed/people'

/**
 * Milliseconds by which the server's clock runs ahead of the client's. The server adds it at each
 * reading, so a test can change it while the server is running.
 */
let clockError = 0
const paths: string[] = []

beforeEach(() => {
  storage.clear()
  clockError = 0
  const server = createLocalServer({ now: () => Date.now() + clockError, log: () => {} })
  // Hands the client's requests directly to the server in memory, so no port is needed, and notes
  // their paths.
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    paths.push(new URL(url).pathname.replace('/serv/api/v1', ''))
    return server.fetch(new Request(url, init))
  })
  setOriginMap({ 'https://api.qova.example': 'http://localhost' })
})

const signIn = () =>
  authService.login({ account: demoAccount.email, password: demoAccount.password })

it('signs in, and sends GET and POST requests that the server accepts', async () => {
  expect(
    (await authService.login({ account: demoAccount.email, password: 'wrong' })).status,
  ).not.toBe(20000)
  unwrap(await signIn())
  expect(await authService.getCurrentUser()).toMatchObject({ id: expect.any(Number) })
  // These characters are easily encoded in different ways by the two sides. The signature fits
  // only if client and server arrive at the same text.
  const query = { page: 1, page_size: 5, search: "it's (a) *test* + é", tags: ['a b', 'c&d'] }
  unwrap(await apiClient.get('/serv/api/v1/songs', query))
  unwrap(await apiClient.post('/serv/api/v1/songs/like/status', { song_ids: [1] }))
})

it.each([
  { hours: 1, what: 'the clocks differ' },
  { hours: 13, what: 'the signing session has expired' },
])('repeats a request once when $what', async ({ hours }) => {
  unwrap(await signIn())
  unwrap(await apiClient.get('/serv/api/v1/songs'))
  // Forgets the requests made while the clocks still agreed, so that only those after the jump are
  // counted.
  paths.length = 0
  clockError = hours * 3_600_000
  unwrap(await apiClient.get('/serv/api/v1/songs'))
  // Two calls are the refused one and its repetition. The filter leaves out other requests that
  // the client may make in between.
  expect(paths.filter((path) => path === '/songs')).toHaveLength(2)
})
