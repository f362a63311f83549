/** Follows a song's proof from its order to its certificate. */
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { noteProofsSeen } from '@/composables/evidence/payForProof'
import { usePolling } from '@/composables/usePolling'
import { translate } from '@/locales/translate'
import { unwrap } from '@/services/base/unwrap'
import { evidenceApi } from '@/services/evidenceApi'
import type { EvidenceRecord } from '@/services/evidenceRecords'
import { askForOrder } from '@/services/payments/askForOrder'

const POLL_MS = 4000
/** Interval for a slow provider. */
const SLOW_POLL_MS = 10_000
const PHASE_MS = 15_000
const LAST_PHASE = 6
/** The phase shown once the server has a record: writing to the blockchain. */
const KNOWN_PHASE = 3
const KNOWN_PERCENT = 40
const MOST_PERCENT = 85
const PERCENT_A_SECOND = 0.8
/** Time in which the progress bar moves to its end, before the certificate replaces it. */
const ARRIVES_MS = 1200
/** Time before the message of a failure replaces the progress bar. */
const FAILS_MS = 600

export function isSlowProvider(record?: EvidenceRecord): boolean {
  if (!record) return false
  const { certificateUrl, evNumber, evEvTime } = record.preservation_extra ?? {}
  return (
    record.provider === 'zbl' ||
    Boolean(certificateUrl || evNumber || evEvTime) ||
    /^[a-f\d]{32}$/i.test(record.preservation_id ?? '')
  )
}

export interface WantedProof {
  recordId?: number
  songId?: number
  /** The number of an order whose payment isn't confirmed yet. */
  tradeNo?: string
}

export function useProofRecord(onClosed: () => void) {
  /** "unknown": the server has not answered yet. */
  const view = ref<'loading' | 'unknown' | 'waiting' | 'success' | 'failed'>('loading')
  const record = shallowRef<EvidenceRecord>()
  const failure = ref('')
  const phase = ref(0)
  const percent = ref(0)
  let wanted: WantedProof = {}
  const isOver = () => view.value === 'success' || view.value === 'failed'
  const timers: ReturnType<typeof setTimeout>[] = [
    setInterval(() => {
      if (record.value && phase.value < LAST_PHASE) phase.value += 1
    }, PHASE_MS),
    setInterval(() => {
      if (record.value && percent.value < MOST_PERCENT) percent.value += PERCENT_A_SECOND
    }, 1000),
  ]
  onScopeDispose(() => timers.forEach(clearInterval))

  const fail = (text?: string) => {
    failure.value = text || translate('song_extra.cert_result.a_problem_was_encountered_during_the')
    view.value = 'failed'
  }

  function end(show: () => void, delay: number): void {
    polling.stop()
    timers.splice(0).forEach(clearInterval)
    if (view.value === 'waiting') timers.push(setTimeout(show, delay))
    else show()
  }

  function take(found: EvidenceRecord): void {
    const isNews = !record.value
    record.value = found
    if (isNews && found.song_id) noteProofsSeen([found.song_id])
    if (found.status === 'completed') {
      phase.value = LAST_PHASE
      percent.value = 100
      end(() => (view.value = 'success'), ARRIVES_MS)
    } else if (found.status === 'failed') {
      end(() => fail(found.error_message), FAILS_MS)
    } else {
      view.value = 'waiting'
      if (!isNews) return
      phase.value = Math.max(phase.value, KNOWN_PHASE)
      percent.value = Math.max(percent.value, KNOWN_PERCENT)
    }
  }

  /** Stops waiting if the order was closed unpaid, as it will bring no record. */
  async function checkOrder(): Promise<void> {
    if (!wanted.tradeNo || (await askForOrder(wanted.tradeNo)) !== 'closed') return
    polling.stop()
    onClosed()
  }

  async function ask(): Promise<void> {
    const { recordId, songId } = wanted
    try {
      const found = unwrap(
        recordId
          ? await evidenceApi.getRecordById(recordId)
          : await evidenceApi.getRecordBySong(songId!),
      ).record
      if (found) return take(found)
    } catch (error) {
      if (view.value === 'loading') view.value = 'unknown'
      throw error
    }
    view.value = 'waiting'
    await checkOrder()
  }

  const polling = usePolling(ask, () => (isSlowProvider(record.value) ? SLOW_POLL_MS : POLL_MS))

  /** Follows a proof until it ends. Call it again to check at once. */
  function follow(proof: WantedProof): void {
    wanted = proof
    if (isOver()) return
    if (!proof.recordId && !proof.songId) return fail()
    if (proof.tradeNo) view.value = 'waiting'
    else if (view.value === 'unknown') view.value = 'loading'
    polling.start()
    void polling.refresh()
  }

  return {
    view,
    record,
    failure,
    phase,
    percent,
    /** True while the payment isn't confirmed: until then nothing is being certified. */
    isConfirming: computed(() => view.value === 'waiting' && !record.value && !!wanted.tradeNo),
    follow,
  }
}
