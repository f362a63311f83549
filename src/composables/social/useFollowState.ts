/** The people that the user follows, as far as known, shared by all screens. */
import { reactive } from 'vue'
import { authService } from '@/services/authService'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { readFollowStatus, socialService } from '@/services/socialService'
import { asSameUser, onUserChanged } from '@/utils/authToken'
import { collectFailed } from '@/utils/keepTrying'

const followed = reactive(new Map<number, boolean>())
/** People who follow the user back. Known only for those whom the user follows. */
const fans = reactive(new Set<number>())
/** Number of the last change by person. Answers to earlier requests are out of date. */
const changes = new Map<number, number>()
let steps = 0

onUserChanged(() => {
  followed.clear()
  fans.clear()
})

async function askForStatuses(ids: number[]): Promise<void> {
  const isSameUser = asSameUser()
  const step = ++steps
  const statuses = readFollowStatus(unwrap(await socialService.getFollowStatus(ids)))
  if (!isSameUser()) return
  for (const id of ids) {
    const status = statuses[id]
    if (!status || (changes.get(id) ?? 0) >= step) continue
    followed.set(id, status.isFollowing)
    if (status.isMutual) fans.add(id)
    else if (status.isFollowing) fans.delete(id)
  }
}

const askAgain = collectFailed((ids) => fetchFollowStatuses(ids))

/** Never rejects. People missing in the answer stay unknown. */
async function fetchFollowStatuses(userIds: number[]): Promise<void> {
  const ids = userIds.filter((id) => id > 0)
  if (!ids.length || !authService.isAuthenticated()) return
  try {
    await askForStatuses(ids)
  } catch (error) {
    console.warn('[Follow] the follow status did not load', error)
    askAgain(ids)
  }
}

async function change(
  userId: number,
  call: 'toggleFollow' | 'unfollow',
): Promise<{ following: boolean; followersCount?: number; myFollowingCount?: number }> {
  const isSameUser = asSameUser()
  const wanted = call === 'toggleFollow' && !followed.get(userId)
  const answer = await surely(
    `follow ${userId} ${wanted}`,
    () => socialService[call](userId),
    async () => {
      const status = readFollowStatus(unwrap(await socialService.getFollowStatus([userId])))[userId]
      return status?.isFollowing === wanted ? { following: wanted } : undefined
    },
  )
  const following = Boolean(answer.following)
  if (isSameUser()) {
    followed.set(userId, following)
    changes.set(userId, ++steps)
  }
  return {
    following,
    followersCount: answer.target_followers_count,
    myFollowingCount: answer.my_following_count,
  }
}

/**
 * Rejects if the server refuses, and with code 429 for a double tap. The same applies to `unfollow`. Pass what the
 * button says if it isn't known yet whether the user follows the person: a tap never does the opposite of it.
 */
async function toggleFollow(userId: number, looksFollowed = false): ReturnType<typeof change> {
  if (!followed.has(userId)) {
    await askForStatuses([userId])
    const following = followed.get(userId) ?? looksFollowed
    if (following !== looksFollowed) return { following }
  }
  return change(userId, 'toggleFollow')
}
/** Never follows the person, even if another phone has just unfollowed them. */
const unfollow = (userId: number) => change(userId, 'unfollow')

const followState = {
  isFollowing: (userId: number): boolean => followed.get(userId) === true,
  /**
   * False until it is known whether the user follows the person. Until then, a tap on the button could follow
   * or unfollow them.
   */
  isKnown: (userId: number): boolean => followed.has(userId),
  isFan: (userId: number): boolean => fans.has(userId),
  fetchFollowStatuses,
  toggleFollow,
  unfollow,
}

export const useFollowState = () => followState
