/**
 * Remembers the user's choices on a conversation's draft, even after the conversation was left. They apply
 * to later drafts that don't specify anything else.
 */
import { storage } from '@/runtime/storage'
import type { LyricsDraft, ReferencePreset } from '@/utils/chat/types'
import { onLogout } from '../useAuth'

export interface DraftChoices {
  /** Without an id, the server chooses the voice. */
  voice?: Pick<LyricsDraft, 'voice_id' | 'voice_name'>
  strength?: ReferencePreset
}

const KEY = 'chat_draft_choices'
const MOST_SESSIONS = 30

onLogout(() => storage.remove(KEY))

const kept = () => storage.get<Record<string, DraftChoices>>(KEY) ?? {}

export const choicesOf = (sessionId: string): DraftChoices => kept()[sessionId] ?? {}

export function keepChoices(sessionId: string, choices: DraftChoices): void {
  if (!sessionId) return
  const { [sessionId]: known, ...others } = kept()
  const sessions = [...Object.entries(others), [sessionId, { ...known, ...choices }]]
  storage.keep(KEY, Object.fromEntries(sessions.slice(-MOST_SESSIONS)))
}
