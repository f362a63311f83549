/** The reason for opening the membership page. An order within half an hour reports it. */
import { storage } from '@/runtime/storage'
import { logservClient } from '@/services/logserv'
import { appendToPage, currentRoute, ENTRY_NAME, entryText, newTraceId } from '@/utils/entryContext'
import { asRecord, firstFilled, recordOf, positiveWhole } from '@/utils/serverFields'

/**
 * Optional fields are left out rather than empty after normalizing, so they add no blank
 * parameters to an address or a report.
 */
export interface MembershipEntryContext {
  /** The kind of place that led here: "chat", "song_download" … */
  entry: string
  source_scene?: string
  trigger?: string
  badge_code?: string
  badge_type?: string
  campaign_code?: string
  task_code?: string
  from_page: string
  source_page: string
  trace_id: string
  target_user_id?: number
  comment_id?: number
  song_id?: number
  /** In ms. */
  touch_time: number
  /** Only for campaigns. */
  auto_popup?: boolean
}

export const membershipPagePath = '/pages/features/membership'

const STORAGE_KEY = 'qova_membership_entry_context'
const LIFETIME = 30 * 60_000
const LONGEST_JSON = 1024

const TEXT_FIELDS = [
  'source_scene',
  'trigger',
  'badge_code',
  'badge_type',
  'campaign_code',
  'task_code',
] as const
const ID_FIELDS = ['target_user_id', 'comment_id', 'song_id'] as const

/** Null without a valid `entry`. */
export function normalizeMembershipEntryContext(raw: unknown): MembershipEntryContext | null {
  const given = asRecord(raw)
  const entry = entryText(given.entry)
  // A capital, a leading digit or an empty entry ends here, and callers then neither store nor
  // append anything.
  if (!ENTRY_NAME.test(entry)) return null

  const texts = TEXT_FIELDS.map((name) => [name, entryText(given[name])] as const)
  const ids = ID_FIELDS.map((name) => [name, positiveWhole(given[name])] as const)
  const fromPage = entryText(given.from_page)
  // The two pages stand in for each other: with only `from_page` "a" both become "a", and with
  // neither both become the current route.
  const sourcePage = entryText(given.source_page) || fromPage || currentRoute()
  // Copies known fields only, so `stored_at` is dropped when a stored record passes through again.
  // A `touch_time` that is already valid is kept, and the current time is used only without one.
  return {
    entry,
    ...Object.fromEntries(texts.filter(([, text]) => text)),
    from_page: fromPage || sourcePage,
    source_page: sourcePage,
    trace_id: entryText(given.trace_id) || newTraceId(entry),
    ...Object.fromEntries(ids.filter(([, id]) => id)),
    touch_time: positiveWhole(given.touch_time) ?? Date.now(),
    ...(entry === 'campaign' && {
      auto_popup: [true, 'true', '1', 1].includes(given.auto_popup),
    }),
  }
}

/**
 * Returns the address unchanged if the context is invalid. The path of the membership page is
 * passed along because other pages must not receive these parameters.
 */
export function appendMembershipContext(url: string, raw: unknown): string {
  const context = normalizeMembershipEntryContext(raw)
  return context ? appendToPage(url, membershipPagePath, context) : url
}

export const membershipPageUrl = (raw: unknown): string =>
  appendMembershipContext(membershipPagePath, raw)

export function saveMembershipEntryContext(raw: unknown): void {
  const context = normalizeMembershipEntryContext(raw)
  if (!context) return
  // The age counts from saving, not from `touch_time`, which may be older.
  const record = { ...context, stored_at: Date.now() }
  // A record of more than 1024 characters, `stored_at` included, isn't written, and one stored
  // earlier stays in place.
  if (JSON.stringify(record).length <= LONGEST_JSON) storage.keep(STORAGE_KEY, record)
}

export function loadMembershipEntryContext(): MembershipEntryContext | null {
  const stored = recordOf(storage.get(STORAGE_KEY))
  if (!stored) return null
  // The limit is inclusive: after exactly 1,800,000 ms the record is still used, one ms later it
  // is removed. One without `stored_at` counts as expired.
  if (stored.stored_at && Date.now() - stored.stored_at <= LIFETIME) {
    return normalizeMembershipEntryContext(stored)
  }
  storage.remove(STORAGE_KEY)
  return null
}

/**
 * The keys are the steps that callers may pass, and the values are the event names that are sent.
 */
export const membershipFunnelEvents = {
  entry: 'membership_page_view',
  purchase_click: 'membership_purchase_button_click',
  payment_page: 'membership_payment_page_view',
  pay_success: 'membership_pay_success',
} as const

export function trackMembershipFunnel(
  step: keyof typeof membershipFunnelEvents,
  context?: Partial<MembershipEntryContext> | null,
  extra: Record<string, unknown> = {},
): void {
  // The order of the fields matters: the funnel's own fields replace those of the same name in the
  // context, and `extra` comes last, so a caller can replace even `metric`.
  logservClient.track(membershipFunnelEvents[step], {
    ...context,
    funnel_name: 'membership_purchase',
    funnel_step: step,
    entry_source: firstFilled(context?.entry, 'direct'),
    metric: 'pv',
    ...extra,
  })
}
