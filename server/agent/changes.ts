/** Finds the changes to a draft that a sentence asks for. */
import { capital } from './capital'
import { type LinePlace, partOf, takesAway, whichIn } from './lines'
import { languageOf, listen, splitRefusals } from './listen'
import { namedStyle, tempoOf } from './sounds'
import type { Language, NamedWords, VoiceName } from './types'
import type { StyleName } from '../media/styles'

export type Change =
  | { kind: 'shorter' | 'longer' | 'sadder' | 'happier' | 'faster' | 'slower' }
  /** `which` is 2 for the second verse. Without it, the last verse is meant. */
  | { kind: 'another' | 'drop'; part: SongPart; which?: number }
  | { kind: 'add'; part: SongPart }
  | { kind: 'title'; title?: string }
  /** Renames a person. Without `from`, the one that "her" or "him" refers to. */
  | { kind: 'call'; from?: string; to: string }
  /** Replaces words of the lyric. */
  | { kind: 'exchange'; from: string; to: string }
  /** Replaces a line, removes it if `words` is empty, or adds one below it if `place.isNew` is set. */
  | { kind: 'line'; place: LinePlace; words: string }
  /** Adds a verse about something. If `instead` is given, it replaces the verse with that number. */
  | { kind: 'about'; about: string; instead?: number }
  /** Adds a verse that tells these facts. */
  | { kind: 'tell'; facts: string[] }
  | { kind: 'without'; words: string[] }
  | { kind: 'with'; named: NamedWords }
  | { kind: 'style'; style: StyleName }
  | { kind: 'tempo'; tempo: number }
  | { kind: 'instrument'; instrument: string }
  | { kind: 'voice'; voice: VoiceName }

export type SongPart = 'chorus' | 'verse' | 'bridge'

/** Changes that leave the lyric as it is. */
export const ofSound: ReadonlySet<Change['kind']> = new Set([
  'faster',
  'slower',
  'tempo',
  'style',
  'instrument',
])

const simple: readonly (readonly [
  'shorter' | 'longer' | 'sadder' | 'happier' | 'faster' | 'slower',
  RegExp,
])[] = [
  [
    'shorter',
    /\bshorter|\btoo long\b|\bmake it (?:\w+ )?short\b|\bmach es kurz\b|\bcut it down\b|\b(fewer|less) (words|lines|text)|短一点|短一些|更短|太长|缩短|kürzer|zu lang|أقصر/i,
  ],
  [
    'longer',
    /\blonger\b(?! about)|\btoo short\b|\b(one more|add a|extra) verse|长一点|长一些|更长|太短|加一段(?!副歌|桥段)|länger|zu kurz|أطول/i,
  ],
  [
    'happier',
    /\bhappier|\bless sad|\btoo sad|\bnot so sad|\bmore (cheerful|joyful|fun|hopeful)|\bbrighter|\bfunnier|\blighter|\bless (?:cheesy|serious|heavy)|\bmake it (?:\w+ )?happy|开心一点|开心点|欢快|快乐一点|太伤感|太悲伤|不那么伤感|搞笑|幽默|有趣一?点|fröhlicher|lustiger|witziger|heller|(?:zu|nicht so) traurig|أسعد|أكثر فرح|مضحكة?|أخف/i,
  ],
  [
    'sadder',
    /\bsadder|\bmake it (?:\w+ )?sad\b|\bmore (sad|melanchol\w+|heartbreak\w*)|\bdarker|悲伤一点|伤感一点|伤感点|更悲伤|更伤感|难过一点|trauriger|أكثر حزن|أحزن/i,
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

/** Wishes for another mood. If one names a single part, that part is replaced: "Make the second verse sadder". */
const moods: ReadonlySet<Change['kind']> = new Set(['happier', 'sadder'])

const another: readonly (readonly [SongPart, RegExp])[] = [
  [
    'chorus',
    /\b(another|different|new|other|better|(change|rewrite|redo|replace|swap) the) (chorus|hook|refrain)|换.{0,3}副歌|副歌.{0,6}(换|改|重写)|重写副歌|(andere|neue)\w* refrain|لازمة (أخرى|جديدة)/i,
  ],
  [
    'bridge',
    /\b(another|different|new|other|better|(change|rewrite|redo|replace|swap) the) bridge|换.{0,3}桥段|(andere|neue)\w* bridge|جسر آخر/i,
  ],
  [
    'verse',
    /\b(another|different|new|other|better|(change|rewrite|redo|replace) (the|my)?) ?(first |second |third |last |1st |2nd |3rd )?verse|第.段.{0,3}(换|改|重写)|换.{0,3}主歌|主歌.{0,6}(换|改|重写)|(andere|neue)\w* strophe|مقطع آخر/i,
  ],
]

const anotherTitle =
  /\b(another|different|new|other|better|more) (titles?|names?\b)|\bchange the title|换.{0,3}(标题|歌名)|换(?:一)?个(?:标题|歌名|名字)|(?:标题|歌名|名字)(?:换|改)(?:一个|个|一下)|(?:不要|不喜欢)这?个?(?:标题|歌名|名字)|(?:any|none) of (?:the|these|those) (?:titles|names)|ander\w* (?:titel|namen)|neue\w* titel|عنوان.{0,3} (آخر|جديد)/i

/** A title in quotes may be long. Without quotes it ends with the sentence, or at the next wish. */
const givenTitle =
  /(?:\b(?:i['’]d (?:prefer|like)|i want|use|how about) (?=["“][^"”]+["”] (?:as|for) (?:the |a )?(?:title|name))|\b(?:call|name|title) (?:it|the song)|\btitle(?: it| should be| to|:| is)|歌名(?:改成|改为|叫|换成)|标题(?:改成|改为|叫|换成)|nenn(?:e)? es|titel:|سمّها|العنوان:)\s*(?:["“„「《«]([^"”“」》»]+)["”“」》»]|([^,.;!?，。]+?))(?=$|[,.;!?，。]| (?:as|for) (?:the |a )?(?:title|name)| and (?:no|make|add|call))/iu

const properName = String.raw`\p{Lu}[\p{L}’'-]+(?: \p{Lu}[\p{L}’'-]+)?`
const calls: Record<Language, RegExp[]> = {
  en: [
    new RegExp(
      String.raw`\b(?:change|swap) (?:her|his|their|the) name (?:to|for|into) (?<to>${properName})`,
      'u',
    ),
    new RegExp(
      String.raw`\b(?:[Ee]very(?:one|body)|[Ww]e|[Pp]eople|[Ff]riends) (?:all |just |always )?(?:calls?|says?) (?:her |him |them )?(?<to>${properName})`,
      'u',
    ),
    new RegExp(
      String.raw`\b(?:[Cc]all|[Nn]ame) (?:her|him|them|(?<from>(?:my|the|our) [\p{L} ]+?)) (?<to>${properName})`,
      'u',
    ),
    new RegExp(
      String.raw`\b(?:[Hh]er|[Hh]is|[Tt]heir|[Tt]he \p{L}+['’]s) name(?: is|['’]?s| was) (?<to>${properName}|\p{Ll}+(?=[.!]*$))`,
      'u',
    ),
  ],
  zh: [
    /(?:大家|我们|别人|朋友们?)(?:都|一般)?(?:叫|喊)(?:她|他)(?<to>\p{Script=Han}{2,4})$/u,
    /(?:她|他|它)(?:的名字)?(?:叫做?|名叫)(?<to>\p{Script=Han}{2,4})$/u,
  ],
  de: [
    new RegExp(
      String.raw`\b(?:[Nn]enn|[Nn]enne) (?:sie|ihn|(?<from>mein\p{L}* \p{L}+)) (?<to>${properName})`,
      'u',
    ),
    new RegExp(String.raw`\b(?:[Ss]ie|[Ee]r) (?:heißt|hieß) (?<to>${properName})`, 'u'),
  ],
  ar: [/(?:اسمها|اسمه|سمّها|سمّه) (?<to>\p{L}+)/u],
}

/** Wishes to replace words, such as "Change “rain” to “snow”", with the groups "from" and "to". */
const exchanges: Record<Language, RegExp[]> = {
  en: [
    /\bnot ["“](?<from>[^"”]+)["”],? (?:but|it['’]s|rather) ["“]?(?<to>[^"”,.]+)/i,
    /(?:^|[ "“])(?<to>\p{Lu}\p{L}+|\d+)["”]?,? not ["“]?(?<from>\p{Lu}\p{L}+|\d+)/u,
    /["“](?<from>[^"”]+)["”] (?:should|must|has to) (?:be|say|become) ["“]?(?<to>[^"”,.]+)/i,
    /(?:^|\b(?:replace|change|swap|turn|make|switch|correct|fix)(?: out)?(?: the (?:words?|phrase|part|name))? )["“](?<from>[^"”]+)["”],? (?:with|to|for|into|by|say) ["“]?(?<to>[^"”]+)/i,
    /\binstead of ["“](?<from>[^"”]+)["”],? (?:please )?(?:(?:say|sing|write|use|put|have) )?["“]?(?<to>[^"”]+)/i,
    /\b(?:replace|change|swap|switch)(?: the words?)? (?<from>[^"”,.]+?) (?:with|to|for|into|by) ["“]?(?<to>[^"”,.]+)/i,
    /\b(?:should be|it['’]s|i meant) ["“]?(?<to>[^"”,.]+?)["”]?,? (?:and )?not ["“]?(?<from>[^"”,.]+)/i,
    /\b(?:say|sing|write|use|put) ["“]?(?<to>[^"”,.]+?)["”]? instead of ["“]?(?<from>[^"”,.]+)/i,
  ],
  zh: [
    /是[“"]?(?<to>\p{Script=Han}{1,6})[”"]?[，,]不是[“"]?(?<from>\p{Script=Han}{1,6})/u,
    /不是[“"]?(?<from>\p{Script=Han}{1,6})[”"]?[，,]?(?:而)?是[“"]?(?<to>\p{Script=Han}{1,6})/u,
    /[把将]?[“"「『](?<from>[^”"」』]+)[”"」』](?:这.{1,3})?(?:改成|换成|改为|换为|改叫|替换成|替换为)[“"「『]?(?<to>[^”"」』]+)/u,
    /[把将](?<from>[^，。]{1,12}?)(?:这.{1,3})?(?:改成|换成|改为|换为|改叫|替换成|替换为)(?<to>[^，。]{1,16})/u,
  ],
  de: [
    /(?<to>\p{Lu}\p{L}+|\d+),? nicht (?<from>\p{Lu}\p{L}+|\d+)/u,
    /\bnicht ["„“»]?(?<from>[^"“”«,]+?)["“”«]?, sondern ["„“»]?(?<to>[^"“”«,.]+)/iu,
    /(?:^|\b(?:ersetz|änder|tausch|mach)\p{L}*(?: aus)?(?: das wort| die worte)? )["„“»](?<from>[^"“”«]+)["“”«] (?:durch|in|gegen|zu|mit) ["„“»]?(?<to>[^"“”«]+)/iu,
    /\b(?:ersetz|tausch)\p{L}*(?: das wort)? (?<from>[^",.]+?) (?:durch|gegen|mit) (?<to>[^",.]+)/iu,
    /\bstatt ["„“»]?(?<from>[^"“”«,]+?)["“”«]?,? (?:lieber |bitte |besser )?["„“»](?<to>[^"“”«]+)/iu,
  ],
  ar: [
    /(?:استبدل|غيّر|غير|بدّل|بدل)(?: كلمة| عبارة)? [«"](?<from>[^»"]+)[»"] (?:بـ ?|ب|إلى )[«"]?(?<to>[^»"]+)/u,
    /(?:استبدل|بدّل|بدل)(?: كلمة)? (?<from>\p{L}+) (?:بـ ?|ب|إلى )(?<to>\p{L}+)/u,
  ],
}

const removals: Record<Language, RegExp> = {
  en: /\b(?:hates?|dislikes?) the word ["“]?([\p{L}’' -]+?)["”]?(?=[,.;!?]|$)|\bdon['’]t like the (?:line about the |line about |word |part about the |part about )?["“]?([\p{L}’' -]+?)["”]?(?=[,.;!?]|$)|\b(?:remove|delete|take out|drop|cut|get rid of|lose|stop (?:using|saying|singing|mentioning)(?: about)?) (?:(?:everything|anything|all) about |the word |every |all the |all |the )?["“]?([\p{L}’' -]+?)["”]?(?= out\b| from\b|[,.;!?]|$)|\bdon['’]t want (?:the |an? |any )?([\p{L}’' -]+?)(?=[,.;!?]|$)|\b(?:take|want|get|have) (?:the word |the )?["“]?([\p{L}’' -]+?)["”]? (?:out|gone|removed)\b/iu,
  zh: /把([^，。]{1,6}?)(?:去掉|删掉|拿掉|删了|删除)/u,
  de: /\b(?:streich|streiche|entferne) (?:das wort |den |die |das )?["„]?([\p{L}-]+)/iu,
  ar: /(?:احذف|أزل) (?:كلمة )?(\p{L}+)/u,
}

const additions: Record<Language, RegExp> = {
  en: /(?:\b(?:add|mention|include|repeat|put|work in|sing about|squeeze in|weave in|forgot)|(?:^|, |\b(?:and|but) )with)\b(.+)/i,
  zh: /(?:加上|加一?[段个]|加入|加进|提到|提一下|写上|写进|放进|带上)(.+)/u,
  de: /\b(?:erwähne|erwähn|nimm|füge?)\b(.+)|(.+?) (?:erwähnen|einbauen|unterbringen|reinnehmen|rein|hinein|dazu)[.!?]*$/i,
  ar: /(?:أضف|اذكر)(.+)/u,
}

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

/** "Change the style to jazz" is about the whole song, and replaces no words. */
const settings =
  /^(?:the |a |my |its )?(?:style|genre|tempo|speed|mood|sound|feel|voice|singer|key|title|name|ending|end|beginning|start|intro|song|lyrics?|words?|text|language|it|this|that|them|everything|beat|instruments?|line|音乐|风格|曲风|速度|节奏|歌名|标题|语言|声音|歌|这首歌|歌词|它|词|(?:den |die |das )?(?:stil|tempo|titel|text|song|lied|sprache|stimmung))$/i

function exchangeIn(text: string, language: Language): Change | undefined {
  const found = exchanges[language].map((sign) => sign.exec(text)).find(Boolean)
  if (!found) return undefined
  const [from, to] = [found.groups!.from!, found.groups!.to!].map((words) =>
    words.trim().replace(/,? (?:please|everywhere|instead|bitte)$/i, ''),
  )
  if (settings.test(from!) || partOf(from!)) return undefined
  return { kind: 'exchange', from: from!, to: to! }
}

const dislikes =
  /\b(?:don['’]t (?:really )?like|hate|boring|awful|terrible|weak|cringe|doesn['’]t work|not (?:very )?good|bad)\b|不喜欢|不好|无聊|难听|不行|\b(?:gefällt mir nicht|langweilig|schlecht|doof|blöd|kitschig)\b|لا ت?يعجبني|لا تعجبني|مملّ?ة?/iu
const lessOf =
  /\b(?:less|fewer|not so (?:much|many)|too (?:much|many)) \w+|少一?点\p{Script=Han}{1,3}|\bweniger \p{L}+|أقل \p{L}+/iu
/** Verbs that ask for an additional part, such as a third verse. Other verbs change or remove a part. */
const wantsMore =
  /\b(?:add|repeat|include|want|need|give|with|put in|squeeze in)\b|加|\b(?:füg|nimm)|أضف/i

export function changesIn(text: string, language = languageOf(text)): Change[] {
  const changes: Change[] = []
  const disliked = dislikes.test(text) && partOf(text)
  if (disliked) return [{ kind: 'another', part: disliked, ...whichIn(text) }]
  const isOfPart = whichIn(text).which !== undefined
  for (const [kind, sign] of simple) {
    if (!sign.test(text)) continue
    if (!isOfPart) changes.push({ kind })
    else if (moods.has(kind))
      changes.push({ kind: 'another', part: partOf(text) ?? 'verse', ...whichIn(text) })
  }
  if (
    changes.length === 2 &&
    changes.every(({ kind }) => kind === 'happier' || kind === 'sadder')
  ) {
    changes.pop()
  }
  for (const [part, sign] of another) {
    if (sign.test(text)) {
      changes.push({ kind: 'another', part, ...whichIn(text) })
    }
  }

  const isBadTitle = dislikes.test(text) && /title|titel|标题|歌名|عنوان/i.test(text)
  const title = isBadTitle ? undefined : givenTitle.exec(text)
  if (title) changes.push({ kind: 'title', title: (title[1] ?? title[2])!.trim() })
  else if (isBadTitle || anotherTitle.test(text)) changes.push({ kind: 'title' })

  const call = title ? undefined : calls[language].map((sign) => sign.exec(text)).find(Boolean)
  if (call) {
    const { from, to } = call.groups as { from?: string; to: string }
    changes.push({ kind: 'call', from: from?.trim(), to: capital(to.trim()) })
  }

  const exchange = title || call ? undefined : exchangeIn(text, language)
  if (exchange) changes.push(exchange)

  const { rest, not } = splitRefusals(text, language)
  const removed = removals[language].exec(rest)
  const taken = removed?.slice(1).find(Boolean)?.trim()
  const gone = call || exchange ? [] : [...not, ...(taken ? [taken] : [])]
  for (const word of gone) {
    const part = partOf(word)
    if (part) changes.push({ kind: 'drop', part, ...whichIn(text) })
  }
  const [numbered] = gone.length > 0 || !takesAway.test(text) ? [] : [partOf(text)]
  if (numbered && whichIn(text).which) {
    changes.push({ kind: 'drop', part: numbered, ...whichIn(text) })
  }
  const words = gone.filter(
    (word) =>
      !partOf(word) &&
      !/^(?:it|that|this|them|him|her|everything|all|alles|全部)$/.test(word) &&
      (!/^(so )?(sad|slow|fast|long|short)$/.test(word) || changes.length === 0),
  )
  if (words.length > 0) changes.push({ kind: 'without', words })

  const tempo = tempoOf(text)
  const less = lessOf.exec(rest)?.[0]
  const style = namedStyle(rest)
  const unwanted = less && instruments.exec(less)?.[0].toLowerCase()
  const instrument = instruments.exec(rest.replace(less ?? '', ''))?.[0].toLowerCase()
  const isGone = (name?: string) => !!name && gone.some((word) => word.toLowerCase().includes(name))
  if (unwanted) changes.push({ kind: 'without', words: [unwanted] })
  if (tempo) changes.push({ kind: 'tempo', tempo })
  if (style) changes.push({ kind: 'style', style })
  else if (instrument && !isGone(instrument)) changes.push({ kind: 'instrument', instrument })

  const voice = voices.find(([, sign]) => sign.test(rest))?.[0]
  if (voice) changes.push({ kind: 'voice', voice })

  const added =
    call || exchange || title || voice
      ? undefined
      : additions[language]
          .exec(rest.replace(/ back[.!]*$/i, ''))
          ?.slice(1)
          .find(Boolean)
  const part = added && partOf(added)
  if (part && changes.length === 0 && wantsMore.test(text)) changes.push({ kind: 'add', part })
  else if (added && !part && !instrument) {
    // At the start of a sentence, a capital letter doesn't show that a word is a name. So another word is put in front.
    const words = language === 'en' ? added.trim().replace(/^(?=\p{Lu})/u, 'with ') : added
    const { named } = listen(words, language)
    if (Object.values(named).flat().length > 0) changes.push({ kind: 'with', named })
  }
  return changes
}
