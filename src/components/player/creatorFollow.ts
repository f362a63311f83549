/** Whether the user follows a song's creator, and the tap that changes it. */
import { computed, ref, watch } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { useConfig } from '@/composables/useConfig'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { navigateTo } from '@/runtime/navigation'
import { authService } from '@/services/authService'
import { isSuccess } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { readFollowStatus, socialService } from '@/services/socialService'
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

export function useCreatorFollow(
  song: () => ClientSong | undefined,
  /** False for a page that nobody sees yet: it asks nothing. */
  isActive: () => boolean | undefined,
) {
  const { isSocialFeaturesDisabled } = useConfig()
  const { currentUser } = useAuth()
  const isOwnSong = useIsOwnSong(song)
  const isFollowing = ref(false)
  const isBusy = ref(false)
  const begin = latestOnly()
  const canFollow = computed(
    () => !isSocialFeaturesDisabled.value && creatorIdOf(song()) !== 0 && !isOwnSong.value,
  )

  watch(
    [() => (canFollow.value && isActive() ? creatorIdOf(song()) : 0), () => currentUser.value?.id],
    async ([creatorId]) => {
      const isLatest = begin()
      if (!creatorId || !authService.isAuthenticated()) return
      try {
        const answer = await socialService.getFollowStatus([creatorId])
        if (!isSuccess(answer) || !isLatest()) return
        isFollowing.value = readFollowStatus(answer.data)[creatorId] ?? isFollowing.value
      } catch (error) {
        console.warn('[Player] the follow status did not load', error)
      }
    },
    { immediate: true },
  )

  async function toggle() {
    const creatorId = creatorIdOf(song())
    if (!authService.isAuthenticated()) return void navigateTo('/pages/auth/login')
    if (!creatorId) return showToast(translate('song.player.unable_follow'))
    begin()
    isBusy.value = true
    const failed = translate('song.player.operation_failed_try_again_later')
    try {
      const answer = await socialService.toggleFollow(creatorId)
      if (!isSuccess(answer)) throw new Error(answer.msg || failed)
      isFollowing.value = Boolean((answer.data as { following?: boolean } | undefined)?.following)
      showToast(translate(isFollowing.value ? 'search.follow_success' : 'profile.home.unfollowed'))
    } catch (error) {
      console.warn('[Player] following failed', error)
      showToast((error as Error).message || failed, { duration: 3_000 })
    } finally {
      isBusy.value = false
    }
  }

  return { canFollow, isFollowing, isBusy, toggle }
}
