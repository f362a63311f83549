/** Links that open a page of the app from outside. Only those in `deepLinkRoutes` work. */
import { buildEnv } from './buildEnv'

interface DeepLinkParam {
  /** "id": a positive whole number without leading zeros. */
  type?: 'id' | 'text'
  required?: boolean
  /** The only values accepted. */
  values?: readonly string[]
}

/**
 * Parameters that a link carries but `params` doesn't list are dropped without failing the link.
 */
interface DeepLinkRoute {
  path: string
  tab: boolean
  params: Record<string, DeepLinkParam>
}

export interface AppLinkTarget {
  route: string
  tab: boolean
  /** The page's address with its checked parameters. */
  url: string
}

const tab = (path: string): DeepLinkRoute => ({ path, tab: true, params: {} })
const page = (path: string, params: DeepLinkRoute['params'] = {}): DeepLinkRoute => ({
  path,
  tab: false,
  params,
})
const id: DeepLinkParam = { type: 'id', required: true }
const text: DeepLinkParam = { type: 'text' }

/**
 * The keys are the short names used in links, matched with case. A page can also be named by its
 * `path`, so if a path were listed twice, that way would always lead to the first entry.
 */
export const deepLinkRoutes = {
  home: tab('/pages/index/index'),
  discover: tab('/pages/discover/index'),
  mine: tab('/pages/mine/index'),
  'song/player': page('/pages/song/detail', {
    id,
    source: { values: ['ad', 'campaign', 'push'] },
  }),
  'song/share': page('/pages/song/share', { id }),
  'playlist/detail': page('/pages/playlist/detail', { id }),
  'album/detail': page('/pages/album/detail', { id }),
  'user/profile': page('/pages/profile/user', { id }),
  'rank/index': page('/pages/rank/rank'),
  'search/index': page('/pages/features/search'),
  'my/vipcenter': page('/pages/features/membership', {
    target_tier_id: { type: 'id' },
    entry: text,
    source_page: text,
    source_scene: text,
    campaign_code: text,
    trace_id: text,
  }),
  'my/credits': page('/pages/profile/credit-history', { recharge: { values: ['1'] } }),
  'my/redemption': page('/pages/features/redemption', {
    source: { values: ['settings', 'membership', 'evidence', 'direct'] },
  }),
  'my/referral': page('/pages/referral/dashboard', { from: text }),
  'my/tasks': page('/pages/profile/tasks-center'),
  'legal/agreement': page('/pages/legal/agreement'),
  'legal/paid_agreement': page('/pages/legal/paid-service-agreement'),
} satisfies Record<string, DeepLinkRoute>

export const deepLinkRouteKeys = Object.keys(deepLinkRoutes)

const routes: Record<string, DeepLinkRoute> = deepLinkRoutes

const SHARE_PATH = '/pages/song/share'
const USER_PATH = '/pages/profile/user'

// oxlint-disable-next-line no-control-regex -- control characters are what it refuses
const controlCharacters = /[\u0000-\u001f\u007f]/

/** Matches the address of a song's page on the website, up to its query. */
const sharePageStart = new RegExp(
  `^https://${new URL(buildEnv.H5_BASE_URL).host.replaceAll('.', String.raw`\.`)}(?::443)?(${SHARE_PATH})/?(?=$|[?#])`,
  'i',
)

/**
 * The pattern ignores case for the sake of the host, so the captured path is compared once more
 * with its exact spelling. The returned start includes a port and a closing slash if the link has
 * them.
 */
function sharePageOf(link: string): string | undefined {
  const [start, path] = sharePageStart.exec(link) ?? []
  return path === SHARE_PATH ? start : undefined
}

export const hasAppScheme = (link: string): boolean => /^qova:/i.test(link)
export const isSongShareUrl = (link: string): boolean => sharePageOf(link) !== undefined

/** Path and query of a link, or nothing when it is not one of the app's. */
function bodyOf(link: string): string | undefined {
  if (/^qova:\/\//i.test(link)) return link.slice('qova://'.length)
  const start = sharePageOf(link)
  // Cutting by the length of the match drops host, port and closing slash:
  // `…:443/pages/song/share/?id=7` becomes `/pages/song/share?id=7`.
  return start && SHARE_PATH + link.slice(start.length)
}

function findRoute(path: string): [string, DeepLinkRoute] | undefined {
  // A plain lookup would also find inherited properties, such as `constructor`.
  if (Object.hasOwn(routes, path)) return [path, routes[path]!]
  return Object.entries(routes).find(([, route]) => route.path === path)
}

/**
 * The plus signs must go before decoding, or an encoded `%2B` would turn into a space as well.
 */
const decode = (part: string) => decodeURIComponent(part.replaceAll('+', ' '))

/** Reads the parameters. Each name may appear once, in plain letters. Throws for invalid encoding. */
function readQuery(query: string): Map<string, string> | undefined {
  const values = new Map<string, string>()
  if (!query) return values
  for (const piece of query.split('&')) {
    const middle = piece.indexOf('=')
    // Refuses a piece without `=` or without a name, and so also the empty one between two `&`. An
    // empty value passes here; `accepts` refuses it if the route knows the parameter.
    if (middle < 1) return undefined
    const name = decode(piece.slice(0, middle))
    const value = decode(piece.slice(middle + 1))
    const isName = /^[a-z]\w*$/i.test(name) && name !== 'constructor' && name !== 'prototype'
    if (!isName || values.has(name)) return undefined
    // `read` has checked the raw link only; an encoded `%0a` becomes a control character just now.
    if (value.length > 128 || controlCharacters.test(value)) return undefined
    values.set(name, value)
  }
  return values
}

function accepts({ type, values }: DeepLinkParam, value: string): boolean {
  if (!value || (values && !values.includes(value))) return false
  // 9007199254740992 is refused, because beyond 9007199254740991 different ids could become the
  // same number.
  return type !== 'id' || (/^[1-9]\d*$/.test(value) && Number.isSafeInteger(Number(value)))
}

function read(link: string): AppLinkTarget | undefined {
  if (link.length > 2048 || /[\\#]/.test(link) || controlCharacters.test(link)) return undefined
  const body = bodyOf(link)
  if (body === undefined) return undefined

  const split = body.indexOf('?')
  const query = split < 0 ? '' : body.slice(split + 1)
  let path = split < 0 ? body : body.slice(0, split)
  if (path.startsWith('pages/')) path = `/${path}`
  if (path.startsWith('/pages/')) path = path.replace(/\/$/, '')
  const found = findRoute(path)
  if (!found || query.length > 512) return undefined

  const values = readQuery(query)
  if (!values) return undefined
  const userId = values.get('userId')
  // `userId` stands for `id` only if the link names the page by its path. After `user/profile` it
  // counts as unknown, and the link fails for want of an id.
  if (path === USER_PATH && userId !== undefined) {
    if (values.has('id')) return undefined
    values.set('id', userId)
  }

  const [key, route] = found
  const pairs: string[] = []
  // Goes through the route's parameters, not the link's, so their order is fixed:
  // `source=push&id=7` gives `id=7&source=push`. A wrong value fails the whole link, even for an
  // optional parameter.
  for (const [name, param] of Object.entries(route.params)) {
    const value = values.get(name)
    if (value === undefined) {
      if (param.required) return undefined
    } else if (accepts(param, value)) {
      pairs.push(`${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
    } else {
      return undefined
    }
  }
  const url = pairs.length > 0 ? `${route.path}?${pairs.join('&')}` : route.path
  return { route: key, tab: route.tab, url }
}

/** Undefined for every link that is not exactly right. Never throws. */
export function parseAppLink(link: unknown): AppLinkTarget | undefined {
  try {
    return typeof link === 'string' ? read(link) : undefined
  } catch {
    // Broken encoding such as `%E0%A4` makes `decodeURIComponent` throw, and ends here.
    return undefined
  }
}
