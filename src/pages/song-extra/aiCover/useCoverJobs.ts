/** The finished and running cover jobs of a song. */
import { computed, ref, shallowRef, watch } from 'vue'
import { usePolling } from '@/composables/usePolling'
import { type AiCoverJob, aiCoverApi, normalizeAiCoverJob } from '@/services/aiCoverApi'
import { unwrap } from '@/services/base/unwrap'
import { keepTrying } from '@/utils/keepTrying'
import { latestOnly } from '@/utils/latestOnly'
import { isRunning } from './coverJobs'

const POLL_INTERVAL = 3000

export function useCoverJobs(options: {
  songId(): number
  outputCount(): number
  /** Called when the current job has ended. */
  ended(job: AiCoverJob): void
}) {
  const current = shallowRef<AiCoverJob>()
  /** The loaded jobs, newest first, including the current one. */
  const loaded = shallowRef<AiCoverJob[]>([])
  const isLoading = ref(false)
  const cursor = ref('')
  /** Number of earlier jobs on the page. Grows one by one, as each job has up to four large pictures. */
  const shownCount = ref(1)
  const begin = latestOnly()

  const isBusy = computed(() => isRunning(current.value))
  const others = computed(() => loaded.value.filter(({ id }) => id !== current.value?.id))

  const read = (raw: unknown): AiCoverJob =>
    normalizeAiCoverJob(raw, { before: current.value, outputCount: options.outputCount() })

  function follow(raw: unknown, facts: Partial<AiCoverJob> = {}): void {
    const job = read(raw)
    // The server's facts win over the given ones, except that a missing price doesn't erase the
    // known one.
    current.value = { ...facts, ...job, credit_cost: job.credit_cost ?? facts.credit_cost }
  }

  const loadPage = keepTrying('[AiCover] the earlier covers', async (from: string) => {
    // A newer call makes this one stale: its answer is dropped, and only the newest call clears
    // isLoading.
    const isLatest = begin()
    isLoading.value = true
    try {
      const page = unwrap(await aiCoverApi.getJobs(options.songId(), from))
      if (!isLatest()) return
      const jobs = (page?.items ?? []).filter(Boolean).map(read)
      // An empty `from` starts over and replaces the list. Otherwise the page is appended, without
      // the jobs that are already loaded.
      const known = new Set(from ? loaded.value.map(({ id }) => id) : [])
      loaded.value = [...(from ? loaded.value : []), ...jobs.filter(({ id }) => !known.has(id))]
      cursor.value = page?.next_cursor ?? ''
      // Picks up a job that was begun before this page was opened, unless a running one is already
      // followed. Setting it starts the polling through the watcher.
      const running = jobs.find(isRunning)
      if (running && !isBusy.value) current.value = running
    } finally {
      if (isLatest()) isLoading.value = false
    }
  })

  async function showMore(): Promise<void> {
    if (isLoading.value) return
    const count = others.value.length
    // With 3 earlier jobs loaded and 1 shown, this shows the second without a request. The next
    // page is fetched only when all loaded ones are shown.
    if (shownCount.value < count) return void shownCount.value++
    if (!cursor.value) return
    await loadPage(cursor.value)
    if (others.value.length > count) shownCount.value++
  }

  const poll = usePolling(async () => {
    const id = current.value?.id
    if (!id) return
    const job = unwrap(await aiCoverApi.getJob(options.songId(), id))
    // During the request the job may have been removed or replaced, and its late answer must not
    // bring it back.
    if (current.value?.id !== id) return
    follow(job, { credit_cost: current.value.credit_cost })
    if (isBusy.value) return
    // The watcher is synchronous, so poll.stop() has already been called inside follow() when
    // `ended` runs.
    options.ended(current.value)
    void loadPage('')
  }, POLL_INTERVAL)
  watch(isBusy, (busy) => (busy ? poll.start() : poll.stop()), { flush: 'sync' })

  return {
    current,
    isBusy,
    isLoading,
    history: computed(() => others.value.slice(0, shownCount.value)),
    hasMore: computed(() => shownCount.value < others.value.length || cursor.value !== ''),
    follow,
    refresh: () => loadPage(''),
    showMore,
    remove({ id }: AiCoverJob): void {
      loaded.value = loaded.value.filter((job) => job.id !== id)
      // Clearing a running job also stops the polling, without a call of `ended`.
      if (current.value?.id === id) current.value = undefined
    },
  }
}
