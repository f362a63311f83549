/** The chat group from which a shared song was opened. It is sent with the user's next actions. */
import { storage } from '@/runtime/storage'
import { asRecord } from '@/utils/serverFields'
import { parseJsonLenient } from './apiError'

const STORAGE_KEY = 'qova_wechat_group_share_context_v1'

export interface ShareGroupContext {
  groupId: string
  token: string
  /** In ms since 1970. */
  expiresAt: number
}

/** Undefined until the storage has been read, which happens once. */
let known: ShareGroupContext | null | undefined

const asText = (value: unknown) => String(value ?? '').trim()

export function normalizeShareGroupContext(value: unknown): ShareGroupContext | null {
  const record = asRecord(value)
  const groupId = asText(record.groupId) || asText(record.group_id)
  const token = asText(record.token) || asText(record.context_token)
  const expiresAt = Number(record.expiresAt || record.expires_at || 0)
  const isValid =
    groupId !== '' &&
    groupId.length <= 128 &&
    /^[A-Za-z0-9_-]{32,128}$/.test(token) &&
    Number.isFinite(expiresAt) &&
    expiresAt > 0
  return isValid ? { groupId, token, expiresAt } : null
}

export function readShareGroupContext(now = Date.now()): ShareGroupContext | null {
  if (known === undefined) {
    known = normalizeShareGroupContext(parseJsonLenient(storage.get(STORAGE_KEY)))
  }
  if (known && known.expiresAt <= now) clearShareGroupContext()
  return known && { ...known }
}

export function clearShareGroupContext(): void {
  known = null
  storage.remove(STORAGE_KEY)
}
