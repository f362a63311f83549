/** The threads of a song as one list of rows: each comment, its replies, and a button for more of them. */
import { computed } from 'vue'
import type { Comment } from './comment'
import type { useSongComments } from './useSongComments'

export interface ThreadRow {
  id: string
  kind: 'comment' | 'reply' | 'more'
  comment: Comment
}

export function useThreadRows({
  list,
  shownReplies,
  hiddenReplies,
}: Pick<ReturnType<typeof useSongComments>, 'list' | 'shownReplies' | 'hiddenReplies'>) {
  /** The previous rows, reused so that unchanged ones aren't drawn again. */
  let known = new Map<string, ThreadRow>()

  return computed(() => {
    const rows = new Map<string, ThreadRow>()
    const add = (kind: ThreadRow['kind'], comment: Comment) => {
      const id = `${kind} ${comment.id}`
      const before = known.get(id)
      rows.set(id, before?.comment === comment ? before : { id, kind, comment })
    }
    for (const comment of list.items.value) {
      add('comment', comment)
      for (const reply of shownReplies(comment)) add('reply', reply)
      if (hiddenReplies(comment) > 0) add('more', comment)
    }
    known = rows
    return [...rows.values()]
  })
}
