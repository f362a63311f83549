/** The actions on a person's profile, and the likes of their songs. */
import { computed, ref, watch } from 'vue'
import { mayLike } from '@/components/player/songLike'
import { songNumber } from '@/composables/player/playQueue'
import { mayFollow } from '@/composables/social/mayFollow'
import { mayAct } from '@/composables/renewSession'
import { useAction } from '@/composables/useAction'
import { useAuth } from '@/composables/useAuth'
import { useConfig } from '@/composables/useConfig'
import { useFollowState } from '@/composables/social/useFollowState'
import { useSocialState } from '@/composables/social/useSocialState'
import { blockPerson } from '@/composables/works/blockPerson'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { buildUrl, navigateBackOrHome } from '@/runtime/navigation'
import { logservClient } from '@/services/logserv'
import { openPage } from '@/services/openPage'
import { patchSong } from '@/services/songRecords'
import type { ClientSong } from '@/services/songMapper'
import { latestOnly } from '@/utils/latestOnly'
import { passTime } from '@/utils/passTime'
import type { UserProfile } from './userProfile'

/** Time in ms to read the message before the page closes. */
const READING_TIME = 1_000

/**
 * Message keys for the labels that trackStat sends. `as const` keeps the three names literal, so
 * trackStat accepts only these names.
 */
const statLabels = {
  fans: 'profile.stats.followers',
  following: 'profile.stats.following',
  likes: 'profile.stats.likes',
} as const

/**
 * The arguments are getters, read anew on each use, so one instance can stay in place while the
 * page moves on to another person. The returned actions check their own conditions before they
 * change anything, so buttons can call them directly.
 */
export function useProfileActions(
  profile: () => UserProfile | undefined,
  /** The person, if known before the profile has loaded. */
  glimpse: () => { id: number } | undefined,
  isHostView: () => boolean,
  /** Passes the person's numbers that have changed. */
  userChanged: (fields: { likes_count?: number; followers_count?: number }) => void,
) {
  const { currentUser, patchUser } = useAuth()
  const { isSocialFeaturesDisabled } = useConfig()
  const { isFollowing, isFan, isKnown, fetchFollowStatuses, toggleFollow, unfollow } =
    useFollowState()
  const { pressHeart } = useSocialState()
  const isReporting = ref(false)

  // The loaded profile wins over the glimpse. 0 means that nobody is known yet, and the actions
  // below treat it as "do nothing".
  const personId = computed(() => (profile() ?? glimpse())?.id ?? 0)
  // The host view counts as the user's own profile even before an ID is known.
  const isOwn = computed(() => isHostView() || personId.value === currentUser.value?.id)

  // Following

  /** True while the follow state is unknown. A tap could then unfollow the person by mistake. */
  const isAsking = ref(false)
  // Each run of the watcher takes its own check, which tells after the wait whether a newer run
  // has begun.
  const begin = latestOnly()
  watch(
    [personId, () => currentUser.value?.id, isSocialFeaturesDisabled],
    async ([id, viewer, isOff]) => {
      // Taken before the early return, so that a change to "nobody", a sign-out or a switch to the
      // user's own profile also outdates a request that is still on its way.
      const isLatest = begin()
      // An overtaken run no longer clears the flag, so each new run starts by clearing it.
      isAsking.value = false
      if (!id || !viewer || isOff || isOwn.value) return
      // A state that is already known keeps the button usable while it is fetched again.
      isAsking.value = !isKnown(id)
      await fetchFollowStatuses([id])
      // An overtaken request must not touch the flag, which by now belongs to the next person.
      if (isLatest()) isAsking.value = false
    },
    { immediate: true },
  )

  const { run: follow, isBusy: isFollowBusy } = useAction(async () => {
    if (isSocialFeaturesDisabled.value || !personId.value || !mayFollow(personId.value)) return
    // The direction is chosen from the state at the time of the tap, which is why isFollowBusy
    // also covers the time in which that state is unknown.
    const change = isFollowing(personId.value) ? unfollow : toggleFollow
    const { following, followersCount } = await change(personId.value)
    // Compared with undefined, because 0 followers is a valid number to pass on.
    if (followersCount !== undefined) userChanged({ followers_count: followersCount })
    showToast(translate(following ? 'search.follow_success' : 'profile.home.unfollowed'))
  }, 'song.share.operation_failed')

  // Reporting and blocking

  const { run: block } = useAction(async () => {
    if (isSocialFeaturesDisabled.value || !mayAct()) return
    if (!personId.value || isOwn.value) {
      return showToast(translate('profile.home.user_cannot_blocked'))
    }
    // The page stays open if blockPerson doesn't confirm the block.
    if (await blockPerson(personId.value)) await leaveBlocked()
  }, 'profile.home.blocking_failed')

  /** Closes the page of a blocked person. */
  async function leaveBlocked() {
    await passTime(READING_TIME)
    await navigateBackOrHome()
  }

  // Songs

  async function toggleLike(song: ClientSong) {
    const songId = songNumber(song)
    // Kept from before the request, since the page may show another person by the time the answer
    // arrives.
    const owner = personId.value
    if (!songId || !mayLike(songId)) return
    const result = await pressHeart(songId)
    if (!result) return
    // The song is patched even if the answer has no number of likes for its owner.
    patchSong(song.id, { isLiked: result.liked })
    const likes = result.owner_likes_count
    if (typeof likes !== 'number') return
    // The numbers on screen change only if the page still shows the same person, while patchUser
    // gets the owner's ID and so doesn't depend on the page.
    if (owner === personId.value) userChanged({ likes_count: likes })
    patchUser(owner, { likes_count: likes })
  }

  // Numbers

  function track(event: string, facts: Record<string, unknown>) {
    // Visits to the host view aren't reported, nor is anything while the person is unknown. The
    // same ID fills all three ID fields, because the person is both the target and the object of
    // the event.
    const id = personId.value
    if (isHostView() || !id) return
    const person = { target_user_id: id, author_id: id, object_id: id, object_type: 'user' }
    logservClient.track(event, { page: 'guest_author_profile_page', ...person, ...facts })
  }

  function openRelations(tab: 'fans' | 'following') {
    if (isSocialFeaturesDisabled.value) return
    const shown = profile()?.privacySettings
    // Visitors need the person's consent for each list. Settings that haven't loaded count as
    // hidden, because `shown` is then undefined.
    if (!isHostView() && !isOwn.value) {
      if (tab === 'fans' && !shown?.followers_visible) {
        return showToast(translate('profile.home.tas_fan_list_not_public_yet'))
      }
      if (tab === 'following' && !shown?.following_visible) {
        return showToast(translate('profile.home.tas_watch_list_not_public_yet'))
      }
    }
    // On the host view the relations page gets no ID of a person, just the tab.
    const userId = isHostView() ? undefined : personId.value
    void openPage(buildUrl('/pages/features/relations', { tab, userId }))
  }

  return {
    isOwn,
    isSocialFeaturesDisabled,
    isFollowing: computed(() => isFollowing(personId.value)),
    isFan: computed(() => isFan(personId.value)),
    isFollowBusy: computed(() => isFollowBusy.value || isAsking.value),
    follow,
    isReporting,
    // `void` drops the value of the expression, so callers get nothing back. If mayAct refuses,
    // isReporting stays as it was.
    report: () => void (mayAct() && (isReporting.value = true)),
    block,
    leaveBlocked,
    toggleLike,
    openRelations,
    // Call this only after the profile has loaded: destructuring an undefined profile would throw.
    // A number is reported even if its owner hides it, and is_available tells the two cases apart.
    trackStat(name: keyof typeof statLabels) {
      const { stats, privacySettings } = profile()!
      const values = { fans: stats.followers, following: stats.following, likes: stats.likes }
      const shown = {
        fans: privacySettings.followers_visible,
        following: privacySettings.following_visible,
        likes: privacySettings.likes_visible,
      }
      track('click_author_profile_stat', {
        event_type: 'click',
        stat_name: name,
        stat_label: translate(statLabels[name]),
        stat_value: values[name],
        is_available: shown[name],
      })
    },
    /** Reports the shown tab. Without a `before`, the profile has just been opened. */
    trackTab(tab: { key: string; label: string }, before = '') {
      track(before ? 'switch_author_profile_tab' : 'show_author_profile_tab', {
        event_type: before ? 'click' : 'impression',
        tab_name: tab.key,
        tab_label: tab.label,
        from_tab: before,
      })
    },
  }
}
