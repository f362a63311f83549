/** Files and songs that come with a turn: a quoted song, a recording, sheet music, the user's own lyrics. */
import { hashText } from '../random'
import type { AgentMemory, AgentReply, AgentTurn, Reference } from './types'

/**
 * The extension may end the string or stand before a query, so "song.mid?v=2" counts as sheet
 * music too.
 */
const sheetFile = /\.(musicxml|mxl|xml|midi?|pdf)(\?|$)/i
const OWN_LYRIC_LINES = 6

/**
 * The first case that fits wins: sheet music, then a quoted song with a cover type, then a
 * recording, then pasted lyrics. Each gives a new memory object; if none fits, the given memory
 * comes back as it is.
 */
export function referenceIn(
  memory: AgentMemory,
  { text, attachments = [], quotedSong, coverType }: AgentTurn,
): { memory: AgentMemory; melody?: AgentReply['melody'] } {
  const hasSheet = attachments.some(
    ({ url, name, audio_kind }) =>
      sheetFile.test(url) || sheetFile.test(name) || audio_kind === 'score',
  )
  if (hasSheet) {
    // The id depends on seed, text and number of versions, so the same words sent after a further
    // version give another id.
    const id = `melody-${hashText(`${memory.seed} ${text} ${memory.versions?.length ?? 0}`)}`
    const title = memory.draft?.title ?? attachments[0]?.name ?? ''
    // Unlike the cases below, this one builds on the present reference, so lyrics or a song quoted
    // earlier stay beside the melody.
    const reference: Reference = {
      ...memory.reference,
      fields: { ...memory.reference?.fields, cover_type: 'upload_cover', melody_reference_id: id },
    }
    return { memory: { ...memory, reference }, melody: { id, title } }
  }
  if (quotedSong && coverType) {
    const mode = { lyrics: 'preserve', style: 'preserve', inspiration: 'rewrite' }[coverType]
    const reference: Reference = {
      fields: {
        cover_type: coverType,
        qova_song_id: quotedSong.songId,
        lyrics_edit_mode: quotedSong.lyrics_edit_mode ?? mode,
      },
      title: quotedSong.title,
      lyrics: quotedSong.lyrics,
      styles: quotedSong.styles,
    }
    return { memory: { ...memory, reference } }
  }
  const recording = attachments.find(({ type }) => type === 'audio')
  if (recording) {
    return {
      memory: {
        ...memory,
        reference: { fields: { cover_type: 'upload_cover', audio_url: recording.url } },
      },
    }
  }
  const lines = text.split('\n').filter((line) => line.trim())
  // Once there is a draft, a long message no longer counts as the user's lyrics.
  if (lines.length >= OWN_LYRIC_LINES && !memory.draft) {
    return { memory: { ...memory, reference: { fields: {}, lyrics: text.trim() } } }
  }
  return { memory }
}
