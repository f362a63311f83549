/** Keys under which the reference strength of each draft is saved. */
import type { DraftReference, LyricsDraft } from './types'

function referenceKey(reference: DraftReference | undefined): string {
  if (reference?.message_id) return `message:${reference.message_id}`
  return reference?.request_id ? `turn:${reference.request_id}` : ''
}

export function draftReferenceKey(draft: LyricsDraft | undefined): string {
  const snapshot = draft?.continuation?.draft_id
  return referenceKey(draft?.draft_reference) || (snapshot ? `snapshot:${snapshot}` : '')
}

/** Returns an empty text if the server has no id for the draft. The strength can't be saved then. */
export function draftReferenceCacheKey(
  sessionId: string,
  draft: Pick<LyricsDraft, 'draft_reference'>,
): string {
  const key = referenceKey(draft.draft_reference)
  return sessionId && key && `${sessionId}:${key}`
}
