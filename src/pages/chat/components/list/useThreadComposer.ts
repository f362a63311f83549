/** The composer of a conversation. It sends messages, and puts unanswered ones back into the field. */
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
  /** The question on the screen that the conversation doesn't hold yet. */
  firstQuestion(): ChatMessage | undefined
  focus(): void
}

/** Old messages have only the addresses of their attachments. */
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

  /** Unsent text is kept only for a conversation that has begun. */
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
    // The question stays in the list if it was answered before, e.g. when only a draft was being confirmed.
    if (!question || isRequesting.value || messages.value.includes(question)) return
    const { content: text, requestId: id } = question
    takeBack({ text, attachments: attachmentsOf(question), id })
  }

  /** Puts the text of a lost turn back into the composer. */
  function recover(text: string) {
    if (!host.isActive() || isRequesting.value || !text.trim()) return
    if (inputValue.value.trim()) return showToast(translate('chat.container.unsent_input_warning'))
    inputValue.value = text
    host.focus()
  }

  return { ...input, stop, recover }
}
