/** The badges of one user. The server alone decides which ones they own and wear. */
import { ref, type Ref, shallowRef, watch } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { onLogout, useAuth } from '@/composables/useAuth'
import { localeRevision } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { type BadgeClaim, badgeService } from '@/services/badgeService'
import { checkTaskCenterVisible } from '@/services/taskService'
import { userService } from '@/services/userService'
import { onUserChanged, readAuthToken } from '@/utils/authToken'
import {
  type BadgeLevel,
  type BadgeOwner,
  type BadgeWall,
  type EquippedBadge,
  readWall,
} from '@/utils/badges'
import { latestOnly } from '@/utils/latestOnly'
import { keepTrying } from '@/utils/keepTrying'

/** `userId` returns 0 for the signed-in user. Actions reject if the server refuses. */
export function useBadgeWall(userId: () => number) {
  const { currentUser, loadUser } = useAuth()
  // Shallow, so only a new object is noticed. Changing a level in place would not update the page.
  const wall = shallowRef<BadgeWall | null>(null)
  const owner: Ref<BadgeOwner | null> = shallowRef(null)
  /** True if the page offers the tasks centre. Other people's badges never do. */
  const hasTasks = ref(false)
  const error = shallowRef<unknown>()
  // Each call makes the loads before it outdated, and their answers are then dropped.
  const begin = latestOnly()

  const findOwner = keepTrying('[Badges] their owner', async (id: number) => {
    const person =
      id > 0 ? unwrap(await userService.getUser(id)) : (currentUser.value ?? (await loadUser()))
    // The page may have moved on to another user during the request, whose owner must not be
    // overwritten.
    if (userId() === id) owner.value = person
  })
  const lookForTasks = keepTrying('[Badges] the way to the tasks', async (id: number) => {
    // For another user's id the condition fails first, and no request is made.
    hasTasks.value = id === 0 && (await checkTaskCenterVisible()).visible
  })

  /** Never rejects. A failure keeps the known badges. */
  async function load(): Promise<void> {
    // Read once, so that the three requests below concern the same user even if the page changes
    // meanwhile.
    const id = userId()
    const isLatest = begin()
    try {
      // The requests run at the same time, but the wall is only shown when all three are done.
      const [answer] = await Promise.all([
        id > 0 ? badgeService.getPublic(id) : badgeService.getMine(),
        findOwner(id),
        lookForTasks(id),
      ])
      if (!isLatest()) return
      wall.value = readWall(unwrap(answer))
      error.value = undefined
    } catch (cause) {
      // `renewSession` comes first, so an expired session is noticed even by an outdated load.
      // Other failures of outdated loads are dropped, as they say nothing about the current one.
      if (renewSession(cause) || !isLatest()) return
      console.warn('[Badges] the wall did not load', cause)
      error.value = cause
      hasTasks.value = false
    }
  }

  watch(localeRevision, () => {
    // Before the first load there is nothing to fetch again in the new language.
    if (wall.value) void load()
  })

  /** Shows an accepted change at once, then reloads the badges. */
  function patch(change: (level: BadgeLevel) => BadgeLevel, rest: Partial<BadgeWall>): void {
    // With no wall loaded there is nothing to change, but the event and the reload still follow.
    // If the reload fails, the change made here stays visible.
    if (wall.value) {
      const series = wall.value.series?.map((one) => ({ ...one, levels: one.levels?.map(change) }))
      wall.value = { ...wall.value, ...rest, series }
    }
    appEvents.emit('badge-wall-updated')
    void load()
  }
  const levelsOf = ({ series = [] }: BadgeWall) => series.flatMap(({ levels = [] }) => levels)
  const askForMine = async () => readWall(unwrap(await badgeService.getMine()))

  /** Returns the badges that could be claimed before and are owned now. */
  async function findClaimed(before: BadgeWall | null): Promise<BadgeClaim | undefined> {
    // Remembers what could be claimed before. If p1 and p2 were claimable and only p1 is owned
    // now, the result is a claim of one badge. With no earlier wall the set is empty, so nothing
    // is found and the result is undefined.
    const open = new Set(levelsOf(before ?? {}).flatMap((one) => (one.claimable ? one.code : [])))
    const badges = levelsOf(await askForMine()).filter(({ code, owned }) => owned && open.has(code))
    return badges.length ? { claimed_count: badges.length, badges } : undefined
  }
  const lightUp = (level: BadgeLevel): BadgeLevel => ({ ...level, owned: true, claimable: false })

  function findWorn(code: string): EquippedBadge {
    for (const { code: series_code, levels = [] } of wall.value?.series ?? []) {
      const level = levels.find((one) => one.code === code)
      if (level) return { ...level, series_code }
    }
    // A badge that isn't on the known wall is shown by its code alone until the reload brings the
    // rest.
    return { code }
  }

  onLogout(() => {
    // Called only to make running loads outdated. Otherwise a late answer would bring back the
    // badges after the logout.
    begin()
    wall.value = null
    owner.value = null
    hasTasks.value = false
  })
  // Reloads when the user is back, or when another one has signed in.
  onUserChanged(() => void (readAuthToken() && load()))

  return {
    wall,
    owner,
    hasTasks,
    error,
    load,
    async claimAll(): Promise<BadgeClaim> {
      // Kept from before the request, because a reload in the meantime could replace the wall and
      // no longer list the badges as claimable.
      const wanted = wall.value
      const claim = await surely('claim badges', badgeService.claimAll, () => findClaimed(wanted))
      patch((level) => (level.claimable ? lightUp(level) : level), { claimable_count: 0 })
      return claim
    },
    async claim(code: string): Promise<void> {
      // The last function looks for proof that the badge is owned now. It turns false into
      // undefined, which stands for no proof.
      await surely(
        `claim badge ${code}`,
        () => badgeService.claimOne(code),
        async () =>
          levelsOf(await askForMine()).some((one) => one.code === code && one.owned) || undefined,
      )
      // Goes from 2 to 1, and stays at 0 if the count was 0 or missing.
      const claimable_count = Math.max(0, (wall.value?.claimable_count ?? 0) - 1)
      patch((level) => (level.code === code ? lightUp(level) : level), { claimable_count })
    },
    /** Pass null to take off the current badge. */
    async wear(code: string | null): Promise<void> {
      // A refusal throws here, so the wall keeps showing the badge worn before.
      unwrap(await badgeService.equip(code))
      // Marks one badge at most and takes the mark off the others. Null equals no code, so then
      // none is marked.
      patch((level) => ({ ...level, equipped: level.code === code }), {
        equipped_badge: code ? findWorn(code) : null,
      })
    },
  }
}
