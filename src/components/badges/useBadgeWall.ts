/** The badges of one user, for the pages that show them. The server alone decides who has and wears what. */
import { ref, type Ref, shallowRef } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { appEvents } from '@/runtime/events'
import { unwrap } from '@/services/base/unwrap'
import { type BadgeClaim, badgeService } from '@/services/badgeService'
import { checkTaskCenterVisible } from '@/services/taskService'
import { userService } from '@/services/userService'
import { onUserChanged } from '@/utils/authToken'
import { type BadgeOwner, type BadgeWall, readWall } from '@/utils/badges'
import { latestOnly } from '@/utils/latestOnly'

/** `userId` gives 0 for the signed-in user. Every refusal rejects. */
export function useBadgeWall(userId: () => number) {
  const { currentUser, loadUser } = useAuth()
  const wall = shallowRef<BadgeWall | null>(null)
  const owner: Ref<BadgeOwner | null> = shallowRef(null)
  /** Whether to offer the tasks centre: never for somebody else's badges. */
  const hasTasks = ref(false)
  const error = shallowRef<unknown>()
  const begin = latestOnly()

  async function findOwner(id: number): Promise<BadgeOwner | null> {
    if (id === 0) return currentUser.value ?? loadUser()
    try {
      return unwrap(await userService.getUser(id))
    } catch (cause) {
      console.warn('[Badges] their owner did not load', cause)
      return null
    }
  }

  /** Never rejects: what was there before stays. */
  async function load(): Promise<void> {
    const id = userId()
    const isLatest = begin()
    try {
      const [answer, person, tasks] = await Promise.all([
        id > 0 ? badgeService.getPublic(id) : badgeService.getMine(),
        findOwner(id),
        id > 0 ? { visible: false } : checkTaskCenterVisible(),
      ])
      if (!isLatest()) return
      wall.value = readWall(unwrap(answer))
      owner.value = person
      hasTasks.value = tasks.visible
      error.value = undefined
    } catch (cause) {
      if (!isLatest()) return
      console.warn('[Badges] the wall did not load', cause)
      error.value = cause
      hasTasks.value = false
    }
  }

  async function renew(): Promise<void> {
    await load()
    appEvents.emit('badge-wall-updated')
  }

  onUserChanged(() => {
    begin()
    wall.value = null
    owner.value = null
    hasTasks.value = false
    void load()
  })

  return {
    wall,
    owner,
    hasTasks,
    error,
    load,
    /** What was claimed can be shown before the wall has been read anew. */
    async claimAll(): Promise<BadgeClaim> {
      const claim = unwrap(await badgeService.claimAll())
      wall.value = wall.value && { ...wall.value, claimable_count: 0 }
      void renew()
      return claim
    },
    async claim(code: string): Promise<void> {
      unwrap(await badgeService.claimOne(code))
      await renew()
    },
    /** Null takes the worn one off. */
    async wear(code: string | null): Promise<void> {
      unwrap(await badgeService.equip(code))
      await renew()
    },
  }
}
