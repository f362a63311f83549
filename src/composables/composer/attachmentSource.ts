/** Adds a file to the composer after a tap on an attachment button: a new one, or one from the library. */
import { nextTick } from 'vue'
import { askAboutAudio } from '@/composables/media/uploadDialogs'
import { useMediaLibrary } from '@/composables/media/library/useMediaLibrary'
import { useAuth } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { openPage } from '@/services/openPage'
import type { MediaLibraryItem } from '@/services/mediaLibraryService'
import { attachmentLimitMessage, checkAttachmentLimit } from '@/utils/attachmentLimits'
import type { AudioUploadMeta } from '@/utils/audioKind'
import type { AttachmentType, SelectedFile } from '@/utils/selectedFile'
import { useAttachmentReferenceAccess } from './useAttachmentReferenceAccess'

export interface AttachmentSourceOptions {
  /** The files in the composer. */
  files(): SelectedFile[]
  /** Adds a file from the media library. */
  add(file: SelectedFile): unknown
  /** Lets the user pick new files. */
  upload(type: AttachmentType, meta?: AudioUploadMeta): unknown
  /** Called before the login page opens, e.g. to close an open editor. */
  beforeLogin?(): void
}

/** Returns the reason why an item of the media library can't be added to these files; empty if it can. */
export function mediaAttachError(item: MediaLibraryItem, files: SelectedFile[]): string {
  if (!item.url) return translate('ui.media_preview.the_material_address_is_not_available')
  if (files.some(({ media_id, url }) => media_id === item.id || url === item.url)) {
    return translate('ui.media_preview.is_already_in_the_attachment_to')
  }
  return attachmentLimitMessage([...files, item])
}

export function createAttachmentSource({
  files,
  add,
  upload,
  beforeLogin,
}: AttachmentSourceOptions) {
  const library = useMediaLibrary()
  const { isAuthenticated } = useAuth()
  const { ensureAttachmentReferenceAccess } = useAttachmentReferenceAccess()

  /** Before the user picks a sound, asks for its kind and the right to use it. */
  async function uploadNew(type: AttachmentType): Promise<void> {
    if (!checkAttachmentLimit(files(), undefined, type)) return
    if (type !== 'audio') return void upload(type)
    const meta = await askAboutAudio()
    if (meta) upload('audio', meta)
  }

  async function choose(type: AttachmentType): Promise<void> {
    await library.fetchCounts()
    if (type === 'link' || !library.hasMediaOfType(type)) return uploadNew(type)
    library.openPopup({
      defaultTab: type,
      selectionError: (item) => mediaAttachError(item, files()),
      async onSelect(item) {
        const file = library.mediaToSelectedFile(item)
        add(file)
        await nextTick() // the page may refuse it
        return files().some(({ id }) => id === file.id)
      },
      onUploadNew: uploadNew,
    })
  }

  return async (type: AttachmentType): Promise<void> => {
    if (!isAuthenticated()) {
      beforeLogin?.()
      await openPage('/pages/auth/login').catch(() => {})
    } else if (await ensureAttachmentReferenceAccess([type])) await choose(type)
  }
}
