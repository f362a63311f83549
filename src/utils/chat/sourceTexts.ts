/** Describes the source of a song in words. */
import { translate } from '@/locales/translate'
import { firstFilled } from '../serverFields'
import { formatWorkNumber } from '../workNumber'
import { sourceSongId } from './sourceKeys'
import type { ContinuationContext, ContinuationState, SelectionReceipt } from './types'

/**
 * Partial of both shapes, so a conversation state and a receipt both fit, and each field has to be
 * checked before use.
 */
type Selection = Partial<ContinuationState & SelectionReceipt>

/**
 * A missing or blank title becomes an empty string, which callers test as false to pick wording
 * without a title.
 */
const titleOf = (source: { title?: string } | undefined) => String(source?.title ?? '').trim()

/** Describes the chosen source in one line. */
export function continuationSourceSummary(selection: Selection): string {
  const { intent, source_audio: audio } = selection
  if (intent === 'new')
    return translate('ui.continuation_source.create_new_melody_based_on_discussion')
  // Melody, then recording, then song: the same precedence as in `keyOf`, so the text and the key
  // name the same source.
  if (selection.melody_reference_id) return translate('chat.continuation.selected_score_melody')
  // The id alone is enough here; without a title in the audio record, the untitled wording is
  // used.
  if (firstFilled(audio?.media_id, selection.source_audio_id)) {
    const title = titleOf(audio)
    return title
      ? translate('chat.continuation.adapt_uploaded_audio', { title })
      : translate('chat.continuation.adapt_selected_audio')
  }
  const songId = sourceSongId(selection)
  if (!songId) return translate('chat.continuation.saved_selection')
  const song = {
    title: titleOf(selection.source) || translate('chat.continuation.selected_song'),
    number: formatWorkNumber(songId),
  }
  // Every intent other than "reference", a missing one included, reads as an edit.
  return intent === 'reference'
    ? translate('chat.continuation.reference_summary', song)
    : translate('chat.continuation.edit_summary', song)
}

/** Returns the message that is sent when the user chooses a source. Undefined if the song's title is unknown. */
export function selectionMessageText(state: ContinuationState): string | undefined {
  const { intent, source_audio: audio, source } = state
  if (intent === 'new') return translate('chat.continuation.write_new_song')
  if (state.melody_reference_id) return translate('chat.continuation.continue_score_melody')
  const isReference = intent === 'reference'
  const audioTitle = titleOf(audio)
  // A recording without a title does not return here; the song below then decides the result.
  if (audio?.media_id && audioTitle) {
    const key = isReference
      ? 'chat.continuation.reference_audio'
      : 'chat.continuation.switch_to_audio'
    return translate(key, { title: audioTitle })
  }
  const songId = sourceSongId(state)
  const title = titleOf(source)
  // The title is only used if the record belongs to the chosen song. Ids may be text or numbers,
  // so "12" and 12 match after conversion; ids that aren't numeric become NaN, never match, and
  // give undefined.
  if (!songId || Number(source?.song_id) !== Number(songId) || !title) return undefined
  const key = isReference ? 'chat.continuation.reference_song' : 'chat.continuation.adapt_song'
  return translate(key, { title, number: formatWorkNumber(songId) })
}

const REFERENCE_KINDS = {
  style: 'chat.continuation.style_source',
  lyrics: 'song.lyrics',
} as const

/** The line above the composer that names the conversation's source. */
export function currentSourceLabel(
  context: ContinuationContext | undefined,
  title: string,
): string {
  const state = context?.state
  if (!state) return translate('chat.continuation_controls.restoring_creative_source')
  if (state.melody_reference_id) {
    const value1 = title || translate('chat.media_library.sheet_music')
    return translate('chat.continuation_controls.follow_the_melody_of', { value1 })
  }
  // Checked before the intent, so a recording gets this wording even when it serves as a
  // reference.
  if (state.source_audio) {
    const value1 = title || translate('chat.composer.audio')
    return translate('chat.continuation_controls.use', { value1 })
  }
  const song = title || translate('search.song')
  if (state.intent === 'revise') {
    return translate('chat.continuation_controls.modify', { value1: song })
  }
  if (state.intent === 'reference') {
    // A missing or unlisted kind finds no entry and falls back to the inspiration wording below.
    const kind = REFERENCE_KINDS[state.reference_kind as keyof typeof REFERENCE_KINDS]
    const value1 = translate(kind ?? 'chat.continuation.inspiration_source')
    return translate('chat.continuation_controls.reference', { value1, value2: song })
  }
  // Reached for "new", "auto" and a missing intent alike.
  return translate('ui.continuation_source.create_new_melody_based_on_discussion')
}
