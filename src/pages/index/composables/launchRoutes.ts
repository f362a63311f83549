/** Links that lead through the home page to memberships and proofs of creation. */
import { buildUrl } from '@/runtime/navigation'
import { entryText } from '@/utils/entryContext'
import { parsePositiveId, parsePositiveIdList } from '@/utils/positiveIds'

type Query = Record<string, string | undefined>

/** Passed on, so that a sale can be traced to its origin. */
const trackingFields = [
  'entry',
  'source_scene',
  'trigger',
  'badge_code',
  'badge_type',
  'target_user_id',
  'comment_id',
  'from_page',
  'source_page',
  'trace_id',
  'touch_time',
]
const MOST_PROOFS = 99

function buildTrackedRoute(path: string, parameters: Query, query: Query): string {
  const tracking = trackingFields.map((name) => [name, entryText(query[name]) || undefined])
  return buildUrl(path, { ...parameters, ...Object.fromEntries(tracking) })
}

function proofRoute(query: Query): [page: string, parameters: Query] | undefined {
  const quantity = parsePositiveId(query.quantity)
  const song_id = parsePositiveId(query.song_id)
  const songs = parsePositiveIdList(query.song_ids)
  switch (query.evidence_scene?.trim()) {
    case 'quota':
      if (!quantity || quantity > MOST_PROOFS) return undefined
      return ['evidence-rights', { restore_quantity: String(quantity) }]
    case 'single':
      return song_id ? ['cert-pay', { song_id: String(song_id) }] : undefined
    case 'batch':
      if (songs.length === 0) return undefined
      return ['evidence-batch-select', { restore_song_ids: songs.join(',') }]
    default:
      return undefined
  }
}

/** Returns undefined if the link asks for neither a membership nor a proof, or has an invalid id. */
export function resolveLaunchDeepLink(query: Query): string | undefined {
  const tier = parsePositiveId(query.tierId)
  if (tier) {
    const continuous = query.continuous === '1' ? '1' : undefined
    const parameters = { target_tier_id: String(tier), continuous }
    return buildTrackedRoute('/pages/features/membership', parameters, query)
  }
  const [page, parameters] = proofRoute(query) ?? []
  return page && parameters && buildTrackedRoute(`/pages/song-extra/${page}`, parameters, query)
}
