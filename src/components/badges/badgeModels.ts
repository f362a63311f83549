/** The badges that have a 3D model, and a check whether this phone can show one. */
import type { BadgeModelLevel, BadgeModelSeries } from '@/render/badge3d/types'
import { getSystemInfoCached } from '@/utils/systemInfo'

const OLDEST_IOS = 15

/** The model and its levels, by the server's series code. */
export const badgeModelTable: Record<
  string,
  { model: BadgeModelSeries; levels: BadgeModelLevel[] } | undefined
> = {
  milestone_plays: { model: 'plays', levels: [1, 2, 3] },
  milestone_evidence: { model: 'evidence', levels: [1, 2, 3] },
}

export function supportsBadge3d({ osName, osVersion } = getSystemInfoCached()): boolean {
  if (osName.toLowerCase() !== 'ios') return true
  return Number(/\d+/.exec(osVersion)?.[0] ?? 0) >= OLDEST_IOS
}

/** Returns the address of the same picture in a version that WebGL may use. */
export function modelTexture(url = ''): string {
  if (!url) return ''
  const [address = '', ...fragment] = url.split('#')
  const joint = address.includes('?') ? '&' : '?'
  return [`${address}${joint}webgl_texture=1`, ...fragment].join('#')
}
