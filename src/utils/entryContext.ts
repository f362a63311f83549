/** Helpers for the records that tell a page where its user came from. */
import { getTopPage } from '@/runtime/navigation'
import { parseQuery } from '@/runtime/navigation/url'
import { encodeQueryString } from './queryString'
import { randomText } from './randomText'

export const ENTRY_NAME = /^[a-z][a-z0-9_]{0,63}$/

/** Returns an empty text for lists and missing values. */
export function entryText(value: unknown, longest = 128): string {
  if (value === undefined || value === null || Array.isArray(value)) return ''
  return String(value).trim().slice(0, longest)
}

export const currentRoute = (): string => getTopPage()?.route ?? ''

export function newTraceId(prefix: string): string {
  return `${prefix}_${Date.now()}_${randomText(6)}`
}

/** Adds the context to the query of an address, unless it leads to another page. Known parameters stay as they are. */
export function appendToPage(url: string, page: string, context: object): string {
  const [, path = '', query, fragment = ''] = /^([^?#]*)(?:\?([^#]*))?(#.*)?$/s.exec(url) ?? []
  if (path !== page && `/${path}` !== page) return url
  const known = parseQuery(query ?? '')
  const added = encodeQueryString(
    Object.fromEntries(Object.entries(context).filter(([key]) => !(key in known))),
  )
  if (!added) return url
  const before = query === undefined ? `${path}?` : `${path}?${query}${query && '&'}`
  return before + added + fragment
}
