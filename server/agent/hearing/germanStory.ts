/** Writes a German story as it can be sung: with capital letters for nouns, which many leave out on a phone. */
import { capital } from '../capital'
import { german } from '../lyrics/german'
import { doubtful, firstNames, places } from './germanNames'

/** Verbs and other words behind "der" or "die" that show a clause instead of a noun: "für Marie die zieht aus". */
export const telling =
  'ist|is|hat|war|wird|will|kann|mag|muss|zieht|geht|kommt|macht|liebt|lebt|wohnt|spielt|singt|' +
  'tanzt|schläft|schnarcht|kocht|backt|fährt|trägt|sammelt|arbeitet|heiratet|feiert|lacht|redet|' +
  'hilft|steht|sitzt|läuft|trinkt|isst|angelt|malt|lernt|wartet|kriegt|bekommt|hatte|kam|immer|' +
  'jeden|gern|gerne|nie|seit|mir|mich|uns|schuldet|klaut|nervt|lässt|lasst|gibt|nimmt|hört|sieht|findet|fragt|sagt|ruft|' +
  'holt|kennt|kennen|fehlt|freut|weint|bellt|miaut|putzt|repariert|verkauft|unterrichtet|studiert|' +
  'pflegt|besucht|schreibt|liest|rennt|schwimmt|reist|fliegt|zockt|grillt|raucht|flucht|meckert|' +
  'vergisst|verliert|gewinnt|verpasst|verschläft|erzählt|bringt|schenkt|liegt|hängt|gehört|glaubt|' +
  'hofft|träumt|denkt|weiß|braucht|möchte|soll|darf|könnte|würde|wäre|hätte|haben|sind|waren|' +
  'werden|können|müssen|wollen|bin|habe|hab|furzt|heult|strahlt'

const before =
  /^(?:d(?:er|ie|as|en|em|es)|k?eine?[mnrs]?|(?:m|d|s)eine?[mnrs]?|(?:ihr|unser|euer|eur)(?:e[mnrs]?)?|diese[mnrs]?|jede[mnrs]?|[ai]m|ins?|ans|aufs|fürs|zu[mr]|beim|vom|\\d+|zwei|drei|vier|fünf|sechs|sieben|acht|neun|zehn|zwölf)$/iu

/** Words in front of a noun that has no article: "über Montage". */
const lead = /^(?:über|ohne|gegen|wegen|trotz|mit|für|herr|herrn|frau|tante|onkel|dr|prof)$/iu

const small = new Set(
  (
    'nicht nie immer noch so sehr schon mal auch nur hier da dort heute morgen gestern gern gerne sich mich dich mir dir ' +
    'uns euch ihn ihm ihr er sie es wir ich du man und oder aber wenn weil dass als wie wo was wer mit von zu zum zur bei ' +
    'beim nach für über unter auf in im an am aus vor um durch gegen ohne seit bis den dem des der die das ein eine einen ' +
    'beiden zwei drei vier fünf okay ok gleich letztes nächstes ganze ganzen eigentlich leider total voll echt doch ja halt eben dann jetzt alle alles viel viele wieder nichts ' +
    'etwas ihre ihren seine seinen meine meinen unsere unseren ihnen damit dabei dazu daran darauf zusammen allein alleine'
  ).split(' '),
)
const ordinal = /^(?:erst|zweit|dritt|viert|fünft|letzt|nächst)e[mnrs]?$/i
const verbs = new Set(telling.split('|'))
const isSmall = (word: string) => small.has(word) || verbs.has(word)

/** Nouns of the agent's own lyrics, without those that are also other words, such as "Morgen". */
const nouns = (() => {
  const texts = JSON.stringify(german)
  const found = (pattern: RegExp) =>
    new Set(Array.from(texts.matchAll(pattern), ([word]) => word.toLowerCase()))
  const others = found(/(?<!\p{L})\p{Ll}{2,}/gu)
  return new Set([...found(/(?<=\p{L} )\p{Lu}\p{Ll}+/gu)].filter((word) => !others.has(word)))
})()

const isNamed = (word: string) =>
  (firstNames.has(word) && !doubtful.has(word)) || places.has(word) || nouns.has(word)

/** Tells whether a word behind an article is an adjective, with the noun still to come. */
function isAdjective(word: string, next: string | undefined): boolean {
  if (!next || isSmall(next) || isSmall(word) || !/e[mnrs]?$/.test(word) || nouns.has(word))
    return false
  return nouns.has(next) || /e[ms]$/.test(word) || !/(?:en|t)$/.test(next)
}

function withCapitals(sentence: string): string {
  const words = sentence.split(' ')
  const bare = words.map((word) => /^\p{L}+$/u.exec(word.replace(/[,.!?;:]+$/, ''))?.[0] ?? '')
  const isLast = (at: number) =>
    /[,.!?;:]$/.test(words[at]!) && !/^(?:dr|prof|st|nr)\.$/i.test(words[at]!)
  for (const [at, word] of bare.entries()) {
    if (isNamed(word) && !isSmall(word)) words[at] = capital(words[at]!)
    if (isLast(at)) continue
    const next = bare[at + 1]
    const isAlone = lead.test(word) && (isLast(at + 1) || !bare[at + 2] || isSmall(bare[at + 2]!))
    if (isAlone && next && !isSmall(next)) words[at + 1] = capital(words[at + 1]!)
    if (!before.test(word)) continue
    let noun = at + 1
    while (bare[noun] && !isLast(noun) && isAdjective(bare[noun]!, bare[noun + 1])) noun++
    if (bare[noun] && !isSmall(bare[noun]!) && !ordinal.test(bare[noun]!))
      words[noun] = capital(words[noun]!)
  }
  return words.join(' ')
}

/** A capital inside a sentence: its writer writes all nouns so. */
const hasCapitals = (text: string) =>
  text
    .split(/\s+/)
    .some((word, at, all) => at > 0 && before.test(all[at - 1]!) && /^\p{Lu}/u.test(word))

export function writtenOut(text: string): string {
  const story = text
    .replace(/ ?\([^()\n]*\)/g, '')
    .replace(/ (?:&|\+|u\.) /g, ' und ')
    // "Für meine Mutter."
    .replace(
      /(?<=^|[.!?\n]\s*)für (?=(?:mein|unser|alle|die|den|das)[^.!?,\n]{2,40}(?:[.!?\n]|$))/giu,
      'Lied für ',
    )
  return hasCapitals(story) ? story : withCapitals(story)
}
