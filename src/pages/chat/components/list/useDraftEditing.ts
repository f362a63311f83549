/** A draft in its editor. Saving it confirms it: songs are made of what was edited. */
import { shallowRef, toRaw } from 'vue'
import { useChat } from '@/composables/chat/useChat'
import { useChatHandlers } from '@/composables/chat/useChatHandlers'
import { isRejectedMode, resolveTurnLyricsEditMode } from '@/composables/chat/turnRefusals'
import { useMusicContinuation } from '@/composables/creationSource/useMusicContinuation'
import { useAction } from '@/composables/useAction'
import { isLyricsChanged } from '@/utils/chat/lyricsEditMode'
import type { LyricsDraft } from '@/utils/chat/types'

export function useDraftEditing(sessionId: () => string) {
  const { messages, updateMessageData, referencedCoverType } = useChat()
  const { confirmDocument } = useMusicContinuation()
  const { handleConfirmDraft } = useChatHandlers()
  const draft = shallowRef<LyricsDraft>()
  let messageId = ''

  function open(opened: LyricsDraft) {
    draft.value = opened
    const message = messages.value.find(({ data }) => toRaw(data) === toRaw(opened))
    messageId = message?.id ?? ''
  }
  const close = () => void (draft.value = undefined)

  /** Checked by the server, which keeps its own copy. */
  async function saveDocument(before: LyricsDraft, edited: LyricsDraft): Promise<LyricsDraft> {
    const document = await confirmDocument(before.continuation!.session_id!, {
      ...before,
      ...edited,
    })
    updateMessageData(messageId, () => ({ ...before, ...document }))
    return { ...before, ...document }
  }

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

  const { run: save, isBusy } = useAction(async (edited: LyricsDraft) => {
    const before = draft.value
    if (!before) return
    const isDocument = before.continuation?.flow_version === 1
    const kept = isDocument ? await saveDocument(before, edited) : keepEdited(before, edited)
    if (!kept) return
    close()
    void handleConfirmDraft(kept, before)
  }, 'chat.container.failed_save_revised_manuscript')

  return { draft, isBusy, open, close, save }
}
