// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { resetRuntime } from '@/runtime/testing'
import { commentService } from '@/services/commentService'
import { draftOf } from './composer/useCommentDraft'
import { useSongComments } from './useSongComments'

let scope: EffectScope
let comments: ReturnType<typeof useSongComments>
const ids = () => comments.list.items.value.map(({ id }) => id)
const at = (id: number) => comments.list.items.value.find((comment) => comment.id === id)!
/**
 * The promise resolves and only the status tells of the refusal, so a mere rejection handler
 * around the request wouldn't notice it.
 */
const refused = { status: 40000, msg: 'Not now' } as never

beforeEach(async () => {
  const list = [
    { id: 4, is_pinned: true },
    { id: 9, reply_count: 3 },
    { id: 7, likes_count: 5 },
  ]
  vi.spyOn(commentService, 'index').mockResolvedValue({ status: 20000, data: { list } })
  // Ignores the page and cuts by size: the prefetch asks for 2 and gets 13 and 12, while expanding
  // asks for 50 and gets all three.
  vi.spyOn(commentService, 'getReplies').mockImplementation(
    async (_song, parent_id, _page, size) => {
      const replies = [13, 12, 11].map((id) => ({ id, parent_id }))
      return { status: 20000, data: { list: replies.slice(0, size) } }
    },
  )
  scope = effectScope()
  comments = scope.run(() =>
    useSongComments(
      () => 1,
      () => true,
    ),
  )!
  await comments.list.refresh()
  // `refresh` doesn't wait for the prefetched replies. Without this wait they could arrive in the
  // middle of a test.
  await vi.waitUntil(() => at(9).replies.length === 2)
})
afterEach(() => {
  scope.stop()
  resetRuntime()
  vi.restoreAllMocks()
})

it('restores the pinned comment if the server refuses to pin another one', async () => {
  vi.spyOn(commentService, 'setPinnedState').mockResolvedValue(refused)
  // Not awaited yet, so that the order before the server's answer can be checked: 7 moves to the
  // top and 4 loses its pin.
  const pinning = comments.togglePin(at(7))
  expect(ids()).toEqual([7, 9, 4])
  await pinning
  expect(ids()).toEqual([4, 9, 7])
  expect(at(4).isPinned).toBe(true)
})

it('sends one request when a like is tapped twice, and takes the like back if the server refuses it', async () => {
  const toggle = vi.spyOn(commentService, 'toggleLike').mockResolvedValue(refused)
  const comment = at(7)
  // Both taps start before an answer arrives. The first one marks the comment as busy and counts 5
  // + 1 = 6; the second finds the mark and returns without a change.
  const taps = [comments.toggleLike(comment), comments.toggleLike(comment)]
  expect(comment).toMatchObject({ isLiked: true, likesCount: 6 })
  await Promise.all(taps)
  expect(toggle).toHaveBeenCalledOnce()
  expect(comment).toMatchObject({ isLiked: false, likesCount: 5 })
})

it('shows a whole thread, and removes only the deleted reply from it', async () => {
  // 3 replies in the thread minus the 2 shown at first.
  expect(comments.hiddenReplies(at(9))).toBe(1)
  await comments.expand(at(9))
  vi.spyOn(commentService, 'delete').mockResolvedValue({
    status: 20000,
    data: { comments_count: 5 },
  })
  const gone = comments.shownReplies(at(9))[1]!
  const draft = draftOf(1)
  const replyTo = { parentId: 9, commentId: gone.id, user: gone.author }
  // The draft answers reply 12, not the thread's first comment 9, so the deletion has to compare
  // `commentId` as well as `parentId`.
  Object.assign(draft, { text: 'Me too', replyTo })
  await comments.remove(gone)
  expect(draft).toEqual({ text: 'Me too', replyTo: undefined })
  expect(comments.shownReplies(at(9)).map(({ id }) => id)).toEqual([13, 11])
  expect(at(9).replyCount).toBe(2)
})
