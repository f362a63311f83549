/** Opens the app with a fresh server, over a line that can lose the answer to a change. */
import { expect, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { type MountedPage, mountPage } from '@/runtime/testing'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapSongs } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { readFollowStatus, socialService } from '@/services/socialService'
import { createLocalServer, type LocalServer } from '../app'
import { type PersonName } from '../seed/people'
import { type Caller, signIn } from '../testing'

/** Paths of requests that ask, although they are POSTs, and of reports that no user waits for. */
const ASKS = /\/(status|batch-info|request-session|identity\/sync|ad\/event|credentials)$/

export let server: LocalServer
/** Reads the server's data over a line that never breaks. */
export let look: Caller
export let mine: ClientSong
export let other: ClientSong

/** The page of the tested composable. */
let page: MountedPage | undefined

/** Uses a composable on a page, as it would be used on its own. */
export async function onPage<Parts>(use: () => Parts): Promise<Parts> {
  let parts!: Parts
  const Page = defineComponent(() => {
    parts = use()
    return () => h('div')
  })
  page = await mountPage(Page)
  return parts
}

/** Signs in as somebody else. */
export async function become(name: PersonName): Promise<void> {
  look = await signIn(server, name)
  authService.saveToken(look.token)
  await useAuth().loadUser(true)
}

/** Lists that the server creates when somebody first looks at them, by a part of the paths that change them. */
const slowToSee = { '/sessions/': '/v1/sessions', 'video-agent': '/v1/video-agent/sessions' }

/** Data that the signed-in user can see. */
export async function seen(): Promise<unknown> {
  const paths = [
    '/v1/auth/me',
    '/v1/user-voices',
    '/v1/notification-center?category=likes',
    '/v1/user/memberships',
    '/v1/evidence/verification',
    '/v1/auth/phone-change',
    '/v1/tasks',
    `/v1/songs?user_id=${mine.userId}`,
    '/v1/songs/recycle-bin',
    `/v1/songs/${other.id}`,
    `/v1/songs/${other.id}/comments`,
    `/v1/user/playlists?user_id=${mine.userId}&type=all`,
    '/v1/user/credit-history',
    `/v1/users/following`,
    '/v1/badges',
    '/v1/feedback',
    '/v1/invoices',
    '/v1/media-library',
    '/v1/user/privacy-settings',
  ]
  for (const [area, path] of Object.entries(slowToSee))
    if (line.lostAt.includes(area)) paths.push(path)
  const answers = await Promise.all(paths.map((path) => look.get(path)))
  expect(answers.filter(({ status }) => status !== 20000)).toEqual([])
  const user = await authService.getCurrentUser()
  const data = Object.fromEntries(answers.map((answer, place) => [paths[place], answer.data]))
  return JSON.parse(JSON.stringify({ user, ...data }).replaceAll(/[\da-f-]{32,36}/g, 'random'))
}

/** Fate of the first answer to a change: it arrives, is lost, or the line breaks down for a while. */
export type LineKind = 'whole' | 'loses an answer' | 'breaks down'

export const line = {
  /** The server's time. */
  clock: 0,
  /** True while the answers to changes may get lost. */
  isWatched: false,
  /** The path whose answer was lost, or would have been. */
  lostAt: '',
  /** True while no request arrives. */
  isDown: false,
}

export async function open(kind: LineKind): Promise<void> {
  line.clock = Date.UTC(2026, 2, 5)
  server = createLocalServer({ log() {}, pace: 0, now: () => line.clock, checkSignatures: false })
  line.lostAt = ''
  line.isWatched = line.isDown = false
  vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) => {
    if (line.isDown) throw new TypeError('fetch failed')
    const answer = await server.fetch(new Request(new URL(address, 'http://localhost'), init))
    const { pathname } = new URL(address, 'http://localhost')
    const isChange = line.isWatched && init.method !== 'GET' && !ASKS.test(pathname)
    if (!isChange || line.lostAt) return answer
    line.lostAt = pathname
    if (kind === 'whole') return answer
    line.isDown = kind === 'breaks down'
    throw new TypeError('fetch failed')
  })
  await become('noor')
  const user = useAuth().currentUser.value!
  const songs = mapSongs(unwrap(await songService.getList({ page_size: 60 })).list)
  mine = songs.find(({ userId, lyrics }) => userId === user.id && lyrics)!
  const { like_status } = unwrap(await socialService.getLikeStatus(songs.map(({ id }) => id)))
  const liked = new Set(like_status.filter((one) => one.liked).map((one) => String(one.song_id)))
  const authors = songs.map(({ userId }) => userId!)
  const follows = readFollowStatus(unwrap(await socialService.getFollowStatus(authors)))
  other = songs.find(
    ({ id, userId, commentsCount }) =>
      userId !== user.id && !liked.has(id) && !follows[userId!]?.isFollowing && commentsCount,
  )!
}

/** Closes the page that `onPage` has opened. */
export function closePage(): void {
  page?.unload()
  page = undefined
}
