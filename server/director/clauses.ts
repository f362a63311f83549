/** Splits a message into its single requests and statements. */
import type { Language } from '../agent/types'

/** Beginnings of an order to the agent. */
const orders: Record<Language, string> = {
  en: String.raw`(?:please |also |then |maybe |just |can you |could you |would you |let['’]?s |i want you to |you (?:can|could|should) )*(?:make|add|change|replace|remove|delete|drop|cut|take|put|write|rewrite|redo|use|turn|give|move|swap|switch|go back|undo|revert|fix|try|keep|leave|call|name|rename|title|sing|insert|repeat|start|end|begin|finish|shorten|lengthen|translate|mention|include|speed|slow|get rid|bring|show|tell|have|let|do|no(?! (?:the|it|i|she|he|we|they|that|this|wait|not|my|you)\b)|rhyme|split|spell|whisper|merge|double|without|more|less|faster|slower|shorter|longer|sadder|happier|another|with|(?:a|one more) (?:verse|line|chorus|bridge))\b`,
  zh: '(?:请|麻烦|再|也|然后|帮我|给我|可以|能不能|能|让)*(?:把|将|换|加|删|去掉|改|写|不要|别|用|来|唱|叫|歌名|标题|节奏|速度|快|慢|短|长|撤|恢复|回到|提到|更|副歌|主歌)',
  de: String.raw`(?:bitte |auch |dann |noch |kannst du |könntest du )*(?:mach|änder|ersetz|streich|lösch|entfern|nimm|füg|schreib|setz|nenn|tausch|sing|lass|geh|zurück|kürz|verläng|erwähn|dreh|gib|ohne|mehr|weniger|schneller|langsamer|kürzer|länger|trauriger|fröhlicher)\p{L}*`,
  ar: '(?:من فضلك |أيضًا |ثم )*و?(?:اجعل|أضف|غيّر|غير|استبدل|احذف|أزل|اكتب|سمّ|سم|ارجع|تراجع|أعد|اذكر|خذ|ضع|بدّل|بدل|أسرع|أبطأ|أقصر|أطول|بدون|دون)',
}

const beginsOrder = Object.fromEntries(
  Object.entries(orders).map(([language, source]) => [
    language,
    new RegExp(`^(?:${source})`, 'iu'),
  ]),
) as Record<Language, RegExp>

export const isOrder = (text: string, language: Language): boolean =>
  beginsOrder[language].test(text.trim())

/** "and", "then" or a comma separates two wishes if an order follows. */
const joints: Record<Language, string> = {
  en: String.raw`(?:,? (?:and then|and also|and|then|but also|but|plus|also)|,) `,
  zh: '(?:[，、,]|然后|并且|而且|同时|顺便|还有)+',
  de: String.raw`(?:,? (?:und dann|und|dann|aber|außerdem)|,) `,
  ar: '(?:[،,] ?| ثم | (?=و))',
}

/**
 * Continues an order without repeating its verb: "… and “Lisbon” to “Porto”". `clausesOf` has put a placeholder in the
 * place of each quote.
 */
const quoteForAnother = '\uE000\\d+\uE001 ?(?:to|with|into|by|durch|in|zu|改成|换成|改为|بـ|إلى)'

const jointBeforeOrder = Object.fromEntries(
  Object.entries(joints).map(([language, joint]) => [
    language,
    new RegExp(`${joint}(?=${orders[language as Language]}|${quoteForAnother})`, 'iu'),
  ]),
) as Record<Language, RegExp>

/** Polite words, which are ignored. */
const courtesies =
  /^(?:(?:ok(?:ay)?|now|hi|hey|hello|well|so|and|but|also|oh|one more thing|another thing|ps|please|pls|bitte|hallo|i said|ich sagte|مرحبا|من فضلك)[,.: ]+)+(?=\S)|^(?:put|add|include|mention) (?:it|that|this)(?: in)?(?: too)?[.!]*$|,? ?(?:please|pls|plz|thanks|thx|thank you|if you can|bitte|danke|谢谢|拜托|من فضلك|شكرًا)[.!。 ]*$/giu

const sentenceEnd = /(?<=[.!?؟])\s+|[;\n。！？；]+/u
const quoted = /["“„«「《‘]([^"”“»」》’]{2,}(?:’\p{L}+[^"”“»」》’]*)*)["”“»」》’]/gu

/** Splits a message, but never inside quotes: placeholders stand in for them in the meantime. */
export function clausesOf(text: string, language: Language): string[] {
  const quotes: string[] = []
  const masked = text.replace(quoted, (quote) => `\uE000${quotes.push(quote) - 1}\uE001`)
  return masked
    .split(sentenceEnd)
    .flatMap((sentence) => sentence.split(jointBeforeOrder[language]))
    .map((clause) => clause.replace(/\uE000(\d+)\uE001/g, (_, index: string) => quotes[+index]!))
    .map((clause) => clause.replace(courtesies, '').trim())
    .filter((clause) => /[\p{L}\p{N}]/u.test(clause))
}
