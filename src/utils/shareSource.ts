/** The shared song through which the user came to the app, while that still counts. */
import { storage } from '@/runtime/storage'
import { parseRecord } from './serverFields'

const SHARE_SOURCE_KEY = 'qova_wechat_share_source_v1'

export interface ShareSource {
  root_share_id?: string
  landing_share_id?: string
  /** In ms. */
  expires_at: number
  [field: string]: unknown
}

export function getActiveShareSource(now = Date.now()): ShareSource | null {
  const source = parseRecord(storage.get(SHARE_SOURCE_KEY)) as ShareSource | undefined
  if (!source?.root_share_id && !source?.landing_share_id) return null
  if (Number(source.expires_at) > now) return source
  storage.remove(SHARE_SOURCE_KEY)
  return null
}

/** Brings the record of where a user came from up to date with the shared song. */
export function mergeShareSourceData(
  data: Record<string, unknown>,
  now = Date.now(),
): Record<string, unknown> {
  const source = getActiveShareSource(now)
  if (source) {
    return { ...data, share_source_page: 'song_share', wechat_song_share_experiment: source }
  }
  const { wechat_song_share_experiment: _old, ...kept } = data
  if (kept.share_source_page === 'song_share') delete kept.share_source_page
  return kept
}
