/** The song that a conversation remakes: quoted with the next turn, and remembered for its drafts. */
import { ref, shallowRef } from 'vue'
import type { ClientSong } from '@/services/songMapper'
import {
  buildRemixReferenceSnapshot,
  checkLyricsEditMode,
  defaultLyricsEditMode,
} from '@/utils/chat/lyricsEditMode'
import type { LyricsEditMode, QuotedSongPayload, RemixReferenceSnapshot } from '@/utils/chat/types'
import { positiveWhole, type ServerRecord } from '@/utils/serverFields'
import { isActiveSession, useChatSession } from './useChatSession'

export type ReferencedSong = ClientSong & { sourceLyricsRevision?: number }

export const referencedSong = ref<ReferencedSong | null>(null)
export const referencedSongProfile = shallowRef<ServerRecord | null>(null)
export const referencedCoverType = ref<string | null>(null)

/**
 * Keyed by trimmed session id. A shallowRef reacts only when its value is replaced, so changes
 * build a new record instead of editing this one.
 */
const snapshots = shallowRef<Record<string, RemixReferenceSnapshot>>({})

const currentSession = () => useChatSession().sessionId.value ?? ''

/**
 * Without a snapshot, this removes the conversation's entry.
 */
function keepSnapshot(sessionId: string, snapshot?: RemixReferenceSnapshot): void {
  const { [sessionId.trim()]: _old, ...others } = snapshots.value
  snapshots.value = snapshot ? { ...others, [sessionId.trim()]: snapshot } : others
}

export const clearRemixReferenceSnapshot = (sessionId = currentSession()): void =>
  keepSnapshot(sessionId)

export const getRemixReferenceSnapshot = (sessionId: string): RemixReferenceSnapshot | undefined =>
  snapshots.value[sessionId.trim()]

const songIdOf = ({ backendId, id }: ClientSong) => backendId ?? positiveWhole(id)
/**
 * A revision given with the quote takes precedence over the song's own.
 */
const revisionOf = (song: ReferencedSong) =>
  positiveWhole(song.sourceLyricsRevision) ?? positiveWhole(song.lyricsRevision)

/** Sets the quoted song. Passing null removes the quote, but not the conversation's memory of it. */
export function setReferencedSong(
  song: ReferencedSong | null,
  profile: ServerRecord | null = null,
  coverType: string | null = null,
  sessionId = currentSession(),
): void {
  // The snapshot is stored before the check for the active conversation, so one in the background
  // is remembered too. A blank id is skipped, as it names no conversation.
  if (song && sessionId.trim()) {
    keepSnapshot(
      sessionId,
      buildRemixReferenceSnapshot({
        sessionId,
        coverType,
        songId: songIdOf(song),
        sourceLyricsRevision: revisionOf(song),
        lyricsEditMode: defaultLyricsEditMode(coverType),
      }),
    )
  }
  // A song for a conversation in the background must not replace the quote on screen. Null passes
  // this check, so it clears the quote whatever the session id.
  if (song && !isActiveSession(sessionId)) return
  referencedSong.value = song
  // Without a song, both fields become null, so no profile or cover type of an earlier quote
  // remains.
  referencedSongProfile.value = song && profile
  referencedCoverType.value = song && coverType
}

export function discardReferencedSong(): void {
  setReferencedSong(null)
  // Needed as well, because setting the quote to null leaves the snapshot in place.
  clearRemixReferenceSnapshot()
}

export function setRemixLyricsEditMode(
  sessionId: string,
  mode?: string,
): RemixReferenceSnapshot | undefined {
  const snapshot = getRemixReferenceSnapshot(sessionId)
  if (!snapshot) return undefined
  const check = checkLyricsEditMode(snapshot.cover_type, mode)
  if (check.status === 'missing') return snapshot
  // Both fields are taken out before one is put back, so a snapshot never has a mode and the
  // invalid mark together.
  const { lyrics_edit_mode: _mode, lyrics_edit_mode_invalid: _invalid, ...rest } = snapshot
  const changed: RemixReferenceSnapshot =
    check.status === 'valid'
      ? { ...rest, lyrics_edit_mode: check.mode }
      : { ...rest, lyrics_edit_mode_invalid: true }
  keepSnapshot(sessionId, changed)
  return changed
}

export interface QuoteOfTurn {
  /** The quote on the user's message. */
  shown?: QuotedSongPayload
  /** The quote for the agent. It leaves out lyrics that are kept, as the agent knows them. */
  sent?: QuotedSongPayload
  songId?: number
}

/** The quote of a turn that begins now. */
export function currentQuote(mode?: LyricsEditMode): QuoteOfTurn {
  const song = referencedSong.value
  if (!song) return {}
  const songId = songIdOf(song)
  // Without a mode this is undefined, and spreading it below adds no field at all.
  const lyrics_edit_mode = mode && { lyrics_edit_mode: mode }
  const shown: QuotedSongPayload = {
    songId,
    title: song.title,
    lyrics: song.lyrics,
    styles: song.styles,
    coverUrl: song.coverUrl,
    authorName: song.creator?.nickname,
    inspiration_prompt: String(referencedSongProfile.value?.inspiration_prompt ?? ''),
    ...lyrics_edit_mode,
  }
  const revision = revisionOf(song)
  // Leaving out the lyrics requires both an id and a revision. With cover type 'lyrics', song 12
  // and revision 3, the agent gets songId 12 and source_lyrics_revision 3; if the revision is
  // missing, it gets the full quote.
  const keepsLyrics = referencedCoverType.value === 'lyrics' && songId && revision
  const sent = keepsLyrics
    ? { songId, source_lyrics_revision: revision, ...lyrics_edit_mode }
    : shown
  return { shown, sent, songId }
}

/**
 * Forgets the snapshots of every conversation, not just the current one.
 */
export function dropQuotes(): void {
  setReferencedSong(null)
  snapshots.value = {}
}
