/** Sentences that the app puts into the composer beside a quoted song. They say how, never what about. */
import continued from '@/locales/en/chatContinuation'
import english from '@/locales/en/chatCreation'
import { appSentences } from '../appSentences'

const KEYS = [
  'adapt_this_song_keeping_the_melody',
  'keep_the_original_melody_and_lyrics',
  'i_like_this_song_very_much',
  'keep_the_classic_melody_and_lyrics',
  'adapt_this_song_the_lyrics_remain',
  'the_lyrics_here_are_ready_made',
  'the_lyrics_are_very_touching_i',
  'take_this_passage_as_a_basis',
].map((name) => `chat.chatdetail.${name}`)

let sentences: RegExp[] | undefined

export function isRemixSentence(text: string): boolean {
  sentences ??= [
    ...appSentences('chatCreation', english, KEYS),
    ...appSentences('chatContinuation', continued, ['chat.creation.inspired_by_song']),
  ]
  return sentences.some((sentence) => sentence.test(text.trim()))
}
