/** What somebody has earned, as far as they show it. Nothing says why it didn't load: the rest of the page is more. */
import { computed, shallowRef, watch } from 'vue'
import { appEvents } from '@/runtime/events'
import { unwrap } from '@/services/base/unwrap'
import { badgeService } from '@/services/badgeService'
import { type BadgeWall, readWall } from '@/utils/badges'
import { latestOnly } from '@/utils/latestOnly'

export function useShownBadges(userId: () => number | undefined, isOwn: () => boolean) {
  const wall = shallowRef<BadgeWall>()
  const isLoading = shallowRef(false)
  const begin = latestOnly()

  async function load() {
    const id = userId()
    const isLatest = begin()
    if (!id) return
    isLoading.value = true
    try {
      const answer = await (isOwn() ? badgeService.getMine() : badgeService.getPublic(id))
      if (isLatest()) wall.value = readWall(unwrap(answer))
    } catch (error) {
      console.warn('[Profile] the badges did not load', error)
    }
    if (isLatest()) isLoading.value = false
  }

  watch(
    [userId, isOwn],
    () => {
      wall.value = undefined
      void load()
    },
    { immediate: true },
  )
  appEvents.on('badge-wall-updated', () => void load())

  return {
    /** Undefined while it is unknown or hidden. */
    wall: computed(() => (wall.value?.visible === false ? undefined : wall.value)),
    isLoading,
  }
}
