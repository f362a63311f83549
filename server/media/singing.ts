/** The time of each sung word. The tune, the lyrics and their highlights all follow it. */
import { styles, type Style } from './styles'
import type { Arrangement, SungLine } from './arrangement'

export interface SungWord {
  /** Includes the space after the word, so that all words joined together are the line. */
  text: string
  start: number
  end: number
  /** Start of each syllable. */
  syllables: number[]
}

const oneSyllableEach = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]/u

function syllableCount(word: string): number {
  const letters = word.normalize('NFD').replace(/\p{M}/gu, '')
  const vowels = letters.match(/[aeiouyæøœ]+/gi)?.length
  if (vowels) return vowels > 1 && /[^aeiou]e$/i.test(letters) ? vowels - 1 : vowels
  return Math.max(1, Math.round(letters.replace(/[^\p{L}]/gu, '').length / 2))
}

function splitWords(text: string): { text: string; syllables: number }[] {
  if (oneSyllableEach.test(text)) {
    const sounds = /[^\p{L}]*\p{L}[\p{M}ーゃゅょっャュョッ]*[^\p{L}]*/gu
    return [...text.matchAll(sounds)].map(([part]) => ({ text: part, syllables: 1 }))
  }
  return [...text.matchAll(/\S+\s*/g)].map(([part]) => ({
    text: part,
    syllables: syllableCount(part.trim()),
  }))
}

/** Places syllables on eighths, or on sixteenths if there are many, and leaves a breath at the end of the line. */
export function singLine({ style, barSeconds }: Arrangement, line: SungLine): SungWord[] {
  const { beats }: Style = styles[style]
  const words = splitWords(line.text)
  const count = words.reduce((sum, word) => sum + word.syllables, 0)
  const beatSeconds = barSeconds / beats
  const eighths = line.bars * beats * 2
  const steps = count <= eighths - 2 ? eighths : eighths * 2
  const stepSeconds = (beatSeconds * line.bars * beats) / steps
  const sungSteps = steps * 0.8
  const stride = Math.min(sungSteps / count, steps === eighths ? 2 : 3)

  let syllable = 0
  const startOf = (index: number) => line.start + Math.round(index * stride) * stepSeconds
  return words.map(({ text, syllables }) => {
    const starts = Array.from({ length: syllables }, () => startOf(syllable++))
    return { text, start: starts[0]!, end: startOf(syllable), syllables: starts }
  })
}
