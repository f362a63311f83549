/** The server's records of badges, with the functions shared by all pages that show them. */
import { translate } from '@/locales/translate'
import { buildEnv } from './buildEnv'
import { encodeQueryString } from './queryString'
import {
  asRecord,
  firstFilled,
  type Id,
  numberOf,
  parseBoolFlag,
  positiveWhole,
  withRows,
} from './serverFields'
import { formatDay, parseDateTime } from './time'

/** The look of a badge's model. A plaque gets the shape of its own picture. */
export interface BadgePresentation {
  model_key?: string
  front_texture_url?: string
  [field: string]: unknown
}

export interface BadgeLevel {
  code: string
  level_no: number
  title?: string
  description?: string
  icon_url?: string
  owned?: boolean
  /** True if the user has reached this level, but not claimed its badge yet. */
  claimable?: boolean
  /** True if this badge is shown beside the user's name. */
  equipped?: boolean
  /** The value that the series' metric must reach for this level. */
  threshold?: number | null
  claimed_at?: string | null
  presentation_config?: BadgePresentation | null
}

export interface BadgeSeries {
  code: string
  name: string
  category?: string
  /** "milestone": reached by a metric, "task": a task's reward, "event": for an occasion only. */
  acquisition_type?: string
  interactive_3d_enabled?: boolean
  metric_code?: string
  metric_value?: number
  description?: string
  start_at?: string | null
  /** The levels in any order. */
  levels?: BadgeLevel[]
}

/** A badge for a place on a chart. It expires, and is then listed in the history. */
export interface HonorBadge {
  kind: string
  code: string
  status: string
  /** The week of the chart. */
  period_key?: string
  title?: string
  description?: string
  icon_url?: string
  source_rank?: number
  awarded_at?: string
  expires_at?: string
}

export interface EquippedBadge {
  code: string
  series_code?: string
  level_no?: number
  title?: string
  icon_url?: string
  claimed_at?: string | null
}

export interface BadgeOwner {
  id: number
  nickname?: string
  avatar?: string
  avatar_small?: string
}

export interface WaveBadge {
  code: string
  /** True if the user had a song on last week's chart. */
  active?: boolean
  icon_url?: string
  title?: string
  description?: string
}

export interface BadgeWall {
  is_self?: boolean
  user?: BadgeOwner | null
  /** The user's badges are hidden only if this is false. */
  visible?: boolean
  series?: BadgeSeries[]
  equipped_badge?: EquippedBadge | null
  claimable_count?: number
  wave_badge?: WaveBadge | null
  active_honors?: HonorBadge[]
  honor_history?: HonorBadge[]
}

/** Removes missing badges from the lists, as the server sometimes sends null. */
export const readWall = (wall: BadgeWall): BadgeWall =>
  withRows(wall, 'series', 'active_honors', 'honor_history')

const honorIcon = (name: string) => `${buildEnv.MEDIA_URL}/icon/task_center/${name}.png`

/** Icons of the weekly chart's honours, by their code. */
export const honorIconUrls: Record<string, string> = {
  wave_champion: honorIcon('sheaf-rank-1'),
  wave_top10: honorIcon('sheaf-rank-10'),
  wave_top100: honorIcon('sheaf-rank-100'),
}

export const honorIconOf = (code = ''): string => honorIconUrls[code] ?? honorIconUrls.wave_champion

export const weeklyHonorLabels: Record<string, string> = {
  wave_champion: 'NO.1',
  wave_top10: 'TOP 10',
  wave_top100: 'TOP 100',
}

/** Counts each series once, whatever its level, and the weekly chart once as well. */
export function countOwnedBadges(wall?: BadgeWall | null): number {
  if (!wall) return 0
  const { series = [], active_honors = [], honor_history = [], wave_badge } = wall
  const owned = series.filter(({ levels }) => levels?.some((level) => level.owned))
  const honors = [...active_honors, ...honor_history].filter(({ kind }) => kind !== 'wave_rank')
  return owned.length + honors.length + (wave_badge ? 1 : 0)
}

export const sortedLevels = (series?: BadgeSeries): BadgeLevel[] =>
  (series?.levels ?? []).toSorted((a, b) => a.level_no - b.level_no)

export const isEventBadgeSeries = (series?: BadgeSeries): boolean =>
  series?.acquisition_type === 'event'

/** True when the series has levels to count. */
export const isLeveledBadgeSeries = (series?: BadgeSeries): boolean =>
  !isEventBadgeSeries(series) || (series?.levels?.length ?? 0) > 1

/** The year of a festival's badge, such as "2026". */
export function eventBadgeYear(series: BadgeSeries): string {
  if (!isEventBadgeSeries(series)) return ''
  return (
    /^20\d\d/.exec(series.start_at ?? '')?.[0] ??
    /(?:^|_)(20\d\d)(?:_|$)/.exec(series.code)?.[1] ??
    ''
  )
}

const DAY = 86_400_000
/** Usual number of days if the server sends none. */
const USUAL_DAYS = 7

export function honorDaysLeft(expiresAt?: string | null, now = Date.now()): number | null {
  const end = parseDateTime(expiresAt)
  return Number.isNaN(end) ? null : Math.max(0, Math.ceil((end - now) / DAY))
}

export const honorRetentionText = (days: number | null): string =>
  (days ?? USUAL_DAYS) >= USUAL_DAYS
    ? translate('profile.badges.honor_retained_days', { days: days ?? USUAL_DAYS })
    : translate('profile.badges.honor_remaining_days', { days: days! })

/** "2026-12-14" → "Dec 14, 2026" */
export const periodText = (key = ''): string => formatDay(key) || key

export const festivalSeriesCode = 'festival_mid_autumn_2026'
export const festivalModelKey = 'festival_image_plaque'

export const isFestivalImagePlaque = (seriesCode?: string, modelKey?: string): boolean =>
  modelKey === festivalModelKey || seriesCode === festivalSeriesCode

export function badge3dPreviewPath(series_code: string, level = 1, userId?: Id): string {
  const user_id = positiveWhole(userId)
  const query = { series_code, level: level || 1, ...(user_id && { user_id }) }
  return `/pages/profile/badge-3d-preview?${encodeQueryString(query)}`
}

/** Handed to the preview by the page that opens it, so that the badge shows at once. */
export interface FestivalBadgeHandover {
  series: BadgeSeries
  level: BadgeLevel
  user?: BadgeOwner | null
  acquiredDate?: string | null
  /** Missing if the opening page doesn't know. The preview then finds out itself. */
  isSelf?: boolean
}

/** A new badge that its owner hasn't seen yet. */
export interface BadgeCelebration {
  id: Id
  badge_code: string
  series_code: string
  level_no: number
  title: string
  description: string
  icon_url: string
  awarded_at?: string
  interactive_3d_enabled: boolean
  presentation_config: BadgePresentation | null
  theme: 'mid_autumn' | 'national_day' | 'festival'
  kicker: string
  heading: string
  body: string
  primary_label: string
  secondary_label: string
  /** Time in ms between the comment that earned the badge and the celebration. */
  comment_delay_ms: number
}

const CELEBRATION_DELAY = 1_500
const LONGEST_DELAY = 5_000

const text = (value: unknown): string => (typeof value === 'string' ? value : '')

/** Returns undefined for a badge that can't be acknowledged or opened. */
function readCelebration(value: unknown): BadgeCelebration | undefined {
  const record = asRecord(value)
  const words = asRecord(record.celebration)
  if (!record.id || !record.series_code) return undefined
  const theme = text(words.theme).toLowerCase()
  return {
    id: record.id,
    badge_code: text(record.badge_code),
    series_code: text(record.series_code),
    level_no: positiveWhole(record.level_no) ?? 1,
    title: text(record.title),
    description: text(record.description),
    icon_url: text(record.icon_url),
    awarded_at: text(record.awarded_at),
    interactive_3d_enabled: parseBoolFlag(record.interactive_3d_enabled),
    presentation_config: firstFilled(record.presentation, record.presentation_config) ?? null,
    theme: theme === 'mid_autumn' || theme === 'national_day' ? theme : 'festival',
    kicker: text(words.kicker),
    heading: text(words.heading),
    body: text(words.body),
    primary_label: text(words.primary_label),
    secondary_label: text(words.secondary_label),
    comment_delay_ms: Math.min(
      LONGEST_DELAY,
      Math.max(0, numberOf(words.comment_delay_ms) ?? CELEBRATION_DELAY),
    ),
  }
}

export const readCelebrations = (list: unknown): BadgeCelebration[] =>
  (Array.isArray(list) ? list : []).flatMap((record) => readCelebration(record) ?? [])
