import type { PlainMessageKey } from '@/locales/translate'

/** What a user may have against a song: the server's own word, and what the user reads. */
export const feedbackReasons: [value: string, label: PlainMessageKey][] = [
  ['音质不好', 'chat.feedback.quality'],
  ['未遵循歌词', 'chat.feedback.lyrics'],
  ['未遵循风格', 'chat.feedback.style'],
  ['发音错误', 'chat.feedback.pronunciation'],
  ['敏感内容', 'chat.feedback.sensitive'],
  ['其它', 'chat.feedback.other'],
]

/** Wants a word of explanation. */
export const otherReason = '其它'
