/** The badge of a festival, from the page that opened this one or from the server. */
import { computed, ref, type Ref, shallowRef } from 'vue'
import type { useBadgeWall } from '@/components/badges/useBadgeWall'
import { useAction } from '@/composables/useAction'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { usePage } from '@/runtime/lifecycle'
import { setPageTitle } from '@/runtime/navigation'
import {
  type BadgeLevel,
  type BadgeOwner,
  type BadgeSeries,
  type FestivalBadgeHandover,
  sortedLevels,
} from '@/utils/badges'
import { onUserChanged, readAuthToken } from '@/utils/authToken'
import { formatDateYmd } from '@/utils/time'
import type { ShownBadge } from './shownBadge'

/**
 * Two sources compete for one badge: the opener, asked first through an event, and the server. A
 * set `level` means that the race is decided, and receive(), load() and open() all check it before
 * going on.
 */
export function usePlaque(badges: ReturnType<typeof useBadgeWall>) {
  const { opener } = usePage()
  const series = shallowRef<BadgeSeries>()
  const level = shallowRef<BadgeLevel>()
  const owner = shallowRef<BadgeOwner | null>()
  const isSelf = ref(false)
  const date = ref('')
  const hasFailed = ref(false)
  // The empty code marks that open() hasn't run, which keeps a change of user from loading
  // anything.
  let wanted = { code: '', level: 1 }
  /** A badge that the previous page sent without saying whose it is. Shown if the server doesn't return it. */
  let spare: FestivalBadgeHandover | undefined

  // The one place where a badge from either source becomes visible, so owner, date and page title
  // change with it.
  function show(badge: FestivalBadgeHandover): void {
    series.value = badge.series
    level.value = { ...badge.level }
    isSelf.value = badge.isSelf === true
    // A date passed to open() stays. An empty one is filled from the badge.
    date.value ||= formatDateYmd(badge.acquiredDate || badge.level.claimed_at)
    owner.value = badge.user
    const { title } = badge.level
    const usual = translate('profile.badges.limited_time_commemoration')
    setPageTitle(title || badge.series.name || usual)
  }

  // The opener may answer at once, during the request to the server or after it. An answer is
  // ignored if a badge is already shown or if it is for another series or level.
  function receive(badge: FestivalBadgeHandover): void {
    const isMeant = badge.series.code === wanted.code && badge.level.level_no === wanted.level
    if (level.value || !isMeant) return
    // With a known owner the badge can be shown right away. Without one it waits for the server,
    // unless that has already failed and there is nothing left to wait for.
    if (typeof badge.isSelf === 'boolean' || hasFailed.value) show(badge)
    else spare = badge
  }

  async function load(): Promise<void> {
    hasFailed.value = false
    await badges.load()
    // The opener may have answered during the await, and its badge then stays.
    if (level.value) return
    const wall = badges.wall.value
    const found = wall?.series?.find(({ code }) => code === wanted.code)
    const levels = sortedLevels(found)
    // Falls back to the first level if the series lacks the wanted one. A series without levels
    // leaves this undefined and counts as not found.
    const own = levels.find(({ level_no }) => level_no === wanted.level) ?? levels[0]
    if (wall && found && own) {
      // Worked out from the wall's worn badge, replacing whatever flag the level itself carries.
      const equipped = own.code === wall.equipped_badge?.code
      const { is_self: isOwn, user } = wall
      show({ series: found, level: { ...own, equipped }, isSelf: isOwn, user })
    } else if (spare) show(spare)
    else hasFailed.value = true
  }

  onUserChanged(() => {
    if (!readAuthToken()) return // signed out, but the same user may come back
    // Must be cleared before load(), which would otherwise keep the old badge. The spare goes too,
    // as it was sent before the user changed.
    level.value = undefined
    spare = undefined
    if (wanted.code) void load()
  })

  // Toggles between wearing and taking off. Does nothing unless the badge is the user's own and
  // already owned.
  const { run: wear, isBusy: isSaving } = useAction(async () => {
    const badge = level.value
    if (!isSelf.value || !badge?.owned) return
    const equipped = !badge.equipped
    await badges.wear(equipped ? badge.code : null)
    // Runs after the server's answer, so a refusal leaves the old state. It needs a new object,
    // because a shallow ref doesn't notice a changed field.
    level.value = { ...badge, equipped }
    const words = equipped
      ? 'profile.badge_detail.wearing_successfully'
      : 'profile.badge_detail.wearing_canceled'
    showToast(translate(words), { icon: 'success' })
  }, 'chat.result.setting_failed')

  // The title prefers the series and the name prefers the level, each falling back to the other. A
  // description that merely repeats the series' own is left empty.
  const shown: Ref<ShownBadge | undefined> = computed(() => {
    const [from, badge] = [series.value, level.value]
    if (!from || !badge) return undefined
    const usual = translate('profile.badges.limited_time_commemoration')
    return {
      level: badge.level_no,
      title: from.name || badge.title || usual,
      name: badge.title || from.name || '',
      description: badge.description === from.description ? '' : (badge.description ?? ''),
      picture: badge.icon_url ?? '',
      date: date.value,
    }
  })

  return {
    async open(code: string, level_no: number, acquired = ''): Promise<void> {
      // Must come before the event, since receive() compares each answer with it and the opener
      // may reply while emit() is still running. In that case `level` is set and the server isn't
      // asked.
      wanted = { code, level: level_no }
      date.value = acquired
      opener?.emit('requestFestivalBadgeData', receive)
      if (!level.value) await load()
    },
    load,
    shown,
    series,
    level,
    owner,
    hasFailed,
    canWear: computed(() => isSelf.value && level.value?.owned === true),
    wear,
    isSaving,
  }
}
