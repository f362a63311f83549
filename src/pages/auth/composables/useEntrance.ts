/** The common parts of all ways to sign in: the inviter, and the return afterwards. */
import { ref } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { useInvite } from '@/composables/share/useInvite'
import { useTimedLeave } from '@/composables/navigation/useTimedLeave'

export type Entrance = ReturnType<typeof useEntrance>

export function useEntrance() {
  const { getInviteUid, clearInviteUid } = useInvite()
  const { loadUser } = useAuth()
  const leave = useTimedLeave()
  const inviteUid = getInviteUid()
  /** True while any way of signing in is running, and after a success until the page closes. */
  const busy = ref(false)

  /** Call this after a success. The delay leaves time to read the message. */
  async function enter(delay: number): Promise<void> {
    clearInviteUid()
    await loadUser()
    leave(delay)
  }
  return {
    inviteUid,
    /** The inviter, as a parameter for requests. */
    invited: inviteUid ? { invite_uid: inviteUid } : {},
    busy,
    enter,
  }
}
