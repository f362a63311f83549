/** Limits for the attachments of one message. */
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'

export const maxAttachmentCount = 6
const MOST_SOUNDS = 3

const MB = 1024 * 1024
/** The largest size of a file, by its kind. */
export const attachmentSizeLimits = { image: 5 * MB, audio: 10 * MB, video: 10 * MB, file: 20 * MB }

type Counted = { type?: string }

/** Returns the reason why the list is too long; empty if it isn't. */
export function attachmentLimitMessage(items: Counted[], limit = maxAttachmentCount): string {
  if (items.length > limit) {
    return translate('ui.attachment_limit.a_maximum_of_attachments_can_be', { value1: limit })
  }
  const sounds = items.filter(({ type }) => type === 'audio' || type === 'video')
  return sounds.length > MOST_SOUNDS
    ? translate('ui.attachment_limit.add_up_to_audios_or_videos', { value1: MOST_SOUNDS })
    : ''
}

/** Returns true if one more file fits, and tells the user otherwise. */
export function checkAttachmentLimit(
  present: Counted[] | number,
  limit = maxAttachmentCount,
  type?: string,
): boolean {
  const items = typeof present === 'number' ? Array.from({ length: present }, () => ({})) : present
  const refusal = attachmentLimitMessage([...items, { type }], limit)
  showToast(refusal)
  return !refusal
}
