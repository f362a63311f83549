/** Badges as the server tells of them, and what every page that shows them knows. */
import { buildEnv } from './buildEnv'

export interface BadgeLevel {
  code: string
  level_no: number
  title?: string
  description?: string
  icon_url?: string
  owned?: boolean
  claimable?: boolean
  equipped?: boolean
}

export interface BadgeSeries {
  code: string
  name: string
  levels?: BadgeLevel[]
}

/** A place on a chart; those that have expired are history. */
export interface HonorBadge {
  kind: string
  code: string
  status: string
  title?: string
  icon_url?: string
  source_rank?: number
}

export interface EquippedBadge {
  code: string
  series_code?: string
  title?: string
  icon_url?: string
}

export interface BadgeWall {
  /** Only false hides it. */
  visible?: boolean
  series?: BadgeSeries[]
  equipped_badge?: EquippedBadge | null
  wave_badge?: { code: string; icon_url?: string } | null
  active_honors?: HonorBadge[]
  honor_history?: HonorBadge[]
}

const honorIcon = (name: string) => `${buildEnv.MEDIA_URL}/icon/task_center/${name}.png`

/** Of the weekly chart's honours, by their code. */
export const honorIconUrls: Record<string, string> = {
  wave_champion: honorIcon('sheaf-rank-1'),
  wave_top10: honorIcon('sheaf-rank-10'),
  wave_top100: honorIcon('sheaf-rank-100'),
}

export const honorIconOf = (code: string): string =>
  honorIconUrls[code] ?? honorIconUrls.wave_champion

/** A series counts once, whatever its level, and so does the chart. */
export function countOwnedBadges(wall?: BadgeWall | null): number {
  if (!wall) return 0
  const { series = [], active_honors = [], honor_history = [], wave_badge } = wall
  const owned = series.filter(({ levels }) => levels?.some((level) => level.owned))
  const honors = [...active_honors, ...honor_history].filter(({ kind }) => kind !== 'wave_rank')
  return owned.length + honors.length + (wave_badge ? 1 : 0)
}
