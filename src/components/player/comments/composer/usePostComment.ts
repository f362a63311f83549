/** Sends a comment. It appears in the list at once, and returns to the field if it could not be sent. */
import { onScopeDispose, reactive, ref, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useAuth } from '@/composables/useAuth'
import { useSocialState } from '@/composables/social/useSocialState'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'
import { surely } from '@/services/base/surely'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import { commentService, type PostedComment } from '@/services/commentService'
import { type BadgeCelebration, readCelebrations } from '@/utils/badges'
import { recordsOf } from '@/utils/serverFields'
import { type Comment, readAuthor, readComment } from '../comment'
import type { useSongComments } from '../useSongComments'
import { type CommentDraft, draftOf, returnToDraft } from './useCommentDraft'

/** Pause in ms between two comments of a user, even if the first one failed. */
const COOLDOWN = 8_000
const HELD_FOR_REVIEW = 2

export function usePostComment(
  songId: () => number,
  {
    add,
    dropGone,
    knownIds,
  }: Pick<ReturnType<typeof useSongComments>, 'add' | 'dropGone' | 'knownIds'>,
  on: {
    /** Called when the comment is on its way and the field is empty. */
    sent(isReply: boolean): void
    /** Passes the badges that the comment has earned. */
    celebrate(badges: BadgeCelebration[]): void
  },
) {
  const { currentUser } = useAuth()
  const { updateCommentCountWithFallback } = useSocialState()

  const lastPostKey = () => `comment_publish_last_at:${currentUser.value?.id ?? 'anonymous'}`
  function cooldownLeft(): number {
    const now = Date.now()
    const last = Number(storage.get(lastPostKey())) || 0
    // a time in the future was stored before the phone's clock was set back
    return last > now ? 0 : Math.max(0, last + COOLDOWN - now)
  }

  const secondsLeft = ref(0)
  let timer: ReturnType<typeof setTimeout> | undefined
  function stopWaiting(): void {
    clearTimeout(timer)
    secondsLeft.value = 0
  }
  onScopeDispose(stopWaiting)
  // Cancels the delayed sending when the text, the answered comment or the song changes.
  watch(() => [songId(), ...Object.values(draftOf(songId()))], stopWaiting)

  function send(): void {
    stopWaiting()
    const left = cooldownLeft()
    if (left === 0) return void post()
    secondsLeft.value = Math.ceil(left / 1000)
    timer = setTimeout(send, left % 1000 || 1000)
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

  /** Looks for a comment by the user with this text that wasn't in the list before. */
  function findPosted(song: number, { text, replyTo }: CommentDraft) {
    const before = knownIds()
    return async (): Promise<PostedComment | undefined> => {
      const { list } = unwrap(
        replyTo
          ? await commentService.getReplies(song, replyTo.parentId)
          : await commentService.index(song),
      )
      return recordsOf(list).find((one) => {
        const { id, author, text: posted } = readComment(one, song) ?? {}
        return posted === text.trim() && author?.id === currentUser.value?.id && !before.has(id!)
      })
    }
  }

  const { run: post, isBusy: isPosting } = useAction(async () => {
    const song = songId()
    const draft = draftOf(song)
    const written = { ...draft }
    if (!written.text.trim()) return
    storage.keep(lastPostKey(), Date.now())
    const { text, replyTo } = written
    const pending = newComment(song, written)
    const { confirm, takeBack } = add(pending)
    Object.assign(draft, { text: '', replyTo: undefined })
    on.sent(replyTo !== undefined)
    try {
      let message: string | undefined
      const saved = await surely(
        `comment ${song} ${replyTo?.parentId ?? ''} ${text}`,
        async () => {
          const answer = replyTo
            ? await commentService.reply(song, text, replyTo.parentId, replyTo.user.id)
            : await commentService.store(song, text)
          message = isSuccess(answer) && answer.msg !== 'success' ? answer.msg : undefined
          return answer
        },
        findPosted(song, written),
      )
      const badges = readCelebrations(saved?.badge_celebrations)
      if (badges.length) on.celebrate(badges)
      if (Number(saved?.status) === HELD_FOR_REVIEW) {
        takeBack()
        showToast(message || translate('song.comments.comment_submitted_waiting_review'))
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
      // A reply to a comment that was deleted meanwhile keeps only its text.
      returnToDraft(draft, dropGone(error) ? { text } : written)
      throw error
    }
  }, 'song.comments.failed_send')

  return {
    /** Sends the text. Right after another comment it waits first, then sends by itself. */
    send,
    /** Seconds until the waiting comment is sent; 0 if none waits. */
    secondsLeft,
    isPosting,
  }
}
