/**
 * The way to a finished card. The phone makes it where it can; when it fails, the server goes on from
 * there. A job of the server outlives its page and is taken up again at the next visit.
 */
import { computed, onScopeDispose, type Ref, shallowReactive, watch } from 'vue'
import { openLogin } from '@/composables/renewSession'
import { usePolling } from '@/composables/usePolling'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { setKeepScreenOn } from '@/runtime/device'
import { storage } from '@/runtime/storage'
import type { ApiError } from '@/services/base/apiError'
import { errorKeyOf } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import {
  type DurationMode,
  isVideoOf,
  type LocalVideoAuthorization,
  refusedVideo,
  songVideos,
  type SongVideoJob,
  type VideoCardOptions,
  type VideoCardRequest,
} from '@/services/songVideos'
import { latestOnly } from '@/utils/latestOnly'
import { hasTimedLyrics } from '@/utils/lrc'
import { positiveWhole } from '@/utils/serverFields'
import { useVideoGenerator } from './useVideoGenerator'
import { chooseVideoCardMode, type VideoCardProfile } from './videoCardProfiles'
import { needsMembership, showFullVideoGate, videoRefusalText } from './videoRefusals'

export interface CardSubject {
  song: Ref<ClientSong | undefined>
  options: Ref<VideoCardOptions | undefined>
  durationMode: Ref<DurationMode>
  /** What is chosen now. */
  request(): VideoCardRequest
}

const POLL_MS = 1600
const MOST_FAILED_POLLS = 5
const taskKey = (songId: string) => `qova:video-card:task:${songId}`

const within = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value))

/** No answer, or one that only says that the server is in trouble. */
function isServerTrouble(error: unknown): boolean {
  const { statusCode } = error as Partial<ApiError>
  if (statusCode) return statusCode === 408 || (statusCode >= 500 && statusCode < 600)
  return /^(|NETWORK_ERROR|ERR_NETWORK|ECONNABORTED|ETIMEDOUT|TIMEOUT|REQUEST_FAILED)$/.test(
    errorKeyOf(error),
  )
}

/** The server has no such job, or none for this user. */
const isGone = (error: unknown): boolean =>
  [403, 404].includes((error as Partial<ApiError>).statusCode ?? 0) ||
  /^(SONG_)?VIDEO_NOT_FOUND$/.test(errorKeyOf(error))

export function useCardGeneration(subject: CardSubject) {
  const generator = useVideoGenerator()
  const state = shallowReactive({
    phase: 'idle' as 'idle' | 'creating' | 'processing' | 'done' | 'error',
    renderMode: 'none' as 'none' | 'local' | 'cloud',
    job: undefined as SongVideoJob | undefined,
    /** The film that the phone has made. */
    localPath: '',
    errorText: '',
  })
  /** How far the phone had come when the server took over. */
  let cloudBase = 0
  let failedPolls = 0
  const begin = latestOnly()

  const isBusy = computed(() => state.phase === 'creating' || state.phase === 'processing')
  const percent = computed(() => {
    if (state.renderMode === 'local') return Math.round(generator.state.progress)
    const progress = state.job?.progress ?? 0
    return Math.round(cloudBase + ((100 - cloudBase) * progress) / 100)
  })

  const songId = () => subject.song.value!.id
  const forgetTask = () => storage.remove(taskKey(songId()))

  function fail(key: PlainMessageKey): void {
    Object.assign(state, { phase: 'error', errorText: translate(key) })
  }

  /** False for what is no use to this song. */
  function apply(job: SongVideoJob): boolean {
    if (job.songId !== undefined && String(job.songId) !== songId()) return false
    Object.assign(state, { job, renderMode: 'cloud' })
    if (job.status === 'completed' || job.status === 'failed') {
      forgetTask()
      if (job.status === 'failed') fail('song_extra.video_gen.generation_error')
      else if (job.videoUrl) state.phase = 'done'
      else fail('song_extra.video_gen.result_url_unavailable')
      return state.phase === 'done' || job.status === 'failed'
    }
    if (!job.id) return false
    storage.keep(taskKey(songId()), job.id)
    state.phase = job.status === 'pending' ? 'creating' : 'processing'
    return true
  }

  const polling = usePolling(async () => {
    const asked = state.job?.id
    if (!asked) return
    const isStillAsked = () => state.job?.id === asked && isBusy.value
    try {
      const job = await songVideos.get(asked)
      if (!isStillAsked()) return
      failedPolls = 0
      apply(job)
    } catch (error) {
      console.warn('[VideoCard] the progress was not told', error)
      if (!isStillAsked()) return
      failedPolls += 1
      if (failedPolls >= MOST_FAILED_POLLS) fail('song_extra.video_gen.progress_unavailable')
    }
  }, POLL_MS)
  watch(
    () => state.renderMode === 'cloud' && isBusy.value && !!state.job?.id,
    (waits) => (waits ? polling.start() : polling.stop()),
    { flush: 'sync' },
  )

  /** Undefined: the server says that there are words, but hands out none. */
  async function loadWords(leave: LocalVideoAuthorization): Promise<string | undefined> {
    if (!leave.includesLyrics) return ''
    const isTimed = leave.hasTimedLyrics ?? subject.options.value?.lyricsEditor.hasTimedLyrics
    const revision = leave.lyricsRevision
    try {
      const answer = unwrap(
        await songService.getLrcLyrics(songId(), { scope: 'effective', revision }),
      )
      if (hasTimedLyrics(answer.lrc_lyrics)) {
        subject.song.value!.lyricsRevision = positiveWhole(
          answer.revision ?? answer.lyrics_revision ?? revision,
        )
        return answer.lrc_lyrics
      }
    } catch (error) {
      console.warn('[VideoCard] the words did not come', error)
    }
    return isTimed ? undefined : ''
  }

  /** Without a film the server takes over; a refusal is thrown. */
  async function makeOnPhone(
    request: VideoCardRequest,
    profile: VideoCardProfile,
    isLatest: () => boolean,
  ): Promise<string | undefined> {
    let leave: LocalVideoAuthorization
    try {
      leave = await songVideos.authorizeLocal(songId(), request)
    } catch (error) {
      if (!isServerTrouble(error)) throw error
      console.warn('[VideoCard] no leave to make it on the phone', error)
      return undefined
    }
    const lrc = isLatest() ? await loadWords(leave) : undefined
    if (lrc === undefined || !isLatest()) return undefined
    request.lyrics_revision = leave.includesLyrics ? leave.lyricsRevision : undefined
    const timeRange = { start: leave.start / 1000, end: leave.end / 1000 }
    return generator.generateVideo(subject.song.value!, lrc, { profile, timeRange })
  }

  async function startVideoCardGeneration(): Promise<void> {
    const isLatest = begin()
    const request = subject.request()
    cloudBase = 0
    failedPolls = 0
    Object.assign(state, { job: undefined, localPath: '', errorText: '' })
    const choice = chooseVideoCardMode({ durationMode: subject.durationMode.value })
    try {
      if (choice.mode === 'local') {
        generator.beginPreparation(translate('song_extra.video_gen.preparing_video'))
        Object.assign(state, { renderMode: 'local', phase: 'processing' })
        void setKeepScreenOn(true)
        const path = await makeOnPhone(request, choice.profile, isLatest)
        if (!isLatest()) return
        void setKeepScreenOn(false)
        if (path) return void Object.assign(state, { localPath: path, phase: 'done' })
        cloudBase = within(percent.value, 4, 85)
        console.warn('[VideoCard] the server takes over', generator.state.errorMessage)
      }
      Object.assign(state, { renderMode: 'cloud', phase: 'creating' })
      const job = await songVideos.create(songId(), request)
      if (isLatest() && !apply(job) && isBusy.value) {
        fail('song_extra.video_gen.generation_incomplete')
      }
    } catch (error) {
      if (!isLatest()) return
      void setKeepScreenOn(false)
      await explain(error, request, isLatest)
    }
  }

  async function explain(
    error: unknown,
    request: VideoCardRequest,
    isLatest: () => boolean,
  ): Promise<void> {
    console.warn('[VideoCard] no video', error)
    if ((error as Partial<ApiError>).statusCode === 401) {
      // What was chosen is still there after the login.
      Object.assign(state, { phase: 'idle', renderMode: 'none' })
      return openLogin()
    }
    const key = errorKeyOf(error)
    const isTaken = state.renderMode === 'cloud' && key === 'VIDEO_TASK_IN_PROGRESS'
    if (isTaken && (await joinRunning(error, request, isLatest))) return
    if (!isLatest()) return
    if (needsMembership(key)) showFullVideoGate(subject.options.value)
    if (key === 'VIDEO_FULL_TOO_LONG') subject.durationMode.value = 'clip'
    fail(videoRefusalText(key))
  }

  /** The job that is in the way may be the very one that is asked for. */
  async function joinRunning(
    error: unknown,
    request: VideoCardRequest,
    isLatest: () => boolean,
  ): Promise<boolean> {
    const { job: told, id } = refusedVideo(error)
    const take = (job: SongVideoJob | undefined) =>
      isLatest() && !!job && isVideoOf(job, songId(), request) && apply(job)
    if (told && !isVideoOf(told, songId(), request)) return false
    if (told?.status !== 'failed' && take(told)) return true
    try {
      if (id && take(await songVideos.get(id))) return true
      return take(await songVideos.getLatest(songId(), request))
    } catch (cause) {
      console.warn('[VideoCard] the running video was not found', cause)
      return false
    }
  }

  async function regenerateVideoCard(): Promise<void> {
    const { job, renderMode } = state
    const isUnderWay = job?.status === 'pending' || job?.status === 'processing'
    if (renderMode !== 'cloud' || !isUnderWay) return startVideoCardGeneration()
    failedPolls = 0
    const phase = job.status === 'pending' ? 'creating' : 'processing'
    Object.assign(state, { phase, errorText: '' })
  }

  function stop(): void {
    begin()
    if (state.renderMode === 'local') generator.cancelGeneration()
    void setKeepScreenOn(false)
  }

  function resetVideoCardGeneration(): void {
    stop()
    forgetTask()
    cloudBase = 0
    const nothing = { job: undefined, localPath: '', errorText: '' }
    Object.assign(state, { phase: 'idle', renderMode: 'none', ...nothing })
  }

  /** Once the song is there. */
  async function resumeStoredVideoJob(): Promise<void> {
    const id = positiveWhole(storage.get(taskKey(songId())))
    if (!id) return
    try {
      apply(await songVideos.get(id))
    } catch (error) {
      if (isGone(error)) return forgetTask()
      console.warn('[VideoCard] the earlier video was not told', error)
      const job: SongVideoJob = {
        ...{ id, songId: Number(songId()), status: 'pending', progress: 0 },
        ...{ videoUrl: '', coverUrl: '', estimatedSeconds: 0, errorMessage: '' },
      }
      Object.assign(state, { job, renderMode: 'cloud' })
      fail('song_extra.video_gen.cloud_progress_unavailable')
    }
  }

  onScopeDispose(stop)

  return {
    state,
    isBusy,
    percent,
    /** What the phone does just now. */
    stageName: computed(() => (state.renderMode === 'local' ? generator.state.stageName : '')),
    startVideoCardGeneration,
    regenerateVideoCard,
    resetVideoCardGeneration,
    resumeStoredVideoJob,
  }
}
