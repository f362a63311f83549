/*
 * Checks that the wall of badges stays right when answers are late, refused or missing. The
 * services are mocked, and `read` stands for the request that loads the wall of user 7, so a test
 * decides what each load returns and when. `wear` and `claim` start a load of their own, so the
 * answer for it has to be set before they are called. `changes` counts the events that tell other
 * parts of the app about an accepted change.
 */
import { beforeEach, expect, it, type MockInstance, vi } from 'vitest'
import { effectScope } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { appEvents } from '@/runtime/events'
import { badgeService } from '@/services/badgeService'
import { taskService } from '@/services/taskService'
import { userService } from '@/services/userService'
import { writeAuthToken } from '@/utils/authToken'
import type { BadgeWall } from '@/utils/badges'
import { useBadgeWall } from './useBadgeWall'

const ok = <T>(data: T) => ({ status: 20000, data })
const worn = (code: string): BadgeWall => ({ equipped_badge: { code } })
let read: MockInstance<typeof badgeService.getPublic>
let changes = 0
/**
 * The scope takes the place of a component, so that the composable can register its watcher and
 * listeners.
 */
const open = () => effectScope().run(() => useBadgeWall(() => 7))!

beforeEach(() => {
  changes = 0
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(userService, 'getUser').mockResolvedValue(ok({ id: 7, nickname: 'Mika', avatar: '' }))
  vi.spyOn(taskService, 'getCenter').mockResolvedValue(ok({}))
  read = vi.spyOn(badgeService, 'getPublic').mockResolvedValue(ok(worn('old')))
  // Vitest runs a function returned from here after the test, which removes the listener before
  // the next test adds its own.
  return appEvents.on('badge-wall-updated', () => void changes++)
})

it('ignores an outdated answer that arrives after the user has put on another badge', async () => {
  const badges = open()
  let answerLate: (answer: never) => void = () => {}
  // Holds back the first answer only. The reload after `wear` gets the next one, so the older
  // request finishes last.
  read.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))
  const first = badges.load()
  read.mockResolvedValue(ok(worn('new')))
  vi.spyOn(badgeService, 'equip').mockResolvedValue(ok({}))
  await badges.wear('new')
  // `wear` doesn't wait for its reload. No wall was known yet that it could have changed, so the
  // new badge can only come from the second answer.
  await vi.waitFor(() => expect(badges.wall.value).toEqual(worn('new')))
  answerLate(ok(worn('old')) as never)
  await first
  expect(badges.wall.value).toEqual(worn('new'))
  expect(changes).toBe(1)
})

it('keeps the badges if the server refuses a change, and if they can’t be reloaded', async () => {
  const badges = open()
  await badges.load()
  const refused = { status: 40000, msg: 'Not yours', data: {} } as never
  vi.spyOn(badgeService, 'equip').mockResolvedValue(refused)
  // The refusal is thrown before anything is changed or announced, hence the old badge and the
  // count of 0 below.
  await expect(badges.wear('new')).rejects.toThrow('Not yours')
  read.mockRejectedValueOnce(new Error('offline'))
  await badges.load()
  expect(badges.wall.value).toEqual(worn('old'))
  expect(badges.error.value).toBeInstanceOf(Error)
  expect(changes).toBe(0)
})

it('shows a badge as claimed and worn even if the badges can’t be reloaded', async () => {
  const levels = [1, 2].map((level_no) => ({ code: `p${level_no}`, level_no, claimable: true }))
  const series = [{ code: 'plays', name: 'Plays', levels }]
  read.mockResolvedValue(ok({ series, claimable_count: 2, equipped_badge: null }))
  const badges = open()
  await badges.load()
  // From here on each reload fails, so what the test finds at the end comes from the local changes
  // alone.
  read.mockRejectedValue(new Error('offline'))
  vi.spyOn(badgeService, 'claimOne').mockResolvedValue(ok({}))
  vi.spyOn(badgeService, 'equip').mockResolvedValue(ok({}))
  await badges.claim('p1')
  await badges.wear('p1')
  // Claiming one of two badges lowers the count from 2 to 1. The series code of the worn badge was
  // looked up in the known wall.
  expect(badges.wall.value).toMatchObject({
    claimable_count: 1,
    equipped_badge: { code: 'p1', series_code: 'plays', level_no: 1 },
    series: [{ levels: [{ owned: true, claimable: false, equipped: true }, { claimable: true }] }],
  })
})

it('keeps the badges when the session expires, and clears them on logout', async () => {
  const badges = open()
  await badges.load()
  // The answer never comes, so the old badge below can't be the result of a reload.
  read.mockReturnValue(new Promise(() => {}))
  writeAuthToken('')
  expect(badges.wall.value).toEqual(worn('old'))
  useAuth().logout()
  expect([badges.wall.value, badges.owner.value]).toEqual([null, null])
})
