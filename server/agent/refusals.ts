/** Finds what a user doesn't want in a song. */
import type { Language } from './types'

/**
 * The first group of each pattern must hold the refused words, because `splitRefusals` reads its
 * list from there. The `g` flag makes `replace` go through all refusals in a text.
 */
const refusals: Record<Language, RegExp> = {
  en: /(?:^|[.,;:!?–—-]\s*|\b(?:and|but|please|with)\s+)(?:no|not|without|never mention|don['’]t (?:mention|use|sing about|make it)|nothing|leave out|avoid|skip)\s+(?:any\s+|the\s+|a\s+|an\s+|too\s+|so\s+|about\s+|mention of\s+|more\s+|word\s+|that\s+)*([\p{L}'’-]+(?:(?:\s*,\s*|\s+(?:or|and)\s+)(?:no\s+|not\s+)?[\p{L}'’-]+)*?)(?=[.,;:!?]|\s+(?:and|but|please|in it)\b|$)/giu,
  zh: /(?:不要|(?<![特分告区性])别(?![的人])|不用|不想要|去掉|删掉)(?:写成|写|提到|提|太|那么|有|唱|再)*(\p{Script=Han}{1,4}?)(?:这个词|的歌|了|的感觉)?[哈啊哦呀]?(?=[，。！？、,.!?\s]|$)/gu,
  de: /(?:(?:^|[.,;:!?]\s*|\b(?:und|aber|bitte)\s+)(?:kein(?:e|en|er)?|nicht|nichts|auf keinen fall|bloß nicht|bloß kein(?:e|en)?)|(?:^|\b(?:und|aber|bitte)\s+)ohne)\s+(?:zu\s+|so\s+|das wort\s+|schon wieder\s+)?([\p{L}-]+)(?=[.,;:!?]|$|\s+und\s)/giu,
  ar: /(?<=^|[.,،;:!?؟\n–—-]\s*|\s(?:بس|لكن|بشرط|تكون|وتكون)\s+|(?:غنية|غنيه|لطيفة|حلوة)\s+)و?(?:بدون|من دون|دون|بلا|من غير|لا (?:أريد|اريد|نريد|تذكر|تذكروا|تقول|تقولوا)|ما (?:بدي|بدنا|أبي|ابي|أبغى|ابغى|نبي|تذكر|تذكروا|تقول)|مش (?:عايز|عايزة|عاوز|عاوزة)|بلاش|ليست?)\s+(?:(?:أي|اي|كلام|كلمات|كلمة|ذكر|سيرة|حكي|أشياء|شي|عن)\s+)*(\p{L}+(?:(?:\s*،\s*|\s+)(?:ولا|أو|او|و)\s*\p{L}+)*)/gu,
}

/** Takes out words that the user doesn't want in the song, so that they don't count as its subject. */
export function splitRefusals(text: string, language: Language): { rest: string; not: string[] } {
  // "A song for Mia, no drums or rap please" gives `not` as "drums" and "rap", while `rest` keeps
  // "A song for Mia" and "please".
  const not: string[] = []
  const rest = text.replace(refusals[language], (whole, list: string, ...others: unknown[]) => {
    // `replace` passes the position of the match after the groups, so the first number among the
    // other arguments is that position.
    const at = others.find((one): one is number => typeof one === 'number')!
    // "No furniture, one mattress, fairy lights" tells how it was
    const isTold =
      language === 'en' &&
      (at === 0 || /^[.!?]/.test(whole)) &&
      /^, (?!(?:no|not|nothing|just|only|but|and|please|pls|thanks)\b)/i.test(
        text.slice(at + whole.length),
      )
    // The phrase stays in the text as part of the story. "No drums, no rap" doesn't end here,
    // because another refusal follows the comma.
    if (isTold) return whole
    const words = list
      .split(/\s*[,،]\s*|\s+(?:or|and)\s+|[和或]|\s+(?:ولا|أو|او)\s+|\s+و(?=\p{L})/iu)
      .map((word) => word.replace(/^(no|not)\s+/i, '').toLowerCase())
      .filter(
        (word) =>
          word &&
          !/^(one|longer|idea|far|much|sure|worries|problem|yet|only|here|there)$/.test(word),
      )
    // If only set phrases were found, as in "no worries", the text stays untouched.
    if (words.length === 0) return whole
    not.push(...words)
    // The full stop keeps the words before and after the refusal from running together into one
    // phrase.
    return '. '
  })
  return { rest, not }
}
