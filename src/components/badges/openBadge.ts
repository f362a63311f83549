/** Opens the page of a single badge. */
import { openPage } from '@/services/openPage'
import { buildUrl } from '@/runtime/navigation'
import {
  badge3dPreviewPath,
  type BadgeCelebration,
  type FestivalBadgeHandover,
  isFestivalImagePlaque,
} from '@/utils/badges'

/** Passes the badge on to the 3D preview, which then needn't load it. */
export const openPlaque = (url: string, badge: FestivalBadgeHandover): Promise<void> =>
  openPage(url, {
    // The opened page calls this function with its own callback and receives the badge
    // immediately, without a request.
    requestFestivalBadgeData: (receive: (badge: FestivalBadgeHandover) => void) => receive(badge),
  })

export function openCelebrationBadgeView(celebration: BadgeCelebration): void {
  const { series_code, level_no, title, description, icon_url, awarded_at } = celebration
  const { interactive_3d_enabled, presentation_config } = celebration
  // The preview is only for image plaques whose 3D view is enabled. Other badges go to the detail
  // page, which gets just the series and the level in its address.
  if (
    !interactive_3d_enabled ||
    !isFestivalImagePlaque(series_code, presentation_config?.model_key)
  ) {
    const query = { series: series_code, level: level_no }
    return void openPage(buildUrl('/pages/profile/badge-detail', query))
  }
  // Built from the celebration alone. It knows no other levels of the series, so `levels` is
  // empty, and `awarded_at` serves both as the time of the claim and as the date shown.
  void openPlaque(badge3dPreviewPath(series_code, level_no), {
    series: {
      code: series_code,
      name: title,
      description,
      category: 'festival',
      acquisition_type: 'event',
      interactive_3d_enabled,
      levels: [],
    },
    level: {
      code: celebration.badge_code,
      level_no,
      title,
      description,
      icon_url,
      owned: true,
      claimed_at: awarded_at,
      presentation_config,
    },
    acquiredDate: awarded_at,
  })
}
