/** The files that the app has saved, so that the same one isn't saved twice. */
import type { PublicFileResult } from '@/native/qovaFileExport'
import { decoded } from '@/runtime/navigation'
import { storage } from '@/runtime/storage'

export interface PublicFileRecord {
  key: string
  file: PublicFileResult
  /**
   * In milliseconds. The order of the list, not this time, decides which records are dropped.
   */
  updated_at: number
}

const STORAGE_KEY = 'qova_public_file_records_v1'
const LIMIT = 1000

/** Newest first. */
export function readPublicFileRecords(): PublicFileRecord[] {
  const stored = storage.get(STORAGE_KEY)
  if (!Array.isArray(stored)) return []
  // Skips entries without a key or a file, so that callers can use both unchecked.
  return (stored as (PublicFileRecord | null)[]).filter((record): record is PublicFileRecord =>
    Boolean(record?.key && record.file),
  )
}

function writePublicFileRecords(records: PublicFileRecord[]): void {
  // The list starts with the newest record, so the cut removes the oldest ones.
  storage.keep(STORAGE_KEY, records.slice(0, LIMIT))
}

const recordsWithout = (key: string) => readPublicFileRecords().filter((one) => one.key !== key)

export function rememberPublicFile(key: string, file: PublicFileResult): void {
  // Takes out the earlier record of the key first, so that a key has one record and moves to the
  // front.
  writePublicFileRecords([{ key, file, updated_at: Date.now() }, ...recordsWithout(key)])
}

export function forgetPublicFile(key: string): void {
  writePublicFileRecords(recordsWithout(key))
}

/** Parameters that change with every link to the same file. */
const passing = /^(token|download_id|sign|signature|expires|expires_in)$|^x-cos-|^q-sign-/

/**
 * Decoded and in lower case, to match the pattern: "download%5Fid" becomes "download_id".
 */
const parameterName = (parameter: string) => decoded(parameter.split('=', 1)[0]!).toLowerCase()

function lastingAddress(url: string): string {
  const [base = '', query = ''] = url.split('#', 1)[0]!.split('?')
  // Sorted, so that "b=2&a=1" and "a=1&b=2" give the same address.
  const lasting = query
    .split('&')
    .filter((parameter) => {
      const name = parameterName(parameter)
      return name !== '' && !passing.test(name)
    })
    .toSorted()
    .join('&')
  return lasting ? `${base}?${lasting}` : base
}

/** Identifies a file. Two links to one object are the same file. */
export function publicFileDedupeKey(options: {
  dedupeKey?: string
  url?: string
  collection: string
  displayName: string
}): string {
  const { dedupeKey, url, collection, displayName } = options
  // A given key wins over the link. Without either, files of the same name in one collection share
  // a record.
  if (dedupeKey) return dedupeKey
  return url ? `url:${lastingAddress(url)}` : `${collection}:${displayName}`
}
