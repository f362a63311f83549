/** A series of badges and its chosen level. */
import { computed, ref } from 'vue'
import { badgeModelTable, supportsBadge3d } from '@/components/badges/badgeModels'
import { useBadgeWall } from '@/components/badges/useBadgeWall'
import { useAction } from '@/composables/useAction'
import { useLoginPrompt } from '@/composables/navigation/useOwnPage'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onPageLoad } from '@/runtime/lifecycle'
import type { BadgeRenderState } from '@/render/badge3d/types'
import { failureText } from '@/services/base/refusal'
import { logservClient } from '@/services/logserv'
import { type BadgeLevel, festivalModelKey, sortedLevels } from '@/utils/badges'
import { positiveWhole } from '@/utils/serverFields'
import { chooseLevel, progressOf } from './badgeDetail'

/**
 * Holds what the page asked for (`code`, `wanted`, `userId`) apart from what the wall returned.
 * Series, level, progress and model are all computed from the two, so setting `wanted` or loading
 * the wall again updates them together.
 */
export function useBadgeDetail() {
  const code = ref('')
  /** 0 for the user's own badges. */
  const userId = ref(0)
  // The level asked for, which may not exist. Read `level` for the one that is shown, as
  // chooseLevel can fall back to another.
  const wanted = ref(1)
  const badges = useBadgeWall(() => userId.value)
  const { wall, owner, hasTasks, error } = badges
  const isLoading = ref(true)
  const canShowModels = supportsBadge3d()

  const series = computed(() => wall.value?.series?.find((one) => one.code === code.value))
  const levels = computed(() => sortedLevels(series.value))
  const level = computed(() => chooseLevel(levels.value, wanted.value))
  // This and `isOthers` are both false until a wall with `is_self` is there, so neither can stand
  // in for the negation of the other.
  const isOwn = computed(() => wall.value?.is_self === true)
  const isOthers = computed(() => wall.value?.is_self === false)
  // The level's own flag or the wall's worn badge is enough, so the two needn't agree.
  const isWorn = computed(
    () =>
      level.value !== undefined &&
      (level.value.equipped === true || level.value.code === wall.value?.equipped_badge?.code),
  )
  // Undefined for other people's badges, whatever their series holds.
  const progress = computed(() =>
    isOwn.value && series.value && level.value
      ? progressOf(series.value, levels.value, level.value)
      : undefined,
  )

  // A festival series takes its level numbers from the series itself, so its chosen level is never
  // missing from the model. Other series depend on the table, which may lack the series or one of
  // its levels.
  const model = computed(() =>
    level.value?.presentation_config?.model_key === festivalModelKey
      ? {
          model: 'festival-image-plaque' as const,
          levels: levels.value.map(({ level_no }) => level_no),
        }
      : badgeModelTable[code.value],
  )
  /** The reason for showing a picture instead of the model; undefined if there is a model. */
  const withoutModel = computed(() => {
    // The first reason that applies is the one reported, so the order matters. Until a series is
    // loaded the result is 'mis_disabled', which is why load() reads it after its check for a
    // series.
    if (series.value?.interactive_3d_enabled !== true) return 'mis_disabled'
    if (!model.value) return 'model_missing'
    if (!canShowModels) return 'runtime_unsupported'
    const known: number[] = model.value.levels
    return known.includes(level.value?.level_no ?? 0) ? undefined : 'level_model_missing'
  })

  const track = (event: string, extra: object = {}) =>
    logservClient.track(event, {
      badge_series: code.value,
      badge_level: level.value?.level_no ?? 1,
      source_page: 'badge-detail',
      ...extra,
    })
  /** Keeps the missing model from being reported more than once per visit. */
  let isFallbackTold = false
  // Called by load() for reasons known beforehand and by hear() when the renderer gives up.
  // Whichever comes first is tracked, and later reasons are dropped.
  function tellFallback(fallback_reason: string): void {
    if (!isFallbackTold) track('badge_3d_fallback', { fallback_reason })
    isFallbackTold = true
  }

  // Also serves as the retry. Each run that finds the series tracks a view, while the fallback
  // stays limited to one.
  async function load(): Promise<void> {
    isLoading.value = true
    await badges.load()
    isLoading.value = false
    // `wanted` is left as it was, so a later attempt still looks for the level from the link.
    if (!series.value) return
    // For example, a link to level 9 with level 1 owned and level 2 claimable shows level 1. If
    // `wanted` stayed 9, the page would jump to level 2 as soon as that is owned.
    wanted.value = level.value?.level_no ?? 1 // keeps this level on the page, whatever is claimed later
    track('badge_3d_view', {
      is_self: !isOthers.value,
      interactive_enabled: series.value.interactive_3d_enabled === true,
      runtime_supported: canShowModels,
    })
    if (withoutModel.value) tellFallback(withoutModel.value)
  }
  useLoginPrompt(() => userId.value === 0)
  // A missing level becomes 1 and a missing user 0, the user's own wall. All three values must be
  // set before load(), because the wall reads `userId` through its getter and the series is looked
  // up by `code`.
  onPageLoad((query) => {
    code.value = query.series ?? ''
    wanted.value = positiveWhole(query.level) ?? 1
    userId.value = positiveWhole(query.user_id) ?? 0
    void load()
  })

  // The toast comes after the await, so a claim that throws never announces success.
  const { run: claim, isBusy: isClaiming } = useAction(async (badge: string) => {
    await badges.claim(badge)
    showToast(translate('profile.badge_detail.the_badge_is_lit'), { icon: 'success' })
  }, 'profile.badge_detail.failed_to_receive')

  // Takes a badge's code to wear it, or null to take off the worn one.
  const { run: wear, isBusy: isSaving } = useAction(async (badge: string | null) => {
    await badges.wear(badge)
    const words = badge
      ? 'profile.badge_detail.wearing_successfully'
      : 'profile.badge_detail.wearing_canceled'
    showToast(translate(words), { icon: 'success' })
  }, 'chat.result.setting_failed')

  const wasReady = ref(false)
  return {
    userId,
    owner,
    hasTasks,
    series,
    levels,
    level,
    isOwn,
    isOthers,
    isWorn,
    progress,
    model,
    withoutModel,
    isLoading,
    /** The reason why the page shows no badge. */
    failure: computed(() =>
      error.value
        ? failureText(error.value, 'profile.badge_detail.load_failed')
        : translate('profile.badge_detail.this_badge_is_temporarily_unavailable_for'),
    ),
    load,
    claim,
    isClaiming,
    wear,
    isSaving,
    /** The model was shown before, so it needn't swing in again. */
    wasReady,
    // Handles reports from the renderer. Any state other than a fallback or the first drag counts
    // as a successful render.
    hear(state: BadgeRenderState): void {
      if (state.state === 'fallback') return tellFallback(state.reason)
      if (state.state === 'first_drag') return track('badge_3d_first_drag')
      wasReady.value = true
      track('badge_3d_render_success')
    },
    // Choosing the level already shown does nothing and isn't tracked. `wanted` changes before the
    // event is sent, so `badge_level` and `render_mode` describe the new level, which may lack a
    // model where the old one had it.
    select({ level_no }: BadgeLevel): void {
      if (level_no === level.value?.level_no) return
      wanted.value = level_no
      track('badge_3d_level_switch', { render_mode: withoutModel.value ? 'static' : '3d' })
    },
  }
}
