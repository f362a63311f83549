/**
 * Makes songs from a form. A request without an answer is sent again unchanged, so that nothing is made or
 * paid twice. Form, request and receipt survive a restart, separately for each user.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { showPaywall } from '@/composables/chat/generationRefusals'
import { mayAct, renewSession } from '@/composables/renewSession'
import { useAuth } from '@/composables/useAuth'
import { useConfig } from '@/composables/useConfig'
import { useMinorMode } from '@/composables/useMinorMode'
import { usePolling } from '@/composables/usePolling'
import { translate } from '@/locales/translate'
import { showModal } from '@/runtime/feedback'
import { onPageHide, onPageShow } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { apiService } from '@/services/agent/apiService'
import type { MusicGenerateRequest } from '@/services/agent/generationRequest'
import { ApiError } from '@/services/base/apiError'
import { asksForLogin, failureText, readRefusal } from '@/services/base/refusal'
import { isSuccess } from '@/services/base/unwrap'
import { songService } from '@/services/songService'
import type { UserVoice } from '@/services/userVoicesApi'
import {
  asRecord,
  numberOf,
  parseRecord,
  positiveWhole,
  type ServerRecord,
} from '@/utils/serverFields'
import type { LegacyStyle } from '../utils/styleText'

/**
 * Decides which texts count: 'inspiration' needs only the description, 'lyrics' needs title and
 * lyrics and may have a style.
 */
export type CreationMode = 'inspiration' | 'lyrics'

/**
 * Only `kind` and `id` go into the request. The other fields stay in the form and its draft.
 */
export interface ReferenceAudio {
  kind: 'song' | 'media'
  id: number | string
  name: string
  url?: string
  cover_url?: string
  duration?: number
}

/**
 * Holds the texts of both modes at once, so a change of mode loses nothing. Drafts are stored as
 * JSON, so each field must survive that.
 */
export interface QuickForm {
  mode: CreationMode
  description: string
  title: string
  lyrics: string
  styleText: string
  /** The style of an older draft. It becomes a text once the catalogue has loaded. */
  legacyStyle?: LegacyStyle
  audio?: ReferenceAudio
  voice?: UserVoice
}

/**
 * Stands for an accepted request. While there is one without a final status, poll() asks about its
 * `taskId`.
 */
interface Receipt {
  taskId: number
  title: string
  sessionId: string
}

/**
 * Counted with lengthOf. Description, title and lyrics are measured without the spaces around
 * them, the style with them.
 */
export const limits = { description: 3000, title: 80, lyrics: 5000, styles: 500 }
const EVERY = 5000
const TITLE_FROM_IDEA = 30

/** Final refusals: a retry needs a new request. */
const FINAL_REFUSALS = new Set([
  'CREATION_INPUT_INVALID',
  'CREATION_AUDIO_UNAVAILABLE',
  'CREATION_AUDIO_REFERENCE_DENIED',
  'USER_VOICE_INVALID',
  'INSUFFICIENT_CREDIT',
  'NEED_VIP',
  'NEED_TIER_UPGRADE',
  'DAILY_GENERATION_QUOTA_EXHAUSTED',
  'CREATION_ACCESS_DENIED',
  'CREATION_STYLE_TRANSLATION_FAILED',
])

const emptyForm = (): QuickForm => ({
  mode: 'inspiration',
  description: '',
  title: '',
  lyrics: '',
  styleText: '',
  legacyStyle: undefined,
  audio: undefined,
  voice: undefined,
})

/** Counts characters as the user sees them: an emoji is one. */
export const lengthOf = (text: string): number => Array.from(text).length

/**
 * Spaces don't count as words, and neither do a sound or a voice without any text.
 */
const hasWords = (form: ServerRecord | undefined): boolean =>
  ['description', 'title', 'lyrics', 'styleText'].some((name) => String(form?.[name] ?? '').trim())

/**
 * Measures the trimmed text, which is also what newRequest() sends.
 */
const fits = (text: string, limit: number) => text.trim() !== '' && lengthOf(text.trim()) <= limit

/**
 * A creation moves from form to pending request to receipt. submit() builds a request, or takes
 * the pending one, and replaces it with a receipt when it is accepted; the receipt starts the
 * polling. restore() brings all three back from storage when the page is shown or the user
 * changes.
 */
export function useQuickCreate() {
  const { currentUser, isAuthenticated, isAway, loadUser } = useAuth()
  const { globalConfig, vipFeatures, fetchGlobalConfig } = useConfig()
  const form = reactive(emptyForm())
  /** A request whose outcome is unknown. */
  const pending = shallowRef<MusicGenerateRequest>()
  const receipt = shallowRef<Receipt>()
  const status = ref('pending')
  const failure = ref('')
  const songs = shallowRef<ServerRecord[]>([])
  const isSending = ref(false)
  const error = ref('')
  // A change of user on a hidden page is ignored, and made up for when the page is shown again.
  const isShown = ref(false)
  /** The user of this form; 0 for a guest. */
  let owner: number | undefined

  /**
   * Returns undefined while the user is unknown. When a session has ended, the form still belongs to its
   * user.
   */
  function userId(): number | undefined {
    // The order matters: a known user comes first, then one whose session has ended. Only after
    // that does a missing login mean a guest.
    if (currentUser.value) return currentUser.value.id
    if (isAway(owner)) return owner
    return isAuthenticated() ? undefined : 0
  }
  // The id is looked up at each call, so after an await the key may belong to another user.
  // submit() therefore compares the ids before it stores anything.
  const key = (name: 'draft' | 'pending' | 'receipt', id = userId()) => `quick-create-${name}:${id}`

  // A pending request is sent as it was, so changes to the form wouldn't reach it.
  const isLocked = computed(() => isSending.value || pending.value !== undefined)
  const isComplete = computed(() =>
    form.mode === 'inspiration'
      ? fits(form.description, limits.description)
      : fits(form.title, limits.title) &&
        fits(form.lyrics, limits.lyrics) &&
        lengthOf(form.styleText) <= limits.styles,
  )
  // A pending request can be sent again whatever the form holds.
  const canSubmit = computed(() => pending.value !== undefined || isComplete.value)
  // Falls back to 50 for the base and 0 for the voice when a setting gives no number. Both are
  // rounded down and never negative: a base of 12.9 and an extra of 5 make 12 + 5 = 17 with a
  // voice, 12 without.
  const cost = computed(() => {
    const { credit_per_creation: base } = globalConfig.value.invite_registration_rewards ?? {}
    const extra = vipFeatures.value.customVoice.generation_extra_credit_cost
    const voice = form.voice ? Math.max(0, Math.floor(numberOf(extra) ?? 0)) : 0
    return Math.max(0, Math.floor(numberOf(base) ?? 50)) + voice
  })
  const isOver = computed(() => status.value === 'completed' || status.value === 'failed')

  /** Returns false in teen mode and for guests. */
  function mayGoOn(): boolean {
    if (useMinorMode().guard()) return false
    return mayAct()
  }

  // Stores nothing before the first restore() or once another user has taken over, so a text can't
  // end up in somebody else's draft. The trip through JSON gives a plain copy of the reactive
  // form.
  function saveDraft(): void {
    if (owner !== undefined && owner === userId())
      storage.keep(key('draft'), JSON.parse(JSON.stringify(form)))
  }
  // Watching a reactive object is deep, so a change to any field saves the draft.
  watch(form, saveDraft)

  // Replaces the whole form: what is missing in `saved` becomes empty, so a caller that wants to
  // keep fields must pass them along. Texts that aren't strings become '', and an unknown mode
  // becomes 'inspiration'.
  function fill(saved: ServerRecord | undefined): void {
    const { mode, audio, voice, legacyStyle, ...texts } = saved ?? {}
    const text = (name: string) => (typeof texts[name] === 'string' ? texts[name] : '')
    Object.assign(form, {
      mode: mode === 'lyrics' ? 'lyrics' : 'inspiration',
      description: text('description'),
      title: text('title'),
      lyrics: text('lyrics'),
      styleText: text('styleText'),
      legacyStyle: legacyStyle ?? asRecord(texts.styles).lyrics,
      audio,
      voice,
    } satisfies Partial<Record<keyof QuickForm, unknown>>)
  }

  // Clears only the memory. The stored receipt stays, so that a user who comes back finds it
  // again.
  function forgetReceipt(): void {
    receipt.value = undefined
    status.value = 'pending'
    failure.value = error.value = ''
    songs.value = []
  }

  // Depends on `owner` from before the switch: undefined means that nobody was known yet, 0 that a
  // guest signs in, another number that an account is left.
  function chooseDraft(id: number): ServerRecord | undefined {
    const own = parseRecord(storage.get(key('draft', id)))
    if (owner === undefined && hasWords(form)) return { ...form } // written before the user was known
    // Somebody leaving an account, a guest, or an account with words of its own gets `own`, and
    // the guest's draft stays where it is.
    if (owner || !id || hasWords(own)) return own
    // A guest's draft moves to the account that they sign in to, and to no other.
    const guests = parseRecord(storage.get(key('draft', 0)))
    storage.remove(key('draft', 0))
    return hasWords(guests) ? guests : own
  }

  // May run again for the same user: the form is then left alone, and only a stored receipt or
  // request that memory lacks is picked up.
  function restore(): void {
    const id = userId()
    if (id === undefined) return
    if (owner !== id) {
      // Must come before the resets below, because chooseDraft() reads both the old owner and the
      // old form.
      const draft = chooseDraft(id)
      forgetReceipt()
      pending.value = undefined
      // Without an owner saveDraft() does nothing, so a half-filled form isn't stored.
      owner = undefined
      fill(draft)
      owner = id
      saveDraft()
    }
    // While a request is under way, its stored copy must not become pending: submit() takes a
    // pending request as the sign of an earlier attempt without an answer.
    if (!id || isSending.value) return
    const kept = parseRecord(storage.get(key('receipt')))
    if (!receipt.value && kept?.taskId && kept.sessionId) receipt.value = kept as Receipt
    const sent = parseRecord(storage.get(key('pending'))) as MusicGenerateRequest | undefined
    // A receipt outranks a stored request. If both are there, the request was accepted and only
    // its removal is missing.
    if (receipt.value || pending.value || !sent?.creation_request_id || !sent.session_id) return
    pending.value = sent
    const { creation_mode: mode, gpt_description_prompt: description } = sent
    const { title, lyrics, styles: styleText } = sent
    // The request has the other mode's fields empty, so the form keeps its own texts there.
    const words = mode === 'lyrics' ? { title, lyrics, styleText } : { description }
    fill({ ...form, mode, ...words })
  }

  // Both copies must go, or the next restore() would bring the request back.
  function dropPending(): void {
    pending.value = undefined
    storage.remove(key('pending'))
  }

  // Makes new ids at each call, so a retry must reuse the pending object instead. The texts of the
  // other mode are sent empty, and without a sound or voice their fields are absent.
  function newRequest(): MusicGenerateRequest {
    const isIdea = form.mode === 'inspiration'
    const { audio, voice } = form
    return {
      session_id: crypto.randomUUID(),
      creation_entry: 'quick_create',
      creation_mode: form.mode,
      creation_request_id: crypto.randomUUID(),
      gpt_description_prompt: isIdea ? form.description.trim() : '',
      title: isIdea ? '' : form.title.trim(),
      lyrics: isIdea ? '' : form.lyrics.trim(),
      styles: isIdea ? '' : form.styleText.trim(),
      ...(audio && { audio_reference: { kind: audio.kind, id: audio.id } }),
      ...(voice && { voice_id: positiveWhole(voice.id) }),
    }
  }

  // Acceptance or a final refusal drops the request. After any other failure it becomes pending,
  // and the next call sends the same object. If the user has changed meanwhile, the result is
  // ignored and the stored copy waits for its own user.
  async function submit(): Promise<void> {
    if (isSending.value || !canSubmit.value || !mayGoOn()) return
    // Set before the first await, so that a second tap returns at once.
    isSending.value = true
    error.value = ''
    if (userId() === undefined) {
      await loadUser()
      restore()
    }
    const id = userId()
    if (id === undefined) {
      isSending.value = false
      error.value = translate('quick_create.request_failed')
      return
    }
    const request = pending.value ?? newRequest()
    // Stored before it is sent, so that a restart during the call still finds the request with its
    // ids.
    storage.keep(key('pending'), request)
    try {
      const answer = await apiService.directGenerateMusic(request)
      if (userId() !== id) return
      // An answer without a task is a failure too. It is thrown with its data and key so that the
      // catch block can treat it like other refusals.
      if (!answer.success || !answer.task_id) {
        const told = new ApiError(answer.error || answer.message || '')
        throw Object.assign(told, { data: answer, errorKey: answer.error_key })
      }
      const title = request.title || request.gpt_description_prompt!.slice(0, TITLE_FROM_IDEA)
      // Must reset the status as well: with 'completed' left from the last task, polling wouldn't
      // start for the new one.
      forgetReceipt()
      receipt.value = {
        taskId: Number(answer.task_id),
        title,
        sessionId: request.session_id,
      }
      // The receipt is stored before the request is removed. In the other order, an interruption
      // in between would leave no trace of the accepted task.
      storage.keep(key('receipt'), receipt.value)
      dropPending()
      void loadUser(true)
    } catch (refused) {
      if (userId() !== id) return
      console.warn('[QuickCreate] the request was not accepted', refused)
      // A refusal for an ended session doesn't tell whether an earlier attempt has arrived.
      const isRefused = asksForLogin(refused) && !pending.value
      if (isRefused || FINAL_REFUSALS.has(readRefusal(refused).errorKey)) dropPending()
      else pending.value = request
      // The request has been dropped or kept by now, so a renewed session needs neither an error
      // text nor the paywall.
      if (renewSession(refused)) return
      error.value = failureText(refused, 'quick_create.request_failed')
      showPaywall(refused, 'quick_create')
    } finally {
      isSending.value = false
    }
  }

  // Gives up a request whose outcome is unknown. The next submit() has a new id, so a second song
  // may be made, hence the question.
  async function resumeEditing(): Promise<void> {
    const [id, request] = [userId(), pending.value]
    if (isSending.value || !request) return
    const { confirmed } = await showModal({
      title: translate('quick_create.resume_editing'),
      content: translate('quick_create.resume_editing_warning'),
      confirmText: translate('quick_create.resume_editing'),
      cancelText: translate('common.cancel'),
    })
    // The dialog leaves time for a retry or a change of user, and the consent holds only for the
    // request it was given for.
    if (!confirmed || isSending.value || userId() !== id || pending.value !== request) return
    dropPending()
    error.value = ''
    saveDraft()
  }

  /** Returns to the form with its texts. */
  function editAgain(): void {
    // Without this, the next restore() would show the old receipt again.
    storage.remove(key('receipt'))
    forgetReceipt()
  }
  function createAnother(): void {
    editAgain()
    fill({ mode: form.mode })
  }

  async function poll(): Promise<void> {
    const task = receipt.value?.taskId
    if (!task) return
    const answer = await songService.getQueueStatus(task)
    // A late answer about a former task must not overwrite the current one. An unsuccessful answer
    // leaves the last status in place, and polling goes on.
    if (task !== receipt.value?.taskId || !isSuccess(answer)) return
    status.value = String(answer.data.status ?? '')
    failure.value = String(answer.data.error_message ?? '')
    songs.value = Array.isArray(answer.data.songs) ? answer.data.songs : []
  }
  const polling = usePolling(poll, EVERY)
  // Also covers a receipt from storage. Polling stops when poll() reads a final status or the
  // receipt is cleared.
  watch(
    () => receipt.value !== undefined && !isOver.value,
    (isMaking) => (isMaking ? polling.start() : polling.stop()),
  )

  onPageShow(() => {
    isShown.value = true
    void fetchGlobalConfig(true)
    restore()
  })
  // Saves at once, since the watcher's callback comes only later.
  onPageHide(() => {
    saveDraft()
    isShown.value = false
  })
  watch(
    () => currentUser.value?.id,
    () => isShown.value && restore(),
  )

  return {
    form,
    cost,
    error,
    isLocked,
    isSending,
    isPending: computed(() => pending.value !== undefined),
    canSubmit,
    mayGoOn,
    submit,
    resumeEditing,
    saveDraft,
    receipt,
    status,
    failure,
    songs,
    editAgain,
    createAnother,
  }
}
