/** Texts and progress for one level of a badge series. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { BadgeLevel, BadgeSeries } from '@/utils/badges'
import { countOf } from '@/utils/serverFields'

/** Expects `levels` from the lowest to the highest. */
export const chooseLevel = (levels: BadgeLevel[], wanted: number): BadgeLevel | undefined =>
  levels.find(({ level_no }) => level_no === wanted) ??
  levels.findLast(({ owned }) => owned) ??
  levels.find(({ claimable }) => claimable) ??
  levels[0]

const units: [part: string, key: PlainMessageKey][] = [
  ['days', 'membership.pricing_cards.days'],
  ['play', 'profile.badge_detail.times_played'],
  ['evidence', 'profile.badge_detail.message'],
]

function unitOf({ metric_code = '' }: BadgeSeries): string {
  const known = units.find(([part]) => metric_code.includes(part))
  return translate(known?.[1] ?? 'profile.badge_detail.first')
}

export function stateText(series: BadgeSeries, level: BadgeLevel, isWorn: boolean): string {
  if (level.owned) {
    return translate(isWorn ? 'profile.badge_detail.wearing' : 'profile.badge_detail.obtained')
  }
  if (level.claimable) return translate('profile.badge_detail.achieved_waiting_to_be_collected')
  return level.threshold
    ? translate('profile.badge_detail.reach_to_light_up', {
        value1: level.threshold,
        value2: unitOf(series),
      })
    : translate('profile.badge_detail.continue_to_accumulate_and_you_can')
}

/** Words for a goal, as in "reach 100". A description isn't shown if it only tells the goal of the level. */
const goals = /达到|累计|完成|解锁|点亮/

export function explanationOf(series: BadgeSeries, level: BadgeLevel): string {
  const text = (series.description || level.description || '').trim()
  const repeats = level.threshold && text.includes(String(level.threshold)) && goals.test(text)
  return repeats ? '' : text
}

export interface BadgeProgress {
  level: BadgeLevel
  value: number
  threshold: number
  /** From 0 to 1. */
  share: number
}

/** Returns the progress to this level, or to the next one if the user owns it. */
export function progressOf(
  { acquisition_type, metric_value }: BadgeSeries,
  levels: BadgeLevel[],
  level: BadgeLevel,
): BadgeProgress | undefined {
  if (acquisition_type !== 'milestone') return undefined
  const target = level.owned ? levels.find((one) => !one.owned && !one.claimable) : level
  if (!target?.threshold) return undefined
  const value = countOf(metric_value)
  const { threshold } = target
  return { level: target, value, threshold, share: Math.min(1, Math.max(0, value / threshold)) }
}

export const levelStateText = ({ owned, claimable }: BadgeLevel): string => {
  if (owned) return translate('profile.badge_detail.received')
  return translate(
    claimable ? 'profile.badge_detail.to_be_collected' : 'profile.badge_detail.not_unlocked',
  )
}
