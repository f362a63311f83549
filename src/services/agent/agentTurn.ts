/** A turn in a conversation with the agent: what the caller passes, and what it gets back. */
import type { ChatExtension, QuotedSongPayload } from '@/utils/chat/types'
import type { ChatAttachment } from '@/utils/chatAttachment'

/** A button of a card, sent to the agent instead of text. */
export interface AgentIntent {
  intent: string
  payload?: Record<string, unknown>
}

export type TurnAttachment = Pick<ChatAttachment, 'url' | 'type'> & Partial<ChatAttachment>

export interface RunningTask {
  abort(): void
}

export interface TurnCallbacks {
  /** Reports the whole text so far. After a reconnection, waits until there is more than before. */
  onText?(wholeTextSoFar: string): void
  /** Reports the agent's work while there is no text yet. */
  onThinking?(text: string, payload: Record<string, unknown>): void
  /** Called at once, and only once. Aborting the task ends the turn at any point, even between two attempts. */
  onTaskCreated?(task: RunningTask): void
}

export interface AgentTurn extends TurnCallbacks {
  sessionId: string
  message: string | AgentIntent
  /** Identifies the turn on the server, which answers each id only once. If missing, a new id is made. */
  chatId?: string
  extension?: ChatExtension
  /** Without a `type`, the ending of the address tells the kind of file. */
  attachments?: (TurnAttachment | string)[]
  referencedSong?: QuotedSongPayload
  songId?: number
  coverType?: string
  userId?: number | string
  userToken?: string
  /** Returns 1 if the user can build on earlier songs. Called before each attempt, except for videos. */
  requestFlowVersion?(): Promise<number>
}

export interface ChatStreamResult {
  success: true
  session_id: string
  /** The turn's id, under which the server has saved the reply. */
  chat_id: string
  result: { result_message: { result: string } }
}

/** A turn that was cancelled is an error with the name "AbortError". */
export const wasTurnCancelled = (error: unknown): boolean =>
  error instanceof Error && error.name === 'AbortError'
