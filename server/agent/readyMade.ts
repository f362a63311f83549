/** Sentences that the app sends for its user. They say what to do, but never what the song is about. */
import continued from '@/locales/en/chatContinuation'
import english from '@/locales/en/chatCreation'
import { appSentences } from '../appSentences'

const REMIX = [
  'adapt_this_song_keeping_the_melody',
  'keep_the_original_melody_and_lyrics',
  'i_like_this_song_very_much',
  'keep_the_classic_melody_and_lyrics',
  'adapt_this_song_the_lyrics_remain',
  'the_lyrics_here_are_ready_made',
  'the_lyrics_are_very_touching_i',
  'take_this_passage_as_a_basis',
].map((name) => `chat.chatdetail.${name}`)

const loadSentences = () => ({
  remix: [
    ...appSentences('chatCreation', english, REMIX),
    ...appSentences('chatContinuation', continued, ['chat.creation.inspired_by_song']),
  ],
  look: appSentences('chatContinuation', continued, ['chat.creation.attachment_only_prompt']),
})
let sentences: ReturnType<typeof loadSentences> | undefined

/** "remix" sentences come with a quoted song, "look" sentences with a file that has no text. */
export function isReadyMade(text: string, kind: keyof ReturnType<typeof loadSentences>): boolean {
  sentences ??= loadSentences()
  return sentences[kind].some((sentence) => sentence.test(text.trim()))
}
