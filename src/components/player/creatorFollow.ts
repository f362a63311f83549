/** Tells whether the user follows a song's creator, and changes it. */
import { computed, ref, watch } from 'vue'
import { mayFollow } from '@/composables/social/mayFollow'
import { useAction } from '@/composables/useAction'
import { useAuth } from '@/composables/useAuth'
import { useConfig } from '@/composables/useConfig'
import { useFollowState } from '@/composables/social/useFollowState'
import { creatorIdOf, useIsOwnSong } from '@/composables/works/useIsOwnSong'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import type { ClientSong } from '@/services/songMapper'
import { latestOnly } from '@/utils/latestOnly'

/**
 * The creator's id drives everything here. It is 0 while social features are off or the song is
 * the user's own, and then the button is hidden and `isUnknown` stays false.
 */
export function useCreatorFollow(song: () => ClientSong | undefined) {
  const { isSocialFeaturesDisabled } = useConfig()
  const { currentUser } = useAuth()
  const { isFollowing, isKnown, fetchFollowStatuses, toggleFollow } = useFollowState()
  const isOwnSong = useIsOwnSong(song)
  /** True until the server has answered. A tap before that could unfollow the creator by mistake. */
  const isUnknown = ref(false)
  const begin = latestOnly()
  /** 0 when there is nobody to follow. */
  const creatorId = computed(() =>
    isSocialFeaturesDisabled.value || isOwnSong.value ? 0 : creatorIdOf(song()),
  )

  // The user's id is watched too, because another account follows other creators, so the status
  // has to be requested again.
  watch(
    [creatorId, () => currentUser.value?.id],
    async ([id]) => {
      // Taken before the await. If the song changes while the request runs, the late answer for
      // the former creator must not clear the flag that now belongs to the new one.
      const isLatest = begin()
      isUnknown.value = id !== 0 && !isKnown(id)
      await fetchFollowStatuses([id])
      if (isLatest()) isUnknown.value = false
    },
    { immediate: true },
  )

  const { run: toggle, isBusy } = useAction(async () => {
    // Read once, so that the request is for the creator in sight at the tap, even if the song
    // changes meanwhile.
    const id = creatorId.value
    if (!mayFollow(id)) return
    // An id of 0 ends here with a message, so `toggleFollow` gets only ids other than 0.
    if (!id) return showToast(translate('song.player.unable_follow'))
    const { following } = await toggleFollow(id)
    showToast(translate(following ? 'search.follow_success' : 'profile.home.unfollowed'))
  }, 'song.player.operation_failed_try_again_later')

  return {
    shouldShowFollowButton: computed(() => creatorId.value !== 0),
    isFollowing: computed(() => isFollowing(creatorId.value)),
    isUnknown,
    isBusy,
    toggle,
  }
}
