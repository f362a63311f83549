/**
 * Makes a card on the phone if possible, and otherwise on the server. A job on the server continues when its
 * page closes, and is shown again at the next visit.
 */
import { computed, onScopeDispose, type Ref, shallowReactive } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { setKeepScreenOn } from '@/runtime/device'
import { storage } from '@/runtime/storage'
import type { ApiError } from '@/services/base/apiError'
import { errorKeyOf, isUnanswered } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import {
  type DurationMode,
  type LocalVideoAuthorization,
  songVideos,
  type SongVideoJob,
  type VideoCardOptions,
  type VideoCardRequest,
} from '@/services/songVideos'
import { latestOnly } from '@/utils/latestOnly'
import { hasTimedLyrics } from '@/utils/lrc'
import { positiveWhole } from '@/utils/serverFields'
import { isUnderWay, useVideoJob } from './useVideoJob'
import { useVideoGenerator } from './useVideoGenerator'
import { chooseVideoCardMode, type VideoCardProfile } from './videoCardProfiles'
import { needsMembership, showFullVideoGate, videoRefusalText } from './videoRefusals'

/**
 * The refs are shared with the page and not only read: a full video that is too long sets
 * durationMode back to 'clip', and loaded lyrics update the song's revision.
 */
export interface CardSubject {
  song: Ref<ClientSong | undefined>
  options: Ref<VideoCardOptions | undefined>
  durationMode: Ref<DurationMode>
  /** Returns the current choice. */
  request(): VideoCardRequest
}

/**
 * One key per song, so that a job is only looked for on the card of its own song.
 */
const taskKey = (songId: string) => `qova:video-card:task:${songId}`

/** Returns true if the server has no such job for this user. */
const isGone = (error: unknown): boolean =>
  [403, 404].includes((error as Partial<ApiError>).statusCode ?? 0) ||
  /^(SONG_)?VIDEO_NOT_FOUND$/.test(errorKeyOf(error))

export function useCardGeneration(subject: CardSubject) {
  const generator = useVideoGenerator()
  const state = shallowReactive({
    phase: 'idle' as 'idle' | 'creating' | 'processing' | 'done' | 'error',
    renderMode: 'none' as 'none' | 'local' | 'cloud',
    job: undefined as SongVideoJob | undefined,
    /** The path of the video made on the phone. */
    localPath: '',
    errorText: '',
  })
  /** The progress at which the server took over from the phone. */
  let cloudBase = 0
  // Every start and stop takes a new turn. A run that is still waiting then finds that it is no
  // longer the latest, and leaves the state alone.
  const begin = latestOnly()

  const isBusy = computed(() => state.phase === 'creating' || state.phase === 'processing')
  const percent = computed(() => {
    if (state.renderMode === 'local') return Math.round(generator.state.progress)
    const progress = state.job?.progress ?? 0
    // The server's progress is scaled into the part that the phone left open, so the bar doesn't
    // jump back. From a base of 40, a job at 25 shows 40 + 60 * 25 / 100 = 55.
    return Math.round(cloudBase + ((100 - cloudBase) * progress) / 100)
  })

  // Needs a loaded song, and throws without one.
  const songId = () => subject.song.value!.id
  const forgetTask = () => storage.remove(taskKey(songId()))

  function fail(key: PlainMessageKey): void {
    Object.assign(state, { phase: 'error', errorText: translate(key) })
  }

  /** Shows a job's state. Returns false if the job is for another song, or lacks its id or video. */
  function apply(job: SongVideoJob): boolean {
    // A job that doesn't name its song is accepted. The ids are compared as strings because the
    // job's may be a number.
    if (job.songId !== undefined && String(job.songId) !== songId()) return false
    Object.assign(state, { job, renderMode: 'cloud' })
    if (job.status === 'completed' || job.status === 'failed') {
      forgetTask()
      if (job.status === 'failed') fail('song_extra.video_gen.generation_error')
      else if (job.videoUrl) state.phase = 'done'
      else fail('song_extra.video_gen.result_url_unavailable')
      // False here means completed without a video. The error is already shown by then, so the
      // phase is no longer busy and the caller doesn't replace the message.
      return state.phase === 'done' || job.status === 'failed'
    }
    // Without an id the job could be neither polled nor found again at the next visit.
    if (!job.id) return false
    storage.keep(taskKey(songId()), job.id)
    state.phase = job.status === 'pending' ? 'creating' : 'processing'
    return true
  }

  const video = useVideoJob({
    songId,
    take: apply,
    giveUp: () => fail('song_extra.video_gen.progress_unavailable'),
  })

  /** Returns undefined when the lyrics exist, but can't be loaded. */
  async function loadWords(leave: LocalVideoAuthorization): Promise<string | undefined> {
    if (!leave.includesLyrics) return ''
    // The permission's own word on timing comes first, and the options are asked only if it says
    // nothing.
    const isTimed = leave.hasTimedLyrics ?? subject.options.value?.lyricsEditor.hasTimedLyrics
    const revision = leave.lyricsRevision
    try {
      const answer = unwrap(
        await songService.getLrcLyrics(songId(), { scope: 'effective', revision }),
      )
      if (hasTimedLyrics(answer.lrc_lyrics)) {
        // Kept on the song because a later request falls back to this revision when the options
        // have none.
        subject.song.value!.lyricsRevision = positiveWhole(
          answer.revision ?? answer.lyrics_revision ?? revision,
        )
        return answer.lrc_lyrics
      }
    } catch (error) {
      console.warn('[VideoCard] the words did not come', error)
    }
    // Lyrics without timing can't be shown in step with the music, so the card is made without
    // words. Timed ones that didn't come are left to the server.
    return isTimed ? undefined : ''
  }

  /** Returns undefined when the server has to make the video. Rejects if it refuses. */
  async function makeOnPhone(
    request: VideoCardRequest,
    profile: VideoCardProfile,
    isLatest: () => boolean,
  ): Promise<string | undefined> {
    let leave: LocalVideoAuthorization
    try {
      leave = await songVideos.authorizeLocal(songId(), request)
    } catch (error) {
      // Only a request without a real answer leads on to the server. A refusal goes to the caller,
      // which explains it to the user.
      if (!isUnanswered(error)) throw error
      console.warn('[VideoCard] no leave to make it on the phone', error)
      return undefined
    }
    const lrc = isLatest() ? await loadWords(leave) : undefined
    // An empty string passes, as it means a card without words. The turn is checked again because
    // loading the lyrics takes time.
    if (lrc === undefined || !isLatest()) return undefined
    // Changes the caller's object on purpose of order: if rendering fails, the same request goes
    // to the server and names the lyrics that were permitted here.
    request.lyrics_revision = leave.includesLyrics ? leave.lyricsRevision : undefined
    const timeRange = { start: leave.start / 1000, end: leave.end / 1000 }
    return generator.generateVideo(subject.song.value!, lrc, { profile, timeRange })
  }

  async function startVideoCardGeneration(): Promise<void> {
    const isLatest = begin()
    const request = subject.request()
    video.stop()
    cloudBase = 0
    Object.assign(state, { job: undefined, localPath: '', errorText: '' })
    const choice = chooseVideoCardMode({ durationMode: subject.durationMode.value })
    try {
      if (choice.mode === 'local') {
        generator.beginPreparation(translate('song_extra.video_gen.preparing_video'))
        Object.assign(state, { renderMode: 'local', phase: 'processing' })
        void setKeepScreenOn(true)
        const path = await makeOnPhone(request, choice.profile, isLatest)
        // The screen setting is left alone here, since the newer start or the stop that ended this
        // run has already set it.
        if (!isLatest()) return
        void setKeepScreenOn(false)
        if (path) return void Object.assign(state, { localPath: path, phase: 'done' })
        // Has to be read before renderMode changes, as percent then switches to the job. The
        // limits keep room for the server: 97 becomes 85, and 2 becomes 4.
        cloudBase = Math.min(85, Math.max(4, percent.value))
        console.warn('[VideoCard] the server takes over', generator.state.errorMessage)
      }
      Object.assign(state, { renderMode: 'cloud', phase: 'creating' })
      const job = await video.order(request)
      // Still busy after a job was turned down means that no message has been shown yet.
      if (isLatest() && !video.follow(job) && isBusy.value) {
        fail('song_extra.video_gen.generation_incomplete')
      }
    } catch (error) {
      if (!isLatest()) return
      void setKeepScreenOn(false)
      explain(error)
    }
  }

  function explain(error: unknown): void {
    console.warn('[VideoCard] no video', error)
    if (renewSession(error)) {
      // The user's choice stays, so that they can start again after the login.
      return void Object.assign(state, { phase: 'idle', renderMode: 'none' })
    }
    const key = errorKeyOf(error)
    if (needsMembership(key)) showFullVideoGate(subject.options.value)
    // Switches to the clip before the message appears, so that the next try asks for something
    // shorter.
    if (key === 'VIDEO_FULL_TOO_LONG') subject.durationMode.value = 'clip'
    fail(videoRefusalText(key))
  }

  async function regenerateVideoCard(): Promise<void> {
    const { job, renderMode } = state
    // An error can hide a job that still runs, for example after too many failed checks. Such a
    // job is followed again, and anything else starts afresh.
    if (renderMode !== 'cloud' || !job || !isUnderWay(job)) return startVideoCardGeneration()
    state.errorText = ''
    video.follow(job)
  }

  function stop(): void {
    // Taking a turn without using it makes the current run outdated.
    begin()
    video.stop()
    if (state.renderMode === 'local') generator.cancelGeneration()
    void setKeepScreenOn(false)
  }

  function resetVideoCardGeneration(): void {
    stop()
    // Unlike stop, a reset also drops the stored id, so the job isn't shown at the next visit.
    forgetTask()
    cloudBase = 0
    const nothing = { job: undefined, localPath: '', errorText: '' }
    Object.assign(state, { phase: 'idle', renderMode: 'none', ...nothing })
  }

  /** Call this once the song has loaded. */
  async function resumeStoredVideoJob(): Promise<void> {
    const id = positiveWhole(storage.get(taskKey(songId())))
    if (!id) return
    try {
      video.follow(await songVideos.get(id))
    } catch (error) {
      if (isGone(error)) return forgetTask()
      console.warn('[VideoCard] the earlier video was not told', error)
      // Counts as under way, so that regenerateVideoCard asks for this id again and doesn't order
      // a second video.
      const job: SongVideoJob = {
        ...{ id, songId: Number(songId()), status: 'pending', progress: 0 },
        ...{ videoUrl: '', coverUrl: '', estimatedSeconds: 0, errorMessage: '' },
      }
      // Set directly and not through apply, which would show the job as being created.
      Object.assign(state, { job, renderMode: 'cloud' })
      fail('song_extra.video_gen.cloud_progress_unavailable')
    }
  }

  // Leaving the page ends the polling but keeps the stored id, from which resumeStoredVideoJob
  // continues.
  onScopeDispose(stop)

  return {
    state,
    isBusy,
    percent,
    /** The phone's current step. */
    stageName: computed(() => (state.renderMode === 'local' ? generator.state.stageName : '')),
    startVideoCardGeneration,
    regenerateVideoCard,
    resetVideoCardGeneration,
    resumeStoredVideoJob,
  }
}
