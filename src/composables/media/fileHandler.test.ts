/*
 * Follows one item through a failed upload, a refused message and a retry, to check that its local
 * copy lasts as long as a list holds it.
 */
import { effectScope, ref, shallowRef } from 'vue'
import { expect, it, vi } from 'vitest'
import { uploadFile } from '@/services/uploadService'
import type { SelectedFile } from '@/utils/selectedFile'
import { createFileHandler } from './fileHandler'
import { removeProcessedFile } from './processing/workFiles'

vi.mock('@/services/uploadService')
vi.mock('./processing/workFiles')
vi.mock('./uploadFailure')

it('keeps the local file of a failed upload for a retry, even while its message is being sent', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(uploadFile).mockRejectedValueOnce(new Error('offline')).mockResolvedValue('https://a')
  const files = ref<SelectedFile[]>([])
  const outgoing = shallowRef<SelectedFile[]>([])
  const handler = effectScope().run(() => createFileHandler(files, { outgoing }))!
  const item = { id: 'a', type: 'audio', file: '_tmp/a', local_cleanup_path: '_tmp/a' } as const
  handler.addAndUpload([item])
  // The mocked `tellUploadFailure` gives no text, so `retry` is the sign of the failure.
  await vi.waitFor(() => expect(files.value[0]?.retry).toBeDefined())

  // `outgoing` has to be filled before `files` is emptied. The handler watches both synchronously,
  // and would delete the copy as soon as neither held the item.
  const sent = (outgoing.value = [...files.value])
  files.value = []
  files.value = sent // refused
  outgoing.value = []
  expect(removeProcessedFile).not.toHaveBeenCalled()
  files.value[0]!.retry!()
  await vi.waitFor(() => expect(files.value[0]?.url).toBe('https://a'))

  files.value = []
  expect(removeProcessedFile).toHaveBeenCalled()
})
