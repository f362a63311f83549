/*
 * Tests voices made from a user's own song: what they cost, when the credits come back and who may
 * make them. Each test starts with a new server and the demo user, and `later` moves the server's
 * clock ahead so that a voice can finish without waiting. The tests read the balance before and
 * after a request, so they depend on the price but not on the seeded balance.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { Caller, lastCode, signIn } from './testing'

let server: LocalServer
let noor: Caller
/**
 * Milliseconds added to the real time. The server reads it anew for each request.
 */
let later = 0

const root = '/v1/user-voices'
/**
 * Finds the song by its seeded title, so it returns undefined once a test has renamed the songs.
 */
const song = async () => {
  const { data } = await noor.get(`${root}/source-songs`)
  return data.list.find(({ title }: { title: string }) => title === 'Tin Roof, July')
}
const credit = async () => (await noor.get(`${root}/options`)).data.commerce.available_credit

beforeEach(async () => {
  later = 0
  const now = () => Date.now() + later
  server = createLocalServer({ log: () => {}, checkSignatures: false, now })
  noor = await signIn(server)
})

it('lists the sample voices and films even if their songs have new titles', async () => {
  const { data } = await noor.get('/v1/songs?user_id=1001&page_size=100')
  // After this no song has its seeded title, so samples that were looked up by title would be
  // missing.
  for (const { id } of data.list) await noor.send('PUT', `/v1/songs/${id}`, { title: 'Untitled' })
  expect((await noor.get(root)).data).toHaveLength(2)
  const films = await noor.get('/v1/video-agent/sessions?view=history&client_type=android')
  expect(films.data.list).toHaveLength(2)
})

describe('a voice from a song', () => {
  // Fields in `more` replace the defaults. The name has 20 emoji, which are 40 units in a
  // JavaScript string, so a limit based on `length` would count it double.
  const request = async (more = {}) => ({
    client_request_id: 'voice_1',
    name: '🎤'.repeat(20),
    audio_source_from: 'song',
    song_id: (await song()).id,
    vocal_start_s: 5,
    vocal_end_s: 25,
    ...more,
  })

  it('is made and charged once if the request is repeated', async () => {
    const before = await credit()
    const first = await noor.post(root, await request())
    const again = await noor.post(root, await request())
    expect(first.data).toMatchObject({
      status: 'processing',
      ext: { vocal_start_s: 5, vocal_end_s: 25 },
    })
    expect(again.data.id).toBe(first.data.id)
    // The same request id with another name is an error, neither a repeat nor a second voice.
    expect((await noor.post(root, await request({ name: 'Other' }))).errorKey).toBe(
      'USER_VOICE_REQUEST_FAILED',
    )
    // Three requests were sent, but the 50 credits were taken once.
    expect(await credit()).toBe(before - 50)
    later = 20_000
    expect((await noor.post(`${root}/${first.data.id}/poll`)).data.status).toBe('succeeded')
  })

  it.each([
    { after: 0, back: 50 },
    { after: 20_000, back: 0 },
  ])('refunds $back credits if it is deleted after $after ms', async ({ after, back }) => {
    const { data } = await noor.post(root, await request())
    // Read after the charge, so `back` is the refund alone: all 50 while the voice is being made,
    // nothing once it is finished.
    const paid = await credit()
    later = after
    await noor.send('DELETE', `${root}/${data.id}`)
    expect(await credit()).toBe(paid + back)
    expect((await noor.post(`${root}/${data.id}/poll`)).http).toBe(404)
  })

  // From 5 to 14 is 9 seconds, which is too short. From -1 to 25 is 26 seconds, less than the 30
  // accepted further down, so there the negative start is what is refused.
  it.each([
    { with: { vocal_end_s: 14 }, key: 'USER_VOICE_AUDIO_DURATION_INVALID' },
    { with: { vocal_start_s: -1 }, key: 'USER_VOICE_AUDIO_DURATION_INVALID' },
    { with: { song_id: 1 }, key: 'NOT_FOUND' },
    { with: { name: ' ' }, key: 'INVALID_REQUEST' },
  ])('is refused with the error $key for $with', async ({ with: more, key }) => {
    const before = await credit()
    expect((await noor.post(root, await request(more))).errorKey).toBe(key)
    expect(await credit()).toBe(before)
  })
})

it('lets a member with two voices make three more, and allows none without a membership', async () => {
  const { id } = await song()
  const make = (client_request_id: string) =>
    noor.post(root, {
      client_request_id,
      name: 'One more',
      audio_source_from: 'song',
      song_id: id,
      vocal_start_s: 0,
      vocal_end_s: 30,
    })
  // Two seeded voices and these three make five, so the next request meets the limit.
  for (const request of ['a', 'b', 'c']) expect((await make(request)).status).toBe(20000)
  expect((await make('d')).errorKey).toBe('USER_VOICE_LIMIT_REACHED')

  const phone = { phone: '13912345678', country_code: '86' }
  // A caller of its own keeps the guest's token apart from Noor's. The phone number belongs to a
  // new account, which has no membership.
  const guest = new Caller(server)
  await guest.post('/v1/auth/send-code', phone)
  const code = await lastCode(server)
  guest.token = (await guest.post('/v1/auth/login-code', { ...phone, code })).data.token
  const { commerce, voices } = (await guest.get(`${root}/options`)).data
  expect([commerce.has_tier_access, commerce.blocked_reason, voices]).toEqual([
    false,
    'NEED_VIP',
    [],
  ])
})
