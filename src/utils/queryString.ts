import { buildUrl } from '@/runtime/navigation/url'

/** Encodes a record as a query, without its empty values. */
export function encodeQueryString(record: object = {}): string {
  const filled = Object.entries(record).filter(([, value]) => value !== '')
  return buildUrl('', Object.fromEntries(filled)).slice(1)
}
