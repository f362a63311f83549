/*
 * Passes the follow to `mayAct` as a callback, which may run long after the tap, so who is signed
 * in is read when it runs.
 */
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { mayAct } from '../renewSession'
import { tellFailure } from '../useAction'
import { useAuth } from '../useAuth'
import { useFollowState } from './useFollowState'

/** Sends guests to the login, and follows the person after it. */
export const mayFollow = (userId: number): boolean => mayAct(() => followOnce(userId))

async function followOnce(userId: number): Promise<void> {
  const { isFollowing, toggleFollow } = useFollowState()
  if (!userId || userId === useAuth().currentUser.value?.id) return
  try {
    // An existing follow skips the request, as toggling could undo it, and still gets the success
    // toast.
    if (!isFollowing(userId)) await toggleFollow(userId)
    showToast(translate('search.follow_success'))
  } catch (error) {
    tellFailure(error, 'search.failed_follow_try_again_later')
  }
}
