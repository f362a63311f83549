/** The composer of a conversation: what goes out, and every way in which words come back to it. */
import { onBeforeUnmount, watch } from 'vue'
import { cancelCurrentRequest } from '@/composables/chat/runTurn'
import { isRequesting } from '@/composables/chat/turnScope'
import { useChat } from '@/composables/chat/useChat'
import { useChatHandlers } from '@/composables/chat/useChatHandlers'
import { useChatInput } from '@/composables/composer/useChatInput'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onAppHide } from '@/runtime/lifecycle'
import { attachmentKind, attachmentName } from '@/utils/chat/attachmentUrl'
import type { ChatMessage } from '@/utils/chat/types'
import type { ChatAttachment } from '@/utils/chatAttachment'
import { selectedFileOf } from '@/utils/selectedFile'
import type { WaitingWords } from '../../composables/waitingWords'

interface Host {
  sessionId(): string
  isActive(): boolean
  waitingWords(): WaitingWords | undefined
  /** Drawn, but not yet in the conversation. */
  firstQuestion(): ChatMessage | undefined
  focus(): void
}

/** Of messages from long ago only the addresses are left. */
const attachmentsOf = (message: ChatMessage): ChatAttachment[] =>
  (message.attachments ?? []).map(
    (url) =>
      message.attachment_items?.find((item) => item.url === url) ?? {
        url,
        type: attachmentKind(url),
        name: attachmentName(message, url) || translate('chat.attachment_preview.attachment'),
      },
  )

export function useThreadComposer(host: Host) {
  const { messages } = useChat()
  const { captureUserReply } = useChatHandlers()

  const input = useChatInput({
    getSessionId: host.sessionId,
    captureSend() {
      const reply = captureUserReply(host.sessionId() || undefined)
      return (text, attachments, requestId) => reply(text, attachments, undefined, requestId)
    },
  })
  const { inputValue } = input

  /** What was never said in a conversation that never began is nobody's any more. */
  let hasBegun = false
  watch(
    () => host.isActive() && messages.value.length > 0,
    (now) => (hasBegun ||= now),
    { immediate: true },
  )
  const keepDraft = () => hasBegun && input.keepDraft()
  onBeforeUnmount(keepDraft)
  onAppHide(keepDraft)

  const takeBack = ({ text, attachments, id }: WaitingWords) =>
    input.takeBack({ text, files: attachments.map(selectedFileOf) }, id)
  watch(host.waitingWords, (words) => words && takeBack(words), { immediate: true })

  function stop() {
    const question = messages.value.findLast(({ role }) => role === 'user') ?? host.firstQuestion()
    cancelCurrentRequest()
    // It stays where it was answered before, and only a draft was being confirmed.
    if (!question || isRequesting.value || messages.value.includes(question)) return
    const { content: text, requestId: id } = question
    takeBack({ text, attachments: attachmentsOf(question), id })
  }

  /** Of a card whose turn was lost. */
  function recover(text: string) {
    if (!host.isActive() || isRequesting.value || !text.trim()) return
    if (inputValue.value.trim()) return showToast(translate('chat.container.unsent_input_warning'))
    inputValue.value = text
    host.focus()
  }

  return { ...input, stop, recover }
}
