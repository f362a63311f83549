/** The look of people in a film, read from words and described in words. */
import type { Language } from '../agent/types'
import type { Look } from '../media/portraits'
import { between, pick, randomFrom } from '../random'
import { capital } from '../agent/capital'
import { type Remark, remarksIn } from './hearing/remarks'
import type { FilmFound, FilmSign } from './hearing/signs'

/**
 * `signs` lead from a user's words to the value, and `told` leads from the value back to words, so
 * one table serves both directions.
 */
interface Trait<T> {
  value: T
  signs: readonly FilmSign[]
  told: Record<Language, string>
}

type Row<T> = [value: T, signs: FilmSign[], en: string, zh: string, de: string, ar: string]
/**
 * Turns compact rows into traits. The four texts are told apart only by position: English,
 * Chinese, German, Arabic.
 */
const traits = <T>(...rows: Row<T>[]): Trait<T>[] =>
  rows.map(([value, signs, en, zh, de, ar]) => ({ value, signs, told: { en, zh, de, ar } }))

/**
 * The order matters: `lookOf` draws from the first three rows only, so red and grey hair never
 * come up by chance, and an unknown value is described by the first row.
 */
const hairs = traits<string>(
  ['#1f1a1c', ['black', 'sad'], 'dark hair', '黑发', 'dunkles Haar', 'شعر داكن'], // "dark" is a mood elsewhere
  ['#6b3f26', ['brown'], 'brown hair', '棕发', 'braunes Haar', 'شعر بني'],
  ['#d9a94f', ['blond', 'yellow'], 'blond hair', '金发', 'blondes Haar', 'شعر أشقر'],
  ['#b5482a', ['ginger', 'red'], 'red hair', '红发', 'rotes Haar', 'شعر أحمر'],
  ['#c9c6c4', ['grey', 'white'], 'grey hair', '灰白的头发', 'graues Haar', 'شعر رمادي'],
)

/**
 * "Long" and "short" also measure other things, so they count as a cut only if `isOf` finds a word
 * for hair nearest to them.
 */
const cuts = traits<Look['cut']>(
  ['long', ['longHair', 'long'], 'long', '长', 'lang', 'طويل'],
  ['crop', ['shortHair', 'short'], 'short', '短', 'kurz', 'قصير'],
  ['curls', ['curls'], 'curly', '卷', 'lockig', 'مجعد'],
  ['bun', ['bun'], 'pinned-up', '盘起', 'hochgesteckt', 'معقود'],
  ['bob', ['bob'], 'chin-length', '齐肩', 'kinnlang', 'إلى الكتفين'],
)

const BLACK = '#2f2b33'
/**
 * If the words fit several rows, the earliest row wins, not the first colour in the message.
 */
const cloths = traits<string>(
  ['#d9503f', ['red'], 'a red coat', '红色外套', 'ein roter Mantel', 'معطف أحمر'],
  ['#2f4f7f', ['blue'], 'a blue coat', '蓝色外套', 'ein blauer Mantel', 'معطف أزرق'],
  ['#3f7f6b', ['green'], 'a green coat', '绿色外套', 'ein grüner Mantel', 'معطف أخضر'],
  ['#f0b648', ['yellow'], 'a yellow coat', '黄色外套', 'ein gelber Mantel', 'معطف أصفر'],
  ['#f4e7d0', ['white'], 'a cream coat', '米色外套', 'ein heller Mantel', 'معطف فاتح'],
  [BLACK, ['black'], 'a black coat', '黑色外套', 'ein schwarzer Mantel', 'معطف أسود'],
)
/** People wear black only if the user asks for it. */
const usualCloths = cloths.filter(({ value }) => value !== BLACK)

/**
 * `\b` knows only Latin word characters, so the Chinese and Arabic words stand outside the group
 * and match anywhere in the text.
 */
const old =
  /\b(grand\w+|gran|granny|nan|nana|oma|opa|old|retired|großmutter|großvater)\b|奶奶|外婆|姥姥|爷爷|外公|姥爷|老人|老师傅|جدتي|جدتي|جدي/iu
/**
 * Some words are in both lists: "opa" is old and male, and so gets grey hair, glasses and a man's
 * cut, while "oma" is only old and gets a bun.
 */
const male =
  /\b(father|dad|papa|grandfather|grandpa|grandd?ad|gramps|opa|brother|son|uncle|husband|boyfriend|groom|man|men|boy|guy|fisherman|vater|bruder|sohn|onkel|mann|freund)\b|爸|父亲|爷爷|外公|姥爷|哥|弟|儿子|叔|舅|老公|丈夫|男|أبي|أخي|ابني|جدي|زوجي|صديقي/iu

const skins = ['#f2cba8', '#e0ac82', '#d9a679', '#c68a5f', '#9a6240', '#6d4229']

/** A look for somebody without a description. The same name and seed always give the same look. */
export function lookOf(who: string, seed: string): Look {
  // All choices draw from this one generator in a fixed order. Another draw in between would
  // change the later choices, and with them the looks of people who already have one.
  const random = randomFrom(`${who} ${seed}`)
  // Chance decides only when `who` is empty. A name that matches no male word gets one of the
  // other cuts.
  const isMale = male.test(who) || (!who && random() < 0.5)
  const men: Look['cut'][] = ['crop', 'swept', 'buzz']
  const others: Look['cut'][] = ['long', 'bob', 'bun', 'curls']
  const isOld = old.test(who)
  return {
    ground: '#7a68c4',
    skin: pick(random, skins),
    hair: isOld ? '#c9c6c4' : pick(random, hairs.slice(0, 3)).value,
    cut: isOld && !isMale ? 'bun' : pick(random, isMale ? men : others),
    cloth: pick(random, usualCloths).value,
    ...(isMale && between(random, 0, 1) < 0.4 && { beard: true }),
    ...(isOld && { glasses: true }),
  }
}

/**
 * `blond`, `ginger` and the cuts count as words for hair themselves, so "blond" needs no "hair"
 * beside it.
 */
const ofHair: readonly FilmSign[] = [
  ...(['hair', 'longHair', 'shortHair', 'curls', 'bun', 'bob', 'blond', 'ginger'] as const),
]
/**
 * Plain colours and lengths are left out, since "red" or "long" alone may be about something other
 * than a person.
 */
const parts: readonly FilmSign[] = [...ofHair, 'clothes', 'glasses', 'beard']

/** Tells whether a colour or a length describes the hair or the clothes: "red hair and a blue coat". */
function isOf(part: 'hair' | 'clothes', one: FilmFound, { signs, language }: Remark): boolean {
  // Counts the characters between two signs, whichever comes first. In "red hair and a blue coat",
  // blue is 7 away from "hair" and 1 from "coat", so it colours the coat. A word measured against
  // itself gives a negative gap and beats all others.
  const gapTo = (noun: FilmFound) => Math.max(noun.at - one.end, one.at - noun.end)
  const nouns = signs.filter(({ sign }) => ofHair.includes(sign) || sign === 'clothes')
  const before = nouns.filter(({ at }) => at <= one.at)
  // Arabic has its adjectives behind the noun
  const near = language === 'ar' && before.length > 0 ? before : nouns
  const [noun] = near.toSorted((a, b) => gapTo(a) - gapTo(b))
  // Without any noun the answer is clothes: a lone "red" means the coat, and a lone "short" leaves
  // the hair as it is.
  return (noun && ofHair.includes(noun.sign) ? 'hair' : 'clothes') === part
}

/** "Green, not red", "too long". */
function isRefused(one: FilmFound, remark: Remark): boolean {
  const at = remark.signs.indexOf(one)
  // `Remark.isRefused` heeds "too" only for scenes and people, so "too long" is caught here by the
  // neighbouring sign. Arabic can have its "too" behind the adjective, so there both neighbours
  // are checked. At either end of the list the neighbour is undefined.
  const around = [remark.signs[at - 1], ...(remark.language === 'ar' ? [remark.signs[at + 1]] : [])]
  return remark.isRefused(one) || around.some((other) => other?.sign === 'too')
}

/** The trait that the remarks ask for. */
const wantedOf = <T>(
  part: 'hair' | 'clothes',
  all: readonly Trait<T>[],
  remarks: readonly Remark[],
): T | undefined =>
  all.find(({ signs }) =>
    remarks.some((remark) =>
      remark.signs.some(
        (one) => signs.includes(one.sign) && isOf(part, one, remark) && !isRefused(one, remark),
      ),
    ),
  )?.value

/** True for "with glasses", false for "no glasses", undefined if nobody mentions them. */
function worn(thing: 'glasses' | 'beard', remarks: readonly Remark[]): boolean | undefined {
  // The last remark that mentions the thing decides, so a later "no glasses" overrules an earlier
  // "with glasses".
  const remark = remarks.findLast((one) => one.has(thing))
  return remark && !remark.isRefused(remark.find(thing)!)
}

export const tellsOfLook = (remark: Remark): boolean => remark.has(...parts)

/** Changes only the parts of a look that the words describe. */
export function lookFrom(words: string, look: Look, language: Language): Look {
  const remarks = remarksIn(words, language)
  // `??` falls back only on undefined or null, so the false of "no glasses" takes them off, while
  // silence about them keeps the old value.
  return {
    ...look,
    hair: wantedOf('hair', hairs, remarks) ?? look.hair,
    cut: wantedOf('hair', cuts, remarks) ?? look.cut,
    cloth: wantedOf('clothes', cloths, remarks) ?? look.cloth,
    glasses: worn('glasses', remarks) ?? look.glasses,
    beard: worn('beard', remarks) ?? look.beard,
  }
}

const extras: Record<'glasses' | 'beard', Trait<string>['told']> = {
  glasses: { en: 'glasses', zh: '戴眼镜', de: 'Brille', ar: 'نظارة' },
  beard: { en: 'a beard', zh: '留胡子', de: 'Bart', ar: 'لحية' },
}

/**
 * These cuts come from `lookOf` but have no row in `cuts`; they are described as "short".
 */
const shortCuts = new Set<Look['cut']>(['buzz', 'swept'])

export function describeLook(look: Look, language: Language): string {
  const cut = shortCuts.has(look.cut) ? 'crop' : look.cut
  // A value without a row falls back to the first one, so an unknown hair colour is told as dark
  // hair instead of failing.
  const told = <T>(all: readonly Trait<T>[], value: T) =>
    (all.find((trait) => trait.value === value) ?? all[0]!).told[language]
  const [shape, colour] = [told(cuts, cut), told(hairs, look.hair)]
  // Word order depends on the language. German puts the cut behind a comma, "blondes Haar,
  // kinnlang", where the adjective needs no ending; Arabic puts it last as well, and Chinese joins
  // both without a space.
  const hair = {
    en: `${shape} ${colour}`,
    zh: shape + colour,
    de: `${colour}, ${shape}`,
    ar: `${colour} ${shape}`,
  }[language]
  // Hair and coat are always told, glasses and beard only if worn: "chin-length blond hair, a blue
  // coat, glasses".
  const parts = [
    hair,
    told(cloths, look.cloth),
    ...(look.glasses ? [extras.glasses[language]] : []),
    ...(look.beard ? [extras.beard[language]] : []),
  ]
  const joint = { en: ', ', zh: '，', de: ', ', ar: '، ' }[language]
  return capital(parts.join(joint))
}
