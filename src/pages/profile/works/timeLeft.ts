/** The time left to restore a deleted song. */
import { translate } from '@/locales/translate'
import type { ClientSong } from '@/services/songMapper'
import { numberOf } from '@/utils/serverFields'
import { parseDateTime } from '@/utils/time'

const HOUR = 3_600
const DAY = 24 * HOUR

type Deleted = Partial<Pick<ClientSong, 'remainingSeconds' | 'deleteExpireAt'>>

/**
 * A positive count from the server wins over the date, which depends on the phone's clock.
 */
function secondsLeft({ remainingSeconds, deleteExpireAt }: Deleted): number {
  const told = numberOf(remainingSeconds) ?? 0
  if (told > 0) return told
  // A past date gives 0, and so does an unreadable one, whose NaN is caught by the last || 0.
  return Math.max(0, Math.floor((parseDateTime(deleteExpireAt) - Date.now()) / 1000)) || 0
}

/** Counts in days, and in hours on the last day. */
export function timeLeftText(song: Deleted): string {
  const seconds = secondsLeft(song)
  // Rounds up: 90,000 s are shown as 2 days, 86,400 as 1 day and 86,399 as 24 hours.
  if (seconds >= DAY) {
    return translate('profile.recycle_bin.is_permanently_deleted', {
      value1: Math.ceil(seconds / DAY),
    })
  }
  if (seconds > 0) {
    return translate('profile.recycle_bin.permanently_deleted_after_hours', {
      value1: Math.max(1, Math.ceil(seconds / HOUR)),
    })
  }
  // Nothing is left here, but only a song with a date is known to have expired.
  return song.deleteExpireAt
    ? translate('profile.recycle_bin.the_recovery_period_has_ended')
    : translate('profile.recycle_bin.permanently_deleted_after_7_days')
}
