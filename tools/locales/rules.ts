/** Rules for every message, so that it appears as it was written. */

/** Placeholders, escapes, addresses, and names in "[[ ]]", which stand for facts about the app's operator. */
const token =
  /service\{'@'\}qova\.example|https?:\/\/(?:[\w/-]|\.\w)*|\{(?:'[@|]'|[A-Za-z][A-Za-z0-9]*)\}|\[\[\w+\]\]/g

/** Sorted, because languages put them in a different order. */
function tokens(message: string): string[] {
  return (message.match(token) ?? []).toSorted()
}

const lines = (message: string) => message.split('\n').length

/** Describes the fault of a message; undefined if it has none. */
export function findFault(message: unknown): string | undefined {
  if (typeof message !== 'string') return 'is no text'
  if (!message.trim()) return 'is empty'
  if (message !== message.normalize('NFC')) return 'is not in Unicode form NFC'
  const stray = /[@|{}]/.exec(message.replace(token, ''))
  if (stray) return `holds a bare "${stray[0]}"`
  const markup = /<\/?[a-z]|&#?\w+;/i.exec(message)
  if (markup) return `holds markup: "${markup[0]}"`
  const names = tokens(message).filter((name) => /^\{\w/.test(name))
  const repeated = names.find((name, place) => names.indexOf(name) !== place)
  if (repeated) return `holds ${repeated} twice`
  const numbered = names.filter((name) => /^\{value\d\}$/.test(name))
  if (numbered.length > 0 && numbered.length < names.length) {
    return 'mixes numbered placeholders with named ones'
  }
  return undefined
}

/** Checks a translation by the same rules, and compares it with its English message. */
export function findTranslationFault(message: unknown, english: string): string | undefined {
  const fault = findFault(message)
  if (fault) return fault
  const text = message as string
  if (/^ | $/.test(text)) return 'begins or ends with a blank'
  const wanted = tokens(english)
  const found = tokens(text)
  const missing = wanted.find((name) => !found.includes(name))
  if (missing) return `lacks ${missing}`
  const unknown = found.find((name, place) => name !== wanted[place])
  if (unknown) return `holds ${unknown}, which the English has not`
  if (lines(text) !== lines(english)) {
    return `has ${lines(text)} lines where the English has ${lines(english)}`
  }
  return undefined
}
