/** The line to the creation agent: turns of a conversation, and songs from a confirmed draft. */
import type { AgentTurn, ChatStreamResult, TurnCallbacks } from './agentTurn'
import type { MusicGenerateRequest, MusicGenerateResult } from './generationRequest'

export interface AgentService {
  /** A new conversation exists from its first turn on: no request is made. */
  createSession(): { success: true; session_id: string }
  streamMessage(turn: AgentTurn): Promise<ChatStreamResult>
  /** Joins a turn that the server is still working on, or that ended while nobody listened. */
  resumeMessage(
    turn: { sessionId: string; chatId: string } & TurnCallbacks,
  ): Promise<ChatStreamResult>
  getResponseContent(result: ChatStreamResult): string | null
  directGenerateMusic(request: MusicGenerateRequest): Promise<MusicGenerateResult>
}

export declare const apiService: AgentService
