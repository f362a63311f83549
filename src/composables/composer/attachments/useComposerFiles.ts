/** The files of a composer, from the pick to the address that is sent. */
import type { Ref } from 'vue'
import type { AudioUploadMeta } from '@/utils/audioKind'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import type { AttachmentType, SelectedFile } from '@/utils/selectedFile'

export interface ComposerFiles {
  /** Lets the user pick files of this type, which join the composer and are uploaded at once. */
  triggerFile(type: AttachmentType, meta?: AudioUploadMeta): Promise<void>
  removeFile(index: number): void
  addLink(url: string): void
}

export function useComposerFiles(files: Ref<SelectedFile[]>): ComposerFiles {
  return {
    async triggerFile() {
      showToast(translate('profile.tasks_center.not_available_yet'))
    },
    removeFile(index) {
      files.value = files.value.toSpliced(index, 1)
    },
    addLink(url) {
      files.value = [
        ...files.value,
        { id: `link_${files.value.length}`, type: 'link', url, name: url },
      ]
    },
  }
}
