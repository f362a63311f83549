/** Explains a failed upload to the user. */
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { asRecord } from '@/utils/serverFields'
import { isMembershipAction } from '@/utils/upgradeAction'
import { membershipGateText, openMembershipGate } from '../membership/membershipGate'
import { renewSession } from '../renewSession'

const TRIAL_EXPIRED = 'ATTACHMENT_REFERENCE_TRIAL_EXPIRED'
const TOLD_FOR = 2_500

/**
 * The first match wins, so the specific codes must stay above the checks of the HTTP status.
 */
export function uploadFailureText(error: unknown): string {
  const { code, reason, statusCode, message, fileSizeBytes } = asRecord(error)
  // The messages of these errors are written for the user.
  if (
    fileSizeBytes ||
    code === 'MEDIA_DURATION_EXCEEDED' ||
    code === 'APP_LOCAL_FILE_READ_FAILED'
  ) {
    return message
  }
  if (code === 'EntityTooLarge') return translate('ui.upload.file_too_large')
  if (reason === 'timeout') return translate('ui.file_handler.upload_timeout')
  if (code === 'UPLOAD_NETWORK_FAILED' || reason === 'network') {
    return translate('common.network_retry_hint')
  }
  // The object store says it in words, with the status 403.
  if (statusCode === 401 || /expired/i.test(message)) {
    return translate('ui.file_handler.upload_credentials_expired')
  }
  // Reached only by a 403 whose message doesn't mention expiry: "Request has expired" with status
  // 403 has already returned the text about credentials.
  if (statusCode === 403) return translate('ui.file_handler.upload_permission_denied')
  return translate('ui.file_handler.upload_failed')
}

/** Shows the failure, and offers a membership if that is what is missing. */
export function tellUploadFailure(error: unknown): string {
  const body = asRecord(asRecord(error).data)
  const facts = asRecord(body.data)
  // The code may sit on the error itself, in the response body or in the data nested within it;
  // one match is enough.
  const isOver = [asRecord(error).errorKey, body.errorKey, facts.reason_code].includes(
    TRIAL_EXPIRED,
  )
  if (!isOver) {
    const text = uploadFailureText(error)
    // The toast is skipped if `renewSession` takes over the error. The text is returned in both
    // cases, so the caller can still show it.
    if (!renewSession(error)) showToast(text)
    return text
  }
  const action = facts.upgrade_action
  // The first filled text wins, from the most specific to the general: the action's own, the
  // nested message, the body's message, then a text built here.
  const text =
    asRecord(action).toast_text ||
    facts.message ||
    body.msg ||
    membershipGateText(0, translate('membership.banner.member'), 'attachment')
  // The gate needs a valid action to offer. Without one the user still gets the same text, but
  // only as a toast.
  if (isMembershipAction(action)) {
    openMembershipGate({
      text,
      action,
      entry: 'file_upload',
      trigger: 'attachment_reference_trial',
    })
  } else showToast(text, { duration: TOLD_FOR })
  return text
}
