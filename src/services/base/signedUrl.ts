/** Brings addresses into the canonical form that both the app and the server sign. */
import { SigningError } from './signingError'

const TARGET = /^(https?:\/\/[^/?#]+)(\/[^?#]*)?(?:\?([^#]*))?$/
const KEY = /^[A-Za-z0-9_-]+(?:\[[0-9]+\])*$/

export interface SignTarget {
  origin: string
  /** The path without the API's root, e.g. "v1/songs/12". */
  path: string
  query: string
}

const withoutSlash = (path: string) => path.replace(/^\//, '')

export function parseSignTarget(url: string): SignTarget {
  const [, origin, path = '/', query = ''] = TARGET.exec(url) ?? []
  if (!origin || origin.includes('@')) throw new SigningError('SIGN_TARGET_INVALID')
  const named = query.includes('_path') ? parseSignQuery(query).get('_path') : undefined
  const written = withoutSlash(path.replace(/^\/serv\/api\//, '/'))
  return { origin, path: named === undefined ? written : withoutSlash(named), query }
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text.replaceAll('+', ' '))
  } catch {
    throw new SigningError('SIGN_TARGET_INVALID')
  }
}

export function parseSignQuery(query: string): Map<string, string> {
  const values = new Map<string, string>()
  if (!query) return values
  for (const part of query.split('&')) {
    const end = part.indexOf('=')
    const key = decode(end < 0 ? part : part.slice(0, end))
    addOnce(values, key, end < 0 ? '' : decode(part.slice(end + 1)))
  }
  return values
}

function addOnce(values: Map<string, string>, key: string, value: string): void {
  if (!KEY.test(key) || values.has(key)) throw new SigningError('SIGN_TARGET_INVALID')
  values.set(key, value)
}

/** Half an emoji, as left by cutting off a text. It can't be encoded in an address. */
const HALF_SIGN = /\p{Surrogate}/gu

/** Encodes everything except for letters, digits and "-._~". */
export function rfc3986Encode(text: string): string {
  if (/^[\w.~-]*$/.test(text)) return text
  return encodeURIComponent(text.replace(HALF_SIGN, '\uFFFD')).replace(
    /[!'()*]/g,
    (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`,
  )
}

function joinSorted(values: Map<string, string>): string {
  return Array.from(values, ([key, value]) => `${rfc3986Encode(key)}=${rfc3986Encode(value)}`)
    .toSorted()
    .join('&')
}

export function canonicalQuery(query: string, path: string): string {
  const values = parseSignQuery(query)
  const named = values.get('_path')
  if (named !== undefined && withoutSlash(named) !== path) {
    throw new SigningError('SIGN_TARGET_INVALID')
  }
  values.delete('_path')
  return joinSorted(values)
}

/** Writes lists as `ids[0]=3&ids[1]=1`. Objects can't be part of a query. */
function addValue(values: Map<string, string>, key: string, value: unknown): void {
  if (value === undefined) return
  if (Array.isArray(value)) {
    value.forEach((item, index) => addValue(values, `${key}[${index}]`, item))
  } else if (typeof value === 'object' && value !== null) {
    throw new SigningError('SIGN_QUERY_OBJECT_UNSUPPORTED')
  } else {
    addOnce(values, key, value === null ? '' : String(value))
  }
}

/** The address with the data of a GET joined to its own query. */
export function withSortedQuery(url: string, data: Record<string, unknown> = {}): string {
  const [address, ...rest] = url.split('?')
  const values = parseSignQuery(rest.join('?'))
  for (const [key, value] of Object.entries(data)) addValue(values, key, value)
  const query = joinSorted(values)
  return query ? `${address}?${query}` : address!
}
