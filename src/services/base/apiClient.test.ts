import { beforeEach, describe, expect, it, vi } from 'vitest'
import { setLocalePreference, translate } from '@/locales/translate'
import { type HttpRequest, request } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { writeAuthToken } from '@/utils/authToken'
import { apiClient } from './apiClient'
import { asksForLogin, failureText, isUnanswered } from './refusal'
import { surely } from './surely'
import { unwrap } from './unwrap'

vi.hoisted(() => vi.stubEnv('VITE_AGENT_ORIGIN', 'https://agent.qova.example'))
vi.mock('@/runtime/http', () => ({ request: vi.fn<typeof request>() }))
vi.mock('@/runtime/network', async (load) => ({
  ...(await load<typeof import('@/runtime/network')>()),
  nextConnection: async () => true,
}))

const success = { statusCode: 200, data: { status: 20000, data: 'done' } }
const rejection = (code: string) => ({
  statusCode: 403,
  data: { code, data: { pre_execution: true, server_time: Date.now() / 1000 } },
})

let sent: HttpRequest[]
let sessions = 0
let answer: (sent: HttpRequest) => unknown

/** Issues signing sessions by itself; everything else is up to the test. */
async function transport(call: HttpRequest) {
  if (!call.url.endsWith('/security/request-session')) {
    sent.push(call)
    return answer(call)
  }
  const now = Date.now() / 1000
  const session = {
    session_id: String(sessions++).padStart(48, '0'),
    session_key: 'a'.repeat(64),
    sign_version: '1',
    expires_at: now + 43_200,
    server_time: now,
    renew_before: 3600,
  }
  return { statusCode: 200, data: { status: 200, data: session } }
}

beforeEach(() => {
  storage.clear()
  setLocalePreference('en')
  sent = []
  answer = () => success
  vi.mocked(request).mockImplementation(transport as typeof request)
})

const bodyOf = (call?: HttpRequest) => JSON.parse(call?.body as string)

describe('equal GETs at the same time', () => {
  const songs = (options = {}) => apiClient.get('/serv/api/v1/songs', { page: 1 }, options)

  it('share one request, but a later GET is sent again', async () => {
    const [first, second] = await Promise.all([songs(), songs()])
    expect(first).toBe(second)
    expect(sent).toHaveLength(1)
    await songs()
    expect(sent).toHaveLength(2)
  })

  it('are sent separately if the caller wants it, as a guest, and in another language', async () => {
    const calls = [songs(), songs({ dedupe: false }), songs({ skipToken: true })]
    setLocalePreference('ja')
    await Promise.all([...calls, songs()])
    expect(sent).toHaveLength(4)
  })
})

it('a GET after a write never shares the request of an earlier GET', async () => {
  let answerOld: (answer: unknown) => void = () => {}
  answer = () => (sent.length === 1 ? new Promise((resolve) => (answerOld = resolve)) : success)
  const read = () => apiClient.get('/serv/api/v1/songs')
  const before = read()
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  await apiClient.put('/serv/api/v1/songs/1', { title: 'new' })
  await read()
  expect(sent).toHaveLength(3)
  answerOld(success)
  await before
})

describe('a 401', () => {
  it.each([
    { sentWith: 'old', stored: 'old', options: {}, left: undefined },
    { sentWith: 'old', stored: 'new', options: {}, left: 'new' }, // signed in again meanwhile
    { sentWith: 'old', stored: 'old', options: { clearTokenOnUnauthorized: false }, left: 'old' },
    { sentWith: 'old', stored: 'old', options: { skipToken: true }, left: 'old' },
  ])('for "$sentWith" with $options leaves "$left" if "$stored" is stored', async (row) => {
    storage.set('auth_token', row.sentWith)
    storage.set('log_user_id', '7')
    answer = () => {
      storage.set('auth_token', row.stored)
      return { statusCode: 401, data: {} }
    }
    const call = apiClient.post('/serv/api/v1/songs/1/like', {}, row.options)
    await expect(call).rejects.toMatchObject({ status: 401 })
    expect(storage.get('auth_token')).toBe(row.left)
    expect(storage.get('log_user_id')).toBe(row.left && '7')
  })
})

it('asks for a new login in every request that fails because the session has ended', async () => {
  storage.set('auth_token', 'old')
  answer = () => ({ statusCode: 401, data: {} })
  const calls = ['likes', 'plays'].map((path) => apiClient.post(`/serv/api/v1/${path}`))
  const failures = await Promise.all(calls.map((call) => call.catch((error: unknown) => error)))
  expect(failures.map(asksForLogin)).toEqual([true, true])
})

it('signs the user out if a signing session is refused with a 401', async () => {
  storage.set('auth_token', 'run out')
  const refusal = { statusCode: 401, headers: new Headers(), data: { msg: 'Log in again' } }
  vi.mocked(request).mockResolvedValue(refusal)
  const call = apiClient.get('/serv/api/v1/songs')
  await expect(call).rejects.toMatchObject({ status: 401, message: 'Log in again' })
  expect(storage.get('auth_token')).toBeUndefined()
})

describe('a request with a refused signature', () => {
  it.each(['SIGN_TIME_SKEW', 'SIGN_SESSION_EXPIRED'])('is sent once more: %s', async (code) => {
    answer = () => (sent.length === 1 ? rejection(code) : success)
    await apiClient.post('/serv/api/v1/songs', { title: code })
    const [first, second] = sent.map((call) => call.headers!)
    expect(sent).toHaveLength(2)
    expect(first!['X-Qova-Nonce']).not.toBe(second!['X-Qova-Nonce'])
    expect(first!['X-Qova-Session'] === second!['X-Qova-Session']).toBe(code === 'SIGN_TIME_SKEW')
  })

  it('shares one new session with other refused requests, even if their answers come later', async () => {
    await apiClient.get('/serv/api/v1/songs')
    const before = sessions
    const refusals: ((answer: unknown) => void)[] = []
    answer = () => (refusals.length < 2 ? new Promise((end) => refusals.push(end)) : success)
    const calls = [1, 2].map((id) => apiClient.get(`/serv/api/v1/songs/${id}`))
    await vi.waitFor(() => expect(refusals).toHaveLength(2))
    for (const [index, call] of calls.entries()) {
      refusals[index]!(rejection('SIGN_SESSION_EXPIRED'))
      await call
    }
    expect(sessions - before).toBe(1)
  })

  it('fails if the second signature is refused too', async () => {
    answer = () => rejection('SIGN_SESSION_EXPIRED')
    await expect(apiClient.get('/serv/api/v1/songs')).rejects.toMatchObject({ status: 403 })
    expect(sent).toHaveLength(2)
  })
})

describe('a request that the browser has repeated by itself', () => {
  const copy = { statusCode: 403, data: { status: 403, code: 'SIGN_NONCE_INVALID', msg: 'Used' } }

  it('counts as unanswered if it is a write', async () => {
    answer = () => copy
    const failure = await apiClient.post('/serv/api/v1/songs').catch((error: unknown) => error)
    expect(failure).toMatchObject({ message: 'Check your connection and try again.' })
    expect(isUnanswered(failure)).toBe(true)
    expect(sent).toHaveLength(1)
  })

  it('is sent again if it is a read', async () => {
    answer = () => (sent.length === 1 ? copy : success)
    expect(unwrap(await apiClient.get('/serv/api/v1/songs'))).toBe('done')
  })
})

describe('a change whose answer was lost', () => {
  const lost = { errMsg: 'request:fail' }
  const gone = { statusCode: 404, data: { msg: 'Not found', errorKey: 'NOT_FOUND' } }
  /** Answers with one after the other; the last one repeats. */
  const answerWith = (...answers: unknown[]) => {
    answer = () => {
      const next = answers.length > 1 ? answers.shift() : answers[0]
      if (next === lost) throw lost
      return next
    }
  }
  const url = '/serv/api/v1/songs/1'

  it.each([
    { method: 'PUT', options: {}, times: 2 },
    { method: 'DELETE', options: {}, times: 2 },
    { method: 'POST', options: {}, times: 1 },
    { method: 'POST', options: { repeatable: true }, times: 2 },
    { method: 'PUT', options: { repeatable: false }, times: 1 },
  ] as const)('is sent $times times: $method with $options', async ({ method, options, times }) => {
    for (const none of [lost, { statusCode: 504, data: '' }, { statusCode: 200, data: '<html>' }]) {
      sent = []
      answerWith(none, success)
      await apiClient.request({ url, method, ...options }).catch(() => {})
      expect(sent).toHaveLength(times)
      expect(new Set(sent.map(({ headers }) => headers!['X-Qova-Nonce'])).size).toBe(times)
    }
  })

  it('is done if it was a deletion and nothing is left to delete, also minutes later', async () => {
    answerWith(lost, gone)
    unwrap(await apiClient.delete(url))
    answerWith(lost)
    await expect(apiClient.delete(url)).rejects.toMatchObject(lost)
    answerWith(gone)
    unwrap(await apiClient.delete(url))
    await expect(apiClient.delete(url)).rejects.toMatchObject({ status: 404 })
  })

  it('never undoes a newer one', async () => {
    answer = ({ body }) => {
      if (!String(body).includes('old')) return success
      void apiClient.put(url, { title: 'new' })
      throw lost
    }
    await expect(apiClient.put(url, { title: 'old' })).rejects.toMatchObject(lost)
    expect(sent.map((call) => bodyOf(call).title)).toEqual(['old', 'new'])
  })

  it('isn’t repeated for a user who has signed out', async () => {
    storage.set('auth_token', 'old')
    answer = () => {
      writeAuthToken('')
      throw lost
    }
    await expect(apiClient.put(url)).rejects.toMatchObject(lost)
    expect(sent).toHaveLength(1)
  })

  it('is looked for before it is sent again', async () => {
    const made: string[] = []
    let isReachable = false
    const find = vi.fn<() => Promise<string | undefined>>(async () => {
      if (!isReachable) throw lost
      return made[0]
    })
    const post = () => surely('new song', () => apiClient.post<string>('/serv/api/v1/songs'), find)
    answer = () => {
      made.push('mine')
      throw lost
    }
    await expect(post()).rejects.toMatchObject(lost)
    await expect(post()).rejects.toBe(lost)
    isReachable = true
    expect(await post()).toBe('mine')
    expect(made).toHaveLength(1)
    expect(await post()).toBe('mine') // a new one, found at once
    expect(made).toHaveLength(2)
  })
})

it('a request that can’t be signed fails with a message for the user and an error code', async () => {
  vi.mocked(request).mockRejectedValue(new Error('request:fail timeout'))
  storage.set('auth_token', 'without a session yet')
  await expect(apiClient.post('/serv/api/v1/auth/send-code')).rejects.toMatchObject({
    message: 'Check your connection and try again.',
    errMsg: 'SIGN_SESSION_UNAVAILABLE',
  })
})

describe('tokens', () => {
  it.each([
    { url: '/serv/api/v1/songs', trusted: true },
    { url: 'https://agent.qova.example/agent/api/chat', trusted: true },
    { url: 'https://elsewhere.example/serv/api/v1/songs', trusted: false },
    { url: '@elsewhere.example/songs', trusted: false },
  ])('are sent to $url: $trusted', async ({ url, trusted }) => {
    storage.set('auth_token', 'secret')
    storage.set('task_center_return_context_v1', {
      taskCode: 'listen',
      actionType: 'page_dwell',
      openedAt: Date.now(),
      sessionToken: 'task',
    })
    await apiClient.request({ url, method: 'POST' })
    const { Authorization, 'X-Task-Session-Token': task } = sent[0]!.headers!
    expect({ Authorization, task }).toEqual(
      trusted ? { Authorization: 'Bearer secret', task: 'task' } : {},
    )
  })
})

describe('the common parameters', () => {
  it('are added to the query of an unsigned GET, even if they are empty', async () => {
    await apiClient.get('/agent/api/chats?kind=song', { page: 2, none: undefined, last: null })
    const query = new URL(sent[0]!.url).searchParams
    expect(query.get('channel')).toBe('standard')
    expect(query.get('stored_identity_id')).toBe('')
    expect(sent[0]!.query).toEqual({ page: 2, last: null })
  })

  it('can be replaced by the caller, except for the app’s version on some paths', async () => {
    const mine = { os: 'mine', versionCode: 1 }
    await apiClient.post('/serv/api/v1/songs/5/like', mine)
    await apiClient.post('/serv/api/v1/songs/5/share', mine)
    expect(bodyOf(sent[0])).toMatchObject({ os: 'mine', versionCode: 10558 })
    expect(bodyOf(sent[1])).toMatchObject({ os: 'mine', versionCode: 1 })
  })

  it('are left out if the caller says so', async () => {
    await apiClient.post('/serv/api/v1/products', { a: 1 }, { skipCommonParams: true })
    expect(bodyOf(sent[0])).toEqual({ a: 1 })
  })
})

describe('a failure', () => {
  it('inside a 2xx answer resolves as a refusal, which `unwrap` throws', async () => {
    const refusal = { status: 40300, msg: 'Members only', data: null, error_key: 'NEED_VIP' }
    answer = () => ({ statusCode: 200, data: refusal })
    const received = await apiClient.get('/serv/api/v1/songs/1')
    expect(received).toEqual(refusal)
    expect(() => unwrap(received)).toThrow(
      expect.objectContaining({ message: 'Members only', errorKey: 'NEED_VIP', status: 40300 }),
    )
  })

  it.each([
    { data: { detail: { msg: ' Too long ' } }, message: 'Too long' },
    { data: 'Busy', message: 'Busy' },
    { data: {}, message: 'Request failed (HTTP 500). Please try again.' },
    { data: ' <html>Gateway</html>', message: 'Request failed (HTTP 500). Please try again.' },
    {
      status: 503,
      data: 'no healthy upstream',
      message: 'Request failed (HTTP 503). Please try again.',
    },
  ])('tells the user "$message"', async ({ status = 500, data, message }) => {
    answer = () => ({ statusCode: status, data })
    await expect(apiClient.get('/serv/api/v1/songs')).rejects.toMatchObject({ message, status })
  })

  it('is explained by the screen if the server gave no reason', async () => {
    answer = () => ({ statusCode: 503, data: {} })
    const failure = await apiClient.get('/serv/api/v1/songs').catch((error: unknown) => error)
    expect(failureText(failure, 'profile.badges.wall_load_failed')).toBe(
      translate('profile.badges.wall_load_failed'),
    )
  })

  it('of the network has a message for the user, but no status', async () => {
    answer = () => {
      throw Object.assign(new Error(), { errMsg: 'request:fail timeout' })
    }
    await expect(apiClient.get('/serv/api/v1/songs')).rejects.toMatchObject({
      message: 'Check your connection and try again.',
      errMsg: 'request:fail timeout',
      status: undefined,
    })
  })
})
