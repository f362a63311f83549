/** Checks whether the user may give the agent pictures, videos, sounds or documents as references. */
import { renewSession } from '@/composables/renewSession'
import { membershipGateText, openMembershipGate } from '@/composables/membership/membershipGate'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { apiClient } from '@/services/base/apiClient'
import { unwrap } from '@/services/base/unwrap'
import { readAuthToken } from '@/utils/authToken'
import { isMembershipAction, type UpgradeAction } from '@/utils/upgradeAction'

interface ReferenceAccess {
  allowed: boolean
  denied_types: string[]
  upgrade_action?: UpgradeAction
  message?: string
}

/** Time in ms to read a whole sentence. */
const TOLD_FOR = 2_500

async function askServer(attachment_types: string[]): Promise<ReferenceAccess> {
  const access = unwrap(
    await apiClient.post<ReferenceAccess | undefined>('/serv/api/v1/attachment-reference/access', {
      attachment_types,
    }),
  )
  if (typeof access?.allowed !== 'boolean' || !Array.isArray(access.denied_types)) {
    throw new Error('the answer names no right')
  }
  return access
}

function refuse({ upgrade_action, message }: ReferenceAccess): void {
  const text = upgrade_action?.toast_text || message || membershipGateText(0, '', 'attachment')
  if (isMembershipAction(upgrade_action)) {
    openMembershipGate({
      text,
      action: upgrade_action,
      entry: 'attachment_reference',
      trigger: 'reference_membership_gate',
    })
  } else showToast(text, { duration: TOLD_FOR })
}

/**
 * Resolves false after telling the user why, even if the reason is that the server can't be reached. Always
 * resolves true for guests, whom the caller has to handle.
 */
async function ensureAttachmentReferenceAccess(types: string[]): Promise<boolean> {
  const asked = [...new Set(types)]
  if (asked.length === 0 || !readAuthToken()) return true
  try {
    const access = await askServer(asked)
    if (!access.allowed) refuse(access)
    return access.allowed
  } catch (error) {
    console.warn('[AttachmentReferenceAccess]', error)
    if (renewSession(error)) return false
    const text = translate(
      'ui.attachment_reference_access.unable_to_confirm_attachment_permissions_at',
    )
    showToast(text, { duration: TOLD_FOR })
    return false
  }
}

export const useAttachmentReferenceAccess = () => ({ ensureAttachmentReferenceAccess })
