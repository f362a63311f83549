/** The look of people in a film, read from words and described in words. */
import type { Language } from '../agent/types'
import type { Look } from '../media/portraits'
import { between, pick, randomFrom } from '../random'
import { capital } from '../agent/capital'

type Words = Record<Language, string>

interface Trait<T> {
  value: T
  heard: RegExp
  told: Words
}

const hairs: readonly Trait<string>[] = [
  {
    value: '#1f1a1c',
    heard:
      /\b(black|dark|schwarze?s?|dunkle?s?) hair|(schwarz|dunkel)\w* haar|黑发|黑头发|شعر أسود/iu,
    told: { en: 'dark hair', zh: '黑发', de: 'dunkles Haar', ar: 'شعر داكن' },
  },
  {
    value: '#6b3f26',
    heard: /\b(brown|chestnut) hair|braun\w* haar|棕发|棕色头发|شعر بني/iu,
    told: { en: 'brown hair', zh: '棕发', de: 'braunes Haar', ar: 'شعر بني' },
  },
  {
    value: '#d9a94f',
    heard: /\b(blond\w*|fair hair|golden hair)|金发|金色头发|شعر أشقر/iu,
    told: { en: 'blond hair', zh: '金发', de: 'blondes Haar', ar: 'شعر أشقر' },
  },
  {
    value: '#b5482a',
    heard: /\b(red|ginger) hair|\bredhead|rot\w* haar|红发|红头发|شعر أحمر/iu,
    told: { en: 'red hair', zh: '红发', de: 'rotes Haar', ar: 'شعر أحمر' },
  },
  {
    value: '#c9c6c4',
    heard: /\b(gr[ea]y|white|silver) hair|(grau|weiß)\w* haar|白发|灰发|白头发|شعر (أبيض|رمادي)/iu,
    told: { en: 'grey hair', zh: '灰白的头发', de: 'graues Haar', ar: 'شعر رمادي' },
  },
]

const cuts: readonly Trait<Look['cut']>[] = [
  {
    value: 'long',
    heard: /\blong\b|\blang\w*|长发|长头发|طويل/iu,
    told: { en: 'long', zh: '长', de: 'lang', ar: 'طويل' },
  },
  {
    value: 'crop',
    heard: /\bshort\b|\bkurz\w*|短发|短头发|قصير/iu,
    told: { en: 'short', zh: '短', de: 'kurz', ar: 'قصير' },
  },
  {
    value: 'curls',
    heard: /\bcurl\w*|\block\w*|卷发|卷头发|مجعد/iu,
    told: { en: 'curly', zh: '卷', de: 'lockig', ar: 'مجعد' },
  },
  {
    value: 'bun',
    heard: /\bbun\b|\b(tied|pinned)[- ]up\b|dutt|hochgesteckt|发髻|盘发|معقود/iu,
    told: { en: 'pinned-up', zh: '盘起', de: 'hochgesteckt', ar: 'معقود' },
  },
  {
    value: 'bob',
    heard: /\bbob\b|\bchin-length\b|kinnlang|波波头|齐肩/iu,
    told: { en: 'chin-length', zh: '齐肩', de: 'kinnlang', ar: 'إلى الكتفين' },
  },
]

const cloths: readonly Trait<string>[] = [
  {
    value: '#d9503f',
    heard: /\bred (?!hair)\w+|rote?[rsn]? (?!haar)\p{L}+|红色?(?!头?发)|أحمر(?! شعر)/iu,
    told: { en: 'a red coat', zh: '红色外套', de: 'ein roter Mantel', ar: 'معطف أحمر' },
  },
  {
    value: '#2f4f7f',
    heard: /\bblue\b|\bblau\w*|蓝|أزرق/iu,
    told: { en: 'a blue coat', zh: '蓝色外套', de: 'ein blauer Mantel', ar: 'معطف أزرق' },
  },
  {
    value: '#3f7f6b',
    heard: /\bgreen\b|\bgrün\w*|绿|أخضر/iu,
    told: { en: 'a green coat', zh: '绿色外套', de: 'ein grüner Mantel', ar: 'معطف أخضر' },
  },
  {
    value: '#f0b648',
    heard: /\byellow\b|\bgelb\w*|黄|أصفر/iu,
    told: { en: 'a yellow coat', zh: '黄色外套', de: 'ein gelber Mantel', ar: 'معطف أصفر' },
  },
  {
    value: '#f4e7d0',
    heard: /\b(cream|white) (?!hair)\w+|weiße?[rsn]? (?!haar)\p{L}+|米色|白色(?!头?发)/iu,
    told: { en: 'a cream coat', zh: '米色外套', de: 'ein heller Mantel', ar: 'معطف فاتح' },
  },
]

const glasses = /\b(glasses|spectacles)\b|\bbrille\b|眼镜|نظارة|نظارات/iu
const beard = /\bbeard\w*|\bbart\b|胡子|لحية/iu
const not =
  /\b(no|without|ohne|kein\w*|take off|lose) (the |her |his |any )?$|(没有|不戴|去掉|不要)$|(بدون|بلا) $/iu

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
    cloth: pick(random, cloths).value,
    ...(isMale && between(random, 0, 1) < 0.4 && { beard: true }),
    ...(isOld && { glasses: true }),
  }
}

/** Rewrites "her hair should be red" as "her red hair". */
const spoken = (text: string): string =>
  text.replace(
    /\bhair (?:(?:to be|should be|is|be|a bit|much|more) )*(?!(?:and|but|or|with|in|on|that)\b)(\p{L}+)/giu,
    '$1 hair',
  )

const heardIn = <T>(traits: readonly Trait<T>[], text: string): T | undefined =>
  traits.find(({ heard }) => heard.test(text))?.value

/** True for "with glasses", false for "no glasses", undefined if the text doesn't mention them. */
function worn(words: RegExp, text: string): boolean | undefined {
  const at = text.search(words)
  return at < 0 ? undefined : !not.test(text.slice(0, at))
}

export const tellsOfLook = (text: string): boolean =>
  [hairs, cuts, cloths].some((traits) => traits.some(({ heard }) => heard.test(spoken(text)))) ||
  glasses.test(text) ||
  beard.test(text)

/** Changes only the parts of a look that the words describe. */
export function lookFrom(words: string, look: Look): Look {
  const text = spoken(words)
  return {
    ...look,
    hair: heardIn(hairs, text) ?? look.hair,
    cut: heardIn(cuts, text) ?? look.cut,
    cloth: heardIn(cloths, text) ?? look.cloth,
    glasses: worn(glasses, text) ?? look.glasses,
    beard: worn(beard, text) ?? look.beard,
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
