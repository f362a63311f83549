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
  try {
    for (const key of KEYS) {
      if (text) storage.set(key, text)
      else storage.remove(key)
    }
  } catch (error) {
    console.warn('[Auth] the log user id was not stored', error)
  }
}

export const clearLogUserIds = (): void => syncLogUserId('')
