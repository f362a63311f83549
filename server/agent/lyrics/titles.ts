/** Titles of songs, some with a word of the idea. Every chorus begins with the title, so it is written to be sung. */
import type { Language, Theme } from '../types'

/**
 * Each pattern has exactly one placeholder, which tells the kind of word it needs. Unlike those in
 * the stanzas, these have no text after a bar to fall back on, so a pattern is of use only if the
 * idea has such a word.
 */
export const titlesWithWords: Record<Language, string[]> = {
  en: [
    'Postcards from {place}',
    'All the way to {place}',
    'Save me some of {place}',
    'Hold on to {time}',
    'All of {time}',
    'Save a seat for {who}',
    'Sing it like {who}',
    'Here’s to {thing}',
    'Don’t forget {thing}',
  ],
  zh: [
    '{place}寄来的信',
    '把{time}留住',
    '唱给{who}听',
    '{thing}之歌',
    '{place}的灯',
    '关于{thing}的一切',
  ],
  de: [
    'Einmal {place} und zurück',
    'Das Wort {place}',
    'Ein Lied für {who}',
    'Bis {time}',
    '{thing} für alle',
  ],
  ar: ['رسالة من {place}', 'أغنية إلى {who}', 'موعدنا {time}', 'حكاية {thing}'],
}

/**
 * Themes without an entry, such as `birthday`, get the titles of `home`. That entry must therefore
 * stay, although the type would allow its removal.
 */
const english: Partial<Record<Theme, string[]>> = {
  love: ['Cold feet next to mine', 'Clover in a book', 'Say it slow', 'One more time around'],
  home: ['The table’s never full', 'Until it’s ready', 'Pencil on the doorframe', 'Woodsmoke'],
  friends: ['Ring me when it’s late', 'The longest way home', 'Never cool', 'Spinach'],
  little: ['The second shift', 'Ten small toes', 'A woolly hat morning', 'Nobody would swap'],
  pet: ['Four feet on the floor', 'The ham is gone', 'Ruler of the hallway', 'No shame'],
  leaving: ['Two good songs by car', 'Hum, and I’ll hum back', 'Door ajar', 'Wave once more'],
  road: ['Smaller road', 'Not lost, just late', 'Windows down', 'Missing the turn'],
  apart: ['Nearly fine', 'The better boat', 'Half the bed', 'What winter brings'],
  missing: ['Your mints in my coat', 'A bigger house', 'Stay as long as you like', 'Blackbird'],
  party: ['Everybody up', 'Glitter on my one good vest', 'Windows wide', 'Two straight, one bent'],
  work: ['Nothing else to do', 'The world had lunch', 'Five to nine', 'How to swim'],
  night: ['A train full of bees', 'Lights green for show', 'Tap on the wall', 'Second midnight'],
  brave: ['One good match', 'From the top', 'Castanet knees', 'Only a sky'],
}

/**
 * A theme that is absent here, such as `road`, gets the four general titles in `plainTitles`, not
 * those of `home` as in English.
 */
const chinese: Partial<Record<Theme, string[]>> = {
  leaving: ['两首歌的距离', '一碗面的路程', '转弯再挥手', '带上风'],
  love: ['晚点的公交车', '背面的晚安', '跑调三条街', '再转一圈'],
  missing: ['口袋里的糖', '唱错的那一句', '台阶还宽', '换人在哼'],
  home: ['煮到好为止', '桌子坐不满', '又是六岁', '门框上的铅笔线'],
  friends: ['最远的一条路', '我们从来不酷', '最后一串烤肉', '云在散步'],
  night: ['敲敲墙', '红绿灯的演出', '叶子的形状', '天空借我住'],
  pet: ['证据不足', '走廊的国王', '四只脚', '罐头一响'],
}

/**
 * These languages have one list for all themes, so its titles must suit a sad song as well as a
 * party.
 */
const others: Record<'de' | 'ar', string[]> = {
  de: [
    'Tür nur angelehnt',
    'Wink noch mal',
    'Laut und schief',
    'Der letzte Tee',
    'Rück ein Stück heran',
  ],
  ar: ['الباب المفتوح', 'دندنة', 'السطر التالي', 'قرّبوا الكراسي', 'شاي وحكاية'],
}

/**
 * Finds titles that need no word of the idea. The theme counts only in English and Chinese. Most
 * results are the lists above themselves, not copies, so a caller that sorts or changes one in
 * place would change it for later songs too.
 */
export function plainTitles(language: Language, theme: Theme): string[] {
  if (language === 'en') return english[theme] ?? english.home!
  if (language === 'zh') return chinese[theme] ?? ['慢慢唱', '今天的光', '小小的一步', '留一盏灯']
  return others[language]
}
