/**
 * The stanzas from which lyrics are made. Every theme has four verses, three choruses and two bridges that can be
 * mixed, because they keep to these rules:
 *
 * - A placeholder such as `{who|you}` is replaced by a word of the user's idea, or by the text after the bar if the
 *   idea has none. It never ends a line that has to rhyme.
 * - The first verse has placeholders for `who` and `place`, the second for `time` and `thing`, the third for `who` and
 *   `time`, the fourth for `place` and `thing`. So the first two together take words of every kind, and so do the last
 *   two.
 * - A chorus begins with the title, and may have a placeholder for one word of any kind, `{hook|the moon}`, mostly in a
 *   list, where anything fits. Bridges have no placeholders.
 * - The grammar around a placeholder works with names, singulars and plurals, and with past and future times.
 */
import { stanzasOf } from '../../seed/songText'
import type { Language, Theme } from '../types'
import { arabic } from './arabic'
import { chinese } from './chinese'
import { englishAway } from './englishAway'
import { englishDays } from './englishDays'
import { englishNear } from './englishNear'
import { german } from './german'

export interface Book {
  verse: string[][]
  chorus: string[][]
  bridge: string[][]
}

const books: Record<Language, Partial<Record<Theme, string>>> = {
  en: { ...englishNear, ...englishAway, ...englishDays },
  zh: chinese,
  de: german,
  ar: arabic,
}

/** Themes to use instead, if a language has no stanzas for one. */
const nearest: Record<Theme, Theme[]> = {
  love: ['home'],
  home: [],
  friends: ['home'],
  little: ['home'],
  pet: ['home'],
  leaving: ['road'],
  road: ['leaving'],
  apart: ['missing', 'road'],
  missing: ['road'],
  party: ['friends', 'home'],
  work: ['night', 'road'],
  night: ['road'],
  brave: ['night', 'road'],
  birthday: ['party', 'friends', 'home'],
  wedding: ['love', 'home'],
  anniversary: ['love', 'home'],
  lullaby: ['little', 'home'],
  graduation: ['friends', 'home'],
  retirement: ['party', 'friends', 'home'],
  petGone: ['missing', 'road'],
  sorry: ['home'],
  thanks: ['home'],
  comfort: ['brave', 'night', 'road'],
  team: ['friends', 'home'],
  hometown: ['home'],
  feast: ['party', 'home'],
}

export function bookOf(language: Language, theme: Theme): Book {
  const shelf = books[language]
  const text = [theme, ...nearest[theme]].map((name) => shelf[name]).find(Boolean)!
  const stanzas = stanzasOf(text)
  const linesOf = (kind: keyof Book) =>
    stanzas.filter((stanza) => stanza.kind === kind).map(({ lines }) => lines)
  return { verse: linesOf('verse'), chorus: linesOf('chorus'), bridge: linesOf('bridge') }
}

/** An additional verse, for words of the idea that don't fit into the others. */
export const roomForMore: Record<Language, string[]> = {
  en: [
    'And there is room for {more|one more} beside us,',
    'pull up another chair,',
    'and there is room for {more|everyone who’s late} yet,',
    'and room for room to spare.',
  ],
  zh: [
    '给{more|后来的人}也留一个位子吧',
    '椅子再往里挪一挪',
    '给{more|迟到的人}也倒一杯热茶',
    '人多的歌才暖和',
  ],
  de: [
    'Auch {more|der Rest der Welt} gehört mit in die Strophe,',
    'rückt alle etwas ran,',
    'und {more|jeder, der zu spät kommt,} gehört dazu,',
    'so gut man rücken kann.',
  ],
  ar: [
    'وفي الأغنية مكانٌ من أجل {more|الجميع} أيضًا',
    'تعالوا، فالمقعدُ كبير',
    'ومكانٌ من أجل {more|الغائبين} معنا',
    'وما زال في الوقت كثير',
  ],
}

/** Bridges that change the mood of a song, for "sadder" and "happier". */
export const turns: Record<Language, Record<'sad' | 'bright', string[][]>> = {
  en: {
    sad: [
      ['I kept my coat on the whole evening.', 'I thought that if I sat down, I’d cry.'],
      ['Some doors you close so gently', 'that nobody hears you go.'],
    ],
    bright: [
      ['And somebody laughed, and then somebody else,', 'and nobody could say who’d started.'],
      ['The sun came in without knocking.', 'We gave it a chair.'],
    ],
  },
  zh: {
    sad: [
      ['我整晚都没有脱下外套', '怕一坐下来，就会哭'],
      ['有些门关得那么轻', '轻到没人听见谁走了'],
    ],
    bright: [
      ['有人先笑了，然后大家都笑了', '谁也说不清是谁开的头'],
      ['阳光没有敲门就进来了', '我们给它搬了张椅子'],
    ],
  },
  de: {
    sad: [
      ['Ich behielt den ganzen Abend den Mantel an.', 'Ich dachte: Wer sich setzt, der weint.'],
      ['Manche Türen schließt man so leise,', 'dass keiner hört, wie man geht.'],
    ],
    bright: [
      ['Erst lachte einer, dann lachten alle,', 'und keiner wusste mehr, warum.'],
      ['Die Sonne kam, ohne zu klopfen.', 'Wir gaben ihr einen Stuhl.'],
    ],
  },
  ar: {
    sad: [
      ['بقيتُ طوال المساء بمعطفي', 'خفتُ إن جلستُ أن أبكي'],
      ['بعضُ الأبواب تُغلَق بهدوءٍ شديد', 'فلا يسمع أحدٌ من رحل'],
    ],
    bright: [
      ['ضحك أحدُنا، ثمّ ضحكنا جميعًا', 'ولم نعرف من بدأ'],
      ['دخلت الشمسُ دون أن تطرق الباب', 'فأعطيناها كرسيًّا'],
    ],
  },
}
