/*
 * Checks how the lyrics text and the server's answer together decide whether a song is
 * instrumental, and how a lyrics file is saved. `wordsOf` makes the song with its own lyrics,
 * while `answer` sets what the server tells about them. The file saver and the address request are
 * faked, so the tests look at the arguments that reach the saver.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import * as saver from '@/composables/files/saveFile'
import * as feedback from '@/runtime/feedback'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { useSongWords } from './useSongWords'

const wordsOf = (lyrics: string, id = 5) =>
  useSongWords(shallowRef<ClientSong | undefined>(mapSong({ id, title: 'Tin Roof', lyrics })))
const answer = (data: object) =>
  vi.spyOn(songService, 'getPlainLrcLyrics').mockResolvedValue({ status: 20000, data })

beforeEach(() => {
  vi.spyOn(saver, 'qovaSaveFile').mockResolvedValue(undefined)
  vi.spyOn(songService, 'getSecureDownloadUrl').mockResolvedValue({
    url: 'https://a.example/lrc',
    expiresIn: 600,
    downloadId: 'dl_1',
  })
})

// The song's own text wins if there is any: case 1 has only a section name and a remark, so
// nothing sung is left although the server reports lyrics. Without text the server decides, as in
// cases 3 and 4. Case 3 shows that an empty LRC text alone doesn't make a song instrumental.
it.each([
  { id: 1, lyrics: '[Intro]\n(humming)\n[Outro]', told: true, isInstrumental: true },
  { id: 2, lyrics: '[Verse]\nThe roof (oh) is hot', told: false, isInstrumental: false },
  { id: 3, lyrics: '', told: true, lrc: '', isInstrumental: false },
  { id: 4, lyrics: '', told: false, isInstrumental: true },
])('lyrics $lyrics, has_lyrics $told: instrumental is $isInstrumental', async (song) => {
  answer({ has_lyrics: song.told, lrc_lyrics: song.lrc ?? '[00:01.00]La' })
  const lyrics = wordsOf(song.lyrics, song.id)
  await lyrics.load()
  expect(lyrics.isInstrumental.value).toBe(song.isInstrumental)
})

// Revision 3 is fetched from an address, while revision 0 means there is no counting, so the
// loaded text itself becomes the file.
it.each([
  { revision: 3, saved: { url: 'https://a.example/lrc', dedupeKey: 'song:5:lyrics:lrc:3' } },
  { revision: 0, saved: { content: 'La', dedupeKey: 'song:5:lyrics:lrc:0' } },
])('saves the lyrics of revision $revision once when tapped twice', async ({ revision, saved }) => {
  answer({ has_lyrics: true, lrc_lyrics: 'La', revision })
  const lyrics = wordsOf('La')
  // The second call finds the format's key taken and returns without saving.
  await Promise.all([lyrics.save('lrc'), lyrics.save('lrc')])
  const file = expect.objectContaining({ ...saved, isText: true, lineEnding: 'crlf' })
  expect(saver.qovaSaveFile).toHaveBeenCalledExactlyOnceWith(file)
  // The answer has no `srt_content`, so the text is empty and `save` ends before it reaches the
  // saver.
  await lyrics.save('srt') // the song has no SRT file
  expect(saver.qovaSaveFile).toHaveBeenCalledOnce()
})

it('shows an error if the lyrics cannot be loaded', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(songService, 'getPlainLrcLyrics').mockRejectedValue(new Error('offline'))
  const toast = vi.spyOn(feedback, 'showToast').mockReturnValue()
  // The song has its own lyrics, but files are made from the server's answer, so saving still
  // fails without it.
  await wordsOf('La').save('lrc')
  expect(toast).toHaveBeenCalledOnce()
})
