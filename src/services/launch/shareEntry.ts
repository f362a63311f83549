/** Reads the parameters of a shared link that opens the app. */
import type { LaunchOptions } from '@/runtime/lifecycle'
import { buildUrl, navigateTo, redirectTo, reLaunch, switchTab } from '@/runtime/navigation'
import { readAuthToken } from '@/utils/authToken'
import { clearShareGroupContext } from '../base/shareGroupContext'

const GROUP_SCENES = new Set([1008, 1044])

const MINE = '/pages/mine/index'
const tabs = new Map([
  ['discover', '/pages/discover/index'],
  ['vibe', '/pages/discover/index'],
  ['mine', MINE],
  ['profile-tab', MINE],
  ['chat', '/pages/index/index'],
  ['create', '/pages/index/index'],
  ['index', '/pages/index/index'],
])

/** Forgets the stored chat group when a link comes from another one, whose ticket this app can't read. */
export function handleGroupShareEntry({ scene, path, query, shareTicket }: LaunchOptions): void {
  if (!shareTicket && !GROUP_SCENES.has(Number(scene))) return
  const facts = { scene, path, queryKeys: Object.keys(query).toSorted() }
  console.warn(`[GroupShare] opened from a group with${shareTicket ? '' : 'out'} a ticket`, facts)
  if (shareTicket) clearShareGroupContext()
}

const jumpOf = (query: Record<string, string>) => (query._jump || query.jump || '').trim()

/** The song that the landing page plays itself. Empty if the link leads to something else. */
export const landingSongOf = (query: Record<string, string>): string =>
  jumpOf(query) === 'song' ? query.id || query.songId || query.song_id || '' : ''

function pageOf(query: Record<string, string>): string | undefined {
  const jump = jumpOf(query)
  const { id, invite_uid } = query
  const userId = query.userId || id
  const origin = { from: 'share', invite_uid: invite_uid?.trim() || undefined }
  if (jump === 'profile' && userId) {
    return buildUrl('/pages/profile/user', { userId, ...origin })
  }
  if ((jump === 'playlist' || jump === 'album') && id) {
    return buildUrl(`/pages/${jump}/detail`, { id, ...origin })
  }
  return undefined
}

/**
 * Opens the page that a shared link leads to. Returns false if there is none, if it is open already, or if
 * the link is for a song, which the landing page plays.
 */
export function routeShareJump(query: Record<string, string>, currentPath: string): boolean {
  if (landingSongOf(query)) return false
  const page = pageOf(query)
  const tab = query.tab === 'profile' ? 'mine' : (query.tab ?? '')
  const url = page ?? tabs.get(jumpOf(query)) ?? tabs.get(tab)
  if (!url || url.split('?', 1)[0] === currentPath.replace(/^\/?/, '/')) return false
  const needsSignIn = url === MINE && !readAuthToken()
  const [open, openOtherwise] =
    page || needsSignIn ? [navigateTo, redirectTo] : [switchTab, reLaunch]
  const target = needsSignIn ? '/pages/auth/login' : url
  open(target).catch((error: { cancelled?: boolean }) => {
    if (!error.cancelled) void openOtherwise(target)
  })
  return true
}
