/** Describes each style of music in words, and finds the style that a user's words describe. */
import type { StyleName } from '../media/styles'
import { styles } from '../media/styles'
import type { Language } from './types'

/**
 * What is known of one style. The data is used in two directions: a new description is built from
 * `words`, and `styleOf` later finds the style again from that written text through the patterns
 * in `signs`. The tempo isn't kept here but comes from the music room's `styles`, through
 * `usualTempo`.
 */
interface Sound {
  /** The accent colour of a plan in this style. */
  colour: string
  /**
   * Coarser than the sentence in `words`: the walking bass of city has no entry, because
   * `Instrument` knows no bass, and the soft brushes of folk aren't listed as drums.
   */
  instruments: Instrument[]
  /** Moods by which wishes such as "warm" or "loud" find the style. */
  feel: Feel[]
  /** The plan's name, its sound and its tags in each language. The first tag is the style's own name. */
  words: Record<Language, [plan: string, sound: string, ...tags: string[]]>
}

/**
 * A closed list, apart from the words users read. "oud" is also the name of a style, so the two
 * types overlap in that one word.
 */
export type Instrument = 'guitar' | 'piano' | 'drums' | 'synth' | 'strings' | 'oud' | 'organ'
/**
 * A style may have several feelings, and `styleFor` weighs them against a mood. House is
 * danceable, bright and loud, so it suits a happy mood but gives way to folk for a calm one.
 */
export type Feel = 'warm' | 'bright' | 'calm' | 'loud' | 'sad' | 'dance'

/**
 * The record type demands an entry for each style and each language. The wording matters to the
 * code: each sound sentence contains a word that `signs` leads back to the same style, and a new
 * sentence needs one too, or `styleOf` would take the song for another style. Its commas matter as
 * well, because `withSound` splits the sentence there and removes exactly those pieces when the
 * style changes. After a rewording, descriptions written earlier keep their old pieces through
 * such a change.
 */
export const sounds: Record<StyleName, Sound> = {
  folk: {
    colour: '#D08C4A',
    instruments: ['guitar'],
    feel: ['warm', 'calm'],
    words: {
      en: [
        'By the kitchen window',
        'Warm folk, fingerpicked guitar, soft brushes',
        'folk',
        'guitar',
        'warm',
      ],
      zh: ['窗边的木吉他', '温暖民谣，指弹木吉他，轻柔鼓刷', '民谣', '吉他', '温暖'],
      de: [
        'Am Küchenfenster',
        'Warmer Folk, gezupfte Gitarre, leise Besen',
        'Folk',
        'Gitarre',
        'warm',
      ],
      ar: ['عند نافذة المطبخ', 'فولك دافئ، غيتار هادئ', 'فولك', 'غيتار', 'دافئ'],
    },
  },
  indie: {
    colour: '#5FA777',
    instruments: ['guitar', 'drums'],
    feel: ['bright', 'warm'],
    words: {
      en: [
        'Windows down',
        'Bright indie pop, strummed guitar, handclaps',
        'indie',
        'guitar',
        'bright',
      ],
      zh: ['摇下车窗', '明亮独立流行，扫弦吉他，拍手', '独立流行', '吉他', '明亮'],
      de: ['Fenster runter', 'Heller Indie-Pop, Gitarre, Klatschen', 'Indie', 'Gitarre', 'hell'],
      ar: ['النوافذ مفتوحة', 'إندي بوب مشرق، غيتار وتصفيق', 'إندي', 'غيتار', 'مشرق'],
    },
  },
  lofi: {
    colour: '#7C83B8',
    instruments: ['piano', 'drums'],
    feel: ['calm', 'warm'],
    words: {
      en: ['Half past midnight', 'Lo-fi beat, dusty keys, close voice', 'lo-fi', 'mellow', 'close'],
      zh: ['十二点半的耳机', '低保真节拍，旧电钢，贴耳人声', '低保真', '慵懒', '贴近'],
      de: ['Halb eins nachts', 'Lo-Fi-Beat, staubige Tasten, nahe Stimme', 'Lo-Fi', 'ruhig', 'nah'],
      ar: ['بعد منتصف الليل', 'لو-فاي هادئ، مفاتيح قديمة', 'لو-فاي', 'هادئ', 'قريب'],
    },
  },
  bossa: {
    colour: '#E0A458',
    instruments: ['guitar', 'drums'],
    feel: ['warm', 'bright', 'calm'],
    words: {
      en: [
        'Barefoot on tiles',
        'Soft bossa nova, nylon guitar, shaker',
        'bossa nova',
        'nylon guitar',
        'sunny',
      ],
      zh: ['赤脚踩着瓷砖', '轻柔巴萨诺瓦，尼龙吉他，沙锤', '巴萨诺瓦', '尼龙吉他', '晴朗'],
      de: [
        'Barfuß auf Fliesen',
        'Sanfte Bossa Nova, Nylongitarre, Shaker',
        'Bossa Nova',
        'Gitarre',
        'sonnig',
      ],
      ar: ['حافيًا على البلاط', 'بوسا نوفا ناعمة، غيتار نايلون', 'بوسا نوفا', 'غيتار', 'مشمس'],
    },
  },
  ballad: {
    colour: '#9A7BB0',
    instruments: ['piano', 'strings'],
    feel: ['calm', 'sad', 'warm'],
    words: {
      en: [
        'One lamp, one piano',
        'Slow ballad, felt piano, a breath of strings',
        'ballad',
        'piano',
        'slow',
      ],
      zh: ['一盏灯，一架钢琴', '慢板抒情，毛毡钢琴，一点弦乐', '抒情', '钢琴', '慢'],
      de: [
        'Eine Lampe, ein Klavier',
        'Langsame Ballade, Klavier, etwas Streicher',
        'Ballade',
        'Klavier',
        'langsam',
      ],
      ar: ['مصباح وبيانو', 'بالاد بطيئة، بيانو ووتريات', 'بالاد', 'بيانو', 'بطيء'],
    },
  },
  city: {
    colour: '#E06C75',
    instruments: ['piano', 'drums'],
    feel: ['bright', 'dance'],
    words: {
      en: [
        'Neon after work',
        'City pop, electric piano, walking bass',
        'city pop',
        'groovy',
        'neon',
      ],
      zh: ['下班后的霓虹', '城市流行，电钢琴，行走贝斯', '城市流行', '律动', '霓虹'],
      de: [
        'Neon nach Feierabend',
        'City-Pop, E-Piano, laufender Bass',
        'City-Pop',
        'groovig',
        'Neon',
      ],
      ar: ['نيون بعد العمل', 'سيتي بوب، بيانو كهربائي وباص', 'سيتي بوب', 'إيقاعي', 'نيون'],
    },
  },
  synthwave: {
    colour: '#C061CB',
    instruments: ['synth', 'drums'],
    feel: ['loud', 'sad'],
    words: {
      en: [
        'Tail lights',
        'Synthwave, slow arpeggios, wide pads',
        'synthwave',
        'retro',
        'night drive',
      ],
      zh: ['尾灯很长', '合成器浪潮，缓慢琶音，宽阔铺底', '合成器浪潮', '复古', '夜行'],
      de: [
        'Rücklichter',
        'Synthwave, langsame Arpeggien, weite Flächen',
        'Synthwave',
        'retro',
        'Nachtfahrt',
      ],
      ar: ['أضواء خلفية', 'سينثويف، أربيجيو بطيء', 'سينثويف', 'ريترو', 'ليلي'],
    },
  },
  house: {
    colour: '#2FB5C7',
    instruments: ['organ', 'drums'],
    feel: ['dance', 'bright', 'loud'],
    words: {
      en: [
        'The floor gives a little',
        'Deep house, organ stabs, four to the floor',
        'house',
        'dance',
        'uplifting',
      ],
      zh: ['地板微微发烫', '深度浩室，风琴切分，四四拍舞曲', '浩室', '舞曲', '振奋'],
      de: ['Der Boden federt', 'Deep House, Orgel, gerader Beat', 'House', 'Tanz', 'treibend'],
      ar: ['الأرض ترقص', 'هاوس عميق، أورغن وإيقاع راقص', 'هاوس', 'رقص', 'حماسي'],
    },
  },
  waltz: {
    colour: '#C98B9B',
    instruments: ['piano'],
    feel: ['warm', 'calm'],
    words: {
      en: [
        'Three steps round the table',
        'Kitchen waltz, upright piano, a little sway',
        'waltz',
        'piano',
        'tender',
      ],
      zh: ['绕着桌子转三步', '厨房圆舞曲，立式钢琴，轻轻摇摆', '圆舞曲', '钢琴', '温柔'],
      de: [
        'Drei Schritte um den Tisch',
        'Küchenwalzer, Klavier, ein wenig Schwung',
        'Walzer',
        'Klavier',
        'zart',
      ],
      ar: ['ثلاث خطوات حول الطاولة', 'فالس هادئ، بيانو', 'فالس', 'بيانو', 'رقيق'],
    },
  },
  oud: {
    colour: '#B5803C',
    instruments: ['oud', 'drums'],
    feel: ['warm', 'sad'],
    words: {
      en: ['Old courtyard', 'Oud and frame drum, an old courtyard', 'oud', 'frame drum', 'dusk'],
      zh: ['老院子的回声', '乌德琴与手鼓，老院子的混响', '乌德琴', '手鼓', '黄昏'],
      de: [
        'Alter Innenhof',
        'Oud und Rahmentrommel, ein alter Innenhof',
        'Oud',
        'Rahmentrommel',
        'Dämmerung',
      ],
      ar: ['فناء قديم', 'عود ودفّ، صدى فناء قديم', 'عود', 'دفّ', 'غروب'],
    },
  },
  rock: {
    colour: '#D9534F',
    instruments: ['guitar', 'drums'],
    feel: ['loud'],
    words: {
      en: [
        'Louder than the wind',
        'Driving rock, loud guitars, big drums',
        'rock',
        'electric guitar',
        'loud',
      ],
      zh: ['比风更响', '有力摇滚，电吉他，大鼓', '摇滚', '电吉他', '响亮'],
      de: [
        'Lauter als der Wind',
        'Treibender Rock, laute Gitarren, große Trommeln',
        'Rock',
        'E-Gitarre',
        'laut',
      ],
      ar: ['أعلى من الريح', 'روك قويّ، غيتار كهربائي', 'روك', 'غيتار كهربائي', 'صاخب'],
    },
  },
  ambient: {
    colour: '#6FA8A1',
    instruments: ['synth', 'piano'],
    feel: ['calm'],
    words: {
      en: [
        'Almost silence',
        'Ambient, bells and long pads, no drums',
        'ambient',
        'bells',
        'floating',
      ],
      zh: ['几乎无声', '氛围音乐，铃声与长音，无鼓', '氛围', '铃声', '漂浮'],
      de: [
        'Fast Stille',
        'Ambient, Glocken und lange Flächen, ohne Schlagzeug',
        'Ambient',
        'Glocken',
        'schwebend',
      ],
      ar: ['يكاد يكون صمتًا', 'أمبينت، أجراس ونغمات طويلة', 'أمبينت', 'أجراس', 'عائم'],
    },
  },
}

/** Names of styles, and in the last two rows instruments that suggest one. The first match wins. */
const signs: readonly (readonly [StyleName, RegExp])[] = [
  ['waltz', /waltz|walzer|3\/4|圆舞曲|华尔兹|فالس/i],
  ['bossa', /bossa|samba|巴萨|波萨|بوسا/i],
  ['synthwave', /synth ?wave|synth|\b80s\b|合成器|سينث/i],
  ['city', /city[ -]?pop|funk|soul|r&b|jazz|城市流行|爵士|放克|سيتي بوب|جاز/i],
  [
    'house',
    /\bdeep house\b|\bhouse (music|beats?|tracks?)\b|disco|dance|\bedm\b|techno|\btanz|浩室|舞曲|电子|迪斯科|هاوس|رقص/i,
  ],
  ['lofi', /lo-?fi|hip-?hop|\brap\b|低保真|说唱|嘻哈|لو-فاي|راب/i],
  ['oud', /\boud\b|qanun|乌德|عود|قانون/i],
  ['rock', /\brock|punk|metal|摇滚|朋克|روك/i],
  ['ambient', /ambient|drone|氛围|أمبينت/i],
  ['ballad', /ballad|抒情|بالاد/i],
  ['indie', /indie|\bpop\b|独立|流行|إندي|بوب/i],
  ['folk', /folk|country|民谣|乡村|فولك/i],
  ['folk', /guitar|ukulele|gitarre|吉他|غيتار/i],
  ['ballad', /piano|strings|klavier|钢琴|弦乐|بيانو/i],
]

/** The style that a text names, if any. */
export function namedStyle(text: string): StyleName | undefined {
  // Leaves out the two instrument rows, so "sad piano" names no style here, while `styleOf` makes
  // it a ballad. This relies on those rows being the last two: another instrument row must go at
  // the end, and the count must grow with it.
  return signs.slice(0, -2).find(([, sign]) => sign.test(text))?.[0]
}

/** The style that fits the description of a sound best: folk, if the description suggests none. */
export function styleOf(sound: string, tags: string | string[] = []): StyleName {
  // The description and the tags are tried one after the other, not as one text, so the
  // description wins even if a tag's row stands higher. "Warm folk" with the tag "waltz" is folk,
  // though joined together they would give waltz. A list of tags becomes one text with commas, and
  // an empty one matches no row.
  const words = [sound, String(tags)]
  for (const word of words) {
    // The order of the rows decides between overlapping words. 圆舞曲 contains 舞曲, so waltz must
    // stand before house, and 城市流行 contains 流行, so city must stand before indie. The patterns have
    // no global flag, so `test` remembers nothing between calls.
    const found = signs.find(([, sign]) => sign.test(word))
    if (found) return found[0]
  }
  // With this fallback the result is always a key of `sounds`, and callers can look it up without
  // a check.
  return 'folk'
}

/**
 * Reads "96 bpm", "96bpm" and "96 BPM". Only whole numbers directly before the unit count.
 */
const bpm = /(\d{2,3})\s*bpm/i

/** The tempo that a sound names, in beats per minute. */
export function tempoOf(sound: string): number | undefined {
  // Without a match this is NaN, which fails both comparisons below and so ends as undefined. Only
  // the first number with "bpm" is read: in "300 bpm, later 90 bpm" the 90 is never tried.
  const tempo = Number(bpm.exec(sound)?.[1])
  // Both limits are included. Outside them the text counts as having no tempo, and `withSound`
  // starts from the usual one instead.
  return tempo >= 40 && tempo <= 220 ? tempo : undefined
}

/**
 * The middle of the style's range. It goes into each new description, and it is the starting point
 * for "faster" and "slower" if the text names no tempo.
 */
export function usualTempo(style: StyleName): number {
  const [slowest, fastest] = styles[style].tempo
  // A range from 70 to 85 gives 77.5 and so 78. The rounding matters, because `tempoOf` could not
  // read "77.5 bpm" back from a description.
  return Math.round((slowest + fastest) / 2)
}
