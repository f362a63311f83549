/** Opens a draft in its editor. Saving also confirms it, so songs are made of the edited text. */
import { computed, shallowRef, toRaw } from 'vue'
import { isRequesting } from '@/composables/chat/turnScope'
import { referencedCoverType } from '@/composables/chat/quotedSong'
import { useChat } from '@/composables/chat/useChat'
import { useChatHandlers } from '@/composables/chat/useChatHandlers'
import { isRejectedMode, resolveTurnLyricsEditMode } from '@/composables/chat/turnRefusals'
import { useAction } from '@/composables/useAction'
import { isLyricsChanged } from '@/utils/chat/lyricsEditMode'
import type { LyricsDraft } from '@/utils/chat/types'

export function useDraftEditing(sessionId: () => string) {
  const { messages, updateMessageData } = useChat()
  const { handleConfirmDraft } = useChatHandlers()
  const draft = shallowRef<LyricsDraft>()
  let messageId = ''

  function open(opened: LyricsDraft) {
    draft.value = opened
    const message = messages.value.find(({ data }) => toRaw(data) === toRaw(opened))
    messageId = message?.id ?? ''
  }
  const close = () => void (draft.value = undefined)

  function keepEdited(before: LyricsDraft, edited: LyricsDraft): LyricsDraft | undefined {
    const origin = edited.origin_session_id || before.origin_session_id || sessionId()
    const check = resolveTurnLyricsEditMode(origin.trim(), {
      coverType: edited.cover_type ?? referencedCoverType.value,
      mode: edited.lyrics_edit_mode,
      lyricsChanged: isLyricsChanged(edited, before),
    })
    if (isRejectedMode(check)) return undefined
    const lyrics_edit_mode = check.status === 'valid' ? check.mode : undefined
    const { title, lyrics, styles } = edited
    updateMessageData(messageId, (data) => ({ ...data, title, lyrics, styles, lyrics_edit_mode }))
    return { ...edited, lyrics_edit_mode }
  }

  /** Keeps the editor open until the songs are ordered, so that no edit is lost. */
  const { run: save, isBusy } = useAction(async (edited: LyricsDraft) => {
    const before = draft.value
    if (!before || isRequesting.value) return
    // The server has its own copy of a continuation's draft and receives the edits with the order.
    const isDocument = before.continuation?.flow_version === 1
    const kept = isDocument ? { ...before, ...edited } : keepEdited(before, edited)
    if (kept && (await handleConfirmDraft(kept, before, close)) === 'answered') close()
  }, 'chat.container.failed_save_revised_manuscript')

  return { draft, isBusy: computed(() => isBusy.value || isRequesting.value), open, close, save }
}
