/** Finds people, places and times in German sentences. As every noun has a capital letter, names are known or stand in a typical place. */
import { capital } from './capital'
import { german } from './hearing/german'
import { doubtful, doubtfulPlaces, firstNames, places } from './hearing/germanNames'
import { folded, signsIn, themesIn } from './hearing/signs'
import type { NamedWords } from './types'

/**
 * The value is the ending that "mein" or "unser" takes in front of the word: "meine Schwester",
 * but "mein Bruder" with an empty one. An empty string is falsy, so test for a word with
 * `Object.hasOwn` and not by its value. The keys are in small letters to match `low`.
 */
const kin: Record<string, string> = {
  ...{ schwester: 'e', bruder: '', mutter: 'e', vater: '', eltern: 'e', oma: 'e', opa: '' },
  ...{ großmutter: 'e', großvater: '', freundin: 'e', freund: '', freunde: 'e', kumpel: '' },
  ...{ enkel: '', enkelin: 'e', tochter: 'e', sohn: '', kinder: 'e', frau: 'e', mann: '' },
  ...{
    hund: '',
    hündin: 'e',
    katze: 'e',
    kater: '',
    pferd: '',
    hamster: '',
    tante: 'e',
    onkel: '',
  },
  ...{
    nachbar: '',
    nachbarin: 'e',
    nachbarn: 'e',
    chef: '',
    chefin: 'e',
    kollege: '',
    kollegin: 'e',
  },
  ...{
    kollegen: 'e',
    cousin: '',
    cousine: 'e',
    nichte: 'e',
    neffe: '',
    mitbewohner: '',
    verein: '',
  },
  ...{ mitbewohnerin: 'e', lehrer: '', lehrerin: 'e', trainer: '', trainerin: 'e', dackel: '' },
  ...{
    patenkind: '',
    stiefsohn: '',
    stieftochter: 'e',
    stiefvater: '',
    stiefmutter: 'e',
    zwillinge: 'e',
  },
  ...{ schwager: '', schwägerin: 'e', schwiegermutter: 'e', schwiegervater: '', verlobter: '' },
  ...{
    verlobte: 'e',
    trauzeugin: 'e',
    trauzeuge: '',
    baby: '',
    mannschaft: 'e',
    chor: '',
    team: '',
  },
  ...{
    meerschweinchen: '',
    kaninchen: '',
    huhn: '',
    papagei: '',
    pony: '',
    mädels: 'e',
    jungs: 'e',
  },
  ...{ erzieherin: 'e', erzieher: '', hausmeister: '', partner: '', partnerin: 'e', klasse: 'e' },
  ...{
    hebamme: 'e',
    ärztin: 'e',
    arzt: '',
    pfleger: '',
    patentante: 'e',
    patenonkel: '',
    ehemann: '',
  },
  ...{
    ehefrau: 'e',
    zwilling: '',
    zwillingsschwester: 'e',
    zwillingsbruder: '',
    azubi: '',
    welpe: '',
  },
  ...{
    schildkröte: 'e',
    hase: '',
    goldfisch: '',
    wellensittich: '',
    esel: '',
    kuh: 'e',
    ziege: 'e',
  },
}

/** Relatives that are called by this word, like a name. */
const called: Record<string, string> = {
  ...{ mama: 'Mama', mami: 'Mami', mutti: 'Mutti', papa: 'Papa', papi: 'Papi', vati: 'Vati' },
  ...{ oma: 'Oma', omi: 'Omi', opa: 'Opa', opi: 'Opi', oppa: 'Oppa' },
}

/** Words in front of a name that belong to it. */
const titles: Record<string, string> = {
  ...{ herr: 'Herr', herrn: 'Herr', frau: 'Frau', dr: 'Dr.', doktor: 'Doktor', pfarrer: 'Pfarrer' },
  ...{ tante: 'Tante', onkel: 'Onkel', oma: 'Oma', opa: 'Opa', schwester: 'Schwester' },
}
const clubs =
  /^(?:SV|TSV|FC|VfB|VfL|TuS|SC|TV|SG|FSV|SpVgg|BSC|HSV|HSG|ESV|DJK|Feuerwehr|Kegelclub|Chor|Verein|Musikverein|Schützenverein)$/iu

const times =
  /^(?:Montag|Dienstag|Mittwoch|Donnerstag|Freitag|Samstag|Sonnabend|Sonntag|Januar|Februar|März|April|Mai|Juni|Juli|August|September|Oktober|November|Dezember|Frühling|Sommer|Herbst|Winter|Weihnachten|Ostern|Pfingsten|Silvester|Neujahr|Heiligabend)$/iu
/**
 * Holds endings of common nouns as well as whole words, so that the capital letter alone doesn't
 * turn "Hoffnung" or "Geburtstag" into a name.
 */
const noName =
  /^(?:.+(?:ung|heit|keit|schaft|ität|tion|ment|chen|stag|zeit|jahre?n?|tage?n?|wochen?)|hause|haus|rente|ruhe|liebe|jahren|sicht|spaß|deutsch|englisch|ihnen|ihr|ihre|ihrer|ihrem|ihren|sie|du|dir|euch|euer|bei|zu|das|der|die|und|für|wie|alles|andere|erste|zweite|dritte|letzte|text|titel|lied|song|refrain|strophe|zeile|wort|ende|anfang|reim|melodie|papiere|wohnung|glück|stolz|humor)$/iu

interface Word {
  text: string
  low: string
  isCapital: boolean
  /** Follows the last word without a pause. */
  isNext: boolean
  isFirst: boolean
}

/**
 * Numbers and punctuation are left out of the list and leave their trace only in `isNext` and
 * `isFirst`, which are judged from the text in front of the word. In "Ben, Olga" the comma makes
 * `isNext` false for Olga, while the full stop in "Dr. Weber" neither breaks the link nor starts a
 * sentence.
 */
const wordsIn = (text: string): Word[] =>
  [...text.matchAll(/[\p{L}\p{M}]+(?:['’-][\p{L}\p{M}]+)*/gu)].map(({ 0: word, index }) => {
    const before = text.slice(0, index)
    return {
      text: word,
      low: word.toLowerCase(),
      isCapital: /^\p{Lu}/u.test(word),
      isNext: /(?:[\p{L}\p{M}]|\b(?:Dr|Prof|St)\.) $/u.test(before),
      isFirst: /(?:^|[.!?:\n]["“„]?)\s*$/u.test(before) && !/\b(?:dr|st)\.\s*$/i.test(before),
    }
  })

/** A noun or another word that the agent knows, which is no name. */
const isKnownWord = ({ text, low }: Word) =>
  noName.test(text) ||
  Object.hasOwn(kin, low) ||
  times.test(text) ||
  signsIn(text, german).length > 0 ||
  themesIn(text, german).length > 0

/**
 * A listed name counts in small letters too. One that is also in `doubtful` needs a capital letter
 * inside a sentence, as at the start the capital proves nothing.
 */
const isFirstName = ({ low, isCapital, isFirst }: Word) =>
  firstNames.has(low) && (!doubtful.has(low) || (isCapital && !isFirst))

/** "Annas Hochzeit" */
const owner = ({ low, text }: Word) =>
  low.endsWith('s') && firstNames.has(low.slice(0, -1)) && !doubtful.has(low.slice(0, -1))
    ? text.slice(0, -1)
    : undefined

/**
 * Leaves out "sein" and "ihr", so that another person's relatives don't get a "mein" in the loop
 * below.
 */
const possessive =
  /^(?:mein|unser|dein|euer|eure)(?:e|er|en|em|es|n|m|s)?$|^(?:unsre|unsern|unserm|meim|mei)$/
const naming = /^(?:heißt|heisst|heist|hieß|hiess|namens|genannt|nennen|nenne)$/

const adverb =
  /^(?:übrigens|ja|auch|doch|jetzt|eigentlich|nämlich|halt|aber|nur|so|immer|noch|nicht|seit|wird|also|eben|einfach|wirklich)$/

/** The writer's own name: "Ich bin Olena". */
const ownName =
  /(?<=\b(?:[Ii]ch (?:bin|heiße|heisse)(?: die| der)?|[Mm]ein Name ist|[Hh]ier (?:ist|schreibt)) )\p{Lu}\p{Ll}+/gu

/**
 * Goes through the words once, and a long chain of conditions picks one outcome for each. Its
 * order matters: titles, clubs and relatives come before plain names, and known words are skipped
 * before an unknown word with a capital letter is read as a place, a person or a thing. A branch
 * that uses up several words moves `at` past them, so that they aren't added twice.
 */
export function hearGerman(message: string): NamedWords {
  // The mark is no letter, so the writer's name drops out of the word list, and the words around
  // it don't become neighbours.
  const text = message.replace(ownName, '…')
  const named: NamedWords = { who: [], place: [], time: [], thing: [] }
  const add = (kind: keyof NamedWords, word: string) => {
    const known = named[kind].findIndex((one) => folded(one) === folded(word))
    if (known < 0) named[kind].push(word)
  }
  const words = wordsIn(text)
  const follows = (at: number) => (words[at + 1]?.isNext ? words[at + 1] : undefined)
  for (let at = 0; at < words.length; at++) {
    const word = words[at]!
    const next = follows(at)
    const before = word.isNext ? words[at - 1] : undefined
    // "Meine Frau Anna" is a wife and not "Frau Anna". With this flag the title is passed over,
    // and Anna is added by her own round of the loop.
    const isMine = /^(?:mein|unser|dein|euer|eure|sein|ihr)(?:e[mnrs]?)?$/.test(before?.low ?? '')
    // Looks two words back, so that the "mein" in "mein kleiner Bruder" is found. Unlike `before`,
    // it doesn't stop at a pause.
    const isOwn = [1, 2].some((back) => possessive.test(words[at - back]?.low ?? ''))
    const isNamed = (one: Word | undefined): one is Word =>
      !!one && (isFirstName(one) || (one.isCapital && !isKnownWord(one)))
    const title = titles[word.low]
    // In "Frau Dr. Weber" `next` is "Dr" and `degree` is "Weber". The words carry no punctuation,
    // so the full stop is put back when the name is joined.
    const degree = /^(?:dr|prof|doktor|professor)$/.test(next?.low ?? '')
      ? follows(at + 1)
      : undefined
    if (title && isNamed(degree)) {
      add('who', `${title} ${next!.text.replace(/^(Dr|Prof)$/, '$1.')} ${degree.text}`)
      at += 2
    } else if (title && isNamed(next) && !(isMine && /^(?:frau|schwester)$/.test(word.low))) {
      add('who', `${title} ${capital(next.text)}`)
      at++
    } else if (/^(?:sv|tsv|fc|vfb|vfl|tus|hsg|fsv)$/.test(word.text) && next) {
      const name = { tus: 'TuS', vfb: 'VfB', vfl: 'VfL' }[word.text] ?? word.text.toUpperCase()
      add('who', `${name} ${capital(next.text)}`)
      at++
    } else if (clubs.test(word.text) && word.isCapital && next?.isCapital && !isKnownWord(next)) {
      // Takes in the capitalised words that follow without a pause. In "Kegelclub Husum Nord
      // gewinnt" the third word behind the club is the first small one, so `more` is 2 and the
      // slice holds 3 words: "der Kegelclub Husum Nord". If the text ends first, `more` is -1 and
      // the slice runs to the end.
      const more = words.slice(at + 1).findIndex((one) => !one.isCapital || !one.isNext)
      const name = words.slice(at, more < 0 ? undefined : at + 1 + more)
      const article =
        word.low === 'feuerwehr' ? 'die ' : /(?:club|chor|verein)$/.test(word.low) ? 'der ' : ''
      add('who', article + name.map((one) => one.text).join(' '))
      at += name.length - 1
    } else if (
      Object.hasOwn(kin, word.low) &&
      (isNamed(next) || Object.hasOwn(titles, follows(at)?.low ?? ''))
    )
      continue
    else if (
      Object.hasOwn(called, word.low) &&
      (!isOwn || word.low === 'mama' || word.low === 'papa')
    ) {
      // "Meine Mama" becomes plain "Mama", as `kin` has no entry for her. "Meine Oma" doesn't get
      // here: the possessive sends it on to the next branch, which keeps "meine".
      add('who', called[word.low]!)
    } else if (Object.hasOwn(kin, word.low) && isOwn && (word.isCapital || !next?.isCapital)) {
      // The case used in the sentence is dropped: "mit unserem Bruder" gives "unser Bruder", as
      // the ending comes from `kin` and not from the possessive. "Dein" and "euer" become "mein".
      // The search finds a word because `isOwn` was true for the same two places.
      const whose = words.slice(Math.max(0, at - 2), at).find((one) => possessive.test(one.low))!
      const stem = whose.low.startsWith('u') ? 'unser' : 'mein'
      add('who', `${stem}${kin[word.low]} ${capital(word.text)}`)
    } else if (times.test(word.text) && word.isCapital) add('time', word.text)
    else if (before && naming.test(before.low) && !isKnownWord(word) && !adverb.test(word.low))
      add('who', capital(word.text))
    else if (places.has(word.low) && (!doubtfulPlaces.has(word.low) || isPlace(word, before)))
      add('place', capital(word.text))
    else if (isFirstName(word)) add('who', capital(word.text))
    else if (owner(word)) add('who', capital(owner(word)!))
    else if (!word.isCapital || isKnownWord(word)) continue
    else if (isPlace(word, before)) add('place', word.text)
    else if (before?.isCapital && before.isNext && possessive.test(words[at - 2]!.low))
      add('who', word.text) // "unsere Putzfrau Halina"
    else if (before?.low === 'und' && named.who.at(-1) === words[at - 2]?.text)
      add('who', word.text)
    else if (isPerson(before, follows(at)) || (before && Object.hasOwn(kin, before.low)))
      add('who', word.text)
    else if (!word.isFirst) add('thing', word.text)
  }
  return named
}

/**
 * Behind "der", "im", "am" or "vom" a place needs one of these endings and more than 8 letters, so
 * "in der Lindengasse" counts, but "in der Straße" doesn't.
 */
const streets = /(?:straße|gasse|allee)$/
/** "nach Husum", "in der Lindengasse" */
const isPlace = ({ low, isCapital }: Word, before?: Word) =>
  isCapital &&
  !!before &&
  (/^(?:nach|in|aus|bei)$/.test(before.low) ||
    (/^(?:im|der|am|vom)$/.test(before.low) && low.length > 8 && streets.test(low)))

/** "für Wastl", "Ben und Olga" */
const isPerson = (before?: Word, next?: Word) =>
  !!before && /^(?:für|von)$/.test(before.low) && !next?.isCapital
