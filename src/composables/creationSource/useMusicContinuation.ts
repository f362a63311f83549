/*
 * Gathers the shared continuation store and the checks on plans and drafts into one object for
 * components.
 */
import { readonly } from 'vue'
import {
  access,
  contexts,
  enabled,
  fork,
  initialize,
  ownerScope,
  refresh,
  requestFlowVersion,
  select,
  updateMelodyReference,
} from './continuationStore'
import { checkDraftSource, confirmDocument, preparePlan } from './draftChecks'

/**
 * Built once, so every caller shares the same state; access is exposed read-only.
 */
const continuation = {
  ownerScope,
  access: readonly(access),
  enabled,
  contexts,
  initialize,
  requestFlowVersion,
  refresh,
  select,
  fork,
  preparePlan,
  confirmDocument,
  checkDraftSource,
  updateMelodyReference,
}

/** Reads, chooses and checks the source of a conversation's next song. */
export const useMusicContinuation = () => continuation
