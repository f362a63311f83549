/** Continues from a finished song in a new conversation. */
import { randomUUID } from 'node:crypto'
import type { Local } from '../local'
import { sourceSong } from './continuation'
import { conversations, type Session } from './sessions'
import type { Task } from './tasks'

/** Copies all messages up to the song, for reading only. */
export function forkSession(local: Local, session: Session, task: Task): Session {
  const id = randomUUID()
  const state = conversations(local)
  // The copy runs through the first message that carries this task's id: at index 4, slice(0, 5)
  // keeps five messages. If no message carries it, findIndex gives -1 and the slice is empty.
  const end = session.messages.findIndex(({ taskId }) => taskId === task.id)
  const song = task.songs[0]
  // The fields after the spread must stay after it, or the parent's values would win. Drafts start
  // in a new map, so later drafts of the fork don't land in the parent's.
  const fork: Session = {
    ...session,
    id,
    lastActiveAt: local.now(),
    isPinned: false,
    memory: { ...session.memory, draft: task.draft, waiting: undefined },
    messages: session.messages
      .slice(0, end + 1)
      .map((message) =>
        Object.assign({}, message, { id: state.nextMessageId++, isInherited: true }),
      ),
    source: {
      revision: 1,
      intent: 'revise',
      ...(song && { source_song_id: song.id, source: sourceSong(song, task.id) }),
    },
    drafts: new Map(),
    parentId: session.id,
  }
  state.sessions.set(id, fork)
  return fork
}
