/** The signed-in user's id, stored for the log writers. */
import { storage } from '@/runtime/storage'

const KEYS = ['log_user_id', 'log_user_id_sync']

function asIdText(id: unknown): string {
  const text = String(id ?? '').trim()
  const number = Number(text)
  return text && Number.isFinite(number) && number > 0 ? String(Math.trunc(number)) : text
}

export function syncLogUserId(id: unknown): void {
  const text = asIdText(id)
  for (const key of KEYS) storage.keep(key, text || undefined)
}

/** Returns digits, or an empty text for guests. */
export function getLogUserId(): string {
  const id = String(storage.get(KEYS[0]!) ?? '')
  return /^\d*[1-9]\d*$/.test(id) ? id : ''
}

export const clearLogUserIds = (): void => syncLogUserId('')
