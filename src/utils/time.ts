/** Times as the server writes them, and as people read them. */
import { currentLocale, translate } from '@/locales/translate'
import { minutesPassed } from './minuteClock'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const dayLengthMs = 24 * HOUR

/** The offset of server times that name no time zone. */
const utc8OffsetMs = 8 * HOUR

const DATE = /^(\d{4})[-/](\d{2})[-/](\d{2})$/
const DATE_TIME =
  /^(\d{4})[-/](\d{2})[-/](\d{2})(?:[ Tt](\d{2}):(\d{2})(?::(\d{2})(?:\.(\d{1,9}))?)?(?:([Zz])|([+-])(\d{2}):?(\d{2}))?)?$/

type Moment = Date | number | string

/**
 * Reads a time of the server in ms; NaN if it is invalid. With the edge "end", a date without a time stands
 * for its last second.
 */
export function parseDateTime(text?: string | null, edge: 'start' | 'end' = 'start'): number {
  const parts = DATE_TIME.exec(String(text ?? '').trim()) // a server may send a number
  if (!parts) return NaN
  const [year, month, day] = parts.slice(1, 4).map(Number) as [number, number, number]
  const atEnd = edge === 'end' && parts[4] === undefined
  const [hours, minutes, seconds] = atEnd
    ? [23, 59, 59]
    : [Number(parts[4] ?? 0), Number(parts[5] ?? 0), Number(parts[6] ?? 0)]
  if (hours > 23 || minutes > 59 || seconds > 59) return NaN

  const milliseconds = Number((parts[7] ?? '').slice(0, 3).padEnd(3, '0'))
  const read = new Date(0)
  read.setUTCFullYear(year, month - 1, day) // `Date.UTC` would read the years 0 to 99 as 19xx
  read.setUTCHours(hours, minutes, seconds, milliseconds)
  const isRealDay =
    read.getUTCFullYear() === year && read.getUTCMonth() === month - 1 && read.getUTCDate() === day
  return isRealDay ? read.getTime() - zoneOffset(parts[8], parts[9], parts[10], parts[11]) : NaN
}

function zoneOffset(utc?: string, sign?: string, hours?: string, minutes?: string): number {
  if (utc) return 0
  if (!sign) return utc8OffsetMs
  if (Number(hours) > 23 || Number(minutes) > 59) return NaN
  return (sign === '-' ? -1 : 1) * (Number(hours) * HOUR + Number(minutes) * MINUTE)
}

/** Reads a date without a time as local midnight, so that it is the same day in every time zone. */
function toLocalDate(value: Moment): Date {
  if (typeof value !== 'string') return new Date(value)
  const day = DATE.exec(value.trim())
  if (!day || Number.isNaN(parseDateTime(value))) return new Date(parseDateTime(value))
  const midnight = new Date(2000, 0, 1)
  midnight.setFullYear(Number(day[1]), Number(day[2]) - 1, Number(day[3]))
  return midnight
}

export const twoDigits = (value: number): string => String(value).padStart(2, '0')

/** Undefined for an invalid time. */
function readMoment(value?: Moment | null): Date | undefined {
  if (value === undefined || value === null || value === '') return undefined
  const date = toLocalDate(value)
  return Number.isNaN(date.getTime()) ? undefined : date
}

const looks = {
  day: { dateStyle: 'medium' },
  moment: { dateStyle: 'medium', timeStyle: 'short', hourCycle: 'h23' },
  dayOfYear: { month: 'numeric', day: 'numeric' },
} satisfies Record<string, Intl.DateTimeFormatOptions>
const fallbacks = { day: 'YYYY-MM-DD', moment: 'YYYY-MM-DD HH:mm', dayOfYear: 'MM-DD' }
const formats = new Map<string, Intl.DateTimeFormat>()

/** Formats a time for the user, in the app's language and the phone's time zone. Returns "" for an invalid one. */
function show(look: keyof typeof looks, value?: Moment | null): string {
  const date = readMoment(value)
  if (!date) return ''
  const locale = currentLocale()
  // For an unknown language, the browser would write the date as in another one.
  if (!Intl.DateTimeFormat.supportedLocalesOf(locale).length) {
    return formatDateTime(date, fallbacks[look])
  }
  const key = `${locale} ${look}`
  const plain = { calendar: 'gregory', numberingSystem: 'latn', timeZone: 'UTC' }
  const format = formats.get(key) ?? new Intl.DateTimeFormat(locale, { ...looks[look], ...plain })
  formats.set(key, format)
  // Kept formats would go on with the time zone in which the phone was then.
  return format.format(date.getTime() - date.getTimezoneOffset() * MINUTE)
}

/** "Jan 24, 2027" or "24.01.2027" */
export const formatDay = (value?: Moment | null): string => show('day', value)
export const formatMoment = (value?: Moment | null): string => show('moment', value)
/** "1/24" or "24.1." */
export const formatDayOfYear = (value?: Moment | null): string => show('dayOfYear', value)

/** Formats a time for file names and records, in the phone's time zone. Returns "" for an invalid one. */
export function formatDateTime(value: Moment | null | undefined, pattern: string): string {
  const date = readMoment(value)
  if (!date) return ''
  const tokens: Record<string, string> = {
    YYYY: String(date.getFullYear()).padStart(4, '0'),
    MM: twoDigits(date.getMonth() + 1),
    DD: twoDigits(date.getDate()),
    HH: twoDigits(date.getHours()),
    mm: twoDigits(date.getMinutes()),
    ss: twoDigits(date.getSeconds()),
  }
  return pattern.replace(/YYYY|MM|DD|HH|mm|ss/g, (token) => tokens[token]!)
}

export const formatDateYmd = (value?: Moment | null): string => formatDateTime(value, 'YYYY-MM-DD')

/** "5 minutes ago", and after a week the date, usually with the time. */
export function formatRelativeTime(text?: string | null, formatOld = formatMoment): string {
  const instant = parseDateTime(text)
  if (Number.isNaN(instant)) return ''
  void minutesPassed.value // updates the screen every minute
  const elapsed = Math.max(0, Date.now() - instant)
  if (elapsed < MINUTE) return translate('song.comments.just_now')
  if (elapsed < HOUR) {
    return translate('ui.time_utils.minutes_ago', { value1: Math.floor(elapsed / MINUTE) })
  }
  if (elapsed < dayLengthMs) {
    return translate('ui.time_utils.hours_ago', { value1: Math.floor(elapsed / HOUR) })
  }
  if (elapsed < 7 * dayLengthMs) {
    return translate('ui.time_utils.days_ago', { value1: Math.floor(elapsed / dayLengthMs) })
  }
  return formatOld(text)
}

/** 125 → "2:05" */
export function formatSecondsClock(seconds: number): string {
  if (!Number.isFinite(seconds) || seconds < 0) return '0:00'
  return `${Math.floor(seconds / 60)}:${twoDigits(Math.floor(seconds % 60))}`
}

/** "1:02:03" → 3723 */
export function parseClockToSeconds(text?: unknown): number {
  if (typeof text !== 'string' || !text) return 0
  const parts = text.split(':').map((part) => Number.parseInt(part, 10) || 0)
  return parts.length > 3 ? 0 : parts.reduce((total, part) => total * 60 + part, 0)
}

/** 12,500 → "1.3w" (ten thousands), 1,000 → "1.0k" */
export function formatCompactCount(count: number): string {
  if (typeof count !== 'number' || !(count >= 0)) return '0'
  const inUnits = (size: number) => (Math.round((count * 10) / size) / 10).toFixed(1)
  if (count >= 10_000) return `${inUnits(10_000)}w`
  if (count >= 1_000) return `${inUnits(1_000)}k`
  return String(count)
}

/** The last millisecond of the server's calendar day. */
export function endOfUtc8Day(now = Date.now()): number {
  return (
    Math.floor((now + utc8OffsetMs) / dayLengthMs) * dayLengthMs - utc8OffsetMs + dayLengthMs - 1
  )
}

/** "2026-08-01 00:00:00.000" by the server's clock, wherever the phone is. */
export function formatUtc8LogTime(instant: number): string {
  return new Date(instant + utc8OffsetMs).toISOString().replace('T', ' ').slice(0, -1)
}

/** "2026-08-01 00:00" */
export const formatUtc8Minutes = (seconds: number): string =>
  formatUtc8LogTime(seconds * 1000).slice(0, 16)

/** Whole seconds, rounded up; 0 once the time has come. */
export function secondsUntil(end: number, now = Date.now()): number {
  return Math.max(0, Math.ceil((end - now) / 1000))
}
