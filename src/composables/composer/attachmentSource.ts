/** From a tap on an attachment button to a file in the composer. */
import type { AudioUploadMeta } from '@/utils/audioKind'
import { askAboutAudio } from '@/composables/uploadDialogs'
import { useAuth } from '@/composables/useAuth'
import { openPage } from '@/services/openPage'
import { checkAttachmentLimit } from '@/utils/attachmentLimits'
import type { AttachmentType, SelectedFile } from '@/utils/selectedFile'
import { singleFlight } from '@/utils/singleFlight'
import { useAttachmentReferenceAccess } from './useAttachmentReferenceAccess'

export interface AttachmentSourceOptions {
  /** What the composer holds already. */
  files(): SelectedFile[]
  /** Lets the user pick new files. */
  upload(type: AttachmentType, meta?: AudioUploadMeta): unknown
  /** Makes way for the login page. */
  beforeLogin?(): void
}

/** A second tap joins the first. */
export function createAttachmentSource({ files, upload, beforeLogin }: AttachmentSourceOptions) {
  const { isAuthenticated } = useAuth()
  const { ensureAttachmentReferenceAccess } = useAttachmentReferenceAccess()

  /** What the user says of a sound comes before it is picked. */
  async function uploadNew(type: AttachmentType): Promise<void> {
    if (!checkAttachmentLimit(files(), undefined, type)) return
    if (type !== 'audio') return void upload(type)
    const meta = await askAboutAudio()
    if (meta) upload('audio', meta)
  }

  return singleFlight(async (type: AttachmentType): Promise<void> => {
    if (!isAuthenticated()) {
      beforeLogin?.()
      await openPage('/pages/auth/login').catch(() => {})
    } else if (await ensureAttachmentReferenceAccess([type])) await uploadNew(type)
  })
}
