/** The written form of a lyric: stanzas under headers such as "[Verse 1]" or "[Chorus] (both voices)". */
import type { Stanza } from '../media/arrangement'

const header = /^\[\s*([\p{L} -]+?)\s*\d*\s*\](\s*\(.*\))?$/u
const mark = /^([[【(（]).*[\])】）]$/u

function kindOf(name: string): Stanza['kind'] {
  if (/chorus|hook|refrain/i.test(name) && !/pre-?chorus/i.test(name)) return 'chorus'
  if (/bridge|outro|interlude/i.test(name)) return 'bridge'
  return 'verse'
}

/** What is sung, in the written order; lines without a header are a verse. */
export function stanzasOfSheet(lyrics: string | string[]): Stanza[] {
  const stanzas: Stanza[] = []
  const lines = Array.isArray(lyrics) ? lyrics : lyrics.split(/\r\n?|\n/)
  for (const line of lines.map((text) => text.trim())) {
    const name = header.exec(line)?.[1]
    if (name) stanzas.push({ kind: kindOf(name), lines: [] })
    else if (line && !mark.test(line)) {
      if (stanzas.length === 0) stanzas.push({ kind: 'verse', lines: [] })
      stanzas.at(-1)!.lines.push(line)
    }
  }
  return stanzas.filter((stanza) => stanza.lines.length > 0)
}
