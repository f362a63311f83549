/** The three honours of the weekly chart, with their texts. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { BadgeModelLevel } from '@/render/badge3d/types'
import {
  type BadgeWall,
  type HonorBadge,
  honorDaysLeft,
  honorRetentionText,
  periodText,
} from '@/utils/badges'
import { formatDayOfYear } from '@/utils/time'

/**
 * What an honour shows when the server sends no title or description of its own. `level` picks the
 * 3D model and is not a place in the chart.
 */
interface HonorKind {
  level: BadgeModelLevel
  titleKey: PlainMessageKey
  nameKey: PlainMessageKey
  descriptionKey: PlainMessageKey
}

/**
 * Keyed by honour code. Besides supplying texts, a key here makes a code count as a chart honour
 * in chartHonors and lets useHonor open it, so a new honour needs its entry here. The `undefined`
 * in the type makes callers handle unknown codes.
 */
export const honorKinds: Record<string, HonorKind | undefined> = {
  wave_champion: {
    level: 1,
    titleKey: 'profile.badges.champion_title',
    nameKey: 'profile.badges.champion_name',
    descriptionKey: 'profile.badges.champion_description',
  },
  wave_top10: {
    level: 2,
    titleKey: 'profile.badges.top_ten_title',
    nameKey: 'profile.badges.top_ten_name',
    descriptionKey: 'profile.badges.top_ten_description',
  },
  wave_top100: {
    level: 3,
    titleKey: 'profile.badges.top_hundred_title',
    nameKey: 'profile.badges.top_hundred_name',
    descriptionKey: 'profile.badges.top_hundred_description',
  },
}

/** Returns the chart's honours, newest first. */
export const chartHonors = ({ active_honors = [], honor_history = [] }: BadgeWall): HonorBadge[] =>
  [...active_honors, ...honor_history]
    .filter(({ kind, code }) => kind === 'wave_rank' || honorKinds[code])
    .toSorted((a, b) => String(b.awarded_at ?? '').localeCompare(String(a.awarded_at ?? '')))

/**
 * Relies on `honors` being sorted newest first, as chartHonors returns them: with an empty
 * `period` the first match is then the latest. A given week must match exactly, and there is no
 * fallback to another one.
 */
export const findHonor = (
  honors: HonorBadge[],
  code: string,
  period = '',
): HonorBadge | undefined =>
  honors.find((honor) => honor.code === code && (!period || honor.period_key === period))

/**
 * Needs both dates. If either gives no text, the result is empty and the caller decides what to
 * show instead.
 */
function displayPeriod({ awarded_at, expires_at }: HonorBadge): string {
  const start = formatDayOfYear(awarded_at)
  const end = formatDayOfYear(expires_at)
  return start && end ? translate('profile.badges.honor_retention_period', { start, end }) : ''
}

const leftText = ({ expires_at }: HonorBadge) => honorRetentionText(honorDaysLeft(expires_at))

/**
 * An honour without a status counts as still running, as just 'expired' leads to the display
 * period.
 */
export function validityText(honor: HonorBadge): string {
  if (honor.status !== 'expired') return leftText(honor)
  return displayPeriod(honor) || translate('profile.badges.honor_archived')
}

/** Returns the text for the list of earlier honours. */
export function historyLine(honor: HonorBadge): string {
  // Empty parts are filtered out before joining, so no separator is left dangling. An expired
  // honour of 2026-12-07 without an end date gives just "Weekly chart · Dec 7, 2026".
  const period = honor.period_key
  return [
    period && translate('profile.badges.weekly_chart_period', { period: periodText(period) }),
    honor.status === 'expired' ? displayPeriod(honor) : leftText(honor),
  ]
    .filter(Boolean)
    .join(' · ')
}
