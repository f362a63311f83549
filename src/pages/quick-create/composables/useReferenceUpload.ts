/** Uploads a new sound for a song and adds it to the library. A retry continues at the failed step. */
import { computed, onScopeDispose, readonly, ref, shallowRef } from 'vue'
import { discardCopies } from '@/composables/media/fileHandler'
import { useMediaLibrary } from '@/composables/media/library/useMediaLibrary'
import { pickFiles } from '@/composables/media/pickFiles'
import { uploadFailureText } from '@/composables/media/uploadFailure'
import { renewSession } from '@/composables/renewSession'
import { ApiError } from '@/services/base/apiError'
import { failureText } from '@/services/base/refusal'
import { uploadFile } from '@/services/uploadService'
import { attachmentSizeLimits } from '@/utils/attachmentLimits'
import type { AudioUploadMeta } from '@/utils/audioKind'
import type { SelectedFile } from '@/utils/selectedFile'
import type { ReferenceAudio } from './useQuickCreate'

/**
 * pick() fills `pending`, and send() takes it through upload and library to `take`. A failure
 * leaves it in place for a retry. Each run keeps the controller it began with, and cancel()
 * replaces that controller, so an old run can tell that it no longer counts.
 */
export function useReferenceUpload(take: (audio: ReferenceAudio) => void) {
  /** The chosen file, with its address once it is uploaded. */
  const pending = shallowRef<SelectedFile>()
  const isUploading = ref(false)
  const progress = ref(0)
  const error = ref('')
  let task = new AbortController()

  // Progress reported after a cancellation is ignored, so it can't move the bar of a newer upload.
  async function upload(file: SelectedFile, { signal }: AbortController): Promise<string> {
    const maxFileSizeBytes = attachmentSizeLimits.audio
    return uploadFile(
      file.file!,
      { type: 'chat_attachment', attachmentType: 'audio' },
      (percent) => signal.aborted || (progress.value = Math.round(percent)),
      { fileName: file.name, maxFileSizeBytes, signal },
    )
  }

  async function send(): Promise<void> {
    const own = task
    if (isUploading.value || !pending.value) return
    isUploading.value = true
    error.value = ''
    // A file with an address skips the upload, so its bar starts full.
    progress.value = pending.value.url ? 100 : 0
    try {
      const address = pending.value.url ?? (await upload(pending.value, own))
      // Checked after each await, because cancel() may have run meanwhile and cleared the state.
      if (own.signal.aborted) return
      const uploaded = { ...pending.value, url: address, type: 'audio' as const }
      // Keeps the address before the library is asked. If that step fails, a retry doesn't upload
      // again.
      pending.value = uploaded
      const { id, name = '', url, duration, thumb_url } = await useMediaLibrary().keepFile(uploaded)
      if (own.signal.aborted) return
      // The local copies go only once the library has the file, since a retry may need them until
      // then.
      void discardCopies(pending.value)
      pending.value = undefined
      take({ kind: 'media', id, name, url, duration, cover_url: thumb_url })
    } catch (cause) {
      if (own.signal.aborted) return
      if (renewSession(cause)) return
      console.warn('[QuickCreate] the sound was not uploaded', cause)
      error.value =
        cause instanceof ApiError
          ? failureText(cause, 'quick_create.request_failed')
          : uploadFailureText(cause)
    } finally {
      // A cancelled run must not switch this off, because a newer run may be using it.
      if (own === task) isUploading.value = false
    }
  }

  /** Drops a file that isn't in the library yet. */
  function cancel(): void {
    // Aborts before the replacement; the other way round, the new controller would be aborted and
    // the upload would run on.
    task.abort()
    task = new AbortController()
    if (pending.value) void discardCopies(pending.value)
    pending.value = undefined
    isUploading.value = false
    error.value = ''
  }
  // Leaving the page during an upload cancels it as well.
  onScopeDispose(cancel)

  return {
    isUploading: readonly(isUploading),
    /** From 0 to 100. After that, the file is being added to the library. */
    progress: readonly(progress),
    error: readonly(error),
    canRetry: computed(() => pending.value !== undefined && !isUploading.value),
    async pick(meta: AudioUploadMeta): Promise<void> {
      if (isUploading.value) return
      const own = task
      const [picked] = await pickFiles('audio')
      if (!picked) return
      // While the picker was open, cancel() or another run may have come in between. The new file
      // is then discarded and not sent.
      if (own !== task || isUploading.value) return discardCopies(picked)
      if (pending.value) void discardCopies(pending.value)
      // The details become part of the file, so they reach the library on a retry too.
      pending.value = Object.assign(picked, meta)
      await send()
    },
    retry: send,
    cancel,
  }
}
