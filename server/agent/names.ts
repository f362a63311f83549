/** Shortens people to their names: "my friend Tom" becomes "Tom". */
import { capital } from './capital'
import { people } from './hearEnglish'
import { wordsOf } from './hearing/clauses'
import { signsIn } from './hearing/signs'
import { literal } from './lyrics/forbidden'
import type { Language, NamedWords } from './types'

/** All names that are sung. Things only help to choose the theme. */
export const sungNames = ({ who, place, time }: NamedWords): string[] => [...who, ...place, ...time]

/** Finds a name that is written without a capital letter: "my boyfriend marco". */
function nameBehindKin(person: string): string | undefined {
  const [whose, kin, name, ...more] = person.split(' ')
  const isName = /^(?:my|our)$/.test(whose!) && people.test(kin ?? '') && name && !people.test(name)
  return isName && more.length === 0 ? capital(name) : undefined
}

const withKin = /^(?:\p{Ll}+ )+(?<name>\p{Lu}[\p{L}’'-]*(?: \p{Lu}[\p{L}’'-]*)*)$/u
const introduces =
  "(?:[^]{0,80}?(?:\\bname(?: is|[’']s| was)|\\bcalled|\\bnamed|\\bheißt|\\bnamens|叫|اسمه|اسمها))?"

/** Tells whether a text gives this person this name: "My best friend is thirty. Her name is Mia", "朋友小林". */
export function isIntroduced(text: string, person: string, name: string): boolean {
  const word = person.split(' ').at(-1)!
  return new RegExp(`${literal(word)}${introduces}\\s*${literal(name)}`, 'iu').test(text)
}

/** In German a capital letter doesn't show a name, because every noun has one. */
const isGerman = (person: string) => /^(?:mein|dein|die|der|das|unser)\p{L}* /u.test(person)

export function byNameAlone(who: readonly string[], text: string, language: Language): string[] {
  const isRelative = (person: string) =>
    signsIn(person, wordsOf[language]).some(
      ({ sign, end, at }) => sign === 'kin' && end - at === person.length,
    )
  const called = who.map((person) =>
    isGerman(person)
      ? person
      : (withKin.exec(person)?.groups!.name ?? nameBehindKin(person) ?? person),
  )
  const isName = (person: string) => /^\p{Lu}|^[^\p{Lu}\p{Ll}]+$/u.test(person)
  return [...new Set(called)].filter(
    (person) =>
      !called.some(
        (name) =>
          name !== person &&
          isName(name) &&
          !isRelative(name) &&
          (!isName(person) || /\p{Script=Han}|\p{Script=Arabic}/u.test(name)) &&
          isIntroduced(text, person, name),
      ),
  )
}
