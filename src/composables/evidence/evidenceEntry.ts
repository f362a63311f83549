/** Records which page led the user to a song's proof of creation. Pages pass this on in their addresses only. */
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'
import { appendToPage, currentRoute, ENTRY_NAME, entryText, newTraceId } from '@/utils/entryContext'
import { encodeQueryString } from '@/utils/queryString'
import { asRecord, firstFilled, positiveWhole } from '@/utils/serverFields'

export interface EvidenceEntryContext {
  entry: string
  source_page: string
  from_page: string
  trigger?: string
  task_code?: string
  trace_id: string
  /** In ms. */
  touch_time: number
}

const CERT_PAY_PAGE = '/pages/song-extra/cert-pay'

/** Always returns a context. Its `entry` is "direct" if the given one is missing or invalid. */
export function normalizeEvidenceEntryContext(raw?: unknown): EvidenceEntryContext {
  const given = asRecord(raw)
  const name = entryText(given.entry, 64)
  const entry = ENTRY_NAME.test(name) ? name : 'direct'
  const sourcePage =
    entryText(firstFilled(given.source_page, given.from_page, currentRoute())) || 'direct'
  const trigger = entryText(given.trigger)
  const taskCode = entryText(given.task_code)
  return {
    entry,
    source_page: sourcePage,
    from_page: entryText(firstFilled(given.from_page, given.source_page)) || sourcePage,
    ...(trigger && { trigger }),
    ...(taskCode && { task_code: taskCode }),
    trace_id: entryText(given.trace_id) || newTraceId(`evidence_${entry}`),
    touch_time: positiveWhole(given.touch_time) ?? Date.now(),
  }
}

/** Used by pages that were opened from outside, whose own route doesn't count as a source. */
export function evidenceEntryContextWithDefaults(raw?: unknown): EvidenceEntryContext {
  const given = asRecord(raw)
  return normalizeEvidenceEntryContext({
    ...given,
    source_page: firstFilled(given.source_page, given.from_page, 'direct'),
    from_page: firstFilled(given.from_page, given.source_page, 'direct'),
  })
}

export const appendEvidenceContext = (url: string, raw?: unknown): string =>
  appendToPage(url, CERT_PAY_PAGE, normalizeEvidenceEntryContext(raw))

export function buildCertPayUrl(
  song: ClientSong,
  { entry = 'direct', trigger }: { entry?: string; trigger?: string } = {},
): string {
  const page = currentRoute()
  const query = encodeQueryString({
    song_id: song.backendId ?? song.id,
    song_name: song.title,
    song_cover: song.coverUrl,
    song_audio: song.audioUrl,
    song_audio_wav: song.audioWavUrl,
    is_member: song.is_member_at_creation ?? 0,
    ...normalizeEvidenceEntryContext({ entry, trigger, source_page: page, from_page: page }),
  })
  return `${CERT_PAY_PAGE}?${query}`
}

const pageWithContext = (page: string, raw?: unknown) =>
  `${page}?${encodeQueryString(normalizeEvidenceEntryContext(raw))}`

export const evidenceRightsUrl = (raw?: unknown): string =>
  pageWithContext('/pages/song-extra/evidence-rights', raw)

export const evidenceBatchSelectUrl = (raw?: unknown): string =>
  pageWithContext('/pages/song-extra/evidence-batch-select', raw)

/** Without `record_id`, the page waits for the song's record. */
export const certificateUrl = (wanted: {
  record_id?: number
  song_id: number
  trade_no?: string
}): string => `/pages/song-extra/cert-result?${encodeQueryString(wanted)}`

/** Opens the editor of the song's title, which then leads back to the proof. */
export const proofTitleUrl = (songId: number): string =>
  `/pages/song/detail?${encodeQueryString({
    id: songId,
    source: 'mine',
    auto_open_more: 'edit',
    cert_return: 1,
  })}`

export const evidenceFunnelEvents = {
  entry: 'evidence_payment_page_view',
  purchase_click: 'evidence_payment_purchase_click',
  payment_page: 'evidence_payment_payment_page_view',
} as const

export function trackEvidenceFunnel(
  step: keyof typeof evidenceFunnelEvents,
  context: EvidenceEntryContext,
  extra: Record<string, unknown> = {},
): void {
  logservClient.track(evidenceFunnelEvents[step], {
    ...extra,
    ...context,
    funnel_name: 'evidence_payment',
    funnel_step: step,
    entry_source: context.entry,
    metric: 'pv',
  })
}
