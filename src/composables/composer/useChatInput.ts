/** Holds the composer's text and files, and sends them. A refused message returns to its field. */
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { ensureAiConsent } from '@/composables/aiConsent'
import type { TurnOutcome } from '@/composables/chat/turnOutcome'
import { GUEST } from '@/composables/chat/unsentWords'
import { useChatSession } from '@/composables/chat/useChatSession'
import { openLogin } from '@/composables/renewSession'
import { onLogout, useAuth } from '@/composables/useAuth'
import type { ChatAttachment } from '@/utils/chatAttachment'
import { attachmentsOf, type SelectedFile } from '@/utils/selectedFile'
import { singleFlight } from '@/utils/singleFlight'
import { useComposerFiles } from './attachments/useComposerFiles'
import { type Draft, mayBeSent } from './preflight'
import { useUnsentWords } from './useUnsentWords'
import { useVoiceTyping } from './useVoiceTyping'

/**
 * Sends a text. If this rejects or resolves with "refused", the text returns to its field. The phone stores
 * it under `requestId` until the server has it.
 */
export type SendTurn = (
  text: string,
  attachments: ChatAttachment[] | undefined,
  requestId: string,
) => Promise<TurnOutcome>

export interface ChatInputOptions {
  onSend?: SendTurn
  /** Called when a send begins, as the draft belongs to the conversation of that moment. */
  captureSend?(): SendTurn | undefined
  /**
   * The last check before a text is sent, while it is still in the field. Resolves with false after telling
   * the user why the text can't be sent.
   */
  mayBegin?(): Promise<boolean>
  /** The conversation, which sends one turn at a time. The home page has none yet. */
  getSessionId?(): string
  /** Called instead of opening the login page. */
  onAuthRequired?(): void
  maxFiles?: number
}

/** Time in ms after a refusal within which a focus comes from the closing dialog, not from the user. */
const FOCUS_RETURNS_WITHIN = 600

export function useChatInput(options: ChatInputOptions = {}) {
  const { onSend, captureSend, mayBegin, getSessionId, maxFiles } = options
  const inputValue = ref('')
  const selectedFiles = ref<SelectedFile[]>([])
  /** Files of messages whose fate isn't known yet. */
  const outgoing = shallowRef<SelectedFile[]>([])
  const isChecking = ref(false)
  const { currentUser, isAuthenticated } = useAuth()
  const requestLogin = options.onAuthRequired ?? openLogin

  const scope = () => getSessionId?.() ?? ''
  const sending = new Set<string>()
  let isAlive = true
  onScopeDispose(() => (isAlive = false))

  let changes = 0
  watch([inputValue, selectedFiles, scope], () => changes++, { deep: true, flush: 'sync' })
  /**
   * Returns a function that tells whether the draft is still unchanged. A send must not undo changes that
   * the user has made meanwhile.
   */
  function sinceNow() {
    const before = changes
    return () => isAlive && changes === before
  }

  const copyOf = (files: SelectedFile[]) => files.map((file) => ({ ...file }))

  function setDraft({ text, files }: Draft) {
    inputValue.value = text
    selectedFiles.value = copyOf(files)
  }
  const clear = () => setDraft({ text: '', files: [] })
  const unsent = useUnsentWords(inputValue, selectedFiles)
  /** The author of the draft, kept when their session has ended. */
  let writer = currentUser.value?.id
  watch(
    () => currentUser.value?.id,
    (id) => (writer = id ?? writer),
    { flush: 'sync' },
  )
  onLogout(() => {
    writer = undefined
    clear()
  })

  /** Undefined while the signed-in user is not known yet. */
  const ownerOfDraft = () => writer ?? (isAuthenticated() ? undefined : GUEST)

  /** Puts a text back before anything typed since. `id` names the turn with which it was sent. */
  function takeBack({ text, files }: Draft, id?: string) {
    const known = new Set(selectedFiles.value.map(({ id, url }) => url ?? id))
    setDraft({
      text: [text, inputValue.value].filter((words) => words.trim()).join('\n'),
      files: [...files.filter(({ id, url }) => !known.has(url ?? id)), ...selectedFiles.value],
    })
    const owner = ownerOfDraft()
    if (id && owner) unsent.comeBack({ id, owner, sessionId: scope() })
  }

  /** Stores the text on the phone, so that the page shows it again after this field is gone. */
  function keepDraft() {
    const owner = ownerOfDraft()
    const isEmpty = !inputValue.value.trim() && selectedFiles.value.length === 0
    if (owner && !isEmpty) unsent.comeBack({ id: crypto.randomUUID(), owner, sessionId: scope() })
  }

  async function check(draft: Draft): Promise<boolean> {
    isChecking.value = true
    try {
      return (await mayBeSent(draft, { maxFiles, requestLogin })) && (await mayBegin?.()) !== false
    } finally {
      isChecking.value = false
    }
  }

  async function sendDraft(draft: Draft, send: SendTurn): Promise<TurnOutcome> {
    const isAsItWas = sinceNow()
    if (!(await check(draft))) return 'refused'
    const id = crypto.randomUUID()
    const attachments = attachmentsOf(draft.files)
    const isCleared = isAsItWas()
    const owner = writer
    if (isCleared) {
      if (owner) unsent.goOut({ id, owner, sessionId: scope(), text: draft.text, attachments })
      outgoing.value = [...outgoing.value, ...draft.files]
      clear()
    }
    let outcome: TurnOutcome = 'refused'
    try {
      outcome = await send(draft.text, attachments.length > 0 ? attachments : undefined, id)
      return outcome
    } finally {
      const isWanted = outcome === 'refused' && isCleared && isAlive && writer === owner
      if (isWanted) takeBack(draft, id)
      else unsent.handOver(id)
      outgoing.value = outgoing.value.filter((file) => !draft.files.includes(file))
    }
  }

  /** Resolves with undefined if there was nothing to send, or if a send is running already. */
  async function handleSend(): Promise<TurnOutcome | undefined> {
    const draft = { text: inputValue.value, files: copyOf(selectedFiles.value) }
    if (!isAlive || (!draft.text.trim() && draft.files.length === 0)) return undefined
    if (sending.has(scope())) return undefined
    const send = captureSend?.() ?? onSend
    const draftScope = scope() // the conversation may have begun only now
    if (!send || sending.has(draftScope)) return undefined
    sending.add(draftScope)
    try {
      return await sendDraft(draft, send)
    } finally {
      sending.delete(draftScope)
    }
  }

  let refusedAt = -Infinity
  let wasLoginOffered = false
  /** Runs the checks of a send in advance, so that the text can then be sent at once. */
  const handleInputFocus = singleFlight(async () => {
    if (Date.now() - refusedAt < FOCUS_RETURNS_WITHIN) return
    if (!(await ensureAiConsent())) refusedAt = Date.now()
    else if (isAuthenticated()) useChatSession().ensureSession()
    else if (!wasLoginOffered) {
      wasLoginOffered = true // a guest who returns without signing in wants to write, so don't ask again
      requestLogin()
    }
  })

  return {
    inputValue,
    selectedFiles,
    /** True while the checks before a send are running. */
    isChecking,
    hasUploadingFiles: computed(() => selectedFiles.value.some(({ uploading }) => uploading)),
    handleInputFocus,
    handleSend,
    takeBack,
    keepDraft,
    ...useComposerFiles(selectedFiles, { maxFiles, outgoing, requestLogin }),
    ...useVoiceTyping(inputValue, requestLogin),
  }
}
