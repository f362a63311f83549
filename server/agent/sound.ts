/** Finds the band of the music room that comes closest to a sound told in words. */
import type { StyleName } from '../media/styles'

/** The first that fits wins: names of a style stand before instruments, these before moods. */
const signs: readonly (readonly [StyleName, RegExp])[] = [
  ['waltz', /waltz|3\/4|圆舞曲|华尔兹|walzer|فالس/i],
  ['bossa', /bossa|samba|巴萨|波萨/i],
  ['synthwave', /synth ?wave|synth|retro|80s|合成器|复古/i],
  ['house', /house|disco|dance|edm|techno|club|舞曲|电子|迪斯科|tanz/i],
  ['lofi', /lo-?fi|hip-?hop|rap|chill|低保真|说唱/i],
  ['city', /city ?pop|funk|soul|r&b|jazz|城市流行|爵士|放克/i],
  ['oud', /\boud\b|arab|qanun|عود|قانون|阿拉伯/i],
  ['rock', /rock|punk|metal|摇滚|朋克|روك/i],
  ['ambient', /ambient|meditat|drone|氛围|冥想/i],
  ['indie', /indie|pop|upbeat|独立|流行|بوب/i],
  ['folk', /folk|country|guitar|ukulele|民谣|吉他|gitarre|غيتار/i],
  ['ballad', /ballad|piano|strings|抒情|钢琴|klavier|بيانو/i],
]

export function styleOf(sound: string, tags: string | string[] = []): StyleName {
  const words = `${sound} ${String(tags)}`
  return signs.find(([, sign]) => sign.test(words))?.[0] ?? 'folk'
}
