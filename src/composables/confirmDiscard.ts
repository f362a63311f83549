/*
 * Shows a modal and resolves with its `confirmed` flag; discarding the changes is left to the
 * caller, after the answer.
 */
import { translate } from '@/locales/translate'
import { showModal } from '@/runtime/feedback'

/** Asks before unsaved changes are discarded. */
export async function confirmDiscard(): Promise<boolean> {
  const { confirmed } = await showModal({
    title: translate('chat.editor_modal.discard_question'),
    confirmText: translate('chat.editor_modal.discard'),
    cancelText: translate('chat.editor_modal.keep_editing'),
  })
  return confirmed
}
