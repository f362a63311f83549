/*
 * Checks that a change to a song is visible before the server answers, and is then either
 * confirmed or rolled back. Each test maps a song with its own id, queues one answer on a spied
 * service method, and reads the result from that same song object, which the code under test
 * patches by id. The cases cover visibility first, then the rating, including refused and
 * incomplete answers.
 */
import { beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { socialService } from '@/services/socialService'
import { criticiseSong, criticismOf, setSongPublic, toggleSongPraise } from './changeSong'

const done = (data = {}) => ({ status: 20000, data }) as never
/**
 * Unwrapping this answer has to throw, because only the catch branch of `change` puts the old
 * values back.
 */
const refused = { status: 50000, msg: 'Not now' } as never

/**
 * Raised before use, so the first song gets 101. Distinct ids keep running changes and remembered
 * criticism, both stored by song, from leaking between tests.
 */
let id = 100
const song = (facts = {}) => mapSong({ id: ++id, title: 'Porch Light', is_public: 0, ...facts })

let setVisibility: MockInstance<typeof songService.setVisibility>
let submitFeedback: MockInstance<typeof socialService.submitFeedback>
beforeEach(() => {
  setVisibility = vi.spyOn(songService, 'setVisibility')
  submitFeedback = vi.spyOn(socialService, 'submitFeedback')
})

describe('a change to a song', () => {
  it('shows at once, is sent only once for two taps, and is undone if the server refuses', async () => {
    const target = song()
    setVisibility.mockResolvedValueOnce(refused)
    // Not awaited yet: `change` patches the song before its first await, so the next line sees the
    // new value while the request is still running.
    const first = setSongPublic(target, true)
    expect(target.isPublic).toBe(true)
    // The opposite value is turned down too, since a running change is identified by the song and
    // its field names, not by the values.
    expect(await setSongPublic(target, false)).toBe(false)
    expect(await first).toBe(false)
    expect(target.isPublic).toBe(false)
    expect(setVisibility).toHaveBeenCalledTimes(1)
  })

  it('doesn’t block a different change to the same song', async () => {
    const target = song()
    setVisibility.mockResolvedValueOnce(done())
    submitFeedback.mockResolvedValueOnce(done())
    expect(await Promise.all([setSongPublic(target, true), toggleSongPraise(target)])).toEqual([
      true,
      true,
    ])
  })

  it('is not sent for a song that the server doesn’t know yet', async () => {
    expect(await setSongPublic(mapSong({ title: 'New' }), true)).toBe(false)
    expect(setVisibility).not.toHaveBeenCalled()
  })
})

describe('the author’s rating of a song', () => {
  // A disliked song, state 2, isn't praised, so a tap sets the like directly rather than
  // cancelling the dislike first.
  it.each([
    [0, 'set', true],
    [1, 'cancel', false],
    [2, 'set', true],
  ])(
    'in state %i, a tap on the heart sends "%s"',
    async (author_feedback_state, action, isLiked) => {
      const target = song({ author_feedback_state })
      submitFeedback.mockResolvedValueOnce(done())
      expect(await toggleSongPraise(target)).toBe(isLiked)
      expect(submitFeedback).toHaveBeenCalledWith(target.backendId, true, [], '', action)
      expect(target).toMatchObject({ isLiked, authorFeedbackState: isLiked ? 1 : 0 })
      expect(target.authorFeedbackExt).toBeNull()
    },
  )

  it('is not overwritten by a list that arrives meanwhile with the old rating', async () => {
    const target = song({ author_feedback_state: 0 })
    // Mapping the same id while the request runs puts the old rating back. It survives only
    // because `change` patches the song a second time after `send` returns.
    submitFeedback.mockImplementationOnce(async () => {
      mapSong({ id: target.id, author_feedback_state: 0, is_liked: false })
      return done()
    })
    await toggleSongPraise(target)
    expect(target).toMatchObject({ authorFeedbackState: 1, isLiked: true })
  })

  it('keeps the reasons for a dislike, with the id from the server', async () => {
    const target = song()
    submitFeedback.mockResolvedValueOnce(done({ feedback_id: 9 }))
    await criticiseSong(target, { reasons: ['quality'], comment: 'It rustles' })
    expect(target).toMatchObject({ authorFeedbackState: 2, authorFeedbackId: 9, isLiked: false })
    expect(target.authorFeedbackExt).toMatchObject({ reasons: ['quality'], comment: 'It rustles' })
  })

  it('is restored if the server doesn’t store a dislike, whose text is kept for the next try', async () => {
    const target = song({ author_feedback_state: 1, is_liked: true })
    // The status reports success, but without a `feedback_id` `criticiseSong` throws, and that
    // leads to the same rollback as a refusal.
    submitFeedback.mockResolvedValueOnce(done())
    const criticism = { reasons: ['quality'], comment: 'It rustles' }
    await criticiseSong(target, criticism)
    expect(target).toMatchObject({ authorFeedbackState: 1, isLiked: true })
    expect(criticismOf(target)).toEqual(criticism)
  })
})
