/**
 * Builds keys for the sources of a song: "new", or "score:", "audio:" or "song:" and an id. A melody takes
 * precedence over a recording, and a recording over a song.
 */
import { firstFilled } from '../serverFields'
import type { ContinuationContext, ContinuationState, SelectionReceipt } from './types'

type Source = Partial<ContinuationState & SelectionReceipt>

/** The song that is changed, or used as a reference. */
export const sourceSongId = ({ source_song_id, reference_song_id }: Source) =>
  firstFilled(source_song_id, reference_song_id) as number | string | undefined

function keyOf(source: Source): string {
  if (source.melody_reference_id) return `score:${source.melody_reference_id}`
  const mediaId = firstFilled(source.source_audio?.media_id, source.source_audio_id)
  if (mediaId) return `audio:${mediaId}`
  const songId = sourceSongId(source)
  return songId ? `song:${songId}` : ''
}

/** Key of the conversation's current source; empty while it is unknown. */
export const continuationSourceKey = (context: ContinuationContext | undefined): string =>
  context?.state ? keyOf(context.state) || 'new' : ''

/** Key of a choice. For a new song it is "new", whatever the conversation's source was before. */
export const selectionSourceKey = (selection: Source): string =>
  selection.intent === 'new' ? 'new' : keyOf(selection)

/** True when the conversation has a source to build on. */
export const hasContinuationSources = (context: ContinuationContext | undefined): boolean =>
  Boolean(
    context?.candidates?.length ||
    context?.state?.audio_references?.length ||
    context?.melody_references?.length ||
    context?.state?.melody_reference_id,
  )
