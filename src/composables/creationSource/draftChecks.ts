/** Keeps a plan or a draft from being used for another source than it was written for. */
import {
  editContinuationDraft,
  getContinuationDraft,
  restoreContinuationDraft,
  selectContinuationSource,
} from '@/services/continuationService'
import { isContinuationDocumentChanged, isSameContinuationSource } from '@/utils/chat/draftSource'
import { hasContinuationSources, sourceSongId } from '@/utils/chat/sourceKeys'
import type {
  ContinuationContext,
  ContinuationState,
  CreationPlan,
  LyricsDraft,
  PlanContinuation,
} from '@/utils/chat/types'
import { isSameId } from '@/utils/serverFields'
import { enabled, failure, refresh } from './continuationStore'

/**
 * Both ends are anchored, so an empty id fails too, as does an id with text around it.
 */
const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i

/**
 * The revision must match exactly: a plan written at revision 1 no longer fits at revision 2, even
 * if its sources are the same. The reference kind counts only while the state's intent is
 * 'reference'.
 */
const isPlanFor = (state: ContinuationState, plan: PlanContinuation) =>
  plan.state_revision === state.revision &&
  plan.intent === state.intent &&
  isSameId(plan.melody_reference_id, state.melody_reference_id) &&
  isSameId(plan.source_audio_id, state.source_audio?.media_id) &&
  isSameId(sourceSongId(plan), sourceSongId(state)) &&
  (state.intent !== 'reference' || isSameId(plan.reference_kind, state.reference_kind))

/** Call this before a chosen plan is sent. */
export async function preparePlan(sessionId: string, plan: CreationPlan): Promise<void> {
  const wanted = plan.continuation_context
  // A plan without a continuation context, or with another flow version, passes without a request.
  if (wanted?.flow_version !== 1) return
  if (wanted.session_id !== sessionId) {
    throw failure('ui.music_continuation.please_return_to_the_conversation_to')
  }
  const state = (await refresh(sessionId))?.state
  if (!state) throw failure('ui.music_continuation.the_creation_status_cannot_be_read')
  // A plan with a revision is only compared and never selects anything. The test is for undefined,
  // so revision 0 is compared as well.
  if (wanted.state_revision !== undefined) {
    if (isPlanFor(state, wanted)) return
    throw failure('ui.music_continuation.the_content_or_sources_corresponding_to')
  }
  // Without a revision there is nothing to compare, so the plan's source is selected anew, based
  // on the state just read.
  await selectContinuationSource(sessionId, {
    state,
    intent: wanted.intent ?? 'auto',
    sourceSongId: sourceSongId(wanted),
    referenceKind: wanted.reference_kind,
    resetDraft: true,
  })
  await refresh(sessionId, true)
}

function requireSource(draft: LyricsDraft, context: ContinuationContext): void {
  if (isSameContinuationSource(draft, context)) return
  throw failure('ui.music_continuation.the_creative_method_has_been_changed')
}

const revisionOf = (known?: ContinuationContext) => known?.state?.revision ?? 0

/** The last update that is being sent. Confirming a draft waits for it. */
let telling: Promise<unknown> = Promise.resolve()

/** Tells the agent about the user's choices on its current draft. */
export function tellAgent(sessionId: string, chosen: LyricsDraft): void {
  // The copy is made before queueing, so later changes to the caller's object don't alter what is
  // sent.
  const document = JSON.parse(JSON.stringify(chosen)) as LyricsDraft
  const { draft_id } = document.continuation ?? {}
  if (!draft_id) return
  // Updates run one after another. The catch at the end of each link lets later updates run after
  // a failure, and keeps confirmDocument's wait from rejecting.
  telling = telling
    .then(async () => {
      // The context is read when this update's turn comes, so the revision can include edits sent
      // before it.
      const context = await refresh(sessionId)
      // The user may have moved on to another draft while this one was queued; its choices are
      // then dropped.
      if (context?.draft?.id !== draft_id) return
      const revision = revisionOf(context)
      await editContinuationDraft(sessionId, {
        draft_id,
        revision,
        request_id: crypto.randomUUID(),
        document,
      })
      await refresh(sessionId, true)
    })
    .catch((error: unknown) => console.warn('[Continuation] a choice is only known here', error))
}

/** Checks a continuation's draft before songs are made from it, and returns the version saved on the server. */
export async function confirmDocument(
  sessionId: string,
  document: LyricsDraft,
): Promise<LyricsDraft> {
  const { session_id, draft_id: draftId = '' } = document.continuation ?? {}
  // An empty session, a draft of another conversation and a malformed id are refused before any
  // request is made.
  if (!sessionId || session_id !== sessionId || !UUID.test(draftId)) {
    throw failure('ui.music_continuation.the_saving_information_of_this_manuscript')
  }
  // Without this wait, the draft could be read while a choice is still on its way, and its
  // revision could be outdated by the time of the edit.
  await telling
  const asked = [refresh(sessionId, true), getContinuationDraft(sessionId, draftId)] as const
  const [known, saved] = await Promise.all(asked)
  const isChanged = isContinuationDocumentChanged(document, saved.document)
  const { generation_task_id: task } = saved
  // Songs were already requested from this exact content, so the existing task is handed back.
  // This comes before the source check, so a later change of source doesn't refuse it.
  if (task && !isChanged) {
    const continuation = { ...saved.document.continuation, accepted_task_id: task }
    return { ...saved.document, continuation }
  }

  if (!known) throw failure('ui.music_continuation.the_creation_status_is_being_updated_2')
  requireSource(document, known)
  if (!isChanged) return saved.document

  let context: ContinuationContext | undefined = known
  // The saved draft is no longer the current one. It is restored first, and the context is read
  // again because the restore can raise the revision that the edit must name.
  if (known.draft?.id !== draftId) {
    const revision = revisionOf(known)
    await restoreContinuationDraft(sessionId, { revision, draft_id: draftId })
    context = await refresh(sessionId, true)
  }
  const draft = context?.draft
  if (!draft) throw failure('ui.music_continuation.please_reopen_this_revised_draft')
  // The current draft may already hold these changes, and then no edit is sent.
  if (draft.document && !isContinuationDocumentChanged(document, draft.document)) {
    return draft.document
  }
  const edited = await editContinuationDraft(sessionId, {
    draft_id: draft.id,
    revision: revisionOf(context),
    request_id: crypto.randomUUID(),
    document,
  })
  refresh(sessionId, true).catch(() => {}) // the order doesn't wait for it
  return edited.document
}

/** Checks a draft that isn't part of a continuation, before songs are made from it. */
export async function checkDraftSource(sessionId: string, document: LyricsDraft): Promise<void> {
  if (!enabled.value) return
  const context = await refresh(sessionId, true)
  if (!context) throw failure('ui.music_continuation.the_creation_status_is_being_updated_2')
  const { intent = 'auto' } = context.state ?? {}
  // With the intent 'auto' and no sources there is nothing that the draft could contradict, so it
  // passes.
  if (hasContinuationSources(context) || intent !== 'auto') requireSource(document, context)
}
