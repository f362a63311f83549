/** Finds wishes for a film in a text: the hour, the pace, with or without people, another place, fewer shots. */
import { wishesIn as changesIn } from '../agent/wishes'
import { byNameAlone } from '../agent/names'
import { listen, namesIn } from '../agent/listen'
import { splitRefusals } from '../agent/refusals'
import type { Idea, Language } from '../agent/types'
import { scenesNamed } from '../media/sceneWords'
import type { Hour, Pace, Place } from './plan'

/** Finds the people, places and things that a film should show, also those in whole sentences about people. */
export function picture(text: string, language: Language): Idea {
  const idea = listen(text, language)
  const named = namesIn(splitRefusals(text, language).rest, language)
  return { ...idea, named: { ...named, who: byNameAlone(named.who, text) } }
}

export type Wish =
  | { kind: 'hour'; hour: Hour }
  | { kind: 'slower' | 'faster' }
  /** `who` is somebody who gets the leading role. */
  | { kind: 'people'; isWanted: boolean; who?: string }
  | { kind: 'place'; place: Place }
  /** Removes a place or thing from the shots. */
  | { kind: 'without'; place: Place }
  /** Removes one of the user's pictures: the one that is named, else the latest. */
  | { kind: 'photo'; named: string }
  /** Removes a shot. `shot` counts from 0, or from the end if it is negative. */
  | { kind: 'drop'; shot: number }

const hours: readonly (readonly [Hour, RegExp])[] = [
  [
    'dawn',
    /\b(dawn|sunrise|first light|early (in the )?mornings?|mornings?|breakfast|before (anyone|anybody|everyone|the others) (is|are|wakes?)( up)?|[4-7] ?a\.?m\.?|morgens|früh|frühmorgens|sonnenaufgang|morgengrauen)\b|清晨|早晨|早上|天亮|没亮|日出|凌晨|الفجر|الصباح|شروق/iu,
  ],
  [
    'dusk',
    /\b(dusk|sunset|evenings?|golden hour|twilight|last light|abends?|dämmerung|sonnenuntergang)\b|黄昏|傍晚|日落|夕阳|الغروب|المساء/iu,
  ],
  [
    'night',
    /\b(nights?|tonight|midnight|after dark|in the dark|darker|dark|neon|moonlight|[1-3] ?a\.?m\.?|nachts?|dunkel|dunkler|mitternacht)\b|夜里|夜晚|晚上|深夜|半夜|午夜|今晚|夜|ليلا|ليلًا|الليل/iu,
  ],
  [
    'day',
    /\b(daylight|by day|daytime|noon|midday|afternoons?|sunny|sunshine|brighter|bright|tagsüber|(?:am|bei) tag|mittags?|hell|heller|(?:be|in the|during the) day)\b|白天|中午|下午|阳光|亮一点|النهار|الظهر|مشمس/iu,
  ],
]

/** Words that reject an hour: "not at night", "too dark". */
const against =
  /(?:\b(?:too|less|not|never|zu|nicht|weniger)(?: (?:so|too|at|by|in|the|bei|am|der))*|太|不要在?|别在?|不在)\s*$/iu
const instead: Record<Hour, Hour> = { night: 'day', dawn: 'day', dusk: 'day', day: 'dusk' }

export function hourIn(text: string): Hour | undefined {
  if (/太[暗黑]|مظلم/u.test(text)) return 'day'
  if (/太亮|ساطع/u.test(text)) return 'dusk'
  for (const [hour, words] of hours) {
    const found = words.exec(text)
    if (found) return against.test(text.slice(0, found.index)) ? instead[hour] : hour
  }
  return undefined
}

const photosOut =
  /\b(?:take|nimm)\b.{0,40}\b(?:photo|picture|image|foto|bild)s?\b.{0,40}\b(?:out|away|off|weg|raus|heraus)\b|\b(?:leave out|remove|delete|drop|lose|get rid of|without|don['’]t (?:use|show|want)|ohne|entfern\w*|lösch\w*|lass)\b.{0,12}\b(?:my|the|that|this|her|his|mein|das|dieses)\b.{0,24}\b(?:photo|picture|image|foto|bild)s?\b|(?:去掉|删掉|拿掉|不要|别用|不用).{0,8}(?:照片|图片|相片)|(?:照片|图片|相片).{0,3}(?:去掉|删掉|拿掉|撤掉|不要)|(?:بدون|احذف|أزل|لا تستخدم).{0,12}(?:صورة|صورتي|الصور)/iu

const people =
  /^(people|person|persons|humans?|faces?|anybody|anyone|somebody|someone|actors?|characters?|人|人物|人影|任何人|menschen|leute|personen|gesichter|أشخاص|ناس|بشر)$/iu
const nobody =
  /\b(nobody|no one|empty of people|(?:don['’]t|do not) (?:want|show|need) (?:any |the |my )?(?:people|persons?|humans?|faces?|actors?)|niemand|ohne (menschen|leute|personen))\b|没有人|不要人|空无一人|لا أحد|بدون (ناس|أشخاص)/iu
const everybody =
  /\b(with|add|show|bring back|more) (some |the )?(people|somebody|someone|a person)\b|有人物|加上人|出现人|mit (menschen|leuten)|مع أشخاص/iu

const drops =
  /\b(?:without|drop|cut|remove|delete|lose|skip|take out|leave out|ohne|streich\w*|lösch\w*) (?:the |die |das |den )?(?:(?<order>first|last|second|third|fourth|fifth|erste|letzte|zweite|dritte)\w* (?:shot|picture|scene|one|einstellung|bild|szene)|(?:shot|picture|scene|einstellung|bild) (?:no\.? ?)?(?<number>\d+))|(?:shot|scene|einstellung|bild|szene) (?<gone>\d+) (?:out|away|weg|raus|streichen|löschen)|(?:去掉|删掉|不要|拿掉)(?:第(?<zhNumber>[一二三四五\d]+)个?|(?<zhLast>最后一?个?))(?:镜头|画面)|(?:بدون|احذف) (?:اللقطة|المشهد) (?<arOrder>الأولى|الأخيرة|الثانية|الثالثة|الأخير|الأول)/iu

const places: Record<string, number> = {
  first: 0,
  second: 1,
  third: 2,
  fourth: 3,
  fifth: 4,
  last: -1,
  erste: 0,
  zweite: 1,
  dritte: 2,
  letzte: -1,
  الأولى: 0,
  الأول: 0,
  الثانية: 1,
  الثالثة: 2,
  الأخيرة: -1,
  الأخير: -1,
}

function dropIn(text: string): number | undefined {
  const { order, gone, number = gone, zhNumber, zhLast, arOrder } = drops.exec(text)?.groups ?? {}
  const named = order ?? arOrder
  if (named) return places[named.toLowerCase()]
  if (zhLast) return -1
  if (zhNumber) return ('一二三四五'.indexOf(zhNumber) + 1 || Number(zhNumber)) - 1
  return number ? Number(number) - 1 : undefined
}

export const withoutHours = (text: string): string =>
  hours.reduce((left, [, words]) => left.replace(words, ' '), text)

const elsewhere =
  /\b(instead|rather|somewhere|elsewhere|(set|film|shoot|move|make|put) (it|this|them|everything)|lieber|stattdessen|verleg\w*)\b|换成|改成|改到|改在|换到|搬到|بدلا|بدلًا|انقل/iu
const opensWithPlace =
  /^\W*(by|at|in|on|near|under|to|am|im|auf|an|in der|في|على|عند|在|去|到)(?=\s|\p{Script=Han})/iu
const FEW_WORDS = 7
/** Separate a place from other wishes: "slower please, and by the sea". */
const joints = /[,;،，、]\s*(?:and|but|und|aber)?|\s(?:and|but|und|aber)\s/iu

/** A place is only a wish if the sentence asks for a change. Otherwise it belongs to an idea. */
function placeIn(text: string, language: Language): Place | undefined {
  const isAlone = text.split(joints).some((piece) => {
    const isShort = piece.trim().split(/\s+/).length <= FEW_WORDS
    return isShort && opensWithPlace.test(piece)
  })
  if (!elsewhere.test(text) && !isAlone) return undefined
  const { place, thing } = picture(text, language).named
  const known = [...place, ...thing].find((name) => scenesNamed(name).length > 0)
  const scene = scenesNamed(known ?? text)[0]
  return scene && { name: known ?? '', scene }
}

const casts =
  /\b(?:put|add|include|bring|cast|show|nimm|füg\p{L}*|setz|zeig)\b|\b(?:be|want .+) in (?:it|the (?:film|video))\b|\bsoll(?:en)? (?:(?:auch|noch) )*(?:rein|dabei sein|mitspielen|vorkommen)\b|加上|放进|换成|أضف|ضع/iu

/** Animals can't get the leading role, because the director only draws people. */
const animals = /\b(?:dog|cat|pupp\w+|kitten|rabbit|horse|hund|katze|kater)s?\b|[狗猫兔马]|كلب|قط/iu

/** Finds the person who gets the leading role: "Put my brother Tom in it". */
function leadIn(text: string, language: Language): string | undefined {
  if (!casts.test(text)) return undefined
  return picture(text, language).named.who.find((who) => !animals.test(who))
}

const slower =
  /\b(longer (shots|pictures)|fewer cuts|ruhiger|less fast|(?:weniger|nicht so) schnell)\b|镜头长一点|少切/iu
const faster = /\b(shorter (shots|pictures)|more cuts|faster cuts)\b|镜头短一点|多切/iu

/** Orders to leave something out. */
const removals: Record<Language, RegExp> = {
  en: /\b(?:hates?|dislikes?) the word ["“]?([\p{L}’' -]+?)["”]?(?=[,.;!?]|$)|\bdon['’]t like the (?:line about the |line about |word |part about the |part about )?["“]?([\p{L}’' -]+?)["”]?(?=[,.;!?]|$)|\b(?:remove|delete|take out|drop|cut|get rid of|lose|stop (?:using|saying|singing|mentioning)(?: about)?) (?:(?:everything|anything|all) about |the word |every |all the |all |the )?["“]?([\p{L}’' -]+?)["”]?(?= out\b| from\b|[,.;!?]|$)|\bdon['’]t want (?:the |an? |any )?([\p{L}’' -]+?)(?=[,.;!?]|$)|\b(?:take|want|get|have) (?:the word |the )?["“]?([\p{L}’' -]+?)["”]? (?:out|gone|removed)\b/iu,
  zh: /把([^，。]{1,6}?)(?:去掉|删掉|拿掉|删了|删除)/u,
  de: /\b(?:streich|streiche|entferne) (?:das wort |den |die |das )?["„]?([\p{L}-]+)/iu,
  ar: /(?:احذف|أزل) (?:كلمة )?(\p{L}+)/u,
}

export function wishesIn(text: string, language: Language): Wish[] {
  const wishes: Wish[] = []
  const drop = dropIn(text)
  const withoutDrop = text.replace(drops, ' ')
  const { rest, not } = splitRefusals(withoutDrop, language)
  if (drop === undefined && photosOut.test(text)) return [{ kind: 'photo', named: text }]
  const hour = hourIn(rest)
  if (hour) wishes.push({ kind: 'hour', hour })
  const { changes } = changesIn(rest, { language, lyrics: '', title: '', names: [], titles: [] })
  const kinds = new Set(changes.map(({ kind }) => kind))
  // a film that is "too short" for somebody has too many cuts, because the song gives its length
  const isSlower = kinds.has('slower') || kinds.has('longer') || slower.test(rest)
  const isFaster = kinds.has('faster') || kinds.has('shorter') || faster.test(rest)
  if (isSlower) wishes.push({ kind: 'slower' })
  else if (isFaster) wishes.push({ kind: 'faster' })
  if (not.some((word) => people.test(word)) || nobody.test(withoutDrop)) {
    wishes.push({ kind: 'people', isWanted: false })
  } else if (everybody.test(rest)) {
    wishes.push({ kind: 'people', isWanted: true })
  } else {
    const who = leadIn(rest, language)
    if (who) wishes.push({ kind: 'people', isWanted: true, who })
  }
  const gone = removals[language].exec(rest)?.slice(1).filter(Boolean) ?? []
  for (const name of [...not, ...gone]) {
    const [scene] = scenesNamed(name)
    if (scene) wishes.push({ kind: 'without', place: { name, scene } })
  }
  const place = placeIn(withoutHours(rest), language)
  if (place) wishes.push({ kind: 'place', place })
  if (drop !== undefined) wishes.push({ kind: 'drop', shot: drop })
  return wishes
}

const paces: readonly Pace[] = ['calm', 'steady', 'quick']

export const changedPace = (pace: Pace, kind: 'slower' | 'faster'): Pace =>
  paces[Math.min(2, Math.max(0, paces.indexOf(pace) + (kind === 'slower' ? -1 : 1)))]!
