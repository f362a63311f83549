/*
 * Follows one invitation from both ends on a single server: a friend signs up with a phone code
 * and the inviter's id, then makes two songs. The inviter sees the sign-up at once, but is paid
 * only after the first song.
 */
import { expect, it, vi } from 'vitest'
import { createLocalServer } from './app'
import { Caller, lastCode, signIn } from './testing'

it('rewards an invited friend for signing up, and the inviter for the friend’s first song only', async () => {
  const server = createLocalServer({ log: () => {}, pace: 0, checkSignatures: false })
  const friend = new Caller(server)
  const phone = { phone: '13912345678', country_code: '86' }
  await friend.post('/v1/auth/send-code', phone)
  const code = await lastCode(server)
  const { data } = await friend.post('/v1/auth/login-code', { ...phone, code, invite_uid: 1002 })
  expect(data.user.credit).toBeGreaterThanOrEqual(200)

  const inviter = await signIn(server, 'ines')
  expect((await inviter.get('/v1/user/invite-summary')).data).toEqual({
    invite_count: 1,
    total_reward: 0,
    creatable_songs: 0,
  })
  expect((await inviter.get('/v1/user/invites')).data).toMatchObject({
    list: [{ id: data.user.id, status: 'Signed up', points: 0 }],
    has_more: false,
  })

  const news = async () =>
    (await inviter.get('/v1/notification-center?category=system')).data.list[0]?.text
  expect(await news()).toBe(`${data.user.nickname} has joined with your link.`)

  // The friend has called as a guest so far; the later calls need the token.
  friend.token = data.token
  const credit = async () => (await inviter.get('/v1/auth/me')).data.credit
  const before = await credit()
  // The expected credit is the same after both rounds: 200 more for the first song, nothing for
  // the second.
  for (const title of ['Rain', 'More rain']) {
    await server.fetch(
      new Request('http://localhost/agent/api/v1/music/generate', {
        method: 'POST',
        headers: { Authorization: `Bearer ${friend.token}` },
        body: JSON.stringify({ session_id: title, title, lyrics: '[Verse]\nRain on the roof' }),
      }),
    )
    // A song may appear only after its request is answered, so the credit is read once the song is
    // listed.
    await vi.waitFor(async () => {
      const { list } = (await friend.get(`/v1/songs?user_id=${data.user.id}`)).data
      expect(list.some((song: { title: string }) => song.title === title)).toBe(true)
    })
    expect(await credit()).toBe(before + 200)
  }
})
