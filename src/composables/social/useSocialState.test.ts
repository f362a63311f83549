/*
 * Drives the shared social state against mocked song and like requests, mostly to settle which
 * value wins when answers arrive out of order. `later` gives a test a request that it answers at a
 * chosen moment, so another action can slip in between. The state is one object for all these
 * tests, so likes, counts and mocks are emptied before each of them. Further cases cover batches,
 * statuses that are already known, and invalid counts.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { RuntimeError } from '@/runtime/error'
import type { ApiResponse } from '@/services/base/unwrap'
import * as feedback from '@/runtime/feedback'
import { socialService } from '@/services/socialService'
import { songService } from '@/services/songService'
import { writeAuthToken } from '@/utils/authToken'
import { useSocialState } from './useSocialState'

const social = useSocialState()
const readCounts = vi.fn<typeof songService.getBasicInfoBatch>()
const sendLike = vi.fn<typeof socialService.toggleLike>()

/** An answer that comes when the test says so. */
function later() {
  // The Promise constructor runs its function at once, so `settle` is set before `later` returns.
  let settle!: (answer: ApiResponse<any>) => void
  const promise = new Promise<ApiResponse<any>>((resolve) => (settle = resolve))
  return { promise, succeed: (data: unknown) => settle({ status: 20000, data }) }
}

const ID = 7
const counts = () => social.songCounts.get(ID)

beforeEach(() => {
  writeAuthToken('somebody')
  // Only the visible values are emptied. The module's request numbers keep rising from test to
  // test, so a new write still counts as newer than those before it.
  social.likedSongs.clear()
  social.songCounts.clear()
  readCounts.mockReset()
  sendLike.mockReset()
  vi.spyOn(songService, 'getBasicInfoBatch').mockImplementation(readCounts)
  vi.spyOn(socialService, 'toggleLike').mockImplementation(sendLike)
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

describe('a like', () => {
  it.each([
    { answer: { status: 20000, data: { liked: true, likes_count: 4 } }, liked: true, likes: 4 },
    { answer: { status: 40000, msg: 'Not yours', data: {} }, tells: 'Not yours' },
    { answer: new TypeError('no function'), tells: expect.stringContaining('try again') },
    { answer: new RuntimeError('too soon', { code: 429, cancelled: true }) },
  ])('is shown at once, and then corrected by the answer $answer', async (row) => {
    const { answer, liked = false, likes = 3, tells } = row
    // The spy outlives a row, so toasts from the previous row have to be forgotten.
    const toast = vi.spyOn(feedback, 'showToast').mockReset()
    social.updateCounts(ID, { likesCount: 3 })
    sendLike.mockImplementation(async () => {
      if (answer instanceof Error) throw answer
      return answer as Awaited<ReturnType<typeof sendLike>>
    })
    const toggled = social.toggleLike(ID)
    // Read before anything is awaited: the heart is filled and 3 likes have become 4 while the
    // request is still open. The id works as text too.
    expect([social.isLiked('7'), counts()!.likesCount]).toEqual([true, 4])
    expect(await social.toggleLike(ID)).toBeUndefined() // one at a time
    await toggled
    expect([social.isLiked(ID), counts()!.likesCount]).toEqual([liked, likes])
    expect(sendLike).toHaveBeenCalledTimes(1)
    // A cancelled failure, such as the one with code 429, undoes the like without a toast.
    expect(toast.mock.calls).toEqual(tells ? [[tells]] : [])
  })

  it.each([
    { liked: true, toggles: 0 },
    { liked: false, toggles: 1 },
  ])('fills the heart at once, and sends only a new like (liked before: $liked)', async (row) => {
    const status = later()
    vi.spyOn(socialService, 'getLikeStatus').mockReturnValue(status.promise)
    sendLike.mockResolvedValue({ status: 20000, data: { liked: true, likes_count: 4 } })
    const pressed = social.pressHeart(ID)
    expect(social.isLiked(ID)).toBe(true)
    // If the song turns out to be liked already, the filled heart is right and no toggle is sent,
    // since a toggle would take the like back.
    status.succeed({ like_status: [{ song_id: ID, liked: row.liked }] })
    await pressed
    expect([social.isLiked(ID), sendLike.mock.calls.length]).toEqual([true, row.toggles])
  })

  it('is not undone by counts that were asked for before it', async () => {
    const read = later()
    const like = later()
    readCounts.mockReturnValue(read.promise)
    sendLike.mockReturnValue(like.promise)
    const refreshed = social.refreshCounts([ID])
    const toggled = social.toggleLike(ID)
    like.succeed({ liked: true, likes_count: 9 })
    await toggled
    // The read began before the like, so its 8 likes are older than the 9 and are dropped. Fields
    // are judged one by one, which is why its comments and shares are still taken.
    read.succeed([{ id: ID, likes_count: 8, comments_count: 2, share_count: 1 }])
    await refreshed
    expect(counts()).toEqual({ likesCount: 9, commentsCount: 2, shareCount: 1 })
  })

  it('is not undone by a status that was asked for before it', async () => {
    const status = later()
    vi.spyOn(socialService, 'getLikeStatus').mockReturnValue(status.promise)
    sendLike.mockResolvedValue({ status: 20000, data: { liked: true, likes_count: 1 } })
    const asked = social.fetchLikeStatuses([ID], true)
    await social.toggleLike(ID)
    // The toggle got a higher number than this status request, so the late `false` is skipped.
    status.succeed({ like_status: [{ song_id: ID, liked: false }] })
    await asked
    expect(social.isLiked(ID)).toBe(true)
  })

  it('is cleared when the user changes, even if the answer arrives later', async () => {
    const like = later()
    sendLike.mockReturnValue(like.promise)
    social.likedSongs.set(8, true)
    const toggled = social.toggleLike(ID)
    // Changing the user empties the likes at once, both the stored one of song 8 and the pending
    // one of song 7.
    writeAuthToken('somebody else')
    expect([social.isLiked(ID), social.isLiked(8)]).toEqual([false, false])
    like.succeed({ liked: true, likes_count: 1 })
    await toggled
    expect(social.isLiked(ID)).toBe(false)

    writeAuthToken('')
    // Without a token nothing is shown or sent, so the count of calls stays at 1.
    expect(await social.toggleLike(ID)).toBeUndefined()
    expect([social.isLiked(ID), sendLike.mock.calls.length]).toEqual([false, 1])
  })
})

it('requests only the like statuses that it does not know yet', async () => {
  const ask = vi.spyOn(socialService, 'getLikeStatus').mockResolvedValue({
    status: 20000,
    data: {
      like_status: [
        { song_id: 1, liked: true },
        { song_id: 2, liked: false },
      ],
    },
  })
  // The text '1' becomes 1 and 'none' is dropped as not a number. The next call finds both songs
  // known and succeeds without a request.
  expect(await social.fetchLikeStatuses(['1', 2, 'none'])).toBe(true)
  expect(await social.fetchLikeStatuses([1, 2])).toBe(true)
  expect(ask.mock.calls).toEqual([[[1, 2]]])
  await social.fetchLikeStatuses([1], true)
  expect(ask).toHaveBeenLastCalledWith([1])
})

it('never lowers the number of shares, and ignores invalid counts', () => {
  // Starting from nothing, 5 is taken, 3 is refused as smaller, an equal 5 passes, and 6 raises
  // the count.
  expect([5, 3, 5, 6].map((count) => social.updateShareCount(ID, count))).toEqual([
    true,
    false,
    true,
    true,
  ])
  expect(social.updateCounts(ID, { likesCount: -1, commentsCount: NaN })).toBe(false)
  expect(counts()).toEqual({ shareCount: 6 })
})

it('ignores a comment count that was requested before a change', () => {
  const early = social.beginCommentCountRead(ID)
  social.invalidateCommentCountReads(ID)
  const read = social.beginCommentCountRead(ID)
  // `early` is older than both the invalidation and the second read, so it loses. The next line
  // fails for another reason: the read belongs to song 7, not 8.
  expect(social.updateCommentCount(ID, 1, early)).toBe(false)
  expect(social.updateCommentCount(8, 2, read)).toBe(false)
  expect(social.updateCommentCount(ID, 2, read)).toBe(true)
})

it('requests counts in batches of 50, and continues after one that fails', async () => {
  readCounts.mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ status: 1, data: {} })
  await social.refreshCounts(Array.from({ length: 120 }, (_, index) => index + 1))
  // 120 ids are cut at 0, 50 and 100. The first batch is rejected, yet the other two are still
  // requested.
  expect(readCounts.mock.calls.map(([ids]) => ids.length)).toEqual([50, 50, 20])
})
