import { onScopeDispose, type Ref, watch } from 'vue'
import { attachmentsOf, type SelectedFile } from '@/utils/selectedFile'
import {
  claimUnsent,
  forgetUnsent,
  keepUnsent,
  releaseUnsent,
  type UnsentWords,
} from '../chat/unsentWords'
import { onLogout } from '../useAuth'

/**
 * The phone's memory of a field: words that go out from it, and words that have come back, as the user
 * changes them there, until the server has them or they are deleted.
 */
export function useUnsentWords(text: Ref<string>, files: Ref<SelectedFile[]>) {
  const field = {}
  let returned: Omit<UnsentWords, 'text' | 'attachments'> | undefined

  function follow() {
    if (!returned) return
    const words = { text: text.value, attachments: attachmentsOf(files.value) }
    if (words.text.trim() || words.attachments.length > 0) keepUnsent({ ...returned, ...words })
    else forget()
  }
  watch([text, files], follow, { deep: true })

  function forget() {
    if (returned) forgetUnsent(returned.id)
    returned = undefined
  }

  function leave() {
    returned = undefined
    releaseUnsent(field)
  }
  onScopeDispose(leave)
  onLogout(leave) // they wait for their author

  return {
    /** Called before the field is cleared. */
    goOut(words: UnsentWords) {
      claimUnsent(words.id, field)
      keepUnsent(words)
      forget()
    },
    /** Call this when another part takes care of them. */
    handOver: (id: string) => releaseUnsent(field, id),
    /**
     * The field holds them now, together with what stood there. They get a name of their own: the end of
     * their turn may still be told.
     */
    comeBack(words: Pick<UnsentWords, 'id' | 'owner' | 'sessionId'>) {
      const before = returned
      returned = { ...words, id: crypto.randomUUID(), isReturned: true }
      claimUnsent(returned.id, field)
      follow()
      forgetUnsent(words.id)
      if (before) forgetUnsent(before.id)
    },
  }
}
