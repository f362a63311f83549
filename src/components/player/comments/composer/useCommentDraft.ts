/** What a user is writing below a song. It outlives the drawer, a login on the way, and other songs. */
import { computed, reactive, watch } from 'vue'
import { keepWhileAway, takeDraft } from '@/composables/openDrafts'
import { onLogout, useAuth } from '@/composables/useAuth'
import type { CommentAuthor } from '../comment'

/** The comment at the top of a thread, and whom in it the answer is for. */
export interface ReplyTarget {
  parentId: number
  /** The comment or answer that was tapped. */
  commentId: number
  user: CommentAuthor
}

export interface CommentDraft {
  text: string
  replyTo?: ReplyTarget
}

const drafts = reactive(new Map<number, CommentDraft>())
onLogout(() => drafts.clear())

const placeOf = (songId: number) => `comment:${songId}`
keepWhileAway(() =>
  [...drafts]
    .filter(([, { text }]) => text.trim())
    .map(([songId, draft]) => [placeOf(songId), draft]),
)

export function draftOf(songId: number): CommentDraft {
  if (!drafts.has(songId)) drafts.set(songId, { text: '' })
  return drafts.get(songId)!
}

export function useCommentDraft(songId: () => number) {
  const { currentUser } = useAuth()
  watch(
    [songId, () => currentUser.value?.id],
    ([song]) => {
      const kept = takeDraft<CommentDraft>(placeOf(song))
      if (kept) returnToDraft(draftOf(song), kept)
    },
    { immediate: true },
  )
  return computed(() => draftOf(songId()))
}

/**
 * Words that the server would not take stand in front of what was typed since. After a sign-out, nobody sees
 * the draft any more that they return to.
 */
export function returnToDraft(draft: CommentDraft, { text, replyTo }: CommentDraft): void {
  draft.text = [text, draft.text].filter(Boolean).join(' ')
  draft.replyTo ??= replyTo
}
