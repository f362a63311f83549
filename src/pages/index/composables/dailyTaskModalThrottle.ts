/** Hides the offer of daily credits until midnight once the user has taken them. */
import { storage } from '@/runtime/storage'

const KEY = 'qova_daily_task_modal_suppress_until_v2'

export function isDailyTaskModalSuppressed(now = Date.now()): boolean {
  if (Number(storage.get(KEY)) > now) return true
  storage.remove(KEY)
  return false
}

export function suppressDailyTaskModalToday(now = Date.now()): void {
  storage.keep(KEY, String(new Date(now).setHours(23, 59, 59, 999)))
}
