/** Finds people, places, times and things in Arabic sentences, as far as the spelling shows them. */
import type { NamedWords } from './types'

const arabicPeople =
  /^(أختي|أخي|أمي|أمّي|أبي|جدتي|جدّتي|جدي|جدّي|صديقي|صديقتي|ابنتي|ابني|زوجتي|زوجي|خالتي|عمتي|خالي|عمي|أصدقائي|عائلتي|قطتي|كلبي|جارتي|جاري)$/
/** Arabic has no capital letters, so names are listed. */
const arabicNames =
  /^(سامي|أحمد|محمد|علي|عمر|ليلى|سارة|مريم|فاطمة|نور|يوسف|خالد|حسن|حسين|ريم|هند|زينب|كريم|طارق|رامي|دانا|لينا|سلمى|آدم|إبراهيم|عائشة|هدى|منى|سعاد|ياسمين|مازن|زياد)$/
const arabicTimes =
  /^(الجمعة|السبت|الأحد|الاثنين|الإثنين|الثلاثاء|الأربعاء|الخميس|الصيف|الشتاء|الربيع|الخريف|الصباح|المساء|الليل|العيد|رمضان|الفجر|الشهر|الأسبوع|العام|السنة)$/
const arabicEmpty = /^(أغنية|الأغنية|أغنيه|موسيقى|كلمات|يوم|شيء|عن|التي|الذي|هذا|هذه|كل)$/

/**
 * The first check that fits decides, so a listed person or time wins over a place behind a
 * preposition. Of the remaining words, those that begin with the article "ال" become things, and
 * the others are left out.
 */
export function hearArabic(text: string): NamedWords {
  const named: NamedWords = { who: [], place: [], time: [], thing: [] }
  const add = (kind: keyof NamedWords, word: string) => {
    if (!named[kind].includes(word)) named[kind].push(word)
  }
  const words = text.split(/[\s،.!؟,]+/).filter(Boolean)
  for (const [index, raw] of words.entries()) {
    // The joined "و" ("and") is cut off only where the rest is a listed relative, so other words
    // that begin with this letter stay whole.
    const word =
      /^و(?=أ|ا|ج|ص|ز|خ)/.test(raw) && arabicPeople.test(raw.slice(1)) ? raw.slice(1) : raw
    if (arabicEmpty.test(word)) continue
    // "Next" and "last" stand behind their noun, so they are added to the latest time found:
    // "الصيف" and "الماضي" become one entry.
    if (/^(?:القادم|المقبل|الماضي)ة?$/.test(word) && named.time.length > 0) {
      named.time.push(`${named.time.pop()} ${word}`)
    } else if (arabicPeople.test(word) || arabicNames.test(word)) add('who', word)
    else if (arabicTimes.test(word)) add('time', word)
    else if (/^(إلى|في|من|نحو)$/.test(words[index - 1] ?? '')) add('place', word)
    else if (/^ال\p{L}{2,}/u.test(word)) add('thing', word)
  }
  return named
}
