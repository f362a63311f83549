/** The agent's remarks about pictures and tunes. */
import type { ColourName } from '../../media/pictureLook'
import type { Tune } from '../../media/tune'
import type { Language, SeenPicture } from '../types'

/**
 * The pieces from which one language describes a picture or a tune. `mostly`, `halves`, `light`
 * and `taken` give fragments without a final stop; `tellOfPicture` joins them, and `picture` wraps
 * the result into a sentence. `tune`, in contrast, returns finished sentences.
 */
interface SenseWords {
  colours: Record<ColourName, string>
  /** Each covers six hours, starting at midnight. */
  times: [night: string, morning: string, afternoon: string, evening: string]
  /**
   * `name` is undefined when the file name says nothing about the picture; each language then
   * falls back to its words for "your picture".
   */
  picture(name: string | undefined, looks: string): string
  mostly(colours: string[]): string
  halves(above: string, below: string): string
  /**
   * A picture may have no light worth mentioning. That case is left out of the keys here, and
   * `tellOfPicture` checks for it before the lookup.
   */
  light: Record<NonNullable<SeenPicture['light']>, string>
  /**
   * `time` is an entry of `times` and `month` is a name already in the right language. The entries
   * are phrased to fit this template, so change the two together.
   */
  taken(time: string, month: string): string
  askAbout: string
  tune(tune: Tune): string
  threeWays: string
}

/**
 * Typed by `Language`, so the compiler asks for a complete set of words as soon as a language is
 * added.
 */
const words: Record<Language, SenseWords> = {
  en: {
    colours: {
      ...{ red: 'red', orange: 'orange', yellow: 'yellow', green: 'green', blue: 'blue' },
      ...{ violet: 'violet', pink: 'pink', brown: 'brown' },
      ...{ white: 'white', grey: 'grey', black: 'black' },
    },
    times: ['night', 'morning', 'afternoon', 'evening'],
    picture: (name, looks) => `I’ve looked at ${name ? `“${name}”` : 'your picture'}: ${looks}.`,
    // Links every colour with the same word and no commas: three colours give "mostly blue and
    // green and grey".
    mostly: (colours) => `mostly ${colours.join(' and ')}`,
    halves: (above, below) => `${above} above and ${below} below`,
    light: {
      left: 'something bright on the left',
      middle: 'something bright in the middle',
      right: 'something bright on the right',
    },
    taken: (time, month) => `taken one ${time} in ${month}`,
    askAbout:
      'I can’t tell who or what it is to you, though. Say it in a sentence, and it can be sung.',
    tune: ({ seconds, notes, isLow, ends }) =>
      notes === 0
        ? `I’ve listened to all ${seconds} seconds, but couldn’t make out a tune; the song will lean on the recording as it is.`
        : `I’ve listened: ${seconds} seconds, some ${notes} notes, rather ${isLow ? 'low' : 'high'}, and it ends ${{ higher: 'higher than it began', lower: 'lower than it began', home: 'where it began' }[ends]}. The song will lean on it.`,
    threeWays: 'Here are three ways to sing it.',
  },
  zh: {
    colours: {
      ...{ red: '红色', orange: '橙色', yellow: '黄色', green: '绿色', blue: '蓝色' },
      ...{ violet: '紫色', pink: '粉色', brown: '棕色' },
      ...{ white: '白色', grey: '灰色', black: '黑色' },
    },
    times: ['夜里', '早上', '下午', '傍晚'],
    picture: (name, looks) => `${name ? `“${name}”` : '你的照片'}我看过了：${looks}。`,
    mostly: (colours) => `大片的${colours.join('和')}`,
    halves: (above, below) => `上面是${above}，下面是${below}`,
    light: { left: '左边有一处很亮', middle: '中间有一处很亮', right: '右边有一处很亮' },
    taken: (time, month) => `拍于${month}的一个${time}`,
    askAbout: '不过它对你来说是谁、是什么，我看不出来。用一句话告诉我，就能唱出来。',
    tune: ({ seconds, notes, isLow, ends }) =>
      notes === 0
        ? `${seconds}秒我都听完了，没听出旋律；这首歌会照着录音本身来写。`
        : `我听过了：${seconds}秒，大约${notes}个音，偏${isLow ? '低' : '高'}，${{ higher: '结尾比开头高', lower: '结尾比开头低', home: '最后回到了开头的音' }[ends]}。这首歌会照着它来写。`,
    threeWays: '下面是三种唱法。',
  },
  de: {
    colours: {
      ...{ red: 'Rot', orange: 'Orange', yellow: 'Gelb', green: 'Grün', blue: 'Blau' },
      ...{ violet: 'Violett', pink: 'Rosa', brown: 'Braun' },
      ...{ white: 'Weiß', grey: 'Grau', black: 'Schwarz' },
    },
    times: ['in einer Nacht', 'an einem Morgen', 'an einem Nachmittag', 'an einem Abend'],
    picture: (name, looks) =>
      `Ich habe mir ${name ? `„${name}“` : 'dein Bild'} angesehen: ${looks}.`,
    mostly: (colours) => `viel ${colours.join(' und ')}`,
    halves: (above, below) => `oben ${above}, unten ${below}`,
    light: {
      left: 'links etwas Helles',
      middle: 'in der Mitte etwas Helles',
      right: 'rechts etwas Helles',
    },
    // The entries of `times` bring their own preposition and article, because these depend on the
    // noun: "in einer Nacht", but "an einem Abend".
    taken: (time, month) => `aufgenommen ${time} im ${month}`,
    askAbout:
      'Wer oder was das für dich ist, sehe ich allerdings nicht. Sag es in einem Satz, dann lässt es sich singen.',
    tune: ({ seconds, notes, isLow, ends }) =>
      notes === 0
        ? `Ich habe alle ${seconds} Sekunden gehört, aber keine Melodie erkannt; das Lied richtet sich nach der Aufnahme, wie sie ist.`
        : `Ich habe zugehört: ${seconds} Sekunden, etwa ${notes} Töne, eher ${isLow ? 'tief' : 'hoch'}, und am Ende ${{ higher: 'höher als am Anfang', lower: 'tiefer als am Anfang', home: 'wieder da, wo es anfing' }[ends]}. Das Lied richtet sich danach.`,
    threeWays: 'Hier sind drei Arten, es zu singen.',
  },
  ar: {
    colours: {
      ...{ red: 'الأحمر', orange: 'البرتقالي', yellow: 'الأصفر', green: 'الأخضر', blue: 'الأزرق' },
      ...{ violet: 'البنفسجي', pink: 'الوردي', brown: 'البنّي' },
      ...{ white: 'الأبيض', grey: 'الرمادي', black: 'الأسود' },
    },
    times: ['ليلًا', 'صباحًا', 'بعد الظهر', 'مساءً'],
    picture: (name, looks) => `نظرتُ إلى ${name ? `«${name}»` : 'صورتك'}: ${looks}.`,
    // The Arabic "and" is written together with the word after it, so the separator has a space
    // only in front.
    mostly: (colours) => `كثير من ${colours.join(' و')}`,
    halves: (above, below) => `${above} في الأعلى و${below} في الأسفل`,
    light: { left: 'ضوء على اليسار', middle: 'ضوء في الوسط', right: 'ضوء على اليمين' },
    taken: (time, month) => `التُقطت ${time} في ${month}`,
    askAbout: 'لكنّي لا أعرف من أو ما الذي تعنيه لك. قلها في جملة، وستُغنّى.',
    tune: ({ seconds, notes, isLow, ends }) =>
      notes === 0
        ? `استمعتُ إلى الثواني كلّها (${seconds})، ولم أميّز لحنًا؛ ستستند الأغنية إلى التسجيل كما هو.`
        : `استمعتُ: ${seconds} ثانية، ونحو ${notes} نغمة، والصوت ${isLow ? 'منخفض' : 'مرتفع'} قليلًا، وينتهي ${{ higher: 'أعلى ممّا بدأ', lower: 'أخفض ممّا بدأ', home: 'حيث بدأ' }[ends]}. ستستند الأغنية إليه.`,
    threeWays: 'وهذه ثلاث طرق لغنائها.',
  },
}

/**
 * Chinese uses a full-width comma without a space, and Arabic has a comma of its own.
 */
const comma: Record<Language, string> = { en: ', ', zh: '，', de: ', ', ar: '، ' }

/**
 * Expects months from 1 to 12, while `Date` counts from 0, hence the subtraction: 5 gives May.
 * Year and day don't show in the result; the 15th merely stays well away from the edges of the
 * month.
 */
export const monthIn = (language: Language, month: number): string =>
  new Intl.DateTimeFormat(language, { month: 'long' }).format(new Date(2000, month - 1, 15))

/** Numbered names from cameras and phones, which say nothing about the content. */
const countedName =
  /^(?:(?:img|dsc[nf]?|pxl|vid|image|photo|picture|pic|screenshot|mmexport|whatsapp image|wechatimg|file|blob|upload|tmp)\b|_)?[\W\d_]*$|^[\da-f-]{12,}$|^\w*\d{6,}\w*$/i

/**
 * Returns a name fit to be quoted, or undefined: "summer_at-the_lake.jpg" becomes "summer at the
 * lake", whereas "IMG_1234.jpg" gives undefined. A name that is empty without its extension gives
 * undefined too.
 */
export function pictureName({ name }: SeenPicture): string | undefined {
  const bare = name
    .replace(/\.\w{2,5}$/, '')
    .replaceAll(/[_-]+/g, ' ')
    .trim()
  // Both spellings are needed. "IMG_1234" is recognised only with the underscore turned into a
  // space, since an underscore counts as part of the word and hides its end. A long hexadecimal
  // name with hyphens is recognised only in its raw form.
  return countedName.test(bare) || countedName.test(name.replace(/\.\w{2,5}$/, ''))
    ? undefined
    : bare
}

export function tellOfPicture(seen: SeenPicture, language: Language): string {
  const { colours, times, picture, mostly, halves, light, taken } = words[language]
  // The hour must lie between 0 and 23: 19 / 6 rounds down to 3, the evening. The `!` only quiets
  // the compiler; an hour of 24 would find no entry.
  const looks = [
    seen.halves
      ? halves(colours[seen.halves.above], colours[seen.halves.below])
      : mostly(seen.colours.map((name) => colours[name])),
    ...(seen.light ? [light[seen.light]] : []),
    ...(seen.taken
      ? [taken(times[Math.floor(seen.taken.hour / 6)]!, monthIn(language, seen.taken.month))]
      : []),
  ]
  return picture(pictureName(seen), looks.join(comma[language]))
}

export const askAboutPicture = (language: Language): string => words[language].askAbout

/**
 * The template itself deals with a recording in which no notes were found, so callers needn't
 * check for that first.
 */
export const tellOfTune = (tune: Tune, language: Language): string => words[language].tune(tune)

/** Introduces three plans for a tune. */
export const threeWays = (language: Language): string => words[language].threeWays
