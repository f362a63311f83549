/** Translates the server's texts about credits. */
import { currentLocale, translate } from '@/locales/translate'
import type { CreditBatch, CreditRecord } from '@/services/paymentService'
import { parseDateTime } from '@/utils/time'

const DAY = 86_400_000
const SOON_DAYS = 30

/**
 * The closing ">" is optional, so a tag cut off at the end goes too: "<b>Two parts</b" becomes
 * "Two parts". A lone "<" therefore removes the text after it, up to the next ">". Values that
 * aren't strings become ''.
 */
export const plainCreditText = (value: unknown): string =>
  typeof value === 'string' ? value.replaceAll(/<[^>]*>?/g, '').trim() : ''

const isAiCover = (action: string) =>
  action === 'aigc_cover_generate' || action === 'aigc_cover_refund'

/**
 * Outside zh-Hans the server's action_text wins. In zh-Hans the description goes first, unless it
 * merely repeats the action code or belongs to an AI cover.
 */
export function creditActionLabel({ action, ...record }: CreditRecord): string {
  const actionText = plainCreditText(record.action_text)
  const description = plainCreditText(record.description)
  if (currentLocale() !== 'zh-Hans' && actionText) return actionText
  const isWorded = !isAiCover(action) && description !== action
  return (
    (isWorded && description) || actionText || translate('profile.credit_history.credit_change')
  )
}

/**
 * The longest phrase stands first because the search below takes the first match, and its length
 * sets the limit.
 */
const GENERATION = ['生成音乐扣除积分', '生成音乐', 'Music Generation', '扣除积分']

/**
 * A generation record needs a description more than four characters longer than the known phrase:
 * with "生成音乐", nine characters are shown and eight are not.
 */
export function creditRecordShowsDescription(record: CreditRecord): boolean {
  const { action } = record
  const description = plainCreditText(record.description)
  const repeats = [action, '', creditActionLabel(record)].includes(description)
  if (isAiCover(action) || repeats) return false
  if (action !== 'music_generation' && action !== 'song_generation') return true
  const word = GENERATION.find((known) => description.includes(known))
  return !word || description.length > word.length + 4
}

/**
 * The type code decides only if no text is left. The two Chinese texts are matched literally, so
 * that they too appear in the user's language.
 */
export function creditBatchSourceLabel(batch: CreditBatch): string {
  const { source_type: type = '' } = batch
  const told = plainCreditText(batch.source_type_text)
  const description = plainCreditText(batch.description)
  const text = told || (isAiCover(type) || description === type ? '' : description)
  if (text === '每日任务' || (!text && type === 'daily_task')) {
    return translate('profile.tasks_center.daily_tasks')
  }
  if (text === '系统赠送' || (!text && type === 'system_gift')) {
    return translate('profile.expiring_credits_modal.system_gift')
  }
  return text || translate('profile.expiring_credits_modal.other_source')
}

/**
 * Counts calendar days: 0 is today. An active batch whose end has passed stays in the list with 0
 * or less.
 */
export interface ExpiringBatch extends CreditBatch {
  daysUntilExpiry: number
}

/** Returns credits that expire within 30 days, the soonest first. Days follow this phone's calendar. */
export function expiringBatches(batches: CreditBatch[], now = Date.now()): ExpiringBatch[] {
  const endOf = ({ expire_time }: CreditBatch) => parseDateTime(expire_time, 'end')
  // Local midnight. Two midnights can lie 23 or 25 hours apart when the clocks change, hence the
  // rounding below: 23 / 24 still gives one day.
  const dayOf = (time: number) => new Date(time).setHours(0, 0, 0, 0)
  return batches
    .filter((batch) => batch.status === 'active' && endOf(batch) <= now + SOON_DAYS * DAY)
    .toSorted((a, b) => endOf(a) - endOf(b))
    .map((batch) =>
      Object.assign({}, batch, {
        daysUntilExpiry: Math.round((dayOf(endOf(batch)) - dayOf(now)) / DAY),
      }),
    )
}

/**
 * Zero and negative days share the text for today.
 */
export function expiryText(days: number): string {
  if (days <= 0) return translate('profile.expiring_credit_card.expires_today')
  if (days === 1) return translate('profile.expiring_credit_card.expires_in_1_day')
  return translate('profile.expiring_credit_card.expires_in_days', { value1: days })
}
