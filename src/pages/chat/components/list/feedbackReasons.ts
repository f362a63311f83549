import type { PlainMessageKey } from '@/locales/translate'

/** Reasons for disliking a song: the server's word and the text for the user. */
export const feedbackReasons: [value: string, label: PlainMessageKey][] = [
  ['音质不好', 'chat.feedback.quality'],
  ['未遵循歌词', 'chat.feedback.lyrics'],
  ['未遵循风格', 'chat.feedback.style'],
  ['发音错误', 'chat.feedback.pronunciation'],
  ['敏感内容', 'chat.feedback.sensitive'],
  ['其它', 'chat.feedback.other'],
]

/** The reason that the user can explain in their own words. */
export const otherReason = '其它'
