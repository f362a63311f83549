/** The shared song through which the user came to the app. It is remembered for a day. */
import { storage } from '@/runtime/storage'
import { asRecord, parseRecord } from './serverFields'

const SHARE_SOURCE_KEY = 'qova_wechat_share_source_v1'
const APP_SOURCE_KEY = 'app_source_data'
const COUNTS_FOR = 86_400_000

export type ShareEntryChannel = 'wechat_timeline' | 'wechat_group' | 'wechat_friend'

export interface ShareSource {
  root_share_id?: string
  landing_share_id?: string
  /** In ms, like `stored_at`. */
  expires_at: number
  [field: string]: unknown
}

const readSource = () => parseRecord(storage.get(SHARE_SOURCE_KEY)) as ShareSource | undefined
const isNamed = (source?: ShareSource): source is ShareSource =>
  Boolean(source?.root_share_id || source?.landing_share_id)

export function getActiveShareSource(now = Date.now()): ShareSource | null {
  const source = readSource()
  if (!isNamed(source)) return null
  if (Number(source.expires_at) > now) return source
  storage.remove(SHARE_SOURCE_KEY)
  return null
}

const asPageSource = (source: ShareSource) => ({
  share_source_page: 'song_share',
  wechat_song_share_experiment: source,
})

/** Stores the shared song that brought the user. For a day, further songs don't replace it. */
export function keepShareSource(facts: Record<string, unknown>, now = Date.now()): void {
  const before = readSource()
  const storedAt = Number(before?.stored_at) || 0
  if (isNamed(before) && storedAt > 0 && now - storedAt < COUNTS_FOR) return
  const source: ShareSource = { ...facts, stored_at: now, expires_at: now + COUNTS_FOR }
  storage.keep(SHARE_SOURCE_KEY, JSON.stringify(source))
  const appSource = asRecord(parseRecord(storage.get(APP_SOURCE_KEY)))
  storage.keep(APP_SOURCE_KEY, JSON.stringify({ ...appSource, ...asPageSource(source) }))
}

/** Adds the shared song to the record of where a user came from, or removes it if it no longer counts. */
export function mergeShareSourceData(
  data: Record<string, unknown>,
  now = Date.now(),
): Record<string, unknown> {
  const source = getActiveShareSource(now)
  if (source) return { ...data, ...asPageSource(source) }
  const { wechat_song_share_experiment: _old, ...kept } = data
  if (kept.share_source_page === 'song_share') delete kept.share_source_page
  return kept
}
