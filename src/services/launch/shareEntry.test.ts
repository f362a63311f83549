/*
 * Checks where the parameters of a shared link lead, with navigation replaced by a function that
 * only records addresses. Each test starts signed out and with an empty record, which is why links
 * to the user's own tab end at the sign-in page.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import * as navigation from '@/runtime/navigation'
import { writeAuthToken } from '@/utils/authToken'
import { landingSongOf, routeShareJump } from './shareEntry'

const opened: string[] = []
beforeEach(() => {
  opened.length = 0
  writeAuthToken('')
  // Resolves every time, so the fallbacks `redirectTo` and `reLaunch` never run here.
  const open = async (url: string) => void opened.push(url)
  vi.spyOn(navigation, 'navigateTo').mockImplementation(open as never)
  vi.spyOn(navigation, 'switchTab').mockImplementation(open as never)
})

const user = '/pages/profile/user'
// Names are case-sensitive: "Profile" matches neither a page nor a tab, so `tab` decides. A
// playlist without an id falls back to `tab` in the same way. "constructor" guards against a
// lookup that finds inherited object properties. A song with an id returns false before its `tab`
// is read.
it.each([
  {
    query: { _jump: 'profile', userId: '7', invite_uid: '3' },
    leads: `${user}?userId=7&from=share&invite_uid=3`,
  },
  { query: { jump: 'album', id: 'a b' }, leads: '/pages/album/detail?id=a%20b&from=share' },
  { query: { _jump: 'mine' }, leads: '/pages/auth/login' },
  { query: { _jump: 'Profile', id: '7', tab: 'discover' }, leads: '/pages/discover/index' },
  { query: { _jump: 'playlist', tab: 'chat' }, leads: '/pages/index/index' },
  { query: { _jump: 'profile', tab: 'profile' }, leads: '/pages/auth/login' },
  { query: { _jump: 'constructor' }, leads: undefined },
  { query: { _jump: 'song', id: '7', tab: 'mine' }, leads: undefined },
  { query: {}, leads: undefined },
])('a shared link with $query leads to $leads', ({ query, leads }) => {
  const link = query as Record<string, string>
  expect(routeShareJump(link, '/pages/rank/rank')).toBe(leads !== undefined)
  // With nothing opened, the first entry is undefined, which matches the rows that lead nowhere.
  expect(opened[0]).toBe(leads)
})

it('does nothing if the page is open already, and leaves songs to the landing page', () => {
  expect(routeShareJump({ _jump: 'profile', userId: '7' }, user)).toBe(false)
  expect(landingSongOf({ _jump: 'song', songId: '7' })).toBe('7')
  expect(landingSongOf({ _jump: 'song' })).toBe('')
})
