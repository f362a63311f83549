/*
 * Plays the way of a guest's like through sign-in: `support` is called first, the auth token is
 * changed as a login would do it, and `resume` stands for the page being shown again. A flag plays
 * the server's record of the like, and the mocked service calls read and flip it. The cases then
 * compare that flag, the stored request and the toast. Local state is reset before each case
 * because storage and token outlive a single call of `useSupportCall`.
 */
import { shallowRef } from 'vue'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useSocialState } from '@/composables/social/useSocialState'
import * as feedback from '@/runtime/feedback'
import * as navigation from '@/runtime/navigation'
import { storage } from '@/runtime/storage'
import { mapSong } from '@/services/songMapper'
import { socialService } from '@/services/socialService'
import { writeAuthToken } from '@/utils/authToken'
import type { ShareExperimentContext } from '@/utils/shareExperiment'
import { createShareReports } from './shareReports'
import { useSupportCall } from './supportCall'

const KEY = 'qova_wechat_share_pending_call_v1'
const DAY = 86_400_000
const context = { variant: 'control' } as ShareExperimentContext
const song = shallowRef(mapSong({ id: 7 }))

/**
 * The mocked toggle flips this value, so a like sent twice would end as false and be noticed.
 */
let likedOnServer = false
let toast: ReturnType<typeof vi.spyOn>
beforeEach(() => {
  writeAuthToken('')
  storage.clear()
  likedOnServer = false
  song.value = mapSong({ id: 7 })
  toast = vi.spyOn(feedback, 'showToast').mockReturnValue()
  // It has to return a promise, because `signIn` attaches a `catch` to the result.
  vi.spyOn(navigation, 'navigateTo').mockResolvedValue({} as never)
  vi.spyOn(socialService, 'getLikeStatus').mockImplementation(async () => ({
    status: 20000,
    data: { like_status: [{ song_id: 7, liked: likedOnServer }] },
  }))
  vi.spyOn(socialService, 'toggleLike').mockImplementation(async () => {
    likedOnServer = !likedOnServer
    return { status: 20000, data: { liked: likedOnServer, likes_count: 1 } }
  })
})

const call = (share: ShareExperimentContext | null = context) => {
  const source = { song: () => song.value, context: () => share }
  return useSupportCall({
    ...source,
    reports: createShareReports({ page: () => 'share_page', ...source }),
  })
}
/**
 * Reads through a `useSocialState` call of its own, so true also means that the like is visible
 * outside the tested instance.
 */
const isLiked = () => useSocialState().isLiked(7)

describe('a guest who supports a song', () => {
  it.each([
    { meanwhile: 'not liked before', likes: false, words: 'Like successfully', share: context },
    {
      meanwhile: 'already liked by the account',
      likes: true,
      words: 'Liked this piece',
      share: context,
    },
    { meanwhile: 'without an experiment', likes: false, words: 'Like successfully', share: null },
  ])('has liked it after signing in ($meanwhile)', async ({ likes, words, share }) => {
    const { support, resume } = call(share)
    await support()
    expect(navigation.navigateTo).toHaveBeenCalledOnce()
    writeAuthToken('token')
    // Set only now, since the account's earlier like can't be known before the sign-in.
    likedOnServer = likes
    // Two calls at once must lead to one like and one toast. The first removes the stored request
    // before it waits for anything, so the second finds none.
    await Promise.all([resume(), resume()])
    expect([likedOnServer, isLiked(), storage.get(KEY)]).toEqual([true, true, undefined])
    expect(toast).toHaveBeenCalledExactlyOnceWith(words, { icon: 'success' })
  })

  it('can also be a user whose session has expired', async () => {
    const { support, resume } = call()
    writeAuthToken('old')
    // The first status request ends the session and fails, which makes `like` send the user to the
    // login page instead of showing an error.
    vi.mocked(socialService.getLikeStatus).mockImplementationOnce(async () => {
      writeAuthToken('')
      throw new Error('unauthorised')
    })
    await support()
    expect(navigation.navigateTo).toHaveBeenCalledOnce()
    writeAuthToken('new')
    await resume()
    expect(likedOnServer).toBe(true)
  })

  it('likes nothing if they return without signing in, even if they sign in later', async () => {
    const { support, resume } = call()
    await support()
    // This return as a guest discards the request, so the later one with a token has nothing to
    // complete.
    await resume()
    writeAuthToken('token')
    await resume()
    expect([likedOnServer, storage.get(KEY)]).toEqual([false, undefined])
  })

  // Only the request for another song stays in storage, because it can still be completed when
  // that song is open. An expired or unreadable one is removed.
  it.each([
    { kept: 'for another song', songId: 8, expiresAt: Date.now() + DAY, stays: true },
    { kept: 'that has expired', songId: 7, expiresAt: Date.now() - 1, stays: false },
    { kept: 'with an invalid song id', songId: 'x', expiresAt: Date.now() + DAY, stays: false },
  ])('likes nothing because of a stored request $kept', async ({ songId, expiresAt, stays }) => {
    storage.set(KEY, JSON.stringify({ songId, expiresAt }))
    writeAuthToken('token')
    await call().resume()
    expect([likedOnServer, storage.get(KEY) !== undefined]).toEqual([false, stays])
  })
})
