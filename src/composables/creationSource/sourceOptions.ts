/** The sources that a song can build on, as rows of a list and as the line above the composer. */
import { shownLocale, translate } from '@/locales/translate'
import { sourceSongId } from '@/utils/chat/sourceKeys'
import { currentSourceLabel } from '@/utils/chat/sourceTexts'
import type {
  ContinuationAudio,
  ContinuationContext,
  ContinuationSong,
  MelodyReference,
} from '@/utils/chat/types'
import { firstFilled } from '@/utils/serverFields'
import { formatSecondsClock, parseClockToSeconds } from '@/utils/time'
import { formatWorkNumber } from '@/utils/workNumber'
import type { PreviewTrack } from '../chatCards/usePlayerPreview'

/**
 * The part of the key before the colon tells the kinds apart, so a song and a recording with the
 * same number don't collide in one list.
 */
export interface SourceOption {
  key: string
  title: string
  detail: string
  /** Can be played, but not chosen. */
  isAnalysisOnly?: boolean
  /** The address of a small picture. */
  coverUrl?: string
  /** The sound for a preview. */
  track?: PreviewTrack
}

interface Sources {
  songs?: ContinuationSong[]
  audios?: ContinuationAudio[]
  melodies?: MelodyReference[]
  /** Leaves out songs and the new melody. */
  audioOnly?: boolean
  /** The verb before a song's title; default: "Modify". */
  songAction?: string
}

/**
 * Lengths come as numbers, numeric strings or clock texts: '15' gives 15, while '03:10' isn't a
 * number and is parsed to 190.
 */
const secondsOf = (duration: unknown) =>
  Number.isFinite(Number(duration)) ? Number(duration) : parseClockToSeconds(duration)

/** Returns "3:10 · ", or an empty text for an unknown length. */
function clockBefore(duration: unknown): string {
  const seconds = secondsOf(duration)
  // The comparison is false for NaN as well as for 0, so neither prints a clock.
  return seconds > 0 ? `${formatSecondsClock(seconds)} · ` : ''
}

function trackOf(
  id: string,
  title: string,
  source: { audio_url?: string; cover_url?: string; duration?: unknown },
  songId?: number | string,
): PreviewTrack | undefined {
  // Without a sound address there is nothing to play, and the option gets no track.
  if (!source.audio_url) return undefined
  // Only songs pass a songId; for other sources the backendId key is left out altogether. The
  // duration keeps its original form, so '03:10' isn't reformatted, and a missing or zero length
  // becomes an empty text.
  return {
    id,
    ...(songId && { backendId: Number(songId) }),
    title,
    audioUrl: source.audio_url,
    coverUrl: source.cover_url ?? '',
    duration: String(source.duration || ''),
  }
}

function newOption(): SourceOption {
  return {
    key: 'new',
    title: translate('ui.continuation_source.create_new_melody_based_on_discussion'),
    detail: translate('ui.continuation_source.follow_the_already_discussed_direction_without'),
  }
}

/**
 * Only a ready melody shows its length. A failed or cancelled one prefers the message that came
 * with it, and an empty message falls back to the translated text.
 */
function melodyDetail({ status, duration, error }: MelodyReference): string {
  switch (status) {
    case 'ready': {
      const value1 = formatSecondsClock(secondsOf(duration))
      return translate('chat.continuation_options.score_melody', { value1 })
    }
    case 'needs_input':
      return translate('chat.continuation_options.the_melody_needs_to_be_sorted')
    case 'failed':
    case 'cancelled':
      return (
        error?.message ||
        translate('chat.continuation_options.this_melody_is_temporarily_unavailable')
      )
    // Any other status, or none, counts as still being prepared.
    default:
      return translate('chat.continuation_options.the_melody_is_being_prepared_can')
  }
}

/**
 * Shared by the list and by currentSource, so an untitled melody has the same name in both.
 */
const melodyTitle = ({ title }: MelodyReference) =>
  title || translate('chat.melody_preview.sheet_music_melody')

function melodyOption(melody: MelodyReference): SourceOption {
  const key = `score:${melody.id}`
  const value1 = melodyTitle(melody)
  const title = translate('chat.continuation_controls.follow_the_melody_of', { value1 })
  // The key doubles as the track's id. currentSource builds the same id, so a preview started from
  // either place names the same track.
  return { key, title, detail: melodyDetail(melody), track: trackOf(key, title, melody) }
}

function audioOption(audio: ContinuationAudio): SourceOption {
  const key = `audio:${audio.media_id}`
  const value1 = audio.title || translate('chat.composer.audio')
  const title = translate('chat.continuation_controls.use', { value1 })
  // Only an explicit false blocks a recording; a missing field leaves it usable for songs.
  const isAnalysisOnly = audio.generation_allowed === false
  return {
    key,
    title,
    detail: isAnalysisOnly
      ? translate('chat.continuation_options.analysis_reference_not_used_as_a')
      : translate('chat.continuation_options.based_on_this_audio', {
          value1: clockBefore(audio.duration),
        }),
    isAnalysisOnly,
    coverUrl: audio.cover_url,
    track: trackOf(key, title, audio),
  }
}

/** Puts a song's title between the marks of the shown language. */
function titleMarks(title: string): string {
  // Matches by prefix, so regional forms such as zh-TW get the East Asian marks too.
  const isEastAsian = /^(?:zh|ja)/.test(shownLocale.value)
  return isEastAsian ? `《${title}》` : `“${title}”`
}

function songOption(song: ContinuationSong, action: string): SourceOption {
  const { song_id: id, cover_url_small, coverUrlSmall, cover_url, coverUrl, image_url } = song
  // A missing version or version 0 gives an empty text, which the filter below drops together with
  // its space. Version 2 of "Lisbon" becomes: Modify “Lisbon” #2.
  const take = song.version ? `#${song.version}` : ''
  const title = [action, titleMarks(song.title ?? ''), take].filter(Boolean).join(' ')
  // The row's key has a prefix, but the track's id is the bare song id, as in currentSource.
  return {
    key: `song:${id}`,
    title,
    detail:
      clockBefore(song.duration) + [formatWorkNumber(id), song.style].filter(Boolean).join(' · '),
    coverUrl: firstFilled(cover_url_small, coverUrlSmall, cover_url, coverUrl, image_url),
    track: trackOf(String(id), title, song, id),
  }
}

/** Lists the recordings from the newest to the oldest. */
export function sourceOptions(sources: Sources): SourceOption[] {
  // Melodies stay in the list even with audioOnly; a caller that doesn't want them passes none.
  const { songs = [], audios = [], melodies = [], audioOnly = false } = sources
  const action = sources.songAction || translate('chat.continuation_options.modify')
  // The recordings are expected from the oldest to the newest, and reversing the mapped copy
  // leaves the caller's array as it was.
  return [
    ...(audioOnly ? [] : [newOption()]),
    ...melodies.map(melodyOption),
    ...audios.map(audioOption).toReversed(),
    ...(audioOnly ? [] : songs.map((song) => songOption(song, action))),
  ]
}

/** The conversation's present source. */
export function currentSource(context: ContinuationContext | undefined): {
  label: string
  /** The song's number as users see it; empty for other sources. */
  workNumber: string
  /**
   * Undefined if the source has no sound or can't be found.
   */
  track?: PreviewTrack
} {
  // The order of the branches sets the priority: a melody wins over a recording, and a recording
  // over a song, even if the state names several of them.
  const { melody_reference_id: melodyId, source_audio: audio, source } = context?.state ?? {}
  if (melodyId) {
    // A melody that isn't in the list still counts as the source; it only has no title or track.
    const melody = context?.melody_references?.find(({ id }) => id === melodyId)
    const title = melody ? melodyTitle(melody) : ''
    const track = melody && trackOf(`score:${melodyId}`, title, melody)
    return { label: currentSourceLabel(context, title), workNumber: '', track }
  }
  if (audio) {
    const title = audio.title ?? ''
    const track = trackOf(`audio:${audio.media_id}`, title, audio)
    return { label: currentSourceLabel(context, title), workNumber: '', track }
  }
  // The song in the state comes first, and the context's own source is used only if the state
  // names none.
  const songId = sourceSongId(context?.state ?? {}) ?? source?.song_id
  const candidates = context?.candidates ?? []
  // Ids may be '1' in one place and 1 in another, so they are compared as numbers. An undefined id
  // becomes NaN, which equals nothing, so the search then ends at the fallback.
  const song = candidates.find(({ song_id }) => Number(song_id) === Number(songId)) ?? source
  const title = song?.title ?? ''
  return {
    label: currentSourceLabel(context, title),
    workNumber: formatWorkNumber(song?.song_id),
    track: song && trackOf(String(song.song_id), title, song, song.song_id),
  }
}
