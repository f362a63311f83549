/** Keeps the open film up to date, and reloads its conversation when there are new messages. */
import { computed, shallowRef } from 'vue'
import { usePolling } from '@/composables/usePolling'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { ApiError } from '@/services/base/apiError'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import {
  getVideoAgentProject,
  getVideoAgentSession,
  listVideoAgentMessages,
} from '@/services/videoAgent'
import type { VideoProject } from '@/services/videoAgentRecords'
import { createArchive } from './conversation'
import { mapHistoryMessage } from './directorReply'
import type { DirectorState } from './directorState'

const EVERY = 5_000
const ENDED = new Set<string>(['completed', 'failed', 'cancelled'])

/** Returns a key that changes with every step on which the director may comment. */
function progressKey({ current_revision, stage, status, generation_jobs = [] }: VideoProject) {
  const assets = generation_jobs.filter(({ job_type }) => job_type === 'asset')
  const areDone = assets.every((job) => ENDED.has(job.status))
  const ends = areDone ? assets.map((job) => `${job.job_id}:${job.status}`) : []
  return [current_revision, stage, status, ...ends].join('|')
}

/** `begin` opens another film when this one no longer exists. */
export function useDirectorNews(state: DirectorState, begin: () => void) {
  const { project, turns, adopt, hold, isSelecting, isUploading } = state
  const isBusy = () => isSelecting.value || isUploading.value
  const store = createArchive(state)
  /** The film's progress when the conversation was last loaded. */
  const seen = shallowRef({ progress: '', count: 0 })
  let isOutdated = false

  /** Resolves with a function that shows the messages. */
  async function fetchMessages(open: VideoProject, count = 0): Promise<() => void> {
    const isCurrent = hold()
    const settled = turns.value.filter(({ phase }) => phase === 'answered')
    const { messages = [] } = unwrap(await listVideoAgentMessages(open.session_id))
    return () => {
      if (!isCurrent()) return
      store(messages.map(mapHistoryMessage), settled)
      seen.value = { progress: progressKey(open), count: Math.max(count, messages.length) }
    }
  }

  async function ask(): Promise<void> {
    const open = project.value
    if (!open || isBusy()) return
    const isCurrent = hold()
    const [session, answer] = await Promise.all([
      getVideoAgentSession(open.session_id).catch(() => undefined),
      getVideoAgentProject(open.project_id),
    ])
    if (!isCurrent() || isBusy() || !adopt(unwrap(answer))) return
    const count = (isSuccess(session) && session.data.message_count) || seen.value.count
    const isTalking = turns.value.some(({ phase }) => phase === 'running')
    const hasNews = count > seen.value.count || !isRead.value
    if (!hasNews || isTalking) return
    const showMessages = await fetchMessages(project.value!, count)
    showMessages()
  }

  const isRead = computed(
    () => project.value !== null && progressKey(project.value) === seen.value.progress,
  )

  async function askOrBegin(): Promise<void> {
    const isCurrent = hold()
    try {
      await ask()
    } catch (error) {
      if (!isCurrent() || !(error instanceof ApiError && error.statusCode === 404)) throw error
      showToast(translate('video_agent.director.session_expired'))
      begin()
    }
  }

  const polling = usePolling(async () => {
    do {
      isOutdated = false
      await askOrBegin()
    } while (isOutdated)
  }, EVERY)

  return {
    start: polling.start,
    stop: polling.stop,
    fetchMessages,
    /** True if the conversation was loaded after the film's last change. */
    isRead,
    /** Loads the latest changes, even if an earlier request is still running. */
    refresh(): Promise<void> {
      isOutdated = true
      return polling.refresh()
    },
  }
}
