/** The look of people in a film, read from words and described in words. */
import type { Language } from '../agent/types'
import type { Look } from '../media/portraits'
import { between, pick, randomFrom } from '../random'
import { capital } from '../agent/capital'
import { type Remark, remarksIn } from './hearing/remarks'
import type { FilmFound, FilmSign } from './hearing/signs'

type Words = Record<Language, string>

interface Trait<T> {
  value: T
  signs: readonly FilmSign[]
  told: Words
}

const hairs: readonly Trait<string>[] = [
  {
    value: '#1f1a1c',
    signs: ['black', 'sad'], // "dark" is a mood elsewhere
    told: { en: 'dark hair', zh: '黑发', de: 'dunkles Haar', ar: 'شعر داكن' },
  },
  {
    value: '#6b3f26',
    signs: ['brown'],
    told: { en: 'brown hair', zh: '棕发', de: 'braunes Haar', ar: 'شعر بني' },
  },
  {
    value: '#d9a94f',
    signs: ['blond', 'yellow'],
    told: { en: 'blond hair', zh: '金发', de: 'blondes Haar', ar: 'شعر أشقر' },
  },
  {
    value: '#b5482a',
    signs: ['ginger', 'red'],
    told: { en: 'red hair', zh: '红发', de: 'rotes Haar', ar: 'شعر أحمر' },
  },
  {
    value: '#c9c6c4',
    signs: ['grey', 'white'],
    told: { en: 'grey hair', zh: '灰白的头发', de: 'graues Haar', ar: 'شعر رمادي' },
  },
]

const cuts: readonly Trait<Look['cut']>[] = [
  {
    value: 'long',
    signs: ['longHair', 'long'],
    told: { en: 'long', zh: '长', de: 'lang', ar: 'طويل' },
  },
  {
    value: 'crop',
    signs: ['shortHair', 'short'],
    told: { en: 'short', zh: '短', de: 'kurz', ar: 'قصير' },
  },
  {
    value: 'curls',
    signs: ['curls'],
    told: { en: 'curly', zh: '卷', de: 'lockig', ar: 'مجعد' },
  },
  {
    value: 'bun',
    signs: ['bun'],
    told: { en: 'pinned-up', zh: '盘起', de: 'hochgesteckt', ar: 'معقود' },
  },
  {
    value: 'bob',
    signs: ['bob'],
    told: { en: 'chin-length', zh: '齐肩', de: 'kinnlang', ar: 'إلى الكتفين' },
  },
]

const BLACK = '#2f2b33'
const cloths: readonly Trait<string>[] = [
  {
    value: '#d9503f',
    signs: ['red'],
    told: { en: 'a red coat', zh: '红色外套', de: 'ein roter Mantel', ar: 'معطف أحمر' },
  },
  {
    value: '#2f4f7f',
    signs: ['blue'],
    told: { en: 'a blue coat', zh: '蓝色外套', de: 'ein blauer Mantel', ar: 'معطف أزرق' },
  },
  {
    value: '#3f7f6b',
    signs: ['green'],
    told: { en: 'a green coat', zh: '绿色外套', de: 'ein grüner Mantel', ar: 'معطف أخضر' },
  },
  {
    value: '#f0b648',
    signs: ['yellow'],
    told: { en: 'a yellow coat', zh: '黄色外套', de: 'ein gelber Mantel', ar: 'معطف أصفر' },
  },
  {
    value: '#f4e7d0',
    signs: ['white'],
    told: { en: 'a cream coat', zh: '米色外套', de: 'ein heller Mantel', ar: 'معطف فاتح' },
  },
  {
    value: BLACK,
    signs: ['black'],
    told: { en: 'a black coat', zh: '黑色外套', de: 'ein schwarzer Mantel', ar: 'معطف أسود' },
  },
]
/** People wear black only if the user asks for it. */
const usualCloths = cloths.filter(({ value }) => value !== BLACK)

const old =
  /\b(grand\w+|gran|granny|nan|nana|oma|opa|old|retired|großmutter|großvater)\b|奶奶|外婆|姥姥|爷爷|外公|姥爷|老人|老师傅|جدتي|جدتي|جدي/iu
const male =
  /\b(father|dad|papa|grandfather|grandpa|granddad|opa|brother|son|uncle|husband|boyfriend|groom|man|men|boy|guy|fisherman|vater|bruder|sohn|onkel|mann|freund)\b|爸|父亲|爷爷|外公|姥爷|哥|弟|儿子|叔|舅|老公|丈夫|男|أبي|أخي|ابني|جدي|زوجي|صديقي/iu

const skins = ['#f2cba8', '#e0ac82', '#d9a679', '#c68a5f', '#9a6240', '#6d4229']

/** A look for somebody without a description. The same name and seed always give the same look. */
export function lookOf(who: string, seed: string): Look {
  const random = randomFrom(`${who} ${seed}`)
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

const ofHair: readonly FilmSign[] = [
  ...(['hair', 'longHair', 'shortHair', 'curls', 'bun', 'bob', 'blond', 'ginger'] as const),
]
const parts: readonly FilmSign[] = [...ofHair, 'clothes', 'glasses', 'beard']

/** Tells whether a colour or a length describes the hair or the clothes: "red hair and a blue coat". */
function isOf(part: 'hair' | 'clothes', one: FilmFound, { signs, language }: Remark): boolean {
  const gapTo = (noun: FilmFound) => Math.max(noun.at - one.end, one.at - noun.end)
  const nouns = signs.filter(({ sign }) => ofHair.includes(sign) || sign === 'clothes')
  const before = nouns.filter(({ at }) => at <= one.at)
  // Arabic has its adjectives behind the noun
  const near = language === 'ar' && before.length > 0 ? before : nouns
  const [noun] = near.toSorted((a, b) => gapTo(a) - gapTo(b))
  return (noun && ofHair.includes(noun.sign) ? 'hair' : 'clothes') === part
}

/** The trait that the remarks ask for. */
const wantedOf = <T>(
  part: 'hair' | 'clothes',
  traits: readonly Trait<T>[],
  remarks: readonly Remark[],
): T | undefined =>
  traits.find(({ signs }) =>
    remarks.some((remark) =>
      remark.signs.some(
        (one) => signs.includes(one.sign) && isOf(part, one, remark) && !remark.isRefused(one),
      ),
    ),
  )?.value

/** True for "with glasses", false for "no glasses", undefined if nobody mentions them. */
function worn(thing: 'glasses' | 'beard', remarks: readonly Remark[]): boolean | undefined {
  const remark = remarks.findLast((one) => one.has(thing))
  return remark && !remark.isRefused(remark.find(thing)!)
}

export const tellsOfLook = (remark: Remark): boolean => remark.has(...parts)

/** Changes only the parts of a look that the words describe. */
export function lookFrom(words: string, look: Look, language: Language): Look {
  const remarks = remarksIn(words, language)
  return {
    ...look,
    hair: wantedOf('hair', hairs, remarks) ?? look.hair,
    cut: wantedOf('hair', cuts, remarks) ?? look.cut,
    cloth: wantedOf('clothes', cloths, remarks) ?? look.cloth,
    glasses: worn('glasses', remarks) ?? look.glasses,
    beard: worn('beard', remarks) ?? look.beard,
  }
}

const extras: Record<'glasses' | 'beard', Words> = {
  glasses: { en: 'glasses', zh: '戴眼镜', de: 'Brille', ar: 'نظارة' },
  beard: { en: 'a beard', zh: '留胡子', de: 'Bart', ar: 'لحية' },
}

const shortCuts = new Set<Look['cut']>(['buzz', 'swept'])

export function describeLook(look: Look, language: Language): string {
  const cut = shortCuts.has(look.cut) ? 'crop' : look.cut
  const told = <T>(traits: readonly Trait<T>[], value: T) =>
    (traits.find((trait) => trait.value === value) ?? traits[0]!).told[language]
  const [shape, colour] = [told(cuts, cut), told(hairs, look.hair)]
  const hair = {
    en: `${shape} ${colour}`,
    zh: shape + colour,
    de: `${colour}, ${shape}`,
    ar: `${colour} ${shape}`,
  }[language]
  const parts = [
    hair,
    told(cloths, look.cloth),
    ...(look.glasses ? [extras.glasses[language]] : []),
    ...(look.beard ? [extras.beard[language]] : []),
  ]
  const joint = { en: ', ', zh: '，', de: ', ', ar: '، ' }[language]
  return capital(parts.join(joint))
}
