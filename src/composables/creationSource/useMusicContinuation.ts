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

/** What the next song of a conversation builds on: read, chosen, and checked before it is used. */
export const useMusicContinuation = () => continuation
