/** Reads translated messages back in, one file for each area. */
import { readFileSync } from 'node:fs'
import type { Locale } from '../../src/locales/languages'
import { describeFaults } from './faults'
import { clearNotes } from './outdated'
import { saveMessages } from './store'

/** Reads `ja-song.json`, or `ja-song.txt`, where each line begins with the number of its message in the notes. */
function readBatch(file: string): Map<string, string> {
  const batch = JSON.parse(readFileSync(file.replace(/\.txt$/, '.json'), 'utf8'))
  if (!file.endsWith('.txt')) return new Map(Object.entries<string>(batch))
  const batchKeys = Object.keys(batch)
  const lines = readFileSync(file, 'utf8').split('\n').filter(Boolean)
  return new Map(
    lines.map((line) => {
      const [, number, message] = /^(\d+) (.*)$/.exec(line) ?? []
      const key = batchKeys[Number(number) - 1]
      if (!key) throw new Error(`no message has the number of "${line.slice(0, 40)}"`)
      return [key, message!.replace(/\\(.)/g, (_, sign) => (sign === 'n' ? '\n' : sign))]
    }),
  )
}

/** Saves a batch, unless any of its messages has a fault. */
export function takeBatch(locale: Locale, file: string): { size: number; faults: string[] } {
  const batch = readBatch(file)
  const faults = describeFaults(locale, batch)
  if (faults.length === 0) {
    saveMessages(locale, batch)
    clearNotes(batch.keys(), locale)
  }
  return { size: batch.size, faults }
}
