/*
 * Runs the preparation of a picture post against mocked services, from the opening of the sheet to
 * the handover to the chat app. `open` creates the composable in an effect scope and then shows
 * the sheet, which starts the work through its watcher. Fake timers drive the retry countdown, and
 * `settle` gives pending promises time to finish. The cases cover the reuse of a ticket, the
 * question about a private song, the wait after a rate limit and a sheet closed too early.
 */
import { effectScope, ref } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import * as feedback from '@/runtime/feedback'
import * as share from '@/runtime/share'
import { ApiError } from '@/services/base/apiError'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { wechatNoteService } from '@/services/wechatNoteService'
import { useNotePreparation } from './notePreparation'

/**
 * Two characters repeated 32 times make the 64 hexadecimal digits that the ticket check demands.
 */
const ticket = 'a1'.repeat(32)
const session = { status: 20000, data: { ticket, song_id: 7 } }
/**
 * The error key lies in the body and the extra data one level deeper, which is where the wait in
 * seconds is read from.
 */
const refused = (errorKey: string, data?: object) =>
  new ApiError(errorKey, { statusCode: 409, data: { errorKey, msg: `${errorKey}.`, data } })

const isShown = ref(false)
let scope = effectScope()
const settle = () => vi.advanceTimersByTimeAsync(10)

beforeEach(() => {
  vi.useFakeTimers()
  scope = effectScope()
  isShown.value = false
  vi.spyOn(console, 'warn').mockReturnValue()
  // Without an installed 'weixin' entry the preparation would stop before it asks for a ticket.
  vi.spyOn(share, 'listShareServices').mockResolvedValue([{ id: 'weixin', installed: true }])
  vi.spyOn(share, 'openMiniProgram').mockResolvedValue()
  vi.spyOn(wechatNoteService, 'create').mockResolvedValue(session)
  vi.spyOn(wechatNoteService, 'read').mockResolvedValue(session)
})
afterEach(() => {
  // Ends the watcher and any countdown still running, so neither reaches into the next case.
  scope.stop()
  vi.useRealTimers()
})

/**
 * The sheet is still closed when the composable is created, so the work begins with the change to
 * shown, as in the app.
 */
async function open() {
  const note = scope.run(() =>
    useNotePreparation({
      isShown: () => isShown.value,
      songId: () => 7,
      close: () => (isShown.value = false),
    }),
  )!
  isShown.value = true
  await settle()
  return note
}

describe('sharing a song as pictures', () => {
  it('passes a ticket to the chat app, and reuses it the next time', async () => {
    await open()
    expect(share.openMiniProgram).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        path: `pages/song/share?id=7&note_intent=1&note_ticket=${ticket}`,
      }),
    )
    expect(isShown.value).toBe(false)
    isShown.value = true
    await settle()
    // The second opening reads the known ticket instead of creating another. The false says that
    // it isn't a retry.
    expect(wechatNoteService.read).toHaveBeenCalledExactlyOnceWith(ticket, false)
    expect(wechatNoteService.create).toHaveBeenCalledOnce()
  })

  it.each([
    { answer: 'yes', confirmed: true, isPublic: true },
    { answer: 'no', confirmed: false, isPublic: false },
  ])(
    'first asks to make a private song public (answer: $answer)',
    async ({ confirmed, isPublic }) => {
      // Created before the sheet opens, so that the change of visibility can be seen on this
      // object.
      const song = mapSong({ id: 7, is_public: false })
      // Refused only once: after the song was made public, the second attempt gets the usual
      // session.
      vi.mocked(wechatNoteService.create).mockRejectedValueOnce(refused('NOTE_PUBLIC_REQUIRED'))
      vi.spyOn(feedback, 'showModal').mockResolvedValue({ confirmed, text: '' })
      vi.spyOn(songService, 'setVisibility').mockResolvedValue({ status: 20000, data: {} })
      await open()
      expect(song.isPublic).toBe(isPublic)
      expect(share.openMiniProgram).toHaveBeenCalledTimes(isPublic ? 1 : 0)
      expect(isShown.value).toBe(false)
    },
  )

  it('allows another try only after the time that the server sets', async () => {
    const limit = refused('NOTE_RATE_LIMIT', { retry_after_seconds: 90 })
    vi.mocked(wechatNoteService.create).mockRejectedValueOnce(limit)
    const note = await open()
    // The 90 seconds are rounded up to 2 minutes, and the message has lost the full stop that
    // `refused` adds.
    expect([note.error.value, note.retryText.value]).toEqual([
      'NOTE_RATE_LIMIT',
      'Try again in 2 minutes',
    ])
    // Too early, so it must do nothing; the count of one below proves it.
    note.retry()
    await vi.advanceTimersByTimeAsync(30_000)
    // After 30 of the 90 seconds 60 are left, which is no longer more than a minute and is shown
    // in seconds.
    expect(note.retryText.value).toBe('Retry in 60 seconds')
    await vi.advanceTimersByTimeAsync(60_000)
    expect(wechatNoteService.create).toHaveBeenCalledOnce()
    note.retry()
    await settle()
    expect(isShown.value).toBe(false)
  })

  it('doesn’t open the chat app if the sheet was closed meanwhile', async () => {
    let answer = (_session: typeof session) => {}
    vi.mocked(wechatNoteService.create).mockReturnValue(
      new Promise((resolve) => (answer = resolve)),
    )
    await open()
    isShown.value = false
    // Lets the watcher see the closed sheet before the answer arrives; otherwise the run would
    // still count as current.
    await settle()
    answer(session)
    await settle()
    expect(share.openMiniProgram).not.toHaveBeenCalled()
  })

  it('offers no retry if the server has turned the feature off', async () => {
    vi.mocked(wechatNoteService.create).mockRejectedValue(refused('NOTE_DISABLED'))
    expect((await open()).isRetryable.value).toBe(false)
  })
})
