/** Finds in a sentence what somebody wants changed in a draft. */
import { languageOf, listen, splitRefusals } from './listen'
import { namedStyle, tempoOf } from './sounds'
import type { Language, NamedWords, VoiceName } from './types'
import type { StyleName } from '../media/styles'

export type Change =
  | { kind: 'shorter' | 'longer' | 'sadder' | 'happier' | 'faster' | 'slower' }
  | { kind: 'another'; part: SongPart; isFirst?: boolean }
  | { kind: 'drop' | 'add'; part: SongPart }
  | { kind: 'title'; title?: string }
  /** Without `from`, the person that the song is about. */
  | { kind: 'call'; from?: string; to: string }
  | { kind: 'without'; words: string[] }
  | { kind: 'with'; named: NamedWords }
  | { kind: 'style'; style: StyleName }
  | { kind: 'tempo'; tempo: number }
  | { kind: 'instrument'; instrument: string }
  | { kind: 'voice'; voice: VoiceName }

export type SongPart = 'chorus' | 'verse' | 'bridge'

const simple: readonly (readonly [
  'shorter' | 'longer' | 'sadder' | 'happier' | 'faster' | 'slower',
  RegExp,
])[] = [
  [
    'shorter',
    /\bshorter|\btoo long\b|\bcut it down\b|\b(fewer|less) (words|lines|text)|短一点|短一些|更短|太长|缩短|kürzer|zu lang|أقصر/i,
  ],
  [
    'longer',
    /\blonger\b(?! about)|\btoo short\b|\b(one more|add a|extra) verse|长一点|长一些|更长|太短|加一段(?!副歌|桥段)|länger|zu kurz|أطول/i,
  ],
  [
    'happier',
    /\bhappier|\bless sad|\btoo sad|\bnot so sad|\bmore (cheerful|joyful|fun|hopeful)|\bbrighter|\bfunnier|开心一点|开心点|欢快|快乐一点|太伤感|太悲伤|不那么伤感|fröhlicher|zu traurig|أسعد|أكثر فرح/i,
  ],
  [
    'sadder',
    /\bsadder|\bmore (sad|melanchol\w+|heartbreak\w*)|\bdarker|悲伤一点|伤感一点|伤感点|更悲伤|更伤感|难过一点|trauriger|أكثر حزن|أحزن/i,
  ],
  [
    'faster',
    /\bfaster|\bquicker|\bspeed (it )?up|\bmore (energy|tempo|drive)|\b(too|not so) slow|\bmore upbeat|(?<!欢)快一点|快点|更快|加快|太慢|schneller|zu langsam|أسرع/i,
  ],
  [
    'slower',
    /\bslower|\bslow (it )?down|\bcalmer|\b(too|not so) fast|慢一点|慢点|更慢|放慢|太快|langsamer|ruhiger|zu schnell|أبطأ|أهدأ/i,
  ],
]

const another: readonly (readonly [SongPart, RegExp])[] = [
  [
    'chorus',
    /\b(another|different|new|other|better|change the|rewrite the|redo the) (chorus|hook|refrain)|换.{0,3}副歌|副歌.{0,6}(换|改|重写)|重写副歌|(andere|neue)\w* refrain|لازمة (أخرى|جديدة)/i,
  ],
  [
    'bridge',
    /\b(another|different|new|other|better|change the|rewrite the|redo the) bridge|换.{0,3}桥段|(andere|neue)\w* bridge|جسر آخر/i,
  ],
  [
    'verse',
    /\b(another|different|new|other|better|change the|rewrite the|redo the) (first |second |last )?verse|第.段.{0,3}(换|改|重写)|换.{0,3}主歌|主歌.{0,6}(换|改|重写)|(andere|neue)\w* strophe|مقطع آخر/i,
  ],
]

const anotherTitle =
  /\b(another|different|new|other|better) (title|name for it)|\bchange the title|换.{0,3}(标题|歌名)|(andere|neue)\w* titel|عنوان.{0,3} (آخر|جديد)/i

/** Names in quotes may be long; without quotes they end with the sentence or its next wish. */
const givenTitle =
  /(?:\b(?:call|name|title) (?:it|the song)|\btitle(?: it| should be| to|:| is)|歌名(?:改成|改为|叫|换成)|标题(?:改成|改为|叫|换成)|nenn(?:e)? es|titel:|سمّها|العنوان:)\s*(?:["“„「《«]([^"”“」》»]+)["”“」》»]|([^,.;!?，。]+?))(?=$|[,.;!?，。]| and (?:no|make|add|call))/iu

const properName = String.raw`\p{Lu}[\p{L}’'-]+(?: \p{Lu}[\p{L}’'-]+)?`
const calls: Record<Language, RegExp[]> = {
  en: [
    new RegExp(
      String.raw`\b(?:[Cc]all|[Nn]ame) (?:her|him|them|(?<from>(?:my|the|our) [\p{L} ]+?)) (?<to>${properName})`,
      'u',
    ),
    new RegExp(
      String.raw`\b(?:[Hh]er|[Hh]is|[Tt]heir|[Tt]he \p{L}+['’]s) name is (?<to>${properName})`,
      'u',
    ),
    /\b(?:replace|change|swap) ["“]?(?<from>[^"”,.]+?)["”]? (?:with|to|for|into) ["“]?(?<to>[^"”,.]+)/i,
    /\b(?:should be|it['’]s|i meant) ["“]?(?<to>[^"”,.]+?)["”]?,? (?:and )?not ["“]?(?<from>[^"”,.]+)/i,
    /\b(?:say|sing|write|use) ["“]?(?<to>[^"”,.]+?)["”]? instead of ["“]?(?<from>[^"”,.]+)/i,
  ],
  zh: [
    /[把将](?<from>[^，。]{1,8}?)(?:改成|换成|改为|改叫)(?<to>[^，。]{1,8})/u,
    /(?:她|他|它)(?:的名字)?(?:叫|是)(?<to>\p{Script=Han}{2,4})/u,
  ],
  de: [new RegExp(String.raw`\b(?:[Nn]enn|[Nn]enne) (?:sie|ihn) (?<to>${properName})`, 'u')],
  ar: [/(?:اسمها|اسمه|سمّها|سمّه) (?<to>\p{L}+)/u],
}

const removals: Record<Language, RegExp> = {
  en: /\bdon['’]t like the (?:line about the |line about |word |part about the |part about )?["“]?([\p{L}’' -]+?)["”]?(?=[,.;!?]|$)|\b(?:remove|delete|take out|drop|cut|get rid of|lose) (?:the word |every |all the |all |the )?["“]?([\p{L}’' -]+?)["”]?(?= out\b| from\b|[,.;!?]|$)|\btake (?:the word |the )?["“]?([\p{L}’' -]+?)["”]? out\b/iu,
  zh: /把([^，。]{1,6}?)(?:去掉|删掉|拿掉)/u,
  de: /\b(?:streich|streiche|entferne) (?:das wort |den |die |das )?["„]?([\p{L}-]+)/iu,
  ar: /(?:احذف|أزل) (?:كلمة )?(\p{L}+)/u,
}

const additions: Record<Language, RegExp> = {
  en: /(?:\b(?:add|mention|include|put|work in|sing about|squeeze in|weave in)|(?:^|, |\b(?:and|but) )with)\b(.+)/i,
  zh: /(?:加上|加一?[段个]|加入|加进|提到|提一下|写上|写进|放进|带上)(.+)/u,
  de: /\b(?:erwähne|erwähn|nimm|füge?)\b(.+)/i,
  ar: /(?:أضف|اذكر)(.+)/u,
}

const partNames: readonly (readonly [SongPart, RegExp])[] = [
  ['chorus', /chorus|hook|refrain|副歌|لازمة/i],
  ['bridge', /bridge|桥段|جسر/i],
  ['verse', /verse|主歌|strophe|مقطع/i],
]
const partOf = (text: string) => partNames.find(([, name]) => name.test(text))?.[0]

const voices: readonly (readonly [VoiceName, RegExp])[] = [
  [
    'duet',
    /\bduet|\b(two|2) (voices|people|singers)|\bsing (a part|it together)|\b(his|her|their) (point of view|side)|对唱|两个人(一起)?唱|也唱一段|zwei (leute|stimmen)|duett|شخصان|ثنائي/i,
  ],
  [
    'choir',
    /\bchoir|\beverybody sings?|\bsing along|\bcrowd|合唱|大家一起唱|alle (mit)?singen|كورال/i,
  ],
  ['hummed', /\bwhisper|\bhum(med)?\b|轻声|气声|geflüstert|همس/i],
  ['child', /\b(a child|kids?|children) (sings?|singing|voice)|童声|kinderstimme|صوت طفل/i],
]

const instruments =
  /\b(guitar|piano|drums|strings|violin|cello|ukulele|trumpet|saxophone|accordion|flute|synth|bass|clapping|handclaps)\b|吉他|钢琴|弦乐|小提琴|大提琴|口琴|手风琴|笛子|二胡|\b(gitarre|klavier|geige|streicher)\b|غيتار|بيانو|كمان|ناي/i

export function changesIn(text: string, language = languageOf(text)): Change[] {
  const changes: Change[] = []
  for (const [kind, sign] of simple) if (sign.test(text)) changes.push({ kind })
  if (
    changes.length === 2 &&
    changes.every(({ kind }) => kind === 'happier' || kind === 'sadder')
  ) {
    changes.pop()
  }
  for (const [part, sign] of another) {
    if (sign.test(text)) {
      const isFirst = /\b(first|1st)\b|第一/i.test(text)
      changes.push({ kind: 'another', part, ...(isFirst ? { isFirst } : {}) })
    }
  }

  const title = givenTitle.exec(text)
  if (title) changes.push({ kind: 'title', title: (title[1] ?? title[2])!.trim() })
  else if (anotherTitle.test(text)) changes.push({ kind: 'title' })

  const call = title ? undefined : calls[language].map((sign) => sign.exec(text)).find(Boolean)
  if (call) {
    const { from, to } = call.groups as { from?: string; to: string }
    changes.push({ kind: 'call', from: from?.trim(), to: to.trim() })
  }

  const { rest, not } = splitRefusals(text, language)
  const removed = removals[language].exec(rest)
  const taken = removed?.slice(1).find(Boolean)?.trim().toLowerCase()
  for (const word of call ? [] : [...not, ...(taken ? [taken] : [])]) {
    const part = partOf(word)
    if (part) changes.push({ kind: 'drop', part })
  }
  const words = [...not, ...(taken ? [taken] : [])].filter(
    (word) =>
      !partOf(word) &&
      word !== call?.groups!.from?.toLowerCase() &&
      (!/^(so )?(sad|slow|fast|long|short)$/.test(word) || changes.length === 0),
  )
  if (words.length > 0) changes.push({ kind: 'without', words })

  const tempo = tempoOf(text)
  const style = namedStyle(rest)
  const instrument = instruments.exec(rest)?.[0].toLowerCase()
  if (tempo) changes.push({ kind: 'tempo', tempo })
  if (style) changes.push({ kind: 'style', style })
  else if (instrument) changes.push({ kind: 'instrument', instrument })

  const voice = voices.find(([, sign]) => sign.test(rest))?.[0]
  if (voice) changes.push({ kind: 'voice', voice })

  const added = call || title || voice ? undefined : additions[language].exec(rest)?.[1]
  const part = added && partOf(added)
  if (part && changes.length === 0) changes.push({ kind: 'add', part })
  else if (added && !part && !instrument) {
    const { named } = listen(added, language)
    if (Object.values(named).flat().length > 0) changes.push({ kind: 'with', named })
  }
  return changes
}
