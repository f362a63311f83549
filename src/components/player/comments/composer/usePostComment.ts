/** Sends what was written: seen below the song at once, and back in the field when the server refuses. */
import { reactive } from 'vue'
import { useAction } from '@/composables/useAction'
import { useAuth } from '@/composables/useAuth'
import { useSocialState } from '@/composables/useSocialState'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import { commentService } from '@/services/commentService'
import { type BadgeCelebration, readCelebrations } from '@/utils/badges'
import { type Comment, readAuthor, readComment } from '../comment'
import type { useSongComments } from '../useSongComments'
import { type CommentDraft, draftOf, returnToDraft } from './useCommentDraft'

/** ms between two comments of a user, whatever became of the first. */
const COOLDOWN = 8_000
const HELD_FOR_REVIEW = 2

export function usePostComment(
  songId: () => number,
  { add }: Pick<ReturnType<typeof useSongComments>, 'add'>,
  celebrate: (badges: BadgeCelebration[]) => void = () => {},
) {
  const { currentUser } = useAuth()
  const { updateCommentCountWithFallback } = useSocialState()

  /** Tells the user how long it still takes, if it does. */
  function mayPost(): boolean {
    const key = `comment_publish_last_at:${currentUser.value?.id ?? 'anonymous'}`
    const now = Date.now()
    const last = Number(storage.get(key)) || 0
    // one that lies ahead was kept before the phone's clock was set back
    const left = last > now ? 0 : last + COOLDOWN - now
    if (left > 0) {
      const value1 = Math.ceil(left / 1000)
      showToast(translate('song.comments.send_cooldown', { value1 }))
      return false
    }
    storage.keep(key, now)
    return true
  }

  const newComment = (song: number, { text, replyTo }: CommentDraft): Comment =>
    reactive({
      id: -Date.now(),
      songId: song,
      author: readAuthor(currentUser.value),
      text,
      time: translate('song.comments.just_now'),
      region: '',
      parentId: replyTo?.parentId ?? 0,
      answered: replyTo?.user,
      replies: [],
      replyCount: 0,
      isLiked: false,
      likesCount: 0,
      isPinned: false,
    })

  const { run: post, isBusy: isPosting } = useAction(async () => {
    const song = songId()
    const draft = draftOf(song)
    const written = { ...draft }
    if (!written.text.trim() || !mayPost()) return
    const { text, replyTo } = written
    const pending = newComment(song, written)
    const { confirm, takeBack } = add(pending)
    Object.assign(draft, { text: '', replyTo: undefined })
    try {
      const answer = replyTo
        ? await commentService.reply(song, text, replyTo.parentId, replyTo.user.id)
        : await commentService.store(song, text)
      const saved = unwrap(answer)
      celebrate(readCelebrations(saved?.badge_celebrations))
      if (Number(saved?.status) === HELD_FOR_REVIEW) {
        takeBack()
        const words = isSuccess(answer) && answer.msg !== 'success' && answer.msg
        showToast(words || translate('song.comments.comment_submitted_waiting_review'))
      } else {
        const known = readComment(saved, song)
        if (known) {
          const { author, answered, parentId, time } = pending
          if (!known.author.name) known.author = author
          if (!known.author.badges.length) known.author.badges = author.badges
          Object.assign(known, { answered: known.answered ?? answered, parentId, time })
        }
        confirm(known)
      }
      void updateCommentCountWithFallback(song, Number(saved?.comments_count ?? Number.NaN))
    } catch (error) {
      takeBack()
      returnToDraft(draft, written)
      throw error
    }
  }, 'song.comments.failed_send')

  return { post, isPosting }
}
