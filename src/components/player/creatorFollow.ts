/** Whether the user follows a song's creator, and the tap that changes it. */
import { computed, reactive, ref, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useAuth } from '@/composables/useAuth'
import { useConfig } from '@/composables/useConfig'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { navigateTo } from '@/runtime/navigation'
import { authService } from '@/services/authService'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { readFollowStatus, socialService } from '@/services/socialService'
import { onUserChanged } from '@/utils/authToken'
import { latestOnly } from '@/utils/latestOnly'

export const creatorIdOf = (song?: ClientSong): number =>
  Number(song?.userId ?? song?.creator?.id) || 0

export function useIsOwnSong(song: () => ClientSong | undefined) {
  const { currentUser } = useAuth()
  return computed(() => {
    const creatorId = creatorIdOf(song())
    return (
      song()?.isOwner === true || (creatorId !== 0 && creatorId === Number(currentUser.value?.id))
    )
  })
}

/** Whom the user follows, as far as the server has told. */
const followed = reactive(new Map<number, boolean>())
onUserChanged(() => followed.clear())

export function useCreatorFollow(song: () => ClientSong | undefined) {
  const { isSocialFeaturesDisabled } = useConfig()
  const { currentUser } = useAuth()
  const isOwnSong = useIsOwnSong(song)
  /** Until the server has answered, a tap could mean either. */
  const isUnknown = ref(false)
  const begin = latestOnly()
  /** 0: there is nobody to follow. */
  const creatorId = computed(() =>
    isSocialFeaturesDisabled.value || isOwnSong.value ? 0 : creatorIdOf(song()),
  )

  watch(
    [creatorId, () => currentUser.value?.id],
    async ([id]) => {
      const isLatest = begin()
      isUnknown.value = id !== 0 && !followed.has(id)
      if (!id) return
      let isFollowing = followed.get(id) ?? false
      try {
        if (authService.isAuthenticated()) {
          const answer = await socialService.getFollowStatus([id])
          if (isSuccess(answer)) isFollowing = readFollowStatus(answer.data)[id] ?? isFollowing
        }
      } catch (error) {
        console.warn('[Player] the follow status did not load', error)
      }
      if (!isLatest()) return
      followed.set(id, isFollowing)
      isUnknown.value = false
    },
    { immediate: true },
  )

  const { run: toggle, isBusy } = useAction(async () => {
    const id = creatorId.value
    if (!authService.isAuthenticated()) return void navigateTo('/pages/auth/login')
    if (!id) return showToast(translate('song.player.unable_follow'))
    begin()
    const answer = unwrap(await socialService.toggleFollow(id))
    const isFollowing = Boolean((answer as { following?: boolean } | undefined)?.following)
    followed.set(id, isFollowing)
    showToast(translate(isFollowing ? 'search.follow_success' : 'profile.home.unfollowed'))
  }, 'song.player.operation_failed_try_again_later')

  return {
    shouldShowFollowButton: computed(() => creatorId.value !== 0),
    isFollowing: computed(() => followed.get(creatorId.value) ?? false),
    isUnknown,
    isBusy,
    toggle,
  }
}
