/** Notes for translators: the language's voice, and the place where each message appears. */
import { readdirSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { englishMessages, explanations } from './store'
import { type Term, termSenses, type Voice } from './voice'

/**
 * Ends in a slash, because findPlaces joins it to the relative file names by plain concatenation.
 */
const source = new URL('../../src/', import.meta.url).pathname

/** Finds the files that show each message. */
export function findPlaces(): Map<string, string[]> {
  const places = new Map<string, string[]>()
  for (const file of readdirSync(source, { recursive: true, encoding: 'utf8' })) {
    // The lookbehind passes over tests: "Player.vue" stays, "player.test.ts" goes. The locales
    // folder is left out because its files name the keys as definitions, not as places on a
    // screen.
    if (!/(?<!\.test)\.(ts|vue)$/.test(file) || file.startsWith('locales/')) continue
    const text = readFileSync(source + file, 'utf8')
    // The Set counts a file once for a key it names several times; without a match it is empty.
    // Dotted names are taken whole, so a key that is put together at run time is not found here.
    for (const key of new Set(text.match(/\b\w+(?:\.\w+)+\b/g))) {
      if (!englishMessages.has(key)) continue
      places.set(key, [...(places.get(key) ?? []), file])
    }
  }
  return places
}

export function notesFor(
  voice: Voice,
  keys: readonly string[],
  places: ReadonlyMap<string, string[]>,
  /** The English texts that were translated, by key, for messages that have changed since. */
  former: ReadonlyMap<string, string>,
): string {
  const terms = (Object.keys(termSenses) as Term[]).map((term) => {
    // A term that the voice leaves out is still listed, so that the translator sees it is open.
    const words = voice.terms[term]?.join(', ') ?? 'not settled yet'
    return `- ${term} (${termSenses[term][1]}): ${words}`
  })
  // Backslashes go first; otherwise the one in a fresh "\n" would be doubled as well.
  const inOneLine = (text: string) => text.replaceAll('\\', '\\\\').replaceAll('\n', '\\n')
  const messages = keys.map((key, index) => {
    const before = former.has(key) ? `   (was: ${inOneLine(former.get(key)!)})` : ''
    // Each key must exist in englishMessages, or inOneLine fails on undefined.
    const english = inOneLine(englishMessages.get(key)!) + before
    const files = places.get(key)?.map((file) => basename(file)) ?? ['no screen by name']
    // Drops the last part of the key: "profile.work.rank_position" gives "profile.work".
    const place = `‹${key.split('.').slice(0, -1).join('.')}: ${files.join(', ')}›`
    const filled = explanations.has(key) ? `   (${explanations.get(key)})` : ''
    return `${index + 1} ${english}   ${place}${filled}`
  })
  const parts = [
    ['Voice', ...voice.manner.map((line) => `- ${line}`)],
    ['Terms', ...terms],
    ['Messages', ...messages],
  ]
  return `${parts.map(([title, ...lines]) => `# ${title}\n\n${lines.join('\n')}\n`).join('\n')}`
}
