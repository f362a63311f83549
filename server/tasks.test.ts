/*
 * Runs tasks and badges through the HTTP API of a local server, as signed-in users would. Before
 * each test a new server is made that reads its time from `now`, so a test can let days or seconds
 * pass by adding to that variable. The users and their progress come from the server's seed data,
 * and the expected numbers depend on it. `card` reads a task back after an action, to show what
 * the server has stored and not just what it answered.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { Caller, signIn } from './testing'

const DAY = 86_400_000
/**
 * The server reads this through a closure, so a new value takes effect with its next request.
 */
let now: number
let server: LocalServer

/**
 * Returns undefined if the user's list has no task with this code.
 */
async function card(caller: Caller, code: string) {
  const { data } = await caller.get('/v1/tasks')
  return data.tasks.find((task: { code: string }) => task.code === code)
}

beforeEach(() => {
  now = Date.now()
  // Signatures aren't checked, because `Caller` stamps its requests with the real time while these
  // tests move the server's clock by days.
  server = createLocalServer({ now: () => now, log: () => {}, pace: 0, checkSignatures: false })
})

describe('checking in', () => {
  it('counts once a day, and pays after the seventh day', async () => {
    const noor = await signIn(server, 'noor')
    const { credit } = (await noor.get('/v1/auth/me')).data
    // Noor's seeded streak stands at 4 days, so three more days bring it to 7.
    for (const progress of [5, 6, 7]) {
      // Both requests are sent before either is answered, so this also covers a double tap.
      // `Promise.all` keeps their order, whichever ends first.
      const answers = [1, 2].map(() => noor.post('/v1/tasks/daily_check_in/check-in'))
      const [first, second] = await Promise.all(answers)
      expect(first!.data).toMatchObject({ progress, already_checked_in: false })
      expect(second!.data).toMatchObject({ progress, already_checked_in: true })
      now += DAY
    }
    expect(await card(noor, 'daily_check_in')).toMatchObject({ claimable: true, progress: 7 })
    const { data } = await noor.post('/v1/tasks/daily_check_in/claim')
    expect(data.current_credit).toBe(credit + 70)
    expect((await noor.post('/v1/tasks/daily_check_in/claim')).errorKey).toBe('TASK_NOT_CLAIMABLE')
    // The clock already stands on the day after the seventh check-in, so the emptied card can be
    // filled again at once.
    expect(await card(noor, 'daily_check_in')).toMatchObject({ progress: 0, can_progress: true })
  })

  it('starts over after missed days', async () => {
    const ravi = await signIn(server, 'ravi')
    const before = await card(ravi, 'daily_check_in')
    // The seeded streak of 5 is still reported after the break, until the next check-in starts a
    // new one at 1.
    expect(before).toMatchObject({ streak_broken: true, previous_streak: 5, missed_days: 3 })
    await ravi.post('/v1/tasks/daily_check_in/check-in')
    expect(await card(ravi, 'daily_check_in')).toMatchObject({ streak_broken: false, progress: 1 })
  })
})

describe('a task', () => {
  it('counts actions even if the user hasn’t opened it', async () => {
    const noor = await signIn(server, 'noor')
    const { list } = (await noor.get('/v1/songs?user_id=1001&page_size=100')).data
    // The song must not be liked yet, or the like would not be a new action.
    const { id } = list.find((song: { is_liked: boolean }) => !song.is_liked)
    await noor.post(`/v1/songs/${id}/like`)
    expect(await card(noor, 'like_song')).toMatchObject({ progress: 1, claimable: true })
  })

  it('that asks for time on a page starts over when the user leaves the page', async () => {
    const noor = await signIn(server, 'noor')
    const { session_token } = (await noor.post('/v1/tasks/look_at_plans/start')).data
    const beat = async (after: number, lifecycle = 'foreground') => {
      // The clock moves before the request, so `after` is the time since the previous heartbeat.
      now += after
      const body = { session_token, page_code: 'membership', lifecycle }
      return (await noor.post('/v1/task-sessions/heartbeat', body)).data
    }
    await beat(0)
    // A silent minute adds only 10 seconds, so a client can't finish the task with two distant
    // heartbeats.
    expect(await beat(60_000)).toMatchObject({ continuous_seconds: 10, completed: false })
    await beat(100, 'leave')
    // The first heartbeat after leaving starts again at 0, and the time away isn't counted. Each
    // later one adds 4.99 seconds, shown as 5, so 15 is reached at the fourth.
    for (const seconds of [0, 5, 10]) {
      expect(await beat(4_990)).toMatchObject({ continuous_seconds: seconds, completed: false })
    }
    expect(await beat(4_990)).toMatchObject({ continuous_seconds: 15, completed: true })
    expect(await card(noor, 'look_at_plans')).toMatchObject({ claimable: true })
  })

  it('gives its reward once, and its badge can be claimed on the wall', async () => {
    const noor = await signIn(server, 'noor')
    const claims = [1, 2].map(() => noor.post('/v1/tasks/good_company/claim'))
    const keys = (await Promise.all(claims)).map(({ errorKey }) => errorKey)
    expect(keys).toEqual([undefined, 'TASK_NOT_CLAIMABLE'])
    // One is the task's badge, the other `milestone_plays_2`, which the demo account starts with
    // unclaimed.
    expect((await noor.get('/v1/badges')).data.claimable_count).toBe(2)
    expect((await noor.post('/v1/badges/claim')).data.claimed_count).toBe(2)
  })
})

describe('badges', () => {
  it('each have a picture', async () => {
    const { series } = (await (await signIn(server, 'noor')).get('/v1/badges')).data
    for (const { icon_url } of series.flatMap((one: { levels: object[] }) => one.levels)) {
      const path = icon_url.replace(/^https:\/\/[^/]+/, 'http://localhost/media')
      expect((await server.fetch(new Request(path))).status).toBe(200)
    }
  })

  it('can only be worn by users who have earned them, and taken off again', async () => {
    const noor = await signIn(server, 'noor')
    const wear = (badge_code: string | null) =>
      noor.send('PUT', '/v1/badges/equipped', { badge_code })
    // Enough plays are not sufficient: the badge has not been claimed yet.
    expect((await wear('milestone_plays_2')).errorKey).toBe('NOT_ALLOWED')
    expect((await wear('first_songs_1')).data.equipped_badge.code).toBe('first_songs_1')
    const { badges } = (await noor.get('/v1/user/1001')).data
    expect(badges.map(({ type }: { type: string }) => type)).toEqual(['membership', 'achievement'])
    expect((await wear(null)).data.equipped_badge).toBeNull()
  })

  it('for a festival are celebrated until the user has seen the celebration', async () => {
    const noor = await signIn(server, 'noor')
    const pending = async () =>
      (await noor.get('/v1/badges/celebrations/pending?limit=1')).data.items
    expect(await pending()).toEqual([])
    await noor.post('/v1/tasks/festival_moon/claim')
    const [celebration] = await pending()
    expect(celebration).toMatchObject({ series_code: 'festival_mid_autumn_2026' })
    // Reading the list doesn't remove a celebration; only this confirmation does.
    await noor.post(`/v1/badges/celebrations/${celebration.id}/ack`)
    expect(await pending()).toEqual([])
  })

  it('celebrate a new user’s first comment, but not the second', async () => {
    const newcomer = new Caller(server)
    // An id that no seeded user has, so the login creates an account with no comments.
    const openid = 'simulated-new'
    const login = { openid, access_token: 'simulated-token' }
    newcomer.token = (await newcomer.post('/v1/auth/univerify-login', login)).data.token
    const [song] = (await newcomer.get('/v1/songs?user_id=1001')).data.list
    const write = async (content: string) =>
      (await newcomer.post(`/v1/songs/${song.id}/comments`, { content })).data.badge_celebrations
    expect(await write('Hello')).toMatchObject([{ badge_code: 'first_words_1' }])
    expect(await write('Again')).toEqual([])
  })

  it('are hidden from others if their owner has chosen that', async () => {
    const { data } = await (await signIn(server, 'noor')).get('/v1/users/1009/badges')
    expect(data).toMatchObject({ visible: false, claimable_count: 0 })
    // Not even an empty list is sent, so a client must check `visible` before it reads `series`.
    expect(data.series).toBeUndefined()
  })
})
