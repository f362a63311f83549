/** Keeps the open film as the server has it, and reads its conversation again when something was said. */
import { usePolling } from '@/composables/usePolling'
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

/** Changes with every step of the work that the director may have something to say about. */
function progressKey({ current_revision, stage, status, generation_jobs = [] }: VideoProject) {
  const assets = generation_jobs.filter(({ job_type }) => job_type === 'asset')
  const areDone = assets.every((job) => ENDED.has(job.status))
  const ends = areDone ? assets.map((job) => `${job.job_id}:${job.status}`) : []
  return [current_revision, stage, status, ...ends].join('|')
}

export function useDirectorNews(state: DirectorState, isBusy: () => boolean) {
  const { project, turns, adopt, hold } = state
  const store = createArchive(state)
  /** As it was when the conversation was read. */
  let seen = { progress: '', count: 0 }
  let isOutdated = false

  /** Resolves with what shows them. */
  async function fetchMessages(open: VideoProject, count = 0): Promise<() => void> {
    const isCurrent = hold()
    const settled = turns.value.filter(({ phase }) => phase === 'answered')
    const { messages = [] } = unwrap(await listVideoAgentMessages(open.session_id))
    return () => {
      if (!isCurrent()) return
      store(messages.map(mapHistoryMessage), settled)
      seen = { progress: progressKey(open), count: Math.max(count, messages.length) }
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
    const count = (isSuccess(session) && session.data.message_count) || seen.count
    const isTalking = turns.value.some(({ phase }) => phase === 'running')
    const hasNews = count > seen.count || progressKey(project.value!) !== seen.progress
    if (!hasNews || isTalking) return
    const showMessages = await fetchMessages(project.value!, count)
    showMessages()
  }

  const polling = usePolling(async () => {
    do {
      isOutdated = false
      await ask()
    } while (isOutdated)
  }, EVERY)

  return {
    start: polling.start,
    stop: polling.stop,
    fetchMessages,
    /** Learns what has just changed, also when an older question is still on its way. */
    refresh(): Promise<void> {
      isOutdated = true
      return polling.refresh()
    },
  }
}
