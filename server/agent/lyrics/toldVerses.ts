/** Verses that repeat the user's words. */
import { pick, type Random } from '../../random'
import { capital } from '../capital'
import type { Language } from '../types'

/** Last lines of a verse about a person. */
const closings: Record<Language, [string, string][]> = {
  en: [
    ['and I wouldn’t change a thing,', 'not for the world.'],
    ['and if you ask me what I’d alter,', 'I’d say: the time it takes to get here.'],
  ],
  zh: [
    ['这些我一样都不想换', '换了就不像这首歌'],
    ['要问我最想留住哪一样', '我说全部都算上'],
  ],
  de: [
    ['und ich würde nichts daran ändern,', 'für nichts auf der Welt.'],
    ['und fragt man mich, was anders sein soll,', 'dann fällt mir nichts ein.'],
  ],
  ar: [
    ['ولن أغيّر من هذا شيئًا', 'ولو أعطوني الدنيا'],
    ['ومن سألني ماذا أبدّل', 'قلتُ له: لا شيء'],
  ],
}

/**
 * `{about}` stands in the first line of each verse. The second line is the same for every subject,
 * and `verseAbout` recognises a verse by it, so no two verses of a language may share their second
 * line.
 */
const subjects: Record<Language, string[][]> = {
  en: [
    [
      'I still remember {about},',
      'I keep it like a light,',
      'I take it out when evenings get too long',
      'and then they are all right.',
    ],
    [
      'Now let me sing of {about},',
      'I’ve told it more than twice,',
      'it gets a little longer every time',
      'and every time it’s nice.',
    ],
    [
      'There’s one more thing to sing of: {about},',
      'it never made the news,',
      'but I would trade the moon for it',
      'and half my Sunday shoes.',
    ],
  ],
  zh: [
    ['我还记得{about}', '像口袋里的一盏灯', '夜太长的时候拿出来看看', '路就没有那么冷'],
    ['再唱一遍{about}', '讲过的人都会讲', '每讲一遍都长出一点', '每一遍都还是亮'],
  ],
  de: [
    [
      'Ich denke noch oft {about},',
      'das leuchtet wie ein Licht,',
      'und wird ein Abend mir zu lang,',
      'vergess ich’s trotzdem nicht.',
    ],
    [
      'Und dann denk ich auch {about},',
      'das steht in keinem Buch,',
      'das hängt an unsrer Leine noch',
      'wie frisch gewaschnes Tuch.',
    ],
  ],
  ar: [
    ['ما زلتُ أذكر {about}', 'كضوءٍ صغيرٍ في يدي', 'إذا طال ليلي نظرتُ إليه', 'فأعرف دربي إلى موعدي'],
    ['ودعني أغنّي عن {about}', 'حكايةً لا تشيخ', 'نعيدها كلّ مساءٍ معًا', 'فيضحك التاريخ'],
  ],
}

const endsLine: Record<Language, string> = { en: ',', zh: '', de: ',', ar: '' }

const LONG_LINE = 64

/** Breaks a long fact in the middle. */
function linesOf(fact: string): string[] {
  // Looks for the first space at or after the middle: a fact of 70 characters with a space at 38
  // gives characters 0 to 37 and those from 39 on. A fact of exactly 64 stays whole, as does a
  // long one with no space in its second half, which is usual in Chinese.
  const middle = fact.length > LONG_LINE ? fact.indexOf(' ', fact.length / 2) : -1
  return middle < 0 ? [fact] : [fact.slice(0, middle), fact.slice(middle + 1)]
}

/**
 * Turns each fact into one or two lines and adds a pair of closing lines. There must be at least
 * one fact, because the first line is capitalised without a check.
 */
export function verseOfFacts(facts: readonly string[], language: Language, random: Random) {
  const and = { en: 'and ', de: 'und ', zh: '', ar: '' }[language]
  const lines = facts.flatMap((fact, index) => {
    // Only the last of several facts is joined with "and", and not if it begins with it already.
    const joint = index > 0 && index === facts.length - 1 && !fact.startsWith(and) ? and : ''
    // Final marks are removed before the comma is added, so "she sings." becomes "she sings,". The
    // joint is added before `linesOf` measures the length, so it counts towards the limit.
    return linesOf(
      joint + fact.replace(/[,.，。،]+$/u, '').replaceAll("'", '’') + endsLine[language],
    )
  })
  return [capital(lines[0]!), ...lines.slice(1), ...pick(random, closings[language])]
}

/** Writes a verse about a subject, if possible one that the song doesn't have yet. */
export function verseAbout(
  subject: string,
  language: Language,
  { random, sung }: { random: Random; sung: readonly string[] },
): string[] {
  // The German verses need "an" before a noun but "daran," before a clause: "an den Sommer", but
  // "daran, wie wir tanzten".
  const about =
    language !== 'de'
      ? subject
      : /^(?:wie|dass|als|wo)\b/.test(subject)
        ? `daran, ${subject}`
        : `an ${subject}`
  // Compares whole lines, so a verse counts as sung only if its second line is in the song
  // unchanged.
  const fresh = subjects[language].filter(([, second]) => !sung.includes(second!))
  // When all verses are sung already, one is repeated. The replacement is a function so that a "$"
  // in the user's words is taken literally.
  return pick(random, fresh.length > 0 ? fresh : subjects[language]).map((line) =>
    line.replace('{about}', () => about.replaceAll("'", '’')),
  )
}
