/** Finds people, places, times and things in German and Arabic sentences, as far as the spelling shows them. */
import type { NamedWords } from './types'

const germanPeople: Record<string, string> = {
  Schwester: 'meine Schwester',
  Bruder: 'mein Bruder',
  Mutter: 'meine Mutter',
  Mama: 'Mama',
  Vater: 'mein Vater',
  Papa: 'Papa',
  Eltern: 'die Eltern',
  Oma: 'Oma',
  Opa: 'Opa',
  Großmutter: 'meine Großmutter',
  Großvater: 'mein Großvater',
  Freundin: 'meine Freundin',
  Freund: 'mein Freund',
  Freunde: 'die Freunde',
  Kumpel: 'mein Kumpel',
  Enkel: 'mein Enkel',
  Enkelin: 'meine Enkelin',
  Tochter: 'meine Tochter',
  Sohn: 'mein Sohn',
  Kind: 'das Kind',
  Kinder: 'die Kinder',
  Frau: 'meine Frau',
  Mann: 'mein Mann',
  Hund: 'der Hund',
  Katze: 'die Katze',
  Kater: 'der Kater',
  Nachbar: 'der Nachbar',
  Nachbarin: 'die Nachbarin',
  Chef: 'der Chef',
  Chefin: 'die Chefin',
  Tante: 'meine Tante',
  Onkel: 'mein Onkel',
}
const germanTimes =
  /^(Montag|Dienstag|Mittwoch|Donnerstag|Freitag|Samstag|Sonntag|Januar|Februar|März|April|Mai|Juni|Juli|August|September|Oktober|November|Dezember|Frühling|Sommer|Herbst|Winter|Weihnachten|Ostern|Silvester|Wochenende|Morgen|Abend|Nacht)(s|abend|nacht|morgen)?$/
const germanEmpty =
  /^(Sie|Ihnen|Ihre?|Du|Titel|Anfang|Ende|Zeile|Wort|Englisch|Deutsch|Lied|\p{L}+(?<!g)lied|Song|Text|Musik|Gitarre|Klavier|Geburtstag|Ballade|Melodie|Stil|Arrangement|Refrain|Strophe|Ding|Dinge|Sache|Bitte|Idee)$/u

export function hearGerman(text: string): NamedWords {
  const named: NamedWords = { who: [], place: [], time: [], thing: [] }
  const add = (kind: keyof NamedWords, word: string) => {
    if (!named[kind].includes(word)) named[kind].push(word)
  }
  const words = text.split(/\s+/)
  for (const [index, raw] of words.entries()) {
    const word = raw.replace(/[^\p{L}-]/gu, '')
    const before = words[index - 1] ?? '.'
    const beginsSentence = /[.!?:]$/.test(before) || index === 0
    if (!/^\p{Lu}\p{Ll}/u.test(word) || germanEmpty.test(word)) continue
    if (/^(?:was|etwas|nichts)$/i.test(before)) continue // an adjective: "etwas Lustiges"
    if (Object.hasOwn(germanPeople, word)) add('who', germanPeople[word]!)
    else if (germanTimes.test(word)) add('time', word)
    else if (Object.hasOwn(germanPeople, before)) add('who', word) // "mein Freund Jonas"
    else if (beginsSentence) continue
    else if (/^(Rente|Ruhestand|Urlaub|Liebe)$/.test(word)) add('thing', word)
    else if (/^(nach|in|im|ins|aus|am|an|auf|bei|vom|zum|zur)$/i.test(before)) add('place', word)
    else if (
      /^(der|den|dem|die|das)$/i.test(before) &&
      /^(in|an|auf|aus|bei|vor|hinter)$/i.test(words[index - 2] ?? '')
    )
      add('place', word)
    else if (
      /^(für|mit|und|von|heißt|namens)$/i.test(before) &&
      !/(ung|heit|keit|en|er)$/.test(word)
    )
      add('who', word)
    else add('thing', word)
  }
  return named
}

const arabicPeople =
  /^(أختي|أخي|أمي|أمّي|أبي|جدتي|جدّتي|جدي|جدّي|صديقي|صديقتي|ابنتي|ابني|زوجتي|زوجي|خالتي|عمتي|خالي|عمي|أصدقائي|عائلتي|قطتي|كلبي|جارتي|جاري)$/
/** Arabic has no capital letters, so names are listed. */
const arabicNames =
  /^(سامي|أحمد|محمد|علي|عمر|ليلى|سارة|مريم|فاطمة|نور|يوسف|خالد|حسن|حسين|ريم|هند|زينب|كريم|طارق|رامي|دانا|لينا|سلمى|آدم|إبراهيم|عائشة|هدى|منى|سعاد|ياسمين|مازن|زياد)$/
const arabicTimes =
  /^(الجمعة|السبت|الأحد|الاثنين|الإثنين|الثلاثاء|الأربعاء|الخميس|الصيف|الشتاء|الربيع|الخريف|الصباح|المساء|الليل|العيد|رمضان|الفجر|الشهر|الأسبوع|العام|السنة)$/
const arabicEmpty = /^(أغنية|الأغنية|أغنيه|موسيقى|كلمات|يوم|شيء|عن|التي|الذي|هذا|هذه|كل)$/

export function hearArabic(text: string): NamedWords {
  const named: NamedWords = { who: [], place: [], time: [], thing: [] }
  const add = (kind: keyof NamedWords, word: string) => {
    if (!named[kind].includes(word)) named[kind].push(word)
  }
  const words = text.split(/[\s،.!؟,]+/).filter(Boolean)
  for (const [index, raw] of words.entries()) {
    const word =
      /^و(?=أ|ا|ج|ص|ز|خ)/.test(raw) && arabicPeople.test(raw.slice(1)) ? raw.slice(1) : raw
    if (arabicEmpty.test(word)) continue
    if (/^(?:القادم|المقبل|الماضي)ة?$/.test(word) && named.time.length > 0) {
      named.time.push(`${named.time.pop()} ${word}`)
    } else if (arabicPeople.test(word) || arabicNames.test(word)) add('who', word)
    else if (arabicTimes.test(word)) add('time', word)
    else if (/^(إلى|في|من|نحو)$/.test(words[index - 1] ?? '')) add('place', word)
    else if (/^ال\p{L}{2,}/u.test(word)) add('thing', word)
  }
  return named
}
