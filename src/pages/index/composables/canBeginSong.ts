import { hasCredit } from '@/composables/hasCredit'
import { refuseWhileCreationBlocked } from '@/composables/serviceDegradation'

/** Checks whether the text on the home page can become a song now. False puts it back into the field. */
export const canBeginSong = async (): Promise<boolean> =>
  !refuseWhileCreationBlocked() &&
  (await hasCredit({
    trigger: 'omni_insufficient_credit',
    action: { type: 'membership', copy_id: 'chat_zero_v1' },
  }))
