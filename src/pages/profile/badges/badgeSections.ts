/** Sorts a person's badges into the sections of their page. */
import type { PlainMessageKey } from '@/locales/translate'
import {
  type BadgeLevel,
  type BadgeSeries,
  type BadgeWall,
  eventBadgeYear,
  isEventBadgeSeries,
  isLeveledBadgeSeries,
  sortedLevels,
} from '@/utils/badges'

export interface BadgeSeriesSummary {
  series: BadgeSeries
  /** The level whose picture represents the series. */
  badge: BadgeLevel
  /** The highest owned level; 0 for none. */
  ownedLevel: number
  maxLevel: number
  claimableCount: number
  /** True if `badge` is the one beside the user's name. */
  isEquipped: boolean
}

export function summarize({ series = [], equipped_badge }: BadgeWall): BadgeSeriesSummary[] {
  return series.flatMap((one) => {
    const levels = sortedLevels(one)
    const [first] = levels
    if (!first) return []
    const owned = levels.findLast((level) => level.owned)
    const claimable = levels.filter((level) => level.claimable)
    const ownedLevel = owned?.level_no ?? 0
    const next = levels.find((level) => !level.owned && level.level_no > ownedLevel)
    const badge = owned ?? claimable.at(-1) ?? next ?? first
    return {
      series: { ...one, levels },
      badge,
      ownedLevel,
      maxLevel: levels.at(-1)!.level_no,
      claimableCount: claimable.length,
      isEquipped: badge.equipped === true || badge.code === equipped_badge?.code,
    }
  })
}

export interface BadgeWallSection {
  key: string
  titleKey?: PlainMessageKey
  textKey?: PlainMessageKey
  items: BadgeSeriesSummary[]
}

const isOf =
  (...categories: string[]) =>
  (series: BadgeSeries) =>
    !isEventBadgeSeries(series) && categories.includes(series.category ?? '')

const kinds: (Omit<BadgeWallSection, 'items'> & { takes(series: BadgeSeries): boolean })[] = [
  {
    key: 'milestone',
    titleKey: 'profile.badges.milestone_achievements',
    textKey: 'profile.badges.record_every_step_forward_on_the',
    takes: isOf('creation', 'streak', 'active', 'evidence', 'plays'),
  },
  {
    key: 'genre',
    titleKey: 'profile.badges.music_style_exploration',
    textKey: 'profile.badges.explore_diverse_music_styles_and_create',
    takes: isOf('genre'),
  },
  {
    key: 'limited',
    titleKey: 'profile.badges.limited_time_commemoration',
    textKey: 'profile.badges.collect_limited_honors_that_only_appear',
    takes: isEventBadgeSeries,
  },
  {
    key: 'task',
    titleKey: 'profile.badges.mission_badge',
    textKey: 'profile.badges.complete_special_challenges_and_collect_exclusive',
    takes: isOf('task'),
  },
  { key: 'unassigned', takes: () => true },
]

export const sectionOf = (series: BadgeSeries) => kinds.find(({ takes }) => takes(series))!

/** Returns the sections to show. The milestones also appear when they hold only the chart's medal. */
export function sectionsOf(items: BadgeSeriesSummary[], hasWave: boolean): BadgeWallSection[] {
  return kinds.flatMap((kind) => {
    const { key, titleKey, textKey } = kind
    const found = items.filter(({ series }) => sectionOf(series) === kind)
    const isShown = found.length > 0 || (hasWave && key === 'milestone')
    return isShown ? { key, titleKey, textKey, items: found } : []
  })
}

/** Returns "LV.1/LV.3", or the year of a festival. */
export function levelLine({ series, ownedLevel, maxLevel }: BadgeSeriesSummary, isSelf: boolean) {
  const year = eventBadgeYear(series)
  if (year || !isLeveledBadgeSeries(series)) return year
  return isSelf ? `LV.${ownedLevel}/LV.${maxLevel}` : `LV.${ownedLevel}`
}

const wide = /[\u2E80-\u9FFF\uAC00-\uD7AF\uFF01-\uFF60]/g

/** Returns the width of a text in Latin letters. An East Asian character is as wide as two. */
export function textDisplayWidth(text: string): number {
  const plain = text.normalize('NFC')
  return [...plain].length + (plain.match(wide)?.length ?? 0)
}
