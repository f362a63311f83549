/** A song's video that the server makes. It is ordered once, then followed while its page is on screen. */
import { usePolling } from '@/composables/usePolling'
import { asksForLogin, errorKeyOf } from '@/services/base/refusal'
import {
  isVideoOf,
  refusedVideo,
  songVideos,
  type SongVideoJob,
  type VideoCardRequest,
} from '@/services/songVideos'
import type { Id } from '@/utils/serverFields'

const POLL_MS = 1600
const MOST_FAILED_POLLS = 5

export const isUnderWay = (job?: SongVideoJob): boolean =>
  job?.status === 'pending' || job?.status === 'processing'

export function useVideoJob(page: {
  songId(): Id
  /** Shows the job's state. Returns false if the job doesn't fit this page. */
  take(job: SongVideoJob): boolean
  /** Called when the server no longer answers. Without it, the page keeps asking. */
  giveUp?(): void
}) {
  let id: number | undefined
  let failedPolls = 0

  const polling = usePolling(async () => {
    const asked = id
    if (!asked) return
    try {
      const job = await songVideos.get(asked)
      if (asked === id) follow(job)
    } catch (error) {
      const isLost = asked === id && !asksForLogin(error) && ++failedPolls >= MOST_FAILED_POLLS
      if (isLost && page.giveUp) {
        stop()
        page.giveUp()
      }
      throw error
    }
  }, POLL_MS)

  function stop(): void {
    id = undefined
    polling.stop()
  }

  function follow(job: SongVideoJob): boolean {
    failedPolls = 0
    const isTaken = page.take(job)
    if (isTaken && isUnderWay(job)) {
      id = job.id
      polling.start()
    } else stop()
    return isTaken
  }

  /**
   * Returns the running job that caused a refusal, if it makes the requested video. The server makes one video
   * at a time.
   */
  async function findRunning(
    error: unknown,
    request: VideoCardRequest,
  ): Promise<SongVideoJob | undefined> {
    const { job: told, id: toldId } = refusedVideo(error)
    const isMeant = (job?: SongVideoJob) => job && isVideoOf(job, page.songId(), request)
    if (told && !isMeant(told)) return undefined
    if (told && told.status !== 'failed') return told
    if (errorKeyOf(error) !== 'VIDEO_TASK_IN_PROGRESS') return undefined
    try {
      const named = toldId ? await songVideos.get(toldId) : undefined
      if (isMeant(named)) return named
      const latest = await songVideos.getLatest(page.songId(), request)
      return isMeant(latest) ? latest : undefined
    } catch (cause) {
      console.warn('[SongVideo] the running video was not found', cause)
      return undefined
    }
  }

  /** `more` is sent too, but ignored when a running job is compared with the request. */
  async function order(
    request: VideoCardRequest,
    more: { cover_url_override?: string; force?: boolean } = {},
  ): Promise<SongVideoJob> {
    try {
      return await songVideos.create(page.songId(), { ...request, ...more })
    } catch (error) {
      const running = await findRunning(error, request)
      if (running) return running
      throw error
    }
  }

  return { order, follow, stop }
}
