/** Translates the technical names that the director uses for ways to make a film. */
import { translate } from '@/locales/translate'

const LABELS = {
  faithful: 'video_agent.director.mode_recreate',
  reference: 'video_agent.director.mode_reference',
  original: 'video_agent.director.mode_original',
} as const

const WORDS = /内化爆点|\b(faithful|reference|original)\b(\s*模式|\s+mode\b)?/gi
const CHINESE_BEFORE = /\p{Script=Han}\s?$/u
const CHINESE_AFTER = /^\s?\p{Script=Han}/u

/**
 * Leaves "Use your reference photo" as it is, but replaces "reference mode", "用reference拍" and the word
 * alone.
 */
export function localizeModeWords(text: unknown): string {
  if (typeof text !== 'string') return ''
  return text.replace(WORDS, (found, word?: string, mode?: string, at = 0) => {
    const label = LABELS[(word?.toLowerCase() ?? 'reference') as keyof typeof LABELS]
    const isMode =
      !word ||
      mode ||
      found === text.trim() ||
      CHINESE_BEFORE.test(text.slice(0, at)) ||
      CHINESE_AFTER.test(text.slice(at + found.length))
    return isMode ? translate(label) : found
  })
}
