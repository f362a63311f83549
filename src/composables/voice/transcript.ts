/** The speech service's text, sentence by sentence. */
import { asRecord } from '@/utils/serverFields'
import type { RecognitionPreview } from './recognition'

/** English words need a space between them, Chinese sentences none. */
export const joinRecognitionText = (pieces: string[]): string =>
  pieces
    .map((piece) => piece.trim())
    .filter(Boolean)
    .reduce((text, piece) => {
      const needsSpace = /[a-z\d]$/i.test(text) && /^[a-z\d]/i.test(piece)
      return text + (needsSpace ? ' ' : '') + piece
    }, '')

export interface SpeechMessage {
  /** 0 on success. */
  code: number
  message: string
  isFinal: boolean
  sentenceId: string
  /** The text of this sentence won't change any more. */
  isStable: boolean
  text: string
}

/** Throws for invalid JSON. The fields have more than one spelling. */
export function readSpeechMessage(data: string): SpeechMessage {
  const body = asRecord(JSON.parse(data))
  const result = asRecord(body.result)
  const update = body.result && typeof body.result === 'object' ? result : body
  const type = update.sentence_type ?? update.sentenceType ?? update.slice_type
  const text = update.voice_text_str ?? update.voiceTextStr ?? update.text ?? update.result
  return {
    code: Number(body.code ?? 0),
    message: String(body.message ?? '').trim(),
    isFinal: Number(body.final ?? result.final) === 1,
    sentenceId: String(update.sentence_id ?? update.sentenceId ?? update.index ?? ''),
    isStable: Number(type) === 1 || Number(type) === 2,
    text: typeof text === 'string' ? text.trim() : '',
  }
}

export function createTranscript() {
  /** Confirmed sentences, in the order in which they were first heard. */
  const confirmed = new Map<string, string>()
  let draft = { id: '', text: '' }

  const confirmedText = () => joinRecognitionText([...confirmed.values()])

  return {
    add({ sentenceId, isStable, text }: SpeechMessage): void {
      if (!text) return
      const id = sentenceId || draft.id
      if (!isStable) draft = { id, text }
      else {
        confirmed.set(id || `sentence_${confirmed.size}`, text)
        if (!id || id === draft.id) draft = { id: '', text: '' }
      }
    },
    confirmedText,
    preview(): RecognitionPreview {
      const text = confirmedText()
      const displayText = joinRecognitionText([text, draft.text])
      return { confirmedText: text, draftText: draft.text, displayText }
    },
  }
}
