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
 * Stores the texts that were sent from a field, or have returned to it, until the server has them. The phone
 * also stores what the user changes in a returned text, and forgets it once the field is empty.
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
  onLogout(leave) // the texts stay stored until their author returns

  return {
    /** Called before the field is cleared. */
    goOut(words: UnsentWords) {
      claimUnsent(words.id, field)
      keepUnsent(words)
      forget()
    },
    /** Call this when another part of the app takes care of the text. */
    handOver: (id: string) => releaseUnsent(field, id),
    /**
     * Call this when a text is back in the field. The field's whole content is stored under a new id, as
     * the end of the turn may still be reported under the old one.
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
