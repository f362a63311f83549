/** Orders a song's video for publishing, follows its progress, and finds the latest one of earlier visits. */
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { translate } from '@/locales/translate'
import { onReachable } from '@/runtime/network'
import { asksForLogin, failureText } from '@/services/base/refusal'
import { songVideos, type SongVideoJob, type VideoCardRequest } from '@/services/songVideos'
import { latestOnly } from '@/utils/latestOnly'
import { useVideoJob } from '../videoCard/useVideoJob'
import { estimatedProgress, shownProgress } from './publishProgress'

const TICK_MS = 450

export type PublishState = 'ready' | 'creating' | 'processing' | 'completed' | 'failed'

/**
 * `findLatest` and `create` each get a job and hand it to `video.follow`. Jobs come back through
 * `take`, which sets the state that the page shows. `estimated` fills the time between the
 * server's reports.
 */
export function usePublishVideo(subject: { songId(): number; request(): VideoCardRequest }) {
  const state = ref<PublishState>('ready')
  const job = shallowRef<SongVideoJob>()
  /** The newest video that can be published. */
  const lastCompleted = shallowRef<SongVideoJob>()
  const createError = ref('')
  const estimated = ref(0)
  const isWaiting = computed(() => state.value === 'creating' || state.value === 'processing')
  // The default of `force` for the next `create`. It is set by `startOver`, so that a new video is
  // ordered, and after an order interrupted by a login.
  let isForcedNext = false
  // Shared by `findLatest`, `create` and `startOver`. Each call outdates the earlier ones, whose
  // late answers are then dropped.
  const begin = latestOnly()

  const percent = computed(() =>
    state.value === 'completed' ? 100 : shownProgress(job.value?.progress ?? 0, estimated.value),
  )

  let ticker: ReturnType<typeof setInterval> | undefined
  // Going from creating to processing leaves `isWaiting` true, so the clock of the estimate runs
  // on.
  watch(isWaiting, (waits) => {
    clearInterval(ticker)
    const startedAt = Date.now()
    const tick = () => {
      const seconds = job.value?.estimatedSeconds ?? 0
      const now = estimatedProgress(Date.now() - startedAt, seconds)
      // Never falls below the value set at the start, such as the progress of a video found again.
      estimated.value = Math.max(estimated.value, now)
    }
    if (waits) ticker = setInterval(tick, TICK_MS)
  })
  onScopeDispose(() => clearInterval(ticker))

  const video = useVideoJob({ songId: subject.songId, take })

  function take(next: SongVideoJob): boolean {
    job.value = next
    // A completed job without an address can't be played or published, so it counts as failed and
    // never becomes `lastCompleted`.
    const hasNoFilm = next.status === 'completed' && !next.videoUrl
    if (next.status === 'failed' || hasNoFilm) state.value = 'failed'
    else if (next.status === 'completed') state.value = 'completed'
    else state.value = next.status === 'pending' ? 'creating' : 'processing'
    if (state.value === 'completed') lastCompleted.value = next
    return true
  }

  /** The server hasn't told yet whether there is a video. */
  let isUnsure = false

  /** Finds a video ordered at an earlier visit. */
  async function findLatest(): Promise<void> {
    const isLatest = begin()
    isUnsure = false
    try {
      const latest = await songVideos.getLatest(subject.songId(), subject.request())
      // An old failure is ignored and the page stays ready for a new order.
      if (!latest || latest.status === 'failed' || !isLatest()) return
      estimated.value = Math.max(latest.progress, 8)
      video.follow(latest)
    } catch (error) {
      // A refusal that asks for login goes to the caller. Other errors are noted, and the search
      // is repeated once the network is reachable.
      if (asksForLogin(error)) throw error
      console.warn('[VideoPublish] load latest video failed:', error)
      if (isLatest()) isUnsure = true
    }
  }
  onReachable(() => {
    if (isUnsure) findLatest().catch(renewSession)
  })

  async function create(coverUrl?: string, force = isForcedNext): Promise<void> {
    // Ignores a second press while a video is being made.
    if (isWaiting.value) return
    const isLatest = begin()
    isUnsure = false
    isForcedNext = false
    job.value = undefined
    createError.value = ''
    estimated.value = 6
    state.value = 'creating'
    try {
      const cover = coverUrl ? { cover_url_override: coverUrl } : {}
      const created = await video.order(subject.request(), { ...cover, force })
      if (isLatest()) video.follow(created)
    } catch (error) {
      console.warn('[VideoPublish] create video failed:', error)
      // A newer call owns the state by now, so this failure must not touch it.
      if (!isLatest()) return
      if (renewSession(error)) {
        // Cleared above, so it is put back for the user's next attempt after the login.
        isForcedNext = force
        state.value = 'ready'
        return
      }
      createError.value = failureText(error, 'song_extra.video_publish.task_create_failed')
      state.value = 'failed'
    }
  }

  /** Returns to the choice of a cover, for a new video. */
  function startOver(): void {
    // Called just to outdate an order or search that is still running.
    begin()
    video.stop()
    isForcedNext = true
    job.value = undefined
    createError.value = ''
    estimated.value = 0
    state.value = 'ready'
  }

  function showLastCompleted(): void {
    if (lastCompleted.value) video.follow(lastCompleted.value)
  }

  return {
    state,
    job,
    lastCompleted,
    isWaiting,
    percent,
    failure: computed(
      () =>
        job.value?.errorMessage ||
        createError.value ||
        translate('song_extra.video_publish.there_was_a_problem_generating_the'),
    ),
    findLatest,
    create,
    startOver,
    showLastCompleted,
  }
}
