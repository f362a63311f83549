/** What a user is about to say to the agent, and its way out. No word of it is lost on a refusal. */
import { computed, onScopeDispose, ref, watch } from 'vue'
import { ensureAiConsent } from '@/composables/aiConsent'
import { useChatSession } from '@/composables/chat/useChatSession'
import { onLogout, useAuth } from '@/composables/useAuth'
import { openPage } from '@/services/openPage'
import type { ChatAttachment } from '@/utils/chatAttachment'
import { attachmentsOf, type SelectedFile } from '@/utils/selectedFile'
import { singleFlight } from '@/utils/singleFlight'
import { useComposerFiles } from './attachments/useComposerFiles'
import { type Draft, mayBeSent } from './preflight'
import { useVoiceTyping } from './useVoiceTyping'

/** False or a rejection brings the draft back. */
export type SendTurn = (text: string, attachments?: ChatAttachment[]) => Promise<boolean | void>

export interface ChatInputOptions {
  onSend?: SendTurn
  /** Asked when a send begins: its draft belongs to the conversation of that moment. */
  captureSend?(): SendTurn | undefined
  /** One send at a time runs in each. */
  getDraftScope?(): string
  /** In place of opening the login page. */
  onAuthRequired?(): void
  maxFiles?: number
}

/** ms after a refusal in which the closing dialog hands the focus back to the field. */
const FOCUS_RETURNS_WITHIN = 600

export function useChatInput(options: ChatInputOptions = {}) {
  const { onSend, captureSend, getDraftScope, maxFiles } = options
  const inputValue = ref('')
  const selectedFiles = ref<SelectedFile[]>([])
  const { isAuthenticated } = useAuth()
  const requestLogin = options.onAuthRequired ?? (() => void openPage('/pages/auth/login'))

  const scope = () => getDraftScope?.() || 'composer'
  const sending = new Set<string>()
  let isAlive = true
  onScopeDispose(() => (isAlive = false))

  let changes = 0
  watch([inputValue, selectedFiles, scope], () => changes++, { deep: true, flush: 'sync' })
  /** Asked later: whatever the user does to the draft wins over what a send does to it. */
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
  onLogout(clear)

  async function sendDraft(draft: Draft, send: SendTurn | undefined) {
    const isAsItWas = sinceNow()
    if (!(await mayBeSent(draft, { maxFiles, requestLogin }))) return false
    const isCleared = isAsItWas()
    if (isCleared) clear()
    const isStillEmpty = sinceNow()
    let isSent: boolean | void = false
    try {
      const attachments = attachmentsOf(draft.files)
      isSent = await send?.(draft.text, attachments.length > 0 ? attachments : undefined)
      return isSent
    } finally {
      if (isSent === false && isCleared && isStillEmpty()) setDraft(draft)
    }
  }

  /** Undefined: there was nothing to send, or a send is running. */
  async function handleSend(): Promise<boolean | void> {
    const draft = { text: inputValue.value, files: copyOf(selectedFiles.value) }
    if (!isAlive || (!draft.text.trim() && draft.files.length === 0)) return
    if (sending.has(scope())) return
    const send = captureSend?.() ?? onSend
    const draftScope = scope() // it may just have begun
    if (sending.has(draftScope)) return
    sending.add(draftScope)
    try {
      return await sendDraft(draft, send)
    } finally {
      sending.delete(draftScope)
    }
  }

  let refusedAt = -Infinity
  let wasLoginOffered = false
  /** Asks early what a send would ask, so that the words then go out at once. */
  const handleInputFocus = singleFlight(async () => {
    if (Date.now() - refusedAt < FOCUS_RETURNS_WITHIN) return
    if (!(await ensureAiConsent())) refusedAt = Date.now()
    else if (isAuthenticated()) useChatSession().ensureSession()
    else if (!wasLoginOffered) {
      wasLoginOffered = true // who comes back as a guest wants to write
      requestLogin()
    }
  })

  return {
    inputValue,
    selectedFiles,
    hasUploadingFiles: computed(() => selectedFiles.value.some(({ uploading }) => uploading)),
    handleInputFocus,
    handleSend,
    ...useComposerFiles(selectedFiles, { maxFiles, requestLogin }),
    ...useVoiceTyping(inputValue, requestLogin),
  }
}
