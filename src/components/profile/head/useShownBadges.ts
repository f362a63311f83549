/** The badges that a person shows. A failure stays silent, as the rest of the page matters more. */
import { computed, shallowRef, watch } from 'vue'
import { appEvents } from '@/runtime/events'
import { unwrap } from '@/services/base/unwrap'
import { badgeService } from '@/services/badgeService'
import { type BadgeWall, readWall } from '@/utils/badges'
import { latestOnly } from '@/utils/latestOnly'
import { keepTrying } from '@/utils/keepTrying'

export function useShownBadges(userId: () => number | undefined, isOwn: () => boolean) {
  const wall = shallowRef<BadgeWall>()
  const isLoading = shallowRef(false)
  const begin = latestOnly()

  const load = keepTrying('[Profile] the badges', async () => {
    const id = userId()
    const isLatest = begin()
    if (!id) return
    isLoading.value = true
    try {
      const answer = await (isOwn() ? badgeService.getMine() : badgeService.getPublic(id))
      if (isLatest()) wall.value = readWall(unwrap(answer))
    } finally {
      if (isLatest()) isLoading.value = false
    }
  })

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
    /** Undefined while it loads or if it is hidden. */
    wall: computed(() => (wall.value?.visible === false ? undefined : wall.value)),
    isLoading,
  }
}
