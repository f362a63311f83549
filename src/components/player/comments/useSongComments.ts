/** The comments on a song: loads them page by page, and adds, deletes, likes and pins them. */
import { reactive, ref, watch } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { tellFailure, useAction } from '@/composables/useAction'
import { usePagedList } from '@/composables/usePagedList'
import { useSocialState } from '@/composables/social/useSocialState'
import { localeRevision, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { ApiError } from '@/services/base/apiError'
import { failureText } from '@/services/base/refusal'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { commentService } from '@/services/commentService'
import { onUserChanged } from '@/utils/authToken'
import { type Comment, isPending, readComments, sortComments } from './comment'
import { draftOf } from './composer/useCommentDraft'

/** Number of replies shown below a comment at first. */
const SHOWN_REPLIES = 2
const MOST_REPLIES = 50
const PREFETCHES_AT_ONCE = 3

/** Loads replies in advance, but only while the drawer is open. */
export function useSongComments(songId: () => number, isOpen: () => boolean) {
  const {
    beginCommentCountRead,
    invalidateCommentCountReads,
    updateCommentCount,
    updateCommentCountWithFallback,
  } = useSocialState()

  /** Comments being sent. The server's pages don't contain them yet. */
  const onTheirWay = new Set<Comment>()

  const list = usePagedList<Comment>(
    async (page, pageSize) => {
      const song = songId()
      const read = beginCommentCountRead(song)
      const answer = unwrap(await commentService.index(song, page, pageSize))
      if (answer.comments_count !== undefined) updateCommentCount(song, answer.comments_count, read)
      const found = readComments(answer.list, song)
      for (const comment of found) keepReplies(comment)
      const pending = [...onTheirWay].filter((one) => one.songId === song && !one.parentId)
      return {
        list: page === 1 ? sortComments([...pending, ...found]) : found,
        total: answer.pagination?.total,
      }
    },
    { onPage: (found) => void prefetchReplies(found) },
  )

  const find = (id: number) => list.items.value.find((comment) => comment.id === id)

  /** Keeps open threads when the list is loaded again. */
  function keepReplies(comment: Comment) {
    const known = find(comment.id)
    const isSame = known?.replyCount === comment.replyCount
    if (known && (isSame || known.replies.some(isPending))) comment.replies = known.replies
  }
  /** Lets replies load again: they contain the user's likes, and the names of cities. */
  function dropReplies() {
    for (const comment of list.items.value) comment.replies = comment.replies.filter(isPending)
  }
  onUserChanged(dropReplies)
  watch(localeRevision, dropReplies)

  /** Loads the thread's next replies and keeps those being sent. */
  async function loadReplies(comment: Comment, size: number): Promise<void> {
    const { songId: song, id } = comment
    const page = Math.floor(comment.replies.length / size) + 1
    const answer = unwrap(await commentService.getReplies(song, id, page, size))
    const found = readComments(answer.list, song)
    const ids = new Set(found.map((reply) => reply.id))
    const known = comment.replies.filter((one) => !ids.has(one.id) && (page > 1 || isPending(one)))
    comment.replies = [...known, ...found]
  }

  async function prefetchReplies(found: Comment[]): Promise<void> {
    const waiting = found.filter(({ replyCount, replies }) => replyCount > 0 && !replies.length)
    const isWanted = ({ id }: Comment) => isOpen() && find(id) !== undefined
    const work = async () => {
      for (let next = waiting.shift(); next && isWanted(next); next = waiting.shift()) {
        await loadReplies(next, SHOWN_REPLIES).catch((error: unknown) =>
          console.warn('[Comments] the answers did not load', error),
        )
      }
    }
    await Promise.all(Array.from({ length: PREFETCHES_AT_ONCE }, work))
  }

  const expanded = reactive(new Set<number>())
  const shownReplies = ({ id, replies }: Comment) =>
    expanded.has(id) ? replies : replies.slice(0, SHOWN_REPLIES)
  const hiddenReplies = (comment: Comment) =>
    Math.max(0, comment.replyCount - Math.max(SHOWN_REPLIES, shownReplies(comment).length))
  const { run: expand, isBusy: isExpanding } = useAction(async (comment: Comment) => {
    if (comment.replyCount > comment.replies.length) await loadReplies(comment, MOST_REPLIES)
    expanded.add(comment.id)
  }, 'search.loading_failed_try_again_later')

  /** Shows a comment or a reply at once. The caller then confirms it or takes it back. */
  function add(pending: Comment) {
    const isReply = pending.parentId > 0
    invalidateCommentCountReads(pending.songId)
    onTheirWay.add(pending)

    /** Replaces the comment by the server's record, or removes it, unless another song's comments are shown. */
    function replace(next?: Comment) {
      onTheirWay.delete(pending)
      const swap = (all: Comment[]) =>
        all
          .filter(({ id }) => id !== next?.id)
          .flatMap((one) => (one.id === pending.id ? (next ?? []) : one))
      if (pending.songId !== songId()) return
      if (!isReply) return list.change(swap)
      const parent = find(pending.parentId)
      if (!parent) return
      parent.replies = swap(parent.replies)
      if (!next) parent.replyCount = Math.max(0, parent.replyCount - 1)
    }

    const parent = find(pending.parentId)
    if (!isReply) list.change((all) => sortComments([pending, ...all]))
    else if (parent) {
      parent.replies = [pending, ...parent.replies]
      parent.replyCount++
    }
    return {
      /** Reloads the list when the server sent no record. */
      confirm(saved?: Comment) {
        replace(saved)
        if (!saved) void list.refresh()
      },
      takeBack: () => replace(),
    }
  }

  /** Loads the list again if the server no longer has a comment in it. Returns false for other failures. */
  function dropGone(error: unknown): boolean {
    const isGone = error instanceof ApiError && error.statusCode === 404
    if (isGone) void list.refresh({ whole: true })
    return isGone
  }

  const { run: remove, isBusy: isRemoving } = useAction(async (comment: Comment) => {
    const { songId: song, id, parentId } = comment
    invalidateCommentCountReads(song)
    const answer = unwrap(
      await commentService.delete(id).catch((error: unknown) => {
        dropGone(error)
        throw error
      }),
    )
    showToast(translate('song.comments.deletion_successful'))
    const parent = find(parentId)
    if (parent) {
      parent.replies = parent.replies.filter((reply) => reply.id !== id)
      parent.replyCount = Math.max(0, parent.replyCount - 1)
    } else if (find(id)) list.change((all) => all.filter((one) => one.id !== id))
    // The deleted comment can't be answered any more, but the text written for it stays.
    const draft = draftOf(song)
    if (draft.replyTo && [draft.replyTo.commentId, draft.replyTo.parentId].includes(id)) {
      draft.replyTo = undefined
    }
    await updateCommentCountWithFallback(song, Number(answer?.comments_count ?? Number.NaN))
    return true
  }, 'song.comments.delete_failed')

  /** Asks the server for one comment or reply that is in the list. */
  async function reload({ songId: song, id, parentId }: Comment): Promise<Comment | undefined> {
    const rows = parentId ? (find(parentId)?.replies ?? []) : list.items.value
    const size = Math.min(MOST_REPLIES, rows.length)
    const page = Math.floor(rows.findIndex((one) => one.id === id) / size) + 1
    const answer = parentId
      ? await commentService.getReplies(song, parentId, page, size)
      : await commentService.index(song, page, size)
    return readComments(unwrap(answer).list, song).find((one) => one.id === id)
  }

  /** Comments whose like is being sent. A second request at the same time could leave the wrong state. */
  const liking = new Set<number>()
  /** Resolves with undefined if nothing has changed. */
  async function toggleLike(comment: Comment): Promise<boolean | undefined> {
    const { id, isLiked, likesCount } = comment
    if (isPending(comment) || liking.has(id)) return undefined
    liking.add(id)
    comment.isLiked = !isLiked
    comment.likesCount = Math.max(0, likesCount + (isLiked ? -1 : 1))
    try {
      const { liked, likes_count } = await surely(
        `like comment ${id} ${!isLiked}`,
        () => commentService.toggleLike(id),
        async () => {
          const now = await reload(comment)
          return now && now.isLiked !== isLiked
            ? { liked: now.isLiked, likes_count: now.likesCount }
            : undefined
        },
      )
      Object.assign(comment, { isLiked: liked, likesCount: likes_count })
      return liked
    } catch (error) {
      console.warn('[Comments] the like was not kept', error)
      Object.assign(comment, { isLiked, likesCount })
      if (dropGone(error))
        showToast(failureText(error, 'song.player.operation_failed_try_again_later'))
      else renewSession(error)
      return undefined
    } finally {
      liking.delete(id)
    }
  }

  /** Likes a comment that was loaded for a guest. If the account has liked it before, the like stays. */
  async function likeOnce(comment: Comment): Promise<void> {
    const isLiked = await toggleLike(comment)
    if (isLiked === false) await toggleLike(comment)
    await list.refresh()
  }

  /** The id of the comment that is being pinned or unpinned. */
  const pinningId = ref<number>()
  async function togglePin(comment: Comment): Promise<void> {
    if (pinningId.value) {
      return showToast(translate('ui.comment_pinning.is_being_processed_please_wait'))
    }
    const { songId: song, id, isPinned } = comment
    const pinnedBefore = list.items.value.find((one) => one.isPinned)?.id
    /** Pins this comment only, as a song has one pinned comment at most. */
    const show = (pinnedId?: number) => {
      if (song !== songId()) return
      for (const one of list.items.value) one.isPinned = one.id === pinnedId
      list.change(sortComments)
    }
    pinningId.value = id
    show(isPinned ? undefined : id)
    try {
      const answer = unwrap(await commentService.setPinnedState(song, id, !isPinned))
      show(answer.is_pinned ? Number(answer.comment_id) : undefined)
      showToast(
        translate(answer.is_pinned ? 'ui.comment_pinning.pinned' : 'ui.comment_pinning.unpinned'),
      )
    } catch (error) {
      show(pinnedBefore)
      tellFailure(error, 'song.player.operation_failed_try_again_later')
    } finally {
      pinningId.value = undefined
    }
  }

  return {
    list,
    add,
    knownIds: () =>
      new Set(
        [list.items.value, ...list.items.value.map(({ replies }) => replies)]
          .flat()
          .map(({ id }) => id),
      ),
    dropGone,
    shownReplies,
    hiddenReplies,
    expand,
    isExpanding,
    remove,
    isRemoving,
    toggleLike,
    likeOnce,
    togglePin,
    pinningId,
  }
}
