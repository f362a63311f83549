import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { nextConnection } from '@/runtime/network'
import { countOf } from '@/utils/serverFields'
import type { UpgradeAction } from '@/utils/upgradeAction'
import { mayAct } from '../renewSession'
import { useAuth } from '../useAuth'

/** Time in ms to read a whole sentence. */
const TOLD_FOR = 2_500

/** Pauses in ms before the server is asked again. */
const PAUSES = [600, 2_000]

/**
 * Checks whether the user has a credit, which every turn with the agent needs, and tells them if not. Asks
 * the server only if they seem to have none.
 */
export async function hasCredit(gate: {
  trigger: string
  action?: UpgradeAction
}): Promise<boolean> {
  const { currentUser, loadUser, isAuthenticated } = useAuth()
  if (countOf(currentUser.value?.credit) >= 1) return true
  let user = await loadUser(true)
  for (const pause of PAUSES) {
    if (user || !isAuthenticated()) break
    await nextConnection(pause)
    user = await loadUser(true)
  }
  if (!user) {
    const text = translate('chat.composer.unable_check_credits_try_again_later')
    if (mayAct()) showToast(text, { duration: TOLD_FOR })
    return false
  }
  if (countOf(user.credit) >= 1) return true
  const { openMembershipGate } = await import('./membershipGate')
  const text = translate('ui.membership_gate_copy.the_surplus_grain_has_bottomed_out')
  openMembershipGate({ text, entry: 'chat', ...gate })
  return false
}
