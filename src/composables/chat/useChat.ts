/** The messages of the conversation on screen. */
import { readonly, ref } from 'vue'
import type { ChatMessage, ChatMessageType } from '@/utils/chat/types'
import { onLogout } from '../useAuth'
import { dropPendingTurns } from './pendingTurns'
import { dropQuotes, setReferencedSong } from './quotedSong'
import { dropSessionRequests } from './sessionRequests'

declare module '@/runtime/events' {
  interface AppEvents {
    /** A turn or the making of songs has ended, so the sources for the next song may have changed. */
    'music:continuation-refresh': { sessionId: string }
    /** Songs of a draft that were made already: the chat scrolls to them. */
    'music:continuation-reveal': { sessionId: string; taskId: string }
  }
}

/** Deeply reactive, as cards write into the `data` of their message. */
const messages = ref<ChatMessage[]>([])
const submittedUserMessageId = ref('')

function addMessage(message: ChatMessage): void {
  messages.value.push(message)
  if (message.role === 'user') submittedUserMessageId.value = message.id
}

function removeMessage(id: string): void {
  const at = messages.value.findIndex((message) => message.id === id)
  if (at >= 0) messages.value.splice(at, 1)
}

/** Updates a message's data. Another `type` also replaces its card. */
function updateMessageData(id: string, update: (data: any) => any, type?: ChatMessageType): void {
  const message = messages.value.find((known) => known.id === id)
  if (message?.data) Object.assign(message, { data: update(message.data), ...(type && { type }) })
}

/** Removes unfinished replies from the end of the list. */
function removeInProgressMessages(): boolean {
  const count = messages.value.length
  while (messages.value.at(-1)?.isStreaming || messages.value.at(-1)?.isThinking) {
    messages.value.pop()
  }
  return messages.value.length < count
}

function resetChat(): void {
  messages.value = []
  setReferencedSong(null)
}

onLogout(() => {
  dropSessionRequests()
  dropPendingTurns()
  dropQuotes()
  messages.value = []
  submittedUserMessageId.value = ''
})

const chat = {
  messages,
  submittedUserMessageId: readonly(submittedUserMessageId),
  addMessage,
  removeMessage,
  updateMessageData,
  removeInProgressMessages,
  resetChat,
}

export const useChat = () => chat
