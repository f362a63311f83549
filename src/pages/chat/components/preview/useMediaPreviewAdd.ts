/** Adds the previewed file to a conversation. If the kind of a sound isn't known, it asks the user first. */
import { computed, shallowRef } from 'vue'
import { useMediaLibrary } from '@/composables/media/library/useMediaLibrary'
import {
  type MediaPreviewSession,
  type PreviewedMedia,
  useMediaPreview,
} from '@/composables/media/useMediaPreview'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { unwrap } from '@/services/base/unwrap'
import { mediaLibraryService } from '@/services/mediaLibraryService'
import type { AudioUploadMeta } from '@/utils/audioKind'

export function useMediaPreviewAdd(session: MediaPreviewSession) {
  const preview = useMediaPreview()
  // A shallow ref notices only replacement, so `saveKind` assigns a new object instead of changing
  // fields. The copy leaves the session's own item untouched.
  const item = shallowRef<PreviewedMedia>({ ...session.item })
  const isAdding = shallowRef(false)
  const isAskingKind = shallowRef(false)
  const message = shallowRef('')
  const refusal = computed(() => session.addError?.() ?? '')
  /** False once the user has closed the preview. */
  const isOpen = () => preview.current.value === session

  // Does nothing while another step runs, while there is a refusal, or if the session offers no
  // `add`. For a sound without a kind it only opens the question; `saveKind` calls it again with
  // the answer.
  async function add(): Promise<void> {
    if (isAdding.value || refusal.value || !session.add) return
    if (item.value.type === 'audio' && !item.value.audio_kind) {
      isAskingKind.value = true
      return
    }
    isAdding.value = true
    message.value = ''
    try {
      const isTaken = await session.add(item.value)
      // The user may have closed this preview or opened another one during the wait, and `close`
      // would then hit the wrong one. An item that wasn't taken leaves the preview open without a
      // message.
      if (!isTaken || !isOpen()) return
      void preview.close()
      showToast(translate('chat.media_preview_content.added_to_conversation'), { duration: 1_200 })
    } catch (error) {
      message.value = (error as Error).message || translate('chat.media_preview_content.add_failed')
    } finally {
      isAdding.value = false
    }
  }

  async function saveKind(meta: AudioUploadMeta): Promise<void> {
    if (isAdding.value) return
    const notSaved = translate('chat.media_preview_content.audio_type_not_saved_please_try')
    isAdding.value = true
    try {
      const saved = unwrap(await mediaLibraryService.update(item.value.id ?? 0, meta))
      if (!saved) throw new Error(notSaved)
      // Done before the check for an open preview, as the kind has been saved either way and the
      // library should show it.
      useMediaLibrary().replaceMediaItem(saved)
      if (!isOpen()) return
      item.value = { ...item.value, ...saved }
      isAskingKind.value = false
    } catch (error) {
      showToast((error as Error).message || notSaved)
      // Leaves the question open for another try and skips the `add` below.
      return
    } finally {
      // Has to be released before `add` is called, which returns at once while this is true.
      isAdding.value = false
    }
    await add()
  }

  function close(): void {
    if (!isAdding.value) void preview.close()
  }

  return { item, isAdding, isAskingKind, message, refusal, add, saveKind, close }
}
