import type { useVideoLinkImport } from '@/composables/media/library/useVideoLinkImport'
import { translate } from '@/locales/translate'

/** Returns the current step of an import from a link; empty before it begins. */
export function importStatusText({
  status: { value: status },
  task,
  outputType,
}: ReturnType<typeof useVideoLinkImport>): string {
  if (status === 'idle') return ''
  if (status === 'paused') return translate('chat.video_link.background')
  if (status === 'query_error' && !task.value) {
    return translate('chat.video_link.confirm_submission')
  }
  if (status === 'transferring' && outputType.value === 'audio') {
    return translate('ui.chat_input.processing_audio')
  }
  return translate(`chat.video_link.${status}`)
}
