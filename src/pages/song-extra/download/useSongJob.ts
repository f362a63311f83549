/**
 * A job that the server does for credits, such as extracting the vocals. It goes on when the user leaves,
 * and shows its state at the next visit.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import type { MembershipGateScene } from '@/composables/membership/membershipGate'
import { renewSession } from '@/composables/renewSession'
import { useAuth } from '@/composables/useAuth'
import { usePolling } from '@/composables/usePolling'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onPageShow } from '@/runtime/lifecycle'
import { failureText, readRefusal } from '@/services/base/refusal'
import { type ApiResponse, unwrap } from '@/services/base/unwrap'
import type { VipFeature } from '@/services/configService'
import { mayOrder, renewMembership, showCreditGate, showTierGate } from './downloadAccess'

export type JobState = 'none' | 'running' | 'done' | 'failed'

export interface SongJobOptions<Job extends object> {
  feature(): VipFeature
  gate: MembershipGateScene
  read(): Promise<ApiResponse<Job>>
  start(): Promise<ApiResponse<Job>>
  stateOf(record: Job): JobState
  /** Interval in ms for checking a running job. */
  every: number
  /** Number of checks before they stop and the text `late` is shown. Showing the page starts them again. */
  limit: number
  texts: {
    /** Used when a start failed without a message from the server. */
    unstarted: PlainMessageKey
    late?: PlainMessageKey
    failed?: PlainMessageKey
  }
}

export function useSongJob<Job extends object>(job: SongJobOptions<Job>) {
  const { isAuthenticated } = useAuth()
  const record = shallowRef<Job>()
  const isChecking = ref(false)
  const isAsking = ref(false)
  const isStarting = ref(false)
  const state = computed<JobState>(() => {
    if (isStarting.value) return 'running'
    return record.value ? job.stateOf(record.value) : 'none'
  })
  const isOpen = () => state.value === 'none' || state.value === 'failed'
  let looks = 0

  const polling = usePolling(look, job.every)

  function take(next: Job): JobState {
    const before = record.value && job.stateOf(record.value)
    record.value = next
    const now = job.stateOf(next)
    if (now === 'running') polling.start()
    else polling.stop()
    if (now === 'failed' && before === 'running') {
      void renewMembership() // the server refunds the credits
      if (job.texts.failed) showToast(translate(job.texts.failed), { duration: 3500 })
    }
    return now
  }

  async function look(): Promise<void> {
    try {
      take(unwrap(await job.read()))
    } finally {
      if (++looks >= job.limit && polling.isRunning.value) {
        polling.stop()
        if (job.texts.late && state.value === 'running') {
          showToast(translate(job.texts.late), { duration: 3000 })
        }
      }
    }
  }

  async function refresh(): Promise<void> {
    if (!isAuthenticated()) return
    looks = 0
    await polling.refresh()
  }

  /** Handles a tap: asks before anything is paid. */
  async function ask(): Promise<void> {
    if (!isOpen() || isChecking.value || isAsking.value) return
    isChecking.value = true
    isAsking.value = await mayOrder(job.feature(), job.gate)
    isChecking.value = false
  }

  async function confirm(): Promise<void> {
    isAsking.value = false
    if (!isOpen()) return
    isStarting.value = true
    try {
      if (await mayOrder(job.feature(), job.gate)) await start()
    } finally {
      isStarting.value = false
    }
  }

  async function start(): Promise<void> {
    looks = 0
    try {
      take(unwrap(await job.start()))
    } catch (error) {
      console.warn('[SongJob] not started', error)
      if (renewSession(error)) return
      if (!(await runsAfterAll())) tellRefusal(error)
    }
    void renewMembership()
  }

  /** Checks the job's own record, as it may be running and paid although the answer was lost. */
  async function runsAfterAll(): Promise<boolean> {
    try {
      const now = take(unwrap(await job.read()))
      return now === 'running' || now === 'done'
    } catch {
      polling.start() // goes on until the state is known
      return false
    }
  }

  function tellRefusal(error: unknown): void {
    const feature = job.feature()
    const { errorKey } = readRefusal(error)
    if (errorKey === 'NEED_VIP' || errorKey === 'NEED_TIER_UPGRADE') {
      showTierGate(feature, job.gate, error)
    } else if (errorKey === 'INSUFFICIENT_CREDIT') {
      showCreditGate(feature.credit_cost)
    } else {
      showToast(failureText(error, job.texts.unstarted))
    }
  }

  onPageShow(() => void refresh())

  return reactive({ state, record, isChecking, isAsking, ask, confirm, refresh })
}
