/** Reads the song of a "make the same" link, and suggests a text for the composer. */
import type { ReferencedSong } from '@/composables/chat/quotedSong'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { askPatiently } from '@/services/agent/patience'
import { isSuccess } from '@/services/base/unwrap'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { positiveWhole, type ServerRecord } from '@/utils/serverFields'

const PROMPTS: Record<string, PlainMessageKey[]> = {
  style: [
    'chat.chatdetail.adapt_this_song_keeping_the_melody',
    'chat.chatdetail.keep_the_original_melody_and_lyrics',
    'chat.chatdetail.i_like_this_song_very_much',
    'chat.chatdetail.keep_the_classic_melody_and_lyrics',
  ],
  lyrics: [
    'chat.chatdetail.adapt_this_song_the_lyrics_remain',
    'chat.chatdetail.the_lyrics_here_are_ready_made',
    'chat.chatdetail.the_lyrics_are_very_touching_i',
    'chat.chatdetail.take_this_passage_as_a_basis',
  ],
}

function promptFor(coverType: string, title: string, profile: ServerRecord | null): string {
  // A prompt from the song's profile comes before the general text, which also serves when the
  // profile is null.
  if (coverType === 'inspiration') {
    return profile?.inspiration_prompt || translate('chat.creation.inspired_by_song', { title })
  }
  const prompts = PROMPTS[coverType]
  // Math.random stays below 1, so with four prompts the index runs from 0 to 3. A cover type
  // without a list gives an empty text, and useChatPage then leaves the composer as it is.
  return prompts ? translate(prompts[Math.floor(Math.random() * prompts.length)]!) : ''
}

/** Returns undefined when the song can't be read. */
export async function readQuotedSong(query: Record<string, string>) {
  const { songId, cover_type: coverType = '', source_lyrics_revision } = query
  try {
    // Both requests run at once, but only the detail is required. The profile's own catch keeps
    // its failure from rejecting the pair, while a failed detail ends in the catch below.
    const [detail, about] = await Promise.all([
      askPatiently(() => songService.getDetail(songId!), 2),
      songService.getProfile(songId!).catch(() => undefined),
    ])
    if (!isSuccess(detail) || !detail.data) return undefined
    const song: ReferencedSong = { ...mapSong(detail.data) }
    // The lyrics revision named in the link wins over the song's current one, which is used when
    // the link names none.
    song.sourceLyricsRevision = positiveWhole(source_lyrics_revision || song.lyricsRevision)
    const profile = isSuccess(about) ? about.data : null
    return { song, profile, coverType, prompt: promptFor(coverType, song.title, profile) }
  } catch (error) {
    console.warn('[ChatDetail] the song to remake was not read', error)
    return undefined
  }
}
