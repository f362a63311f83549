/** Conversations of all users: their messages, and the agent's memory. */
import type { ChatExtension, ContinuationState, LyricsDraft } from '@/utils/chat/types'
import type { ChatAttachment } from '@/utils/chatAttachment'
import { startMemory } from '../agent'
import type { AgentMemory } from '../agent/types'
import { Refusal } from '../answers'
import { areaState } from '../areaState'
import type { Local } from '../local'
import type { User } from '../world/types'

export interface StoredMessage {
  id: number
  role: 'user' | 'assistant'
  content: string
  /** The turn's id, shared by its question and reply. */
  requestId: string
  ext?: ChatExtension
  attachments?: ChatAttachment[]
  quotedSong?: Record<string, unknown>
  /** The task whose songs this message shows. */
  taskId?: number
  /** Copied from the conversation that this one continues. */
  isInherited?: true
}

export interface StoredDraft {
  id: string
  document: LyricsDraft
  taskId?: number
}

export interface Session {
  id: string
  userId: number
  title: string
  lastActiveAt: number
  isPinned: boolean
  deletedAt?: number
  memory: AgentMemory
  messages: StoredMessage[]
  /** The source of the next song. */
  source: ContinuationState
  drafts: Map<string, StoredDraft>
  parentId?: string
}

export interface Conversations {
  sessions: Map<string, Session>
  nextMessageId: number
}

export const conversations = areaState((): Conversations => ({
  sessions: new Map(),
  nextMessageId: 500_001,
}))

const isMissing = { http: 404, status: 404 }

/** The user's own session; undefined if there is none yet. */
export function findSession(local: Local, user: User, id: string): Session | undefined {
  const session = conversations(local).sessions.get(id)
  if (!session) return undefined
  if (session.userId !== user.id) throw new Refusal('NOT_ALLOWED', { http: 403, status: 403 })
  if (session.deletedAt) throw new Refusal('NOT_FOUND', isMissing)
  return session
}

export function ownSession(local: Local, user: User, id: string): Session {
  const session = findSession(local, user, id)
  if (!session) throw new Refusal('NOT_FOUND', isMissing)
  return session
}

/** Finds a session, or creates it with its first turn. */
export function openSession(local: Local, user: User, id: string): Session {
  const known = findSession(local, user, id)
  if (known) return known
  const session: Session = {
    id,
    userId: user.id,
    title: '',
    lastActiveAt: local.now(),
    isPinned: false,
    memory: startMemory(id),
    messages: [],
    source: { revision: 1, intent: 'auto' },
    drafts: new Map(),
  }
  conversations(local).sessions.set(id, session)
  return session
}

export function addMessage(
  local: Local,
  session: Session,
  message: Omit<StoredMessage, 'id'>,
): StoredMessage {
  const stored = { id: conversations(local).nextMessageId++, ...message }
  session.messages.push(stored)
  session.lastActiveAt = local.now()
  return stored
}

/** About a line on a phone. Lists with less room cut it further. */
const TITLE_LENGTH = 60

/** Names a session after its first message, until the user renames it. */
export function nameSession(session: Session, text: string): void {
  const words = text.trim().replaceAll(/\s+/g, ' ')
  if (session.title || !words) return
  const letters = Array.from(words)
  session.title =
    letters.length > TITLE_LENGTH ? `${letters.slice(0, TITLE_LENGTH).join('')}…` : words
}
