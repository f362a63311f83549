/**
 * Chooses the badges in the head of a profile: the chart's honour, the worn badge, and the best badge of
 * each series.
 */
import type { DisplayBadge } from '@/components/badges/userBadge'
import { type BadgeWall, countOwnedBadges, honorIconOf } from '@/utils/badges'

/**
 * The key is unique within a strip: there is at most one honour and one badge per series, and the
 * prefixes keep an honour apart from a series with the same code.
 */
export interface BadgeStripEntry {
  key: string
  kind: 'wave' | 'equipped' | 'owned'
  title: string
  icon: string
}

/**
 * Common shape for a level on the wall and the worn badge. The icon can come under either name,
 * and icon_url wins.
 */
interface OwnedBadge {
  code: string
  series_code?: string
  title?: string
  icon_url?: string
  iconUrl?: string
}

const MOST = 7

/** Asks the media host for a small version. SVG files don't need one. */
export function badgeThumbnail(url: string): string {
  // An address that already asks for a conversion stays as it is, or it would ask twice. The
  // pattern also finds .svg before a query or a fragment, as in b.svg?v=1.
  if (!url || url.includes('imageMogr2/') || /\.svg(?:[?#]|$)/i.test(url)) return url
  // The fragment has to stay behind the query, so it is split off here and joined on again at the
  // end.
  const [address, ...fragment] = url.split('#')
  const joint = address.includes('?') ? '&' : '?'
  return [`${address}${joint}imageMogr2/thumbnail/96x96`, ...fragment].join('#')
}

function chartHonor({ active_honors = [] }: BadgeWall): BadgeStripEntry[] {
  // A rank that is 0 or absent sorts last. The wall's own list keeps its order, as toSorted
  // returns a copy.
  const [best] = active_honors
    .filter(({ kind, status }) => kind === 'wave_rank' && status !== 'expired')
    .toSorted((a, b) => (a.source_rank || Infinity) - (b.source_rank || Infinity))
  if (!best) return []
  const icon = badgeThumbnail(best.icon_url || honorIconOf(best.code))
  return [{ key: `wave:${best.code}`, kind: 'wave', title: best.title ?? '', icon }]
}

/** `worn` is used when the wall names no worn badge. */
export function composeBadgeStrip(
  wall: BadgeWall,
  worn?: DisplayBadge,
): { entries: BadgeStripEntry[]; total: number } {
  const equipped: OwnedBadge | undefined = wall.equipped_badge ?? worn
  const best = (wall.series ?? []).flatMap(({ code, name, levels = [] }): OwnedBadge[] => {
    // Takes the highest owned level. A series without one returns an empty list, which flatMap
    // drops.
    const [level] = levels.filter(({ owned }) => owned).toSorted((a, b) => b.level_no - a.level_no)
    return level ? [{ ...level, series_code: code, title: level.title || name }] : []
  })
  const bySeries = new Map<string, OwnedBadge>()
  // The worn badge goes first and each series keeps its first entry, so a worn level 1 hides an
  // owned level 2 of the same series.
  for (const badge of equipped ? [equipped, ...best] : best) {
    // A badge that names no series counts as a series of its own.
    const series = badge.series_code || badge.code
    if (!bySeries.has(series)) bySeries.set(series, badge)
  }
  const owned = [...bySeries].map(([series, badge]): BadgeStripEntry => ({
    key: `owned:${series}`,
    kind: badge.code === equipped?.code ? 'equipped' : 'owned',
    title: badge.title ?? '',
    icon: badgeThumbnail(badge.icon_url || badge.iconUrl || ''),
  }))
  // The honour stands in front, so the cut can't remove it.
  const entries = [...chartHonor(wall), ...owned].slice(0, MOST)
  // The maximum keeps the total from falling below the number of entries shown.
  return { entries, total: Math.max(countOwnedBadges(wall), entries.length) }
}
