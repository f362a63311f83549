/** The files of a composer, from the pick to the address that is sent. */
import { effectScope, onScopeDispose, type Ref } from 'vue'
import { ensureAiConsent } from '@/composables/aiConsent'
import { useAuth } from '@/composables/useAuth'
import { checkAttachmentLimit } from '@/utils/attachmentLimits'
import type { AudioUploadMeta } from '@/utils/audioKind'
import { randomText } from '@/utils/randomText'
import type { AttachmentType, SelectedFile } from '@/utils/selectedFile'

export interface ComposerFiles {
  /** Lets the user pick files of this type, which join the composer and are uploaded at once. */
  triggerFile(type: AttachmentType, meta?: AudioUploadMeta): Promise<void>
  /** Also cancels the file's upload or conversion. */
  removeFile(index: number): void
  addLink(url: string): void
}

export function useComposerFiles(
  files: Ref<SelectedFile[]>,
  {
    maxFiles,
    outgoing,
    requestLogin,
  }: { maxFiles?: number; outgoing: Ref<SelectedFile[]>; requestLogin(): void },
): ComposerFiles {
  const scope = effectScope(true)
  onScopeDispose(() => scope.stop())

  /** Loaded with the first file, as messages without files don't need it. */
  async function loadPipeline() {
    const { createComposerPipeline } = await import('./composerPipeline')
    return scope.run(() => createComposerPipeline(files, { maxFiles, outgoing }))
  }
  let pipeline: ReturnType<typeof loadPipeline> | undefined

  return {
    async triggerFile(type, meta) {
      if (type === 'link' || !checkAttachmentLimit(files.value, maxFiles, type)) return
      if (!(await ensureAiConsent())) return
      if (!useAuth().isAuthenticated()) {
        requestLogin()
        return
      }
      pipeline ??= loadPipeline()
      const loaded = await pipeline.catch((error: unknown) => {
        pipeline = undefined
        throw error
      })
      await loaded?.pick(type, meta)
    },
    removeFile(index) {
      files.value = files.value.toSpliced(index, 1)
    },
    addLink(url) {
      if (!url || !checkAttachmentLimit(files.value.length, maxFiles)) return
      files.value = [...files.value, { id: randomText(), type: 'link', url, name: url }]
    },
  }
}
