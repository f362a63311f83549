/** The one store of the creation chat: the conversation on screen, its running turn, and all the others. */
import { computed, readonly, ref } from 'vue'
import type { ChatMessage, ChatMessageType } from '@/utils/chat/types'
import { onLogout } from '../useAuth'
import { dropPendingTurns } from './pendingTurns'
import {
  clearRemixReferenceSnapshot,
  discardReferencedSong,
  dropQuotes,
  getRemixReferenceSnapshot,
  referencedCoverType,
  referencedSong,
  referencedSongProfile,
  referencedSongSent,
  setReferencedSong,
  setRemixLyricsEditMode,
} from './quotedSong'
import {
  cancelSessionRequest,
  dropSessionRequests,
  finishSessionRequest,
  isSessionRequestCurrent,
  isSessionRequesting,
  isSessionStoppable,
  setSessionRequestTask,
  startSessionRequest,
} from './sessionRequests'
import { useChatSession } from './useChatSession'

declare module '@/runtime/events' {
  interface AppEvents {
    /** A turn is over, or songs were made: what the conversation can build on may have changed. */
    'music:continuation-refresh': { sessionId: string }
    /** Songs of a draft that were made already: the chat scrolls to them. */
    'music:continuation-reveal': { sessionId: string; taskId: string }
  }
}

/** Cards write into the `data` of their message. */
const messages = ref<ChatMessage[]>([])
const submittedUserMessageId = ref('')

const { sessionId, ensureSession } = useChatSession()
const isRequesting = computed(() => isSessionRequesting(sessionId.value ?? ''))
const isStoppable = computed(() => isSessionStoppable(sessionId.value ?? ''))

function addMessage(message: ChatMessage): void {
  messages.value.push(message)
  if (message.role === 'user') submittedUserMessageId.value = message.id
}

function removeMessage(id: string): void {
  const at = messages.value.findIndex((message) => message.id === id)
  if (at >= 0) messages.value.splice(at, 1)
}

/** With another `type` its card gives way to the next one. */
function updateMessageData(id: string, update: (data: any) => any, type?: ChatMessageType): void {
  const message = messages.value.find((known) => known.id === id)
  if (message?.data) Object.assign(message, { data: update(message.data), ...(type && { type }) })
}

/** What is still being said or thought about, at the end of the list. */
function removeInProgressMessages(): boolean {
  const count = messages.value.length
  while (messages.value.at(-1)?.isStreaming || messages.value.at(-1)?.isThinking) {
    messages.value.pop()
  }
  return messages.value.length < count
}

/** The question goes too: the composer takes it back. */
function cancelCurrentRequest(): void {
  if (!cancelSessionRequest(sessionId.value ?? '')) return
  removeInProgressMessages()
  if (messages.value.at(-1)?.role === 'user') messages.value.pop()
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

  isRequesting,
  /** False while nothing runs, and while songs are being paid for. */
  isStoppable,
  isSessionRequesting,
  isSessionRequestCurrent,
  startSessionRequest,
  setSessionRequestTask,
  finishSessionRequest,
  cancelCurrentRequest,

  ensureSession,

  referencedSong,
  referencedSongProfile,
  referencedCoverType,
  referencedSongSent,
  setReferencedSong,
  discardReferencedSong,
  getRemixReferenceSnapshot,
  setRemixLyricsEditMode,
  clearRemixReferenceSnapshot,
}

export const useChat = () => chat
