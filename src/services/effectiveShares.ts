/**
 * Registers the user's shares with the server, which counts them for the task "share_effective" once friends
 * have opened them.
 */
import { storage } from '@/runtime/storage'
import { asRecord, parseJson, parseRecord, recordOf } from '@/utils/serverFields'
import { singleFlight } from '@/utils/singleFlight'
import { apiClient } from './base/apiClient'
import { isSuccess } from './base/unwrap'
import { logservClient } from './logserv'

/**
 * Keeps two entries in storage: the latest registered share and a list of those still waiting.
 * `registerEffectiveShare` sends one share and, only if the server accepts it, updates the first
 * entry and takes the share off the list. A failed share isn't added to the list here; it merely
 * stays if it was there already. `retryPendingEffectiveShares` sends the waiting ones in turn.
 */
export interface EffectiveShareRecord {
  shareToken: string
  songId: string
  /** In ms since 1970. */
  sharedAt: number
}

export const effectiveShareKeys = {
  registered: 'qova_share_effective_meta_v1',
  pending: 'qova_share_effective_pending_v1',
}
const COUNTS_FOR = 86_400_000
const MOST_PENDING = 5

const isToken = (value: unknown): value is string =>
  typeof value === 'string' && /^[\w-]{8,128}$/.test(value)

/**
 * Checks nothing, so callers must test the token themselves. An unreadable time becomes 0, which
 * the reader of the waiting list rejects.
 */
const recordOfShare = (value: unknown): EffectiveShareRecord => {
  const { shareToken, songId = '', sharedAt } = asRecord(value)
  return { shareToken, songId: String(songId ?? ''), sharedAt: Number(sharedAt) || 0 }
}

export function readEffectiveShareMeta(): EffectiveShareRecord | null {
  const stored = parseRecord(storage.get(effectiveShareKeys.registered))
  return stored?.registered === true && isToken(stored.shareToken) ? recordOfShare(stored) : null
}

function writePending(shares: EffectiveShareRecord[]): void {
  if (!shares.length) return storage.remove(effectiveShareKeys.pending)
  // The mark has to be added again, since `recordOfShare` drops it and the reader skips records
  // without it.
  const records = shares.map((share) => ({ ...share, pending: true }))
  storage.keep(effectiveShareKeys.pending, JSON.stringify(records))
}

/** Returns the oldest share first. Also deletes the stored shares that can no longer count. */
export function readPendingEffectiveShares(now = Date.now()): EffectiveShareRecord[] {
  const value = storage.get(effectiveShareKeys.pending)
  const stored = typeof value === 'string' ? parseJson(value) : value
  // A single share stored without a list is read as a list of one, and then rewritten as a list.
  const records = Array.isArray(stored) ? stored : recordOf(stored) ? [stored] : []
  const byToken = new Map<string, EffectiveShareRecord>()
  for (const record of records) {
    const share = recordOfShare(record)
    const isUsable = asRecord(record).pending === true && isToken(share.shareToken) && share.songId
    // The limit is inclusive: a share exactly 86,400,000 ms old still counts, one a millisecond
    // older doesn't.
    if (isUsable && share.sharedAt > 0 && now - share.sharedAt <= COUNTS_FOR) {
      byToken.set(share.shareToken, share)
    }
  }
  // A map keeps a repeated token at its first position, though with the later record, so the order
  // must come from the sort. The negative slice then drops the oldest: of seven shares aged 6 to 0
  // ms, those aged 4 to 0 stay.
  const kept = [...byToken.values()]
    .toSorted((a, b) => a.sharedAt - b.sharedAt)
    .slice(-MOST_PENDING)
  // Writes only if a record was dropped or the value wasn't a list, so an ordinary read leaves the
  // storage alone.
  const isClean = Array.isArray(stored) && kept.length === stored.length
  if (stored !== undefined && !isClean) writePending(kept)
  return kept
}

async function send({ songId, shareToken }: EffectiveShareRecord) {
  try {
    const answer = await apiClient.post(
      '/serv/api/v1/share/effective/register',
      { song_id: Number(songId), share_token: shareToken, wechat_code: '' },
      { timeout: 12_000, skipShareGroupContext: true },
    )
    // An unsuccessful answer becomes an empty record, and so ends as "rejected" below.
    const data = asRecord(isSuccess(answer) ? answer.data : undefined)
    // "duplicate": an earlier request has registered the share, but its answer was lost.
    const recorded = data.recorded === true || data.result_code === 'duplicate'
    // The server's own code comes first; `{ recorded: false }` without one gives "rejected".
    const resultCode = String(data.result_code || (recorded ? 'registered' : 'rejected'))
    return { recorded, resultCode }
  } catch (error) {
    console.warn('[Share] the share was not registered', error)
    return { recorded: false, resultCode: 'request_failed' }
  }
}

export async function registerEffectiveShare(
  share: EffectiveShareRecord,
  phase = 'initial',
): Promise<{ recorded: boolean; resultCode: string }> {
  const result = await send(share)
  logservClient.track('share_effective_register_result', {
    action: 'share_effective_register_result',
    phase,
    result_code: result.resultCode,
    recorded: result.recorded,
    song_id: Number(share.songId),
    pending_age_ms: Math.max(0, Date.now() - share.sharedAt),
  })
  if (!result.recorded) return result
  const before = readEffectiveShareMeta()
  // A retry can succeed after a newer share was registered, so the older one must not replace it.
  if (!before || before.sharedAt <= share.sharedAt) {
    const registered = JSON.stringify({ ...share, registered: true })
    storage.keep(effectiveShareKeys.registered, registered)
  }
  // Read after the request, as the list may have changed while it was under way.
  const pending = readPendingEffectiveShares()
  const others = pending.filter(({ shareToken }) => shareToken !== share.shareToken)
  if (others.length < pending.length) writePending(others)
  return result
}

/** Registers the shares that failed before. Resolves with true if the server accepted any. Never rejects. */
export const retryPendingEffectiveShares = singleFlight(async (): Promise<boolean> => {
  let hasRecorded = false
  // The loop runs over the list as it was at the start, so the rewrites after each success don't
  // disturb it.
  for (const share of readPendingEffectiveShares()) {
    const { recorded } = await registerEffectiveShare(share, 'retry')
    // The request is awaited before this line, so later shares are still sent after a success.
    hasRecorded ||= recorded
  }
  return hasRecorded
})

/** Call this once the task is done. */
export function clearEffectiveShares(): void {
  for (const key of Object.values(effectiveShareKeys)) storage.remove(key)
}
