/** Uploads the files of a message or a project. They are in the caller's list. */
import { computed, onScopeDispose, type Ref, watch } from 'vue'
import { wasCancelled } from '@/runtime/error'
import { contentTypeOf } from '@/services/upload/fileNames'
import { uploadFile, type UploadScope } from '@/services/uploadService'
import { checkAttachmentLimit, maxAttachmentCount } from '@/utils/attachmentLimits'
import type { MediaKind, SelectedFile } from '@/utils/selectedFile'
import { pickFiles, type PickOptions } from './pickFiles'
import { removeLocalFile, removeProcessedFile } from './processing/workFiles'
import { tellUploadFailure } from './uploadFailure'

export interface FileHandlerOptions {
  maxFiles?: number
  /** Purpose of the uploads; default: attachments of a chat. */
  uploadScope?: UploadScope
  maxFileSizeBytes?: number
  /** Files that were sent with a message and may come back. They are kept until they leave this list, too. */
  outgoing?: Ref<SelectedFile[]>
  /** Runs as the last step of an upload. If it rejects, the upload fails. Its result is stored in the item. */
  onFileUploaded?(
    item: SelectedFile & { url: string },
    signal: AbortSignal,
  ): Promise<Partial<SelectedFile> | void>
}

export type FileHandler = ReturnType<typeof createFileHandler>

/** Deletes the copies that were made for this item. The user's own files stay. */
export async function discardCopies(item: SelectedFile): Promise<void> {
  await removeLocalFile(item.source_cleanup_path)
  await removeProcessedFile(item.local_cleanup_path)
}

/** An item that leaves the list, in whatever way, is cancelled, and its copies are deleted. */
export function createFileHandler(files: Ref<SelectedFile[]>, options: FileHandlerOptions = {}) {
  const { maxFiles = maxAttachmentCount, maxFileSizeBytes, outgoing, onFileUploaded } = options
  const tasks = new Map<string, AbortController>()

  function drop(item: SelectedFile): void {
    tasks.get(item.id)?.abort()
    tasks.delete(item.id)
    void discardCopies(item)
  }
  const held = computed(() => [...files.value, ...(outgoing?.value ?? [])])
  watch(
    held,
    (now, before) => {
      const kept = new Set(now.map(({ id }) => id))
      for (const item of before) if (!kept.has(item.id)) drop(item)
    },
    { flush: 'sync' },
  )
  onScopeDispose(() => held.value.forEach(drop))

  function patch(id: string, changes: Partial<SelectedFile>): void {
    files.value = files.value.map((item) => (item.id === id ? { ...item, ...changes } : item))
  }

  /** The abort signal for all steps of an item, raised when the item is removed. */
  function signalOf(id: string): AbortSignal {
    const task = tasks.get(id) ?? new AbortController()
    tasks.set(id, task)
    return task.signal
  }

  const hasRoomFor = (type: MediaKind) => checkAttachmentLimit(files.value, maxFiles, type)

  /** Returns false, after telling the user, if there is no room for one more. */
  function add(item: SelectedFile): boolean {
    if (item.type !== 'link' && !hasRoomFor(item.type)) return false
    files.value = [...files.value, item]
    return true
  }

  /** Never rejects. The item has the result. */
  async function upload(id: string): Promise<void> {
    const item = files.value.find((known) => known.id === id)
    if (!item?.file || item.type === 'link') return
    const signal = signalOf(id)
    const { type, name = '' } = item
    const scope = options.uploadScope ?? { type: 'chat_attachment' }
    patch(id, { uploading: true, processing: false, progress: 0, error: undefined })
    try {
      const url = await uploadFile(
        item.file,
        { ...scope, attachmentType: type },
        (progress) => signal.aborted || patch(id, { progress }),
        { fileName: name, fileType: contentTypeOf(name, type), maxFileSizeBytes, signal },
      )
      if (signal.aborted) return
      patch(id, { url, processing: Boolean(onFileUploaded), progress: 100 })
      const facts = await onFileUploaded?.({ ...item, url }, signal)
      if (signal.aborted) return
      await discardCopies(item)
      const done = { source_cleanup_path: undefined, local_cleanup_path: undefined }
      patch(id, { ...facts, ...done, uploading: false, processing: false })
      tasks.delete(id)
    } catch (error) {
      if (signal.aborted || wasCancelled(error)) return
      console.error('[Media] an upload failed', error)
      patch(id, {
        url: undefined,
        uploading: false,
        processing: false,
        error: tellUploadFailure(error),
        retry: () => void upload(id),
      })
    }
  }

  return {
    hasRoomFor,
    add,
    patch,
    upload,
    signalOf,
    remove: (id: string) => void (files.value = files.value.filter((item) => item.id !== id)),

    /** Picks as many pictures as still fit, or one file of any other kind. */
    async pick(type: MediaKind, facts?: Partial<SelectedFile>, limits?: PickOptions) {
      if (!hasRoomFor(type)) return []
      const count = type === 'image' ? maxFiles - files.value.length : 1
      const picked = await pickFiles(type, { count, maxFileSizeBytes, ...limits })
      return picked.map((item) => Object.assign(item, facts))
    },

    /** Uploads the files side by side, unchanged. */
    addAndUpload(items: SelectedFile[]): void {
      for (const item of items) {
        if (!add(item)) return
        void upload(item.id)
      }
    },
  }
}
