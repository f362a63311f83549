/** Checks whether the text on the home page can become a song now. False puts it back into the field. */
import { refuseWhileCreationBlocked } from '@/composables/serviceDegradation'
import { useAuth } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'

/** Time in ms to read a whole sentence. */
const TOLD_FOR = 2_500

/** Asks the server only if the user seems to have no credits. */
async function hasCredit(): Promise<boolean> {
  const { currentUser, loadUser } = useAuth()
  if ((currentUser.value?.credit ?? 0) >= 1) return true
  const user = await loadUser(true)
  if (!user) {
    const text = translate('chat.composer.unable_check_credits_try_again_later')
    showToast(text, { duration: TOLD_FOR })
    return false
  }
  if ((user.credit ?? 0) >= 1) return true
  const { openMembershipGate } = await import('@/composables/membershipGate')
  openMembershipGate({
    text: translate('ui.membership_gate_copy.the_surplus_grain_has_bottomed_out'),
    action: { type: 'membership', copy_id: 'chat_zero_v1' },
    entry: 'chat',
    trigger: 'omni_insufficient_credit',
  })
  return false
}

export const canBeginSong = async (): Promise<boolean> =>
  !refuseWhileCreationBlocked() && (await hasCredit())
