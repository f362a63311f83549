/** Unsaved edits, kept on the phone as one draft for each song. */
import { storage } from '@/runtime/storage'
import { type LyricsDocument, normalizeLyricsDocument } from '@/utils/lyricsDocument'
import { parseRecord } from '@/utils/serverFields'

const keyOf = (songId: number) => `qova:lyrics-editor:draft:${songId}`

export interface LyricsDraft {
  /** The server's revision on which the draft is based. */
  baseRevision: number
  document: LyricsDocument
}

export function readLyricsDraft(songId: number): LyricsDraft | undefined {
  const draft = parseRecord(storage.get(keyOf(songId)))
  if (!draft?.document) {
    forgetLyricsDraft(songId)
    return undefined
  }
  return {
    baseRevision: Number(draft.base_revision),
    document: normalizeLyricsDocument(draft.document),
  }
}

export function keepLyricsDraft(songId: number, { baseRevision, document }: LyricsDraft): void {
  storage.keep(keyOf(songId), {
    song_id: songId,
    base_revision: baseRevision,
    saved_at: Date.now(),
    document,
  })
}

export const forgetLyricsDraft = (songId: number): void => storage.remove(keyOf(songId))
