/**
 * The sources for each conversation's next song, for the account that is signed in. A newer state of a
 * conversation is never replaced by an older one.
 */
import { computed, ref, shallowRef } from 'vue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { storage } from '@/runtime/storage'
import { loginRequired, TurnError } from '@/services/agent/turnError'
import { ApiError } from '@/services/base/apiError'
import { isUnanswered } from '@/services/base/refusal'
import {
  type ContinuationAccess,
  type ContinuationSelection,
  forkContinuation,
  getMusicContinuationAccess,
  getSessionContinuation,
  selectContinuationSource,
} from '@/services/continuationService'
import type { ContinuationContext, MelodyReference } from '@/utils/chat/types'
import { asRecord } from '@/utils/serverFields'
import { singleFlight } from '@/utils/singleFlight'
import { onLogout } from '../useAuth'

type UserId = number | string | undefined

/** The account's last known rights; undefined before the first answer. */
const knownAccess = ref<ContinuationAccess>()
const access = computed(() => knownAccess.value ?? { flow_version: 0 })
const contexts = shallowRef<Record<string, ContinuationContext>>({})
const owner = ref('')
/** Grows with every change of account. */
const generation = ref(0)

/** Identifies the account. Callers note it before a request, and drop the answer if it has changed. */
export const ownerScope = computed(() => `${owner.value}:${generation.value}`)
export const enabled = computed(() => access.value.flow_version === 1)

export { access, contexts }

/** The newest request or selection of each conversation. Answers to older ones are dropped. */
const steps = new Map<string, symbol>()
const refreshes = new Map<string, Promise<ContinuationContext | undefined>>()
const forkRequestIds = new Map<string, string>()

export const failure = (key: PlainMessageKey): ApiError => new ApiError(translate(key))

function watchAccount(): () => boolean {
  const scope = ownerScope.value
  return () => ownerScope.value === scope
}

function changeOwner(id: string): void {
  if (id === owner.value) return
  owner.value = id
  generation.value++
  contexts.value = {}
  knownAccess.value = undefined
  loadAccess.forget()
  steps.clear()
  refreshes.clear()
  forkRequestIds.clear()
}

onLogout(() => changeOwner(''))

/**
 * Loads the account's rights, or keeps the known ones if that fails. Undefined if the account has changed
 * meanwhile.
 */
const loadAccess = singleFlight(async () => {
  const isSameAccount = watchAccount()
  try {
    const answer = await getMusicContinuationAccess()
    if (isSameAccount()) knownAccess.value = answer
  } catch (error) {
    if (isSameAccount() && !knownAccess.value) throw error
  }
  return isSameAccount() ? knownAccess.value : undefined
})

/** Resolves with undefined if the server can't be asked, or the account has changed meanwhile. */
export async function initialize(userId: UserId): Promise<ContinuationAccess | undefined> {
  changeOwner(String(userId ?? ''))
  return owner.value ? loadAccess().catch(() => undefined) : undefined
}

/**
 * Call this before each turn. If it rejects, the turn must not be sent; the next call then asks the server
 * again.
 */
export async function requestFlowVersion(userId: UserId): Promise<number> {
  const switched = 'ui.music_continuation.account_has_been_switched_please_resend'
  if (owner.value && !userId) throw loginRequired() // the session has ended meanwhile
  if (owner.value && owner.value !== String(userId)) throw failure(switched)
  changeOwner(String(userId ?? ''))
  const known = await loadAccess().catch((error: unknown) => {
    if (isUnanswered(error)) throw error
    const text = translate('ui.music_continuation.the_creation_method_cannot_be_confirmed')
    throw new TurnError(text, { noRetry: true, status: asRecord(error).status })
  })
  if (!known) throw owner.value ? failure(switched) : loginRequired()
  return known.flow_version
}

const revisionOf = (context: ContinuationContext | undefined) => context?.state?.revision ?? 0

function keep(sessionId: string, context: ContinuationContext): ContinuationContext {
  const known = contexts.value[sessionId]
  if (known && revisionOf(context) < revisionOf(known)) return known
  contexts.value = { ...contexts.value, [sessionId]: context }
  return context
}

/** Makes all answers to earlier requests of this conversation outdated. */
function overtake(sessionId: string): symbol {
  const step = Symbol(sessionId)
  steps.set(sessionId, step)
  return step
}

async function load(sessionId: string): Promise<ContinuationContext | undefined> {
  const isSameAccount = watchAccount()
  const step = overtake(sessionId)
  const answer = await getSessionContinuation(sessionId)
  if (!isSameAccount()) return undefined
  return steps.get(sessionId) === step ? keep(sessionId, answer) : contexts.value[sessionId]
}

/**
 * Joins a running refresh or, with `force`, starts another one after it. Resolves with undefined if the
 * account has no continuation flow.
 */
export async function refresh(
  sessionId: string,
  force = false,
): Promise<ContinuationContext | undefined> {
  if (!sessionId || !owner.value) return undefined
  if (!knownAccess.value) await loadAccess()
  if (!enabled.value) return undefined
  const running = refreshes.get(sessionId)
  if (running && force) {
    const isSameAccount = watchAccount()
    overtake(sessionId)
    await running.catch(() => {})
    return isSameAccount() ? refresh(sessionId) : undefined
  }
  if (running) return running
  const own = load(sessionId).finally(() => {
    if (refreshes.get(sessionId) === own) refreshes.delete(sessionId)
  })
  refreshes.set(sessionId, own)
  return own
}

export interface SourceSelection extends Omit<ContinuationSelection, 'state' | 'resetDraft'> {
  /** Revision of the state for which the options were shown. */
  expectedRevision?: number
}

export async function select(
  sessionId: string,
  { expectedRevision, ...selection }: SourceSelection,
): Promise<void> {
  const isSameAccount = watchAccount()
  const context = contexts.value[sessionId] ?? (await refresh(sessionId))
  if (!context?.state) throw failure('ui.music_continuation.the_creation_status_is_being_updated')
  const isExpired = expectedRevision !== undefined && expectedRevision !== context.state.revision
  if (isExpired && !selection.choice) {
    throw failure('ui.music_continuation.this_option_has_expired_please_use')
  }

  const overtakeRefresh = () => {
    overtake(sessionId)
    refreshes.delete(sessionId)
  }
  overtakeRefresh()
  try {
    const state = await selectContinuationSource(sessionId, { ...selection, state: context.state })
    if (!isSameAccount()) {
      throw failure('ui.music_continuation.account_has_been_switched_please_reopen')
    }
    overtakeRefresh()
    const known = contexts.value[sessionId] ?? context
    const keepsDraft = known.draft !== undefined && known.draft.id === state.draft_id
    keep(sessionId, {
      ...known,
      state,
      draft: keepsDraft ? known.draft : undefined,
      phase: keepsDraft ? known.phase : 'editing',
    })
  } catch (error) {
    if (isSameAccount()) await refresh(sessionId).catch(() => {})
    throw error
  }
}

/** Goes on from a finished song in a new conversation; a repeated attempt opens the same one. */
export async function fork(
  sessionId: string,
  taskId: number | string,
): Promise<{ session_id: string }> {
  if (!owner.value || !enabled.value) {
    throw failure('ui.music_continuation.please_refresh_and_try_again')
  }
  const isSameAccount = watchAccount()
  const key = `music-continuation:fork-result:${owner.value}:${sessionId}:${taskId}`
  const requestId = forkRequestIds.get(key) ?? storage.get<string>(key) ?? crypto.randomUUID()
  forkRequestIds.set(key, requestId)
  storage.keep(key, requestId)
  const conversation = await forkContinuation(sessionId, taskId, requestId)
  if (!isSameAccount()) throw failure('ui.music_continuation.the_account_has_been_switched_please')
  forkRequestIds.delete(key)
  storage.remove(key)
  return conversation
}

/** Updates a melody after it was chosen or prepared. One that is ready stays ready. */
export function updateMelodyReference(reference: MelodyReference): void {
  const renewed = (known: MelodyReference) => {
    const wouldFallBack = known.status === 'ready' && reference.status !== 'ready'
    return known.id === reference.id && !wouldFallBack ? reference : known
  }
  contexts.value = Object.fromEntries(
    Object.entries(contexts.value).map(([sessionId, context]) => [
      sessionId,
      { ...context, melody_references: context.melody_references?.map(renewed) },
    ]),
  )
}
