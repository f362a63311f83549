/** What a shared link brings along when it opens the app. */
import type { LaunchOptions } from '@/runtime/lifecycle'
import { buildUrl, navigateTo, redirectTo, reLaunch, switchTab } from '@/runtime/navigation'
import { readAuthToken } from '@/utils/authToken'
import { clearShareGroupContext } from './base/shareGroupContext'

/** A single page shown inside the chat app's timeline. */
const TIMELINE_SCENE = 1154
const GROUP_SCENES = new Set([1008, 1044])

const tabs: Record<string, string> = {
  discover: '/pages/discover/index',
  vibe: '/pages/discover/index',
  mine: '/pages/mine/index',
  'profile-tab': '/pages/mine/index',
  chat: '/pages/index/index',
  create: '/pages/index/index',
  index: '/pages/index/index',
}

export const isWechatTimelineScene = ({ scene }: Pick<LaunchOptions, 'scene'>): boolean =>
  Number(scene) === TIMELINE_SCENE

/** This app cannot read the group behind a ticket, so an older group must not be taken for it. */
export function handleGroupShareEntry({ scene, path, query, shareTicket }: LaunchOptions): void {
  if (!shareTicket && !GROUP_SCENES.has(Number(scene))) return
  const facts = { scene, path, queryKeys: Object.keys(query).toSorted() }
  console.warn(`[GroupShare] opened from a group with${shareTicket ? '' : 'out'} a ticket`, facts)
  if (shareTicket) clearShareGroupContext()
}

function destination(query: Record<string, string>): { url: string; isTab?: boolean } | undefined {
  const jump = query._jump || query.jump
  const from = 'share'
  const { id, invite_uid } = query
  const userId = query.userId || id
  if (jump === 'song' && id)
    return { url: buildUrl('/pages/song/detail', { id, from, invite_uid }) }
  if (jump === 'profile' && userId) {
    return { url: buildUrl('/pages/profile/user', { userId, from }) }
  }
  if ((jump === 'playlist' || jump === 'album') && id) {
    return { url: buildUrl(`/pages/${jump}/detail`, { id, from, invite_uid }) }
  }
  const url = tabs[jump || query.tab || '']
  if (!url) return undefined
  const needsSignIn = url === tabs.mine && !readAuthToken()
  return needsSignIn ? { url: '/pages/auth/login' } : { url, isTab: true }
}

const jumpOf = ({ _jump, jump, tab, id, userId }: Record<string, string>) =>
  JSON.stringify([_jump || jump || tab, userId || id])

let followed = ''

/** Whether the app's start has been there already: the first page gets the same query after it. Told once. */
export function takeFollowedJump(query: Record<string, string>): boolean {
  const isFollowed = followed === jumpOf(query)
  followed = ''
  return isFollowed
}

/** Opens the page that a shared link's query names; true when there is one that isn't open. */
export function routeShareJump(query: Record<string, string>, currentPath: string): boolean {
  const target = destination(query)
  if (!target || target.url.split('?', 1)[0] === currentPath.replace(/^\/?/, '/')) return false
  followed = jumpOf(query)
  const { url, isTab } = target
  const open = isTab ? switchTab : navigateTo
  const openOtherwise = isTab ? reLaunch : redirectTo
  open(url).catch((error: { cancelled?: boolean }) => {
    if (!error.cancelled) void openOtherwise(url)
  })
  return true
}
