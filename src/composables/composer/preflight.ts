/** Checks a message before it goes to the agent, and tells the user only the first problem. */
import { ensureAiConsent } from '@/composables/aiConsent'
import { useAuth } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { attachmentLimitMessage } from '@/utils/attachmentLimits'
import type { SelectedFile } from '@/utils/selectedFile'

/** In UTF-16 units, like `length`. */
const LONGEST_TEXT = 5_000

export interface Draft {
  text: string
  files: SelectedFile[]
}

export async function mayBeSent(
  { text, files }: Draft,
  { maxFiles, requestLogin }: { maxFiles?: number; requestLogin(): void },
): Promise<boolean> {
  if (!(await ensureAiConsent())) return false
  if (text.length > LONGEST_TEXT) {
    showToast(translate('chat.composer.not_exceed_5000_characters'))
    return false
  }
  if (!useAuth().isAuthenticated()) {
    requestLogin()
    return false
  }
  const isUploading = files.some(({ uploading }) => uploading)
  const refusal = isUploading
    ? translate('ui.chat_input.file_is_being_uploaded_please_wait')
    : attachmentLimitMessage(files, maxFiles)
  if (refusal) {
    showToast(refusal)
    return false
  }
  const types = files.flatMap(({ type }) => (type === 'link' ? [] : type))
  if (types.length === 0) return true
  // Loaded only for files, as messages without files don't need it.
  const { useAttachmentReferenceAccess } = await import('./useAttachmentReferenceAccess')
  return useAttachmentReferenceAccess().ensureAttachmentReferenceAccess(types)
}
