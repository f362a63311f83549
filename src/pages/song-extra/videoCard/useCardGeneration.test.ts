/*
 * Runs the card's generation against mocked server calls and a mocked renderer, with fake timers
 * in place of real waiting. The shared setup describes a phone that has the plugin, gets
 * permission and renders well, and a test then changes the one answer it is about. A card is
 * opened in its own effect scope, started or resumed, and judged by its state, the stored task id
 * and the calls that were made. The second group takes the plugin away, so its cards go straight
 * to the server.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope, ref, shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { replacePlugin, type Plugins } from '@/native'
import { storage } from '@/runtime/storage'
import { resetRuntime } from '@/runtime/testing'
import { buildApiError } from '@/services/base/apiError'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import {
  type DurationMode,
  normalizeVideoCardOptions,
  songVideos,
  type SongVideoJob,
  type VideoCardRequest,
} from '@/services/songVideos'
import { renderVideoCard } from './renderVideoCard'
import { useCardGeneration } from './useCardGeneration'

// Vitest moves this call above the imports, so useVideoGenerator, through which the card renders,
// gets the mocked renderer as well.
vi.mock('./renderVideoCard')
const render = vi.mocked(renderVideoCard)

/**
 * Has to equal the key that useCardGeneration builds for song 7, or the storage checks would look
 * in the wrong place.
 */
const TASK = 'qova:video-card:task:7'
const request: VideoCardRequest = {
  template: 'cover_audio_vertical',
  scene: 'share',
  target: 'share',
  aspect_ratio: '9:16',
  duration_mode: 'clip',
  clip_start_ms: 1000,
  clip_end_ms: 31_000,
}
/** A video of this request, as the server sends it. */
const record = {
  ...request,
  video_id: 5,
  song_id: 7,
  effective_start_ms: 1000,
  effective_end_ms: 31_000,
}
/**
 * The facts are spread last, so even an explicit undefined replaces a default: job({ id: undefined
 * }) has no id.
 */
const job = (facts: Partial<SongVideoJob>): SongVideoJob => ({
  ...{ id: 5, songId: 7, status: 'processing', progress: 0, videoUrl: '', coverUrl: '' },
  ...{ estimatedSeconds: 0, errorMessage: '' },
  ...facts,
})
const refusal = (statusCode: number, errorKey = '', data: unknown = null) =>
  buildApiError({ statusCode, data: { status: statusCode, errorKey, data } })
const done = { filePath: '', localPath: '_doc/film.mp4', logs: '' }

/**
 * Holds the effects of the card under test, so that afterEach can end its polling.
 */
let owner: EffectScope
let putBack = () => {}
const durationMode = ref<DurationMode>('clip')

/**
 * The scope is needed because useCardGeneration registers its stop with onScopeDispose, which has
 * to run inside an active scope.
 */
function openCard() {
  owner = effectScope()
  return owner.run(() =>
    useCardGeneration({
      song: shallowRef(mapSong({ id: 7, title: 'Kettle' })),
      options: shallowRef(normalizeVideoCardOptions({ song_duration_ms: 60_000 })),
      durationMode,
      // Hands out a copy each time, as making a card on the phone writes lyrics_revision into the
      // request it was given.
      request: () => ({ ...request }),
    }),
  )!
}
/**
 * The async variant also lets promises settle between timers, so the answer to a check has been
 * applied when this resolves.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  resetRuntime()
  vi.spyOn(console, 'warn').mockReturnValue()
  const plugin = { isLiteFfmpegAvailable: () => true } as Partial<Plugins['qovaLiteFfmpeg']>
  putBack = replacePlugin('qovaLiteFfmpeg', plugin as Plugins['qovaLiteFfmpeg'])
  // These positions are in milliseconds, while the renderer is given seconds.
  const leave = { includesLyrics: false, hasTimedLyrics: false, start: 1000, end: 31_000 }
  vi.spyOn(songVideos, 'authorizeLocal').mockResolvedValue(leave)
  vi.spyOn(songVideos, 'create').mockResolvedValue(job({ status: 'pending' }))
  vi.spyOn(songVideos, 'get').mockResolvedValue(job({}))
  render.mockReset().mockResolvedValue(done)
})
afterEach(() => {
  // Stops the card while the mocks and fake timers are still in place, so that no check reaches
  // the real service.
  owner.stop()
  putBack()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

describe('a phone that makes cards', () => {
  it('makes the clip that the server allows, without ordering a video from the server', async () => {
    const card = openCard()
    await card.startVideoCardGeneration()
    expect(card.state).toMatchObject({ phase: 'done', localPath: '_doc/film.mp4' })
    expect(render.mock.calls[0]![2].timeRange).toEqual({ start: 1, end: 31 })
    expect(songVideos.create).not.toHaveBeenCalled()
  })

  it('lets the server take over if it fails, and continues the progress from there', async () => {
    // Reports some progress before it throws, which leaves 52 as the point where the server takes
    // over.
    render.mockImplementation(async (_song, _lrc, _options, onProgress) => {
      onProgress!({ percent: 52, stage: '' })
      throw new Error('codec')
    })
    const card = openCard()
    await card.startVideoCardGeneration()
    expect(card.percent.value).toBe(52)
    vi.mocked(songVideos.get).mockResolvedValue(job({ progress: 50 }))
    await pass(1600)
    // The server's progress fills only what the phone left open: 52 + (100 - 52) * 50 / 100 = 76.
    expect(card.percent.value).toBe(76)
  })

  // A timeout, a 503 or no response leaves the question open, so the server is tried. A real
  // refusal would only be repeated there, so it ends in an error.
  it.each([
    { error: refusal(408), goesOn: true },
    { error: refusal(503), goesOn: true },
    { error: buildApiError({ errMsg: 'request:fail timeout' }), goesOn: true },
    { error: refusal(400, 'VIDEO_RANGE_INVALID'), goesOn: false },
    { error: buildApiError({ data: { status: 50_001, msg: 'No' } }), goesOn: false },
  ])(
    'if the request for permission fails with status $error.statusCode, the server takes over: $goesOn',
    async ({ error, goesOn }) => {
      vi.mocked(songVideos.authorizeLocal).mockRejectedValue(error)
      const card = openCard()
      await card.startVideoCardGeneration()
      expect(card.state.phase === 'error').toBe(!goesOn)
      expect(vi.mocked(songVideos.create).mock.calls).toHaveLength(goesOn ? 1 : 0)
      expect(render).not.toHaveBeenCalled()
    },
  )

  it('shows no error if the user has to sign in again', async () => {
    vi.mocked(songVideos.authorizeLocal).mockRejectedValue(refusal(401))
    const card = openCard()
    await card.startVideoCardGeneration()
    expect(card.state).toMatchObject({ phase: 'idle', errorText: '' })
    expect(songVideos.create).not.toHaveBeenCalled()
  })

  it('leaves the card to the server if the song’s lyrics cannot be loaded', async () => {
    // Timed lyrics are promised here, but the answer below is empty. Rendering anyway would give a
    // card without its words.
    const leave = { includesLyrics: true, hasTimedLyrics: true, start: 0, end: 30_000 }
    vi.mocked(songVideos.authorizeLocal).mockResolvedValue(leave)
    const answer = { status: 20000, data: { lrc_lyrics: '' } }
    vi.spyOn(songService, 'getLrcLyrics').mockResolvedValue(answer)
    const card = openCard()
    await card.startVideoCardGeneration()
    expect(render).not.toHaveBeenCalled()
    expect(card.state.renderMode).toBe('cloud')
  })
})

describe('a job on the server', () => {
  beforeEach(() => {
    // Runs after the outer beforeEach, so its replacement is undone first. Otherwise the new
    // putBack would restore the outer fake and not the original plugin.
    putBack()
    putBack = replacePlugin('qovaLiteFfmpeg', undefined)
  })

  it('is remembered until its video is ready', async () => {
    const card = openCard()
    await card.startVideoCardGeneration()
    expect(storage.get(TASK)).toBe(5)
    const videoUrl = 'https://media.example/5.mp4'
    vi.mocked(songVideos.get).mockResolvedValue(job({ status: 'completed', videoUrl }))
    await pass(1600)
    expect(card.state.phase).toBe('done')
    expect(storage.get(TASK)).toBeUndefined()
  })

  // The first two messages are set while the job is applied. The last two jobs are turned down
  // without a message of their own, so the start adds the general one.
  it.each([
    { told: job({ status: 'completed' }), text: 'result_url_unavailable' },
    { told: job({ status: 'failed' }), text: 'generation_error' },
    { told: job({ id: undefined }), text: 'generation_incomplete' },
    { told: job({ songId: 8 }), text: 'generation_incomplete' },
  ] as const)('that brings no video shows the message $text', async ({ told, text }) => {
    vi.mocked(songVideos.create).mockResolvedValue(told)
    const card = openCard()
    await card.startVideoCardGeneration()
    const errorText = translate(`song_extra.video_gen.${text}`)
    expect(card.state).toMatchObject({ phase: 'error', errorText })
  })

  it('is given up after five failed checks in a row, and followed again on a retry', async () => {
    const card = openCard()
    await card.startVideoCardGeneration()
    const get = vi.mocked(songVideos.get).mockRejectedValue(refusal(502))
    get.mockClear()
    await pass(1600 * 3)
    // One good answer between the failures sets the count back to 0. Without it, the three earlier
    // failures and two more would already make five.
    get.mockResolvedValueOnce(job({}))
    await pass(1600 * 5)
    expect(card.isBusy.value).toBe(true)
    await pass(1600 * 2)
    expect(card.state).toMatchObject({
      phase: 'error',
      errorText: translate('song_extra.video_gen.progress_unavailable'),
    })
    await card.regenerateVideoCard()
    expect(card.state.phase).toBe('processing')
    // Counts the first start too, so the retry has followed the known job and ordered nothing.
    expect(songVideos.create).toHaveBeenCalledOnce()
  })

  // The request ends at 31,000 ms. A running video that ends at 20,000 ms is a different one, so
  // the refusal stands.
  it.each([
    { running: record, phase: 'processing' },
    { running: { ...record, effective_end_ms: 20_000 }, phase: 'error' },
  ])(
    'that blocks a new one is followed if it makes the same video: $phase',
    async ({ running, phase }) => {
      const taken = refusal(409, 'VIDEO_TASK_IN_PROGRESS', {
        active_video: { ...running, status: 'processing' },
      })
      vi.mocked(songVideos.create).mockRejectedValue(taken)
      const card = openCard()
      await card.startVideoCardGeneration()
      expect(card.state.phase).toBe(phase)
    },
  )

  // A 404 proves that the job is gone, so its id is dropped. A 500 proves nothing, so the id stays
  // for another try.
  it.each([
    { error: refusal(404), phase: 'idle', left: undefined },
    { error: refusal(500), phase: 'error', left: 5 },
  ])('of an earlier visit leads to $phase after a $error.statusCode response', async (known) => {
    storage.set(TASK, 5)
    vi.mocked(songVideos.get).mockRejectedValue(known.error)
    const card = openCard()
    await card.resumeStoredVideoJob()
    expect(card.state.phase).toBe(known.phase)
    expect(storage.get(TASK)).toBe(known.left)
  })
})
