/*
 * Checks where `joinTexts` puts a space between pieces in Latin, Chinese, Lao and Arabic script;
 * after an empty piece, as in the last row, it adds none.
 */
import { expect, it } from 'vitest'
import { joinTexts } from './joinRuns'

it.each([
  [['We store', 'voice data', ', never names.'], 'We store voice data, never names.'],
  [['We store ', 'voice data'], 'We store voice data'],
  [['我们会收集', '手机号', '。'], '我们会收集手机号。'],
  [['分离音轨', '· 5 积分'], '分离音轨 · 5 积分'],
  [['ລະບົບ:', 'ເບີໂທລະສັບ'], 'ລະບົບ: ເບີໂທລະສັບ'],
  [['', 'نحفظ', 'صوتك'], 'نحفظ صوتك'],
])('puts %j together as one sentence', (pieces, sentence) => {
  expect(joinTexts(...pieces)).toBe(sentence)
})
