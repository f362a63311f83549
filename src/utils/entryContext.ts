/** Shared by the records that tell a page where its user came from. */
import { getTopPage } from '@/runtime/navigation'
import { encodeQueryString } from './queryString'
import { randomText } from './randomText'

export const ENTRY_NAME = /^[a-z][a-z0-9_]{0,63}$/

/** Empty for lists and for what is absent. */
export function entryText(value: unknown, longest = 128): string {
  if (value === undefined || value === null || Array.isArray(value)) return ''
  return String(value).trim().slice(0, longest)
}

export const currentRoute = (): string => getTopPage()?.route ?? ''

export function newTraceId(prefix: string): string {
  return `${prefix}_${Date.now()}_${randomText(6)}`
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Adds what the address doesn't say yet, before its fragment. Addresses of other pages stay as they are. */
export function appendToPage(url: string, page: string, context: object): string {
  const [, path = '', query, fragment = ''] = /^([^?#]*)(?:\?([^#]*))?(#.*)?$/s.exec(url) ?? []
  if (path !== page && `/${path}` !== page) return url
  const known = new Set((query ?? '').split('&').map((pair) => decode(pair.split('=')[0]!)))
  const added = encodeQueryString(
    Object.fromEntries(Object.entries(context).filter(([key]) => !known.has(key))),
  )
  if (!added) return url
  const before = query === undefined ? `${path}?` : `${path}?${query}${query && '&'}`
  return before + added + fragment
}
