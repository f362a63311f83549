import { hasCredit } from '@/composables/membership/hasCredit'
import { refuseWhileCreationBlocked } from '@/composables/serviceDegradation'

/** Checks whether a song can be started now. If not, tells the user why. */
export const canBeginSong = async (): Promise<boolean> =>
  !refuseWhileCreationBlocked() &&
  (await hasCredit({
    trigger: 'omni_insufficient_credit',
    action: { type: 'membership', copy_id: 'chat_zero_v1' },
  }))
