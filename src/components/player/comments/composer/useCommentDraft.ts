/**
 * The user's unsent comment on a song. It is kept when the drawer closes, during a login, and while
 * other songs play.
 */
import { computed, reactive, watch } from 'vue'
import { keepWhileAway, takeDraft } from '@/composables/openDrafts'
import { onLogout, useAuth } from '@/composables/useAuth'
import type { CommentAuthor } from '../comment'

/** The answered comment, and the comment at the top of its thread. */
export interface ReplyTarget {
  parentId: number
  /** The comment or reply that was tapped. */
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
 * Puts an unsent comment back into the draft, before anything typed since. If the user has signed out
 * meanwhile, the draft is no longer shown, so nobody else sees the text.
 */
export function returnToDraft(draft: CommentDraft, { text, replyTo }: CommentDraft): void {
  draft.text = [text, draft.text].filter(Boolean).join(' ')
  draft.replyTo ??= replyTo
}
