/** Tells the language of a message, and the one that it asks for. */
import { folded } from './hearing/signs'
import type { Language } from './types'

/**
 * A word with an umlaut inside, such as "Brücke", counts without being listed, and endings such as
 * "ung" need three letters before them. Use this with `match` only: because of the g flag, `test`
 * would go on from its last position and give changing results.
 */
const germanWords =
  /\b(servus|moin|brauch|fürs|und|ich|der|die|das|des|dir|mir|ein|eine|einen|mein|meine|meiner|für|nicht|mit|über|ist|zieht|wir|uns|schreib|lied|bitte|kein|keine|im|am|auf|dass|sie|es|zu|wie|mach|vorher|besser|ins|den|dem|noch|auch|aber|zurück|zeile|strophe|hallo|danke|von|vom|zum|zur|aus|bei|nur|er|hat|habe|bin|wird|geht|heißt|kostet|brauche|kannst|könntest|soll|doch|lieber|mal|mehr|weniger|raus|rein|weg|titel|refrain|ersten|nochmal|gern|gerne|bisschen|wie|wo|wer|warum|heute|gestern|morgen|immer|schon|weil|wenn|dann|jetzt|hier|jahre?|jahren|tage?|monate?|nach|seit|alles?|alle|sind|haben|hatte|waren?|geburtstag|hochzeit|mutter|vater|schwester|bruder|oma|opa|hund|katze|liebe|strophen?|anfang|ende|klingt|passt|super|danke?|gut|schneller|langsamer|traurig\w*|lustig\w*|kürzer|etwas|oder|ohne|ganz|sehr|viel|nichts|nix|los|egal|erste|zweite|dritte|letzte|\p{L}{3,}(?:ung|lich|isch|keit|heit|schaft)|kein\w*|(?:mein|dein|sein|ihr)(?:e[mnrs]?)?)\b|\b\p{L}*[äöüß]\p{L}*/giu
/**
 * All three functions below count with this list, so a new word shifts each of their decisions.
 */
const englishWords =
  /\b(the|a|an|and|i|my|me|we|our|to|of|in|on|for|is|was|with|about|it|song|make|no|not|at|you|her|his|more|less)\b/gi

/** English words that German and its dialects have as well. */
const sharedWords = /^(?:a|an|i|in|is|was|on|so|song|at)$/i

/** Languages that the agent doesn't speak are answered in English. */
export function languageOf(text: string): Language {
  // Must come before the check for Han, because Japanese mixes Chinese characters with its own and
  // would be answered in Chinese.
  if (/\p{Script=Hiragana}|\p{Script=Katakana}|\p{Script=Hangul}/u.test(text)) return 'en'
  if (/\p{Script=Han}/u.test(text)) return 'zh'
  // These four letters belong to Persian or Urdu and not to the Arabic alphabet.
  if (/\p{Script=Arabic}/u.test(text)) return /[پچگژ]/.test(text) ? 'en' : 'ar'
  const german = text.match(germanWords)?.length ?? 0
  const english = text.match(englishWords) ?? []
  const clear = english.filter((word) => !sharedWords.test(word) || /^song$/i.test(word))
  // From two German words on, shared words no longer speak for English. "Schreib mir was in
  // a-Moll" has 2 German and 3 English hits, but all 3 are shared, so 2 > 0 gives German. A tie
  // gives English.
  return german > (german > 1 ? clear : english).length ? 'de' : 'en'
}

/** The language of a message in a conversation. It only changes if the message shows another one. */
export function languageWithin(text: string, before?: Language): Language {
  const heard = languageOf(text)
  // "bin line 3"
  const isChance =
    before === 'en' &&
    heard === 'de' &&
    (text.match(germanWords)?.length ?? 0) < 2 &&
    !/[äöüß]/i.test(text)
  if (isChance) return before
  // English is also what languageOf falls back on, so within a conversation it needs proof, while
  // the other languages are believed at once.
  if (!before || heard !== 'en') return heard
  const english = (text.match(englishWords) ?? []).filter((word) => !sharedWords.test(word))
  // After German, English words must outnumber the German ones. After Chinese or Arabic one is
  // enough. "ok" has none and changes nothing.
  const isEnglish = english.length > (before === 'de' ? (text.match(germanWords)?.length ?? 0) : 0)
  return isEnglish ? heard : before
}

const otherWords =
  /\b(el|la|los|las|se|mi|una|que|para|con|je|ma|mon|est|les|des|une|pour|il|che|per|della|mia|minha|meu|uma|och|jag|min|ik|een|het|van|się|moja|bir|için)\b/gi

/** Tells whether a text is in a language that the agent doesn't speak. */
export function isForeign(text: string): boolean {
  const letters = text.match(/\p{L}/gu)?.length ?? 0
  const latin = text.match(/\p{Script=Latin}/gu)?.length ?? 0
  if (latin < letters / 2) return true
  // A tie isn't foreign, and neither is a text without letters, where both counts are 0.
  return (text.match(otherWords)?.length ?? 0) > (text.match(englishWords)?.length ?? 0)
}

/**
 * The first match wins, so a text that names both German and English gives English. The names are
 * compared with folded text and must be written in that form.
 */
const named: readonly (readonly [Language, RegExp])[] = [
  ['en', /english|englisch|英文|英语|英語|انجليزي|انكليزي/],
  ['de', /german|deutsch|德语|德文|الماني/],
  ['zh', /chinese|mandarin|chinesisch|中文|普通话|汉语|国语|صيني/],
  ['ar', /arabic|arabisch|阿拉伯|عربي/],
]

export const languageNamed = (text: string): Language | undefined =>
  named.find(([, name]) => name.test(folded(text)))?.[0]
