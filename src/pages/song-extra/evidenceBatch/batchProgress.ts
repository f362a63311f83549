/** The progress of a batch, with its texts. */
import type { PlainMessageKey } from '@/locales/translate'
import type { EvidenceBatch, EvidenceBatchItem } from '@/services/evidenceRecords'
import { parseDateTime } from '@/utils/time'

/**
 * This sets the expected duration: 3 songs make 360 seconds, which gives 6 estimated minutes.
 */
const SECONDS_A_WORK = 120
/**
 * The time share stops here, so an overdue batch stays at 95 percent until its finished songs or
 * its status take it further.
 */
const MOST_BY_TIME = 95
const LEAST_BY_TIME = 5

const RECONFIRM = new Set(['revalidation_required', 'expired', 'cancelled'])
const FINISHED = new Set(['completed', 'partial_failed'])

/** True when nothing was certified, and the songs have to be chosen again. */
export const mustReconfirm = (status: string): boolean => RECONFIRM.has(status)
/**
 * An unknown status is not final, so `toneOf` shows it as processing.
 */
export const isFinal = (status: string): boolean => FINISHED.has(status) || RECONFIRM.has(status)

export type BatchTone = 'processing' | 'success' | 'warning'
export function toneOf(status: string): BatchTone {
  if (status === 'completed') return 'success'
  return isFinal(status) ? 'warning' : 'processing'
}

export interface BatchProgress {
  /** From 0 to 100. */
  percent: number
  estimatedMinutes: number
  remainingMinutes: number
  isOverdue: boolean
}

/** Estimates the progress from the finished songs and the time passed. Time alone never completes the bar. */
export function estimateEvidenceBatchProgress(batch: {
  status: string
  songCount?: number
  completedCount?: number
  failedCount?: number
  submittedAt?: string | null
  nowMs?: number
}): BatchProgress {
  const { status, songCount = 0, completedCount = 0, failedCount = 0, nowMs = Date.now() } = batch
  const count = Math.max(0, Math.floor(songCount))
  // Failed songs count as done too. The two counts may add up to more than `songCount`, so the
  // share below is capped at 100.
  const done = Math.max(0, Math.floor(completedCount) + Math.floor(failedCount))
  const doneShare = count > 0 ? Math.min(100, Math.round((done / count) * 100)) : 0
  const expected = SECONDS_A_WORK * count
  const estimatedMinutes = Math.ceil(expected / 60)
  if (FINISHED.has(status)) {
    return { percent: 100, estimatedMinutes, remainingMinutes: 0, isOverdue: false }
  }
  const submittedAt = parseDateTime(batch.submittedAt)
  // Time counts only for a running batch with a known start. The check for zero also keeps a batch
  // without songs from dividing by zero below.
  if (status !== 'processing' || !submittedAt || expected === 0) {
    const remainingMinutes = estimatedMinutes
    return { percent: doneShare, estimatedMinutes, remainingMinutes, isOverdue: false }
  }
  // A device clock behind the submission time would give a negative duration, so that counts as
  // zero.
  const elapsed = Math.max(0, nowMs - submittedAt) / 1000
  // For 3 songs after 90 seconds, a quarter of the 360 has passed: 5 + 90 * 0.25 = 27.5, rounded
  // down to 27.
  const timeShare = Math.min(
    MOST_BY_TIME,
    Math.floor(LEAST_BY_TIME + 90 * Math.min(1, elapsed / expected)),
  )
  return {
    percent: Math.max(doneShare, timeShare),
    estimatedMinutes,
    remainingMinutes: Math.max(0, Math.ceil((expected - elapsed) / 60)),
    isOverdue: elapsed >= expected,
  }
}

export function batchItemStatusText({
  status,
  evidence_status,
}: Pick<EvidenceBatchItem, 'status' | 'evidence_status'>): PlainMessageKey {
  if (status === 'completed') return 'song_extra.evidence_batch_result.certified_2'
  if (status === 'failed') return 'song_extra.evidence_batch_result.need_to_be_processed'
  if (status === 'reserved') return 'song_extra.evidence_batch_result.waiting_for_submission'
  // Every other status ends up here, so a new one would read as still being processed.
  return evidence_status === 'cert_pending'
    ? 'song_extra.evidence_batch_result.certificate_generating'
    : 'song_extra.evidence_batch_result.certificate_deposit_processing'
}

/**
 * This text is compared character by character, so it must not be translated or reworded. It
 * identifies a shortfall when the code is absent.
 */
const SHORTFALL = '实购次数不足，已购次数已到账，请重新确认'

/** True when the user bought too few credits in the Play store, where they choose the quantity. */
export const isShortfall = ({
  failure_reason_code: code,
  failure_reason: reason,
}: Pick<EvidenceBatch, 'failure_reason_code' | 'failure_reason'>): boolean =>
  code === 'GOOGLE_PLAY_QUANTITY_SHORTFALL' || reason === SHORTFALL
