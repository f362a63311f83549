/**
 * Finds people, places and times in Arabic sentences. Arabic has no capital letters: names are known, or stand in a
 * typical place, such as behind "my daughter" or "her name is".
 */
import {
  doubtfulNames,
  doubtfulPlaces,
  firstNames,
  longPlaces,
  noNames,
  placeNames,
  setOf,
} from './arabicNames'
import { arabic } from './hearing/arabic'
import { folded, framesIn, signsIn, themesIn } from './hearing/signs'
import type { NamedWords } from './types'

const times = setOf(`
  الجمعة السبت الأحد الاثنين الإثنين الثلاثاء الأربعاء الخميس الصيف الشتاء الربيع الخريف العيد رمضان
  يناير فبراير مارس أبريل مايو يونيو يوليو أغسطس سبتمبر أكتوبر نوفمبر ديسمبر
`)

/** Words before a name: "his name is", "little", "Mr". */
const leads = setOf(`
  اسمه اسمها اسمو اسما اسمهم اساميهم أسماؤهم أساميهن يدعى تدعى سميناه سميناها سموه سموها نسميه نسميها الأستاذ الأستاذة
  الاستاذ استاذ أستاذ الدكتور الدكتورة دكتور دكتورة المدرب المدربة الكابتن كابتن الحاج الحاجة حج الحجة الشيخ المعلم المعلمة
  المهندس المهندسة الصغير الصغيرة الحارس الآنسة مس السيد السيدة الممرضة الممرض يا
`)
/** They belong to the name behind them: "Umm Khalil". */
const parents = setOf(
  'أبو ابو أم ام ابن بنت عبد آل عمو خالة عمة الحاجة الحاج تيتا ستي جدو الكابتن كابتن',
)

/** "On", "on us", "to her". */
const pronouns = /^[وف]?(?:على|علي|[إا]لي|لدي|ل|ب|في|من|عن|مع|عند)(?:نا|ها|هم|ه|كم|ك)?$/u

/** Words that only a name follows: "her name is", "we called him". */
const naming = setOf(`
  اسمه اسمها اسمو اسمهم يدعى تدعى سميناه سميناها سموه سموها نسميه نسميها بنسميه بنسميها منسميها ننادي نناديها نناديه
`)

/** Beginnings and ends of verbs: "she travelled", "he plays". */
const verbal = /^(?:[هحس]?[يت]|ب[يت]|است|ان[تطفك]|ال)|(?:ت|وا|نا)$/u

/** Words behind a name: "my son X is five", "for my sister X on the occasion of". */
const behindName =
  /^(?:بمناسبة|عمر[هوى]ا?|عند[هو]ا?|اللي|الذي|التي|يلي|عشان|علشان|لأن\p{L}*|صار\p{L}*|طلع\p{L}*|راح\p{L}*|كان\p{L}*|و?ه[وي]|[هحس]?[يت]\p{L}{3,}|[هح]?ب[يت]\p{L}{3,}|دايما|دائما|دائمًا)$/u

/** Words in front of a name: "X’s wedding". */
const ofSomebody = /^(?:لـ|ميلاد|زفاف|عرس|خطوبة|وفاة)$/u
/** Words in front of a relative, behind whom no adjective or verb can follow: "about my sister X". */
const ofRelative = /^(?:عن|مع|من|إلى|الى|على|حق|بخصوص)$/u
const songs = /^(?:[أا]غنية|غنية|غنوة|[أا]غنيه|شيلة|تهويدة|قصيدة|نشيد|زفة|راب)$/u

/** Finds an unknown word that can only be a name where it stands, such as behind "for my sister". */
function unknownName(
  word: string,
  [before = '', last = '', next = '']: readonly (string | undefined)[],
): string {
  const isFor = songs.test(last) && word.startsWith('ل') // "a song for X"
  const bare = isFor ? word.slice(1) : word
  const plain = folded(bare)
  const isWord = plain.length < 3 || noNames.has(plain) || noNames.has(plain.replace(/ه$/u, ''))
  if (isWord || plain.startsWith('ال')) return ''
  if (naming.has(folded(last))) return bare
  const isKnown = signsIn(bare, arabic).length > 0 || themesIn(bare, arabic).length > 0
  if (isKnown || (verbal.test(plain) && next !== 'بمناسبة')) return ''
  if (isFor) return behindName.test(next) ? bare : ''
  const isObject =
    /^و?[لب](?=\p{L}{4})/u.test(last) || ofSomebody.test(before) || ofRelative.test(before)
  const isBehindPerson = kinIn(last) || leads.has(folded(last))
  return (isBehindPerson && (isObject || behindName.test(next))) || ofSomebody.test(last)
    ? bare
    : ''
}

const kinIn = (word: string) =>
  signsIn(word, arabic).some(({ sign }) => sign === 'kin' || sign === 'friend')

/** Without "and", "for" and "with", which are joined to the word. */
function bareForms(word: string): string[] {
  const forms = [word]
  for (const lead of ['و', 'ف', 'ل', 'ب', 'ع', 'ه'])
    for (const form of [...forms])
      if (form.startsWith(lead) && form.length > 3) forms.push(form.slice(1))
  if (word.startsWith('لل')) forms.push(`ال${word.slice(2)}`)
  return forms
}

export function hearArabic(text: string): NamedWords {
  const named: NamedWords = { who: [], place: [], time: [], thing: [] }
  const add = (kind: keyof NamedWords, word: string) => {
    if (!named[kind].includes(word)) named[kind].push(word)
  }
  for (const [name] of text.matchAll(longPlaces)) add('place', name)
  const words = [...text.replace(longPlaces, ' ').matchAll(/[\p{L}\p{M}]+|[^\s\p{L}\p{M}]/gu)]
  const wishes = framesIn(text, arabic, 'talk').filter(({ text: wish }) => /^[أا]بي/u.test(wish))
  /** A relative or a title, whose name may follow. */
  let person = ''
  let isBehindPerson = false
  let family = ''
  for (const [index, [word]] of words.entries()) {
    const forms = bareForms(word)
    const find = (set: ReadonlySet<string>) => forms.find((form) => set.has(folded(form)))
    const next = words[index + 1]?.[0] ?? ''
    const isJoined = word.startsWith('و')
    const isName = next !== 'الله' && !pronouns.test(word)
    const around = [index - 2, index - 1, index + 1].map((at) => words[at]?.[0])
    const name = isName
      ? (find(firstNames) ??
        (isBehindPerson ? find(doubtfulNames) : undefined) ??
        (unknownName(word, around) || undefined))
      : undefined
    const isBehindLink = /^(?:في|من|إلى|الى|على|نحو|عن)$/u.test(words[index - 1]?.[0] ?? '')
    const place = find(placeNames) ?? (isBehindLink ? find(doubtfulPlaces) : undefined)
    const time = find(times)
    const isServant = family === 'عبد' && word.startsWith('ال')
    if (name || isServant || (family && isName && find(doubtfulNames))) {
      if (person && !isJoined) named.who = named.who.filter((one) => one !== person)
      add('who', family ? `${family} ${word}` : name!)
      person = ''
      isBehindPerson = true
    } else if (
      kinIn(word) &&
      !wishes.some(({ text: wish }) => wish.startsWith(`${word} ${next}`))
    ) {
      const isRole = isBehindPerson && !isJoined && !person // "Faris the groom"
      person = forms.findLast(kinIn)!
      // "her brother" has no name here
      const isSomebody = /^(?:عروسة?|عريس|توأم|توام|بيبي|ابنة)$/u.test(person) // "a bride"
      if (!isRole && !isSomebody && !/(?:ه|ها|هم|و)$/u.test(person)) add('who', person)
      isBehindPerson = true
    } else {
      if (time) add('time', time)
      else if (place) add('place', place)
      // "my little daughter Lama"
      const isDescribed: boolean = isBehindPerson && word.startsWith('ال')
      isBehindPerson = isDescribed || !!find(leads)
      if (!isBehindPerson) person = ''
    }
    family = find(parents) ?? ''
  }
  return named
}
