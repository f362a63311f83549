/** The chat's phrases while the agent is at work. */
import type { PlainMessageKey } from '@/locales/translate'
import { attachmentKind } from '@/utils/chat/attachmentUrl'

export type ThinkingCategory =
  | 'analyzing'
  | 'arranging'
  | 'empathizing'
  | 'producing'
  | 'reading_file'
  | 'refining'
  | 'viewing_image'
  | 'viewing_video'
  | 'writing_lyrics'

/**
 * `satisfies` makes a category without phrases a type error, and `as const` keeps each entry a
 * pair of literal keys. The order in a pair matters: a conversation's first turn takes index 0
 * directly, so that its phrase doesn't change.
 */
export const thinkingPhraseKeys = {
  analyzing: ['chat.thinking.analyzing.primary', 'chat.thinking.analyzing.alternate'],
  arranging: ['chat.thinking.arranging.primary', 'chat.thinking.arranging.alternate'],
  empathizing: ['chat.thinking.empathizing.primary', 'chat.thinking.empathizing.alternate'],
  producing: ['chat.thinking.producing.primary', 'chat.thinking.producing.alternate'],
  reading_file: ['chat.thinking.reading_file.primary', 'chat.thinking.reading_file.alternate'],
  refining: ['chat.thinking.refining.primary', 'chat.thinking.refining.alternate'],
  viewing_image: ['chat.thinking.viewing_image.primary', 'chat.thinking.viewing_image.alternate'],
  viewing_video: ['chat.thinking.viewing_video.primary', 'chat.thinking.viewing_video.alternate'],
  writing_lyrics: [
    'chat.thinking.writing_lyrics.primary',
    'chat.thinking.writing_lyrics.alternate',
  ],
} as const satisfies Record<ThinkingCategory, readonly PlainMessageKey[]>

/**
 * Picks one of the two phrases at random on each call, so two calls for one category may differ.
 * Keep the result if the phrase must stay the same.
 */
export function getThinkingKey(category: ThinkingCategory): PlainMessageKey {
  const [primary, alternate] = thinkingPhraseKeys[category]
  return Math.random() < 0.5 ? primary : alternate
}

const SHORT_SIGH = 5

/** Phrases for a conversation's first turn, in which the agent looks at the attachments. */
export function firstThinkingCategory(text: string, urls: string[]): ThinkingCategory {
  // The checks below run in order and the first match wins: a text that mentions a video but comes
  // with an image yields "viewing_image". Words alone are enough, even without an attachment.
  const kinds = new Set(urls.map(attachmentKind))
  // Only texts of up to four characters count: "好累" is a sigh, while a longer text with the same
  // word goes on to the other checks.
  if (text.length < SHORT_SIGH && /哭|累|难过/.test(text)) return 'empathizing'
  if (/图|照/.test(text) || kinds.has('image')) return 'viewing_image'
  if (text.includes('视频') || kinds.has('video')) return 'viewing_video'
  return /文件|文档/.test(text) ? 'reading_file' : 'analyzing'
}
