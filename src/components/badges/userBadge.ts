/** The small badges beside a name, for a membership or an achievement. */
import type { Locale } from '@/locales/translate'
import { buildEnv } from '@/utils/buildEnv'
import { asRecord } from '@/utils/serverFields'

export interface DisplayBadge {
  /** For a membership, "non_member", "hunter", "artist" or "legend". */
  code: string
  /** "membership", "achievement" or "honor". If both this and `group` are missing, the badge is for a membership. */
  type?: string
  group?: string
  /** The membership behind the badge. */
  membership?: unknown
  icon_url?: string
  iconUrl?: string
  /** More data for analytics. */
  tracking?: Record<string, unknown>
}

export const badgeKind = ({ type, group }: DisplayBadge): string => type || group || 'membership'

/** Returns the badges beside a name that their owner allows to be shown. */
export function getVisibleCommentBadges(user?: unknown): DisplayBadge[] {
  const { badges, primary_badge, privacy_settings } = asRecord(user)
  const privacy = asRecord(privacy_settings)
  const all: DisplayBadge[] =
    Array.isArray(badges) && badges.length ? badges : primary_badge ? [primary_badge] : []
  const shown = all.filter((badge) => {
    if (!badge?.code || badge.code === 'non_member') return false
    return badgeKind(badge) === 'membership'
      ? privacy.membership_badge_visible !== false && Boolean(badge.membership)
      : privacy.badge_wall_visible !== false
  })
  return shown.filter(({ code }, place) => shown.findIndex((one) => one.code === code) === place)
}

const signs: Record<string, string> = {
  non_member: 'non_member',
  hunter: 'week_member',
  artist: 'month_member',
  legend: 'year_member',
}
/** Languages with their own pictures. */
const LANGUAGES = new Set(
  'zh-Hans en zh-Hant ja ko es fr de pt it ru ar hi th vi id ms fil'.split(' '),
)

function membershipIcon(code: string, locale: Locale): string | undefined {
  const sign = signs[code]
  if (!sign) return undefined
  const language = LANGUAGES.has(locale) ? locale : 'en'
  const file = language === 'zh-Hans' ? `${sign}.png` : `${sign}-v2.svg`
  return `${buildEnv.MEDIA_URL}/icon/vip_icon/${language}/${file}`
}

export const badgeIcon = (badge: DisplayBadge, locale: Locale): string =>
  (badgeKind(badge) === 'membership' && membershipIcon(badge.code, locale)) ||
  badge.icon_url ||
  badge.iconUrl ||
  ''

const MOST_REMEMBERED = 200
const seen = new Set<string>()

/** Returns true the first time it is called with this key. Only the newest 200 keys are remembered. */
export function isFirstSight(key: string): boolean {
  if (seen.has(key)) return false
  if (seen.size >= MOST_REMEMBERED) seen.delete(seen.values().next().value!)
  seen.add(key)
  return true
}
