/** Opens the pages behind the medals. */
import type { Ref } from 'vue'
import { openPlaque } from '@/components/badges/openBadge'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showToast } from '@/runtime/feedback'
import { buildUrl, redirectTo } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'
import {
  badge3dPreviewPath,
  type BadgeOwner,
  type BadgeWall,
  honorIconUrls,
  isFestivalImagePlaque,
} from '@/utils/badges'
import type { BadgeSeriesSummary } from './badgeSections'

/**
 * What the wall's page lends to these functions. The refs are read at the moment of a tap, so a
 * wall that loads later is seen without calling useWallWays again.
 */
interface Wall {
  wall: Ref<BadgeWall | null>
  owner: Ref<BadgeOwner | null>
  summaries: Ref<BadgeSeriesSummary[]>
  /** Empty for the user's own badges. */
  ownerQuery(): { user_id?: number }
  track(event: string, facts?: object): void
}

/** If the page fails to open, tells the user and resolves with false. A cancelled opening is no failure. */
async function show(opening: Promise<void>, failedKey: PlainMessageKey): Promise<boolean> {
  // The caller starts the opening and hands over its promise, so this function can wait for the
  // result but cannot hold the opening back.
  try {
    await opening
  } catch (error) {
    // True keeps openSeries from tracking a fallback after a cancelled opening.
    if (wasCancelled(error)) return true
    showToast(translate(failedKey))
    return false
  }
  return true
}

export function useWallWays({ wall, owner, summaries, ownerQuery, track }: Wall) {
  const showBadge = (opening: Promise<void>) =>
    show(opening, 'profile.badges.could_not_open_badge_details_at')

  async function openSeries({ series, badge }: BadgeSeriesSummary): Promise<void> {
    // A badge with level 0 or no level is opened and tracked as level 1.
    const level = badge.level_no || 1
    const about = { badge_series: series.code, badge_level: level }
    const isSolid = series.interactive_3d_enabled === true
    track('badge_detail_click', { ...about, interactive_enabled: isSolid })
    if (isSolid) track('badge_3d_entry_click', about)
    // A solid festival plaque has its own viewer, which gets the badge data directly. Other series
    // go on to the detail page below, even solid ones.
    if (isSolid && isFestivalImagePlaque(series.code, badge.presentation_config?.model_key)) {
      // The wall may still be null, so each of its fields may be undefined here.
      const { is_self: isSelf, user, equipped_badge: worn } = wall.value ?? {}
      await showBadge(
        openPlaque(badge3dPreviewPath(series.code, level, ownerQuery().user_id), {
          series,
          level: { ...badge, equipped: badge.code === worn?.code },
          user: user ?? owner.value,
          acquiredDate: badge.claimed_at,
          isSelf,
        }),
      )
      // A failed plaque has already shown its toast; the fallback event below belongs to the
      // detail page alone.
      return
    }
    // On somebody else's wall, ownerQuery adds user_id; on the user's own wall it adds nothing.
    const query = { series: series.code, level, ...ownerQuery() }
    if (await showBadge(openPage(buildUrl('/pages/profile/badge-detail', query)))) return
    track('badge_detail_fallback', {
      badge_series: series.code,
      fallback_reason: 'navigation_failed',
    })
  }

  const openHonor = (honor_code: string) =>
    showBadge(
      openPage(buildUrl('/pages/profile/badge-3d-preview', { honor_code, ...ownerQuery() })),
    )

  return {
    openSeries,
    openWave(): void {
      // Without a wave badge, or before the wall has loaded, the tap shows a hint and isn't
      // tracked.
      const honor_code = wall.value?.wave_badge?.code
      if (!honor_code) return showToast(translate('profile.badges.get_on_the_list_once_and'))
      track('wave_badge_click', { honor_code })
      void openHonor(honor_code)
    },
    openWorn(): void {
      const badge_code = wall.value?.equipped_badge?.code
      if (!badge_code) return
      track('equipped_badge_click', { badge_code })
      // A badge with an entry in honorIconUrls opens by its own code. Another badge is looked up
      // among the levels of the summaries, and if no series holds it, nothing opens.
      if (honorIconUrls[badge_code]) return void openHonor(badge_code)
      const home = summaries.value.find(({ series }) =>
        series.levels?.some(({ code }) => code === badge_code),
      )
      if (home) void openSeries(home)
    },
    openTasks: () =>
      show(
        openPage('/pages/profile/tasks-center'),
        'profile.badges.the_task_center_cannot_be_opened',
      ),
    openOwnWall: () =>
      show(redirectTo('/pages/profile/badges'), 'profile.badges.i_cannot_open_my_medal_at'),
  }
}
