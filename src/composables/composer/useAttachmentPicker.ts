/** The attachment buttons of a composer. The code that opens files loads with the first tap. */
import { ref } from 'vue'
import type { AttachmentType } from '@/utils/selectedFile'
import type { AttachmentSourceOptions } from './attachmentSource'

export function useAttachmentPicker(options: AttachmentSourceOptions) {
  /** The type whose picker is being opened. Further taps are ignored until it is open. */
  const opening = ref<AttachmentType>()
  let source: ((type: AttachmentType) => Promise<void>) | undefined

  async function pickAttachment(type: AttachmentType): Promise<void> {
    if (opening.value) return
    opening.value = type
    try {
      const { createAttachmentSource } = await import('./attachmentSource')
      source ??= createAttachmentSource(options)
      await source(type)
    } finally {
      opening.value = undefined
    }
  }

  return { opening, pickAttachment }
}
