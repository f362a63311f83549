/**
 * The strength with which a draft's song follows its reference. It is saved on the server and the same on
 * every card.
 */
import { shallowReactive, watch } from 'vue'
import { editContinuationDraft, getContinuationReference } from '@/services/continuationService'
import { readRefusal } from '@/services/base/refusal'
import { draftReferenceCacheKey } from '@/utils/chat/draftKeys'
import { isSameContinuationSource } from '@/utils/chat/draftSource'
import type { DraftReference, LyricsDraft, ReferencePreset } from '@/utils/chat/types'
import { failure, ownerScope, refresh } from './continuationStore'

interface PendingSave {
  requestId: string
  preset: ReferencePreset
  revision: number
}

const saved = shallowReactive(new Map<string, DraftReference>())
/** Saves that the server hasn't answered yet. A retry sends the same request again. */
const pending = new Map<string, PendingSave>()

watch(
  ownerScope,
  () => {
    saved.clear()
    pending.clear()
  },
  { flush: 'sync' },
)

const revisionOf = (reference: DraftReference | undefined) => reference?.revision ?? 0

/** Stores the settings under the draft's own id and under the one that the server has given it since. */
function record(sessionId: string, draft: LyricsDraft, reference: DraftReference): void {
  for (const named of [draft, { draft_reference: reference }]) {
    const key = draftReferenceCacheKey(sessionId, named)
    const known = saved.get(key)
    if (key && (!known || revisionOf(reference) >= revisionOf(known))) saved.set(key, reference)
  }
}

function bestReference(sessionId: string, draft: LyricsDraft): DraftReference | undefined {
  const own = draft.draft_reference
  const known = saved.get(draftReferenceCacheKey(sessionId, draft))
  return known && (!own || revisionOf(known) > revisionOf(own)) ? known : own
}

const referenceOf = (document: LyricsDraft): DraftReference => ({
  ...document.draft_reference,
  audio_reference_preset: document.audio_reference_preset,
  continuation: document.continuation,
  weirdness_constraint: document.weirdness_constraint,
  style_weight: document.style_weight,
  audio_weight: document.audio_weight,
})

function savedReferencePreset(draft: LyricsDraft, sessionId: string): ReferencePreset | undefined {
  return bestReference(sessionId, draft)?.audio_reference_preset
}

/** Returns the draft with its saved settings, or undefined if there are none. */
function savedReferenceDocument(draft: LyricsDraft, sessionId: string): LyricsDraft | undefined {
  const reference = bestReference(sessionId, draft)
  if (!reference?.audio_reference_preset) return undefined
  return {
    ...draft,
    audio_reference_preset: reference.audio_reference_preset,
    ...(reference.continuation && { continuation: reference.continuation }),
    draft_reference: reference,
  }
}

/** Resolves with the draft as the server has it now. Rejects with a message for the user. */
async function saveReferencePreset(
  sessionId: string,
  draft: LyricsDraft,
  preset: ReferencePreset,
): Promise<LyricsDraft> {
  const scope = ownerScope.value
  const context = await refresh(sessionId, true)
  if (!context || ownerScope.value !== scope) throw failure('chat.draft_reference.state_updating')
  if (!isSameContinuationSource(draft, context)) {
    throw failure('chat.draft_reference.selection_changed')
  }
  const key = draftReferenceCacheKey(sessionId, draft)
  const best = bestReference(sessionId, draft)
  if (!key || !best) throw failure('chat.draft_reference.reopen_conversation')

  const waiting = pending.get(key)
  const save =
    waiting?.preset === preset
      ? waiting
      : { requestId: crypto.randomUUID(), preset, revision: revisionOf(best) }
  pending.set(key, save)
  // Removes the draft's own weights, as the preset decides them.
  const fineTuning = {
    weirdness_constraint: undefined,
    style_weight: undefined,
    audio_weight: undefined,
  }
  try {
    const answer = await editContinuationDraft(sessionId, {
      request_id: save.requestId,
      reference_preset: preset,
      draft_reference: { ...best, revision: save.revision },
      document: { ...draft, ...fineTuning, audio_reference_preset: preset },
    })
    if (ownerScope.value !== scope) throw failure('chat.draft_reference.account_changed')
    const reference = referenceOf(answer.document)
    record(sessionId, draft, reference)
    pending.delete(key)
    if (revisionOf(bestReference(sessionId, draft)) > revisionOf(reference)) {
      throw failure('chat.draft_reference.settings_updated')
    }
    return answer.document
  } catch (error) {
    const { errorKey } = readRefusal(error)
    if (!errorKey || ownerScope.value !== scope) throw error
    pending.delete(key)
    if (errorKey !== 'CREATION_REFERENCE_CONFLICT') throw error
    const { message_id, request_id } = best
    const newer = await getContinuationReference(sessionId, { message_id, request_id }).catch(
      () => undefined,
    )
    if (!newer || ownerScope.value !== scope) throw error
    record(sessionId, draft, newer)
    throw failure('chat.draft_reference.strength_updated')
  }
}

export const useDraftReferencePresets = () => ({
  saveReferencePreset,
  savedReferencePreset,
  savedReferenceDocument,
})
