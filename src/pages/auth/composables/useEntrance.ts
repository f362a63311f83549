/** What all ways in have in common: the inviter, and the step back once the user is known. */
import { ref } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { useInvite } from '@/composables/useInvite'
import { useTimedLeave } from '@/composables/useTimedLeave'

export type Entrance = ReturnType<typeof useEntrance>

export function useEntrance() {
  const { getInviteUid, clearInviteUid } = useInvite()
  const { loadUser } = useAuth()
  const leave = useTimedLeave()
  const inviteUid = getInviteUid()
  /** Somebody is signing in, in whichever way; after a success until the page is left. */
  const busy = ref(false)

  /** After a success. The delay leaves time to read of it. */
  async function enter(delay: number): Promise<void> {
    clearInviteUid()
    await loadUser()
    leave(delay)
  }
  return {
    inviteUid,
    /** As requests name the inviter. */
    invited: inviteUid ? { invite_uid: inviteUid } : {},
    busy,
    enter,
  }
}
