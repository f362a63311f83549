/** Reads written lyrics: stanzas under headers such as "[Verse 1]" or "[Chorus] (both voices)". */
import type { Stanza } from '../media/arrangement'

const header = /^\[\s*([\p{L} -]+?)\s*\d*\s*\](\s*\(.*\))?$/u
const mark = /^([[【(（]).*[\])】）]$/u

function kindOf(name: string): Stanza['kind'] {
  if (/chorus|hook|refrain/i.test(name) && !/pre-?chorus/i.test(name)) return 'chorus'
  if (/bridge|outro|interlude/i.test(name)) return 'bridge'
  return 'verse'
}

/** Lyrics come as one text or as lines. */
export const textOf = (lyrics: string | readonly string[] = ''): string =>
  typeof lyrics === 'string' ? lyrics : lyrics.join('\n')

export interface SheetPart {
  kind: Stanza['kind']
  /** Empty if the part begins after a blank line without a header. */
  header: string
  lines: string[]
}

/** Splits a lyric into its parts, with their headers and all lines. */
export function partsOfSheet(lyrics: string | string[]): SheetPart[] {
  const parts: SheetPart[] = []
  const blocks = textOf(lyrics)
    .split(/\r\n?|\n/)
    .map((line) => line.trim())
    .join('\n')
    .split(/\n{2,}|\n(?=\[\p{L})/u)
  for (const block of blocks.filter(Boolean)) {
    const [first = '', ...rest] = block.split('\n')
    const name = header.exec(first)?.[1]
    if (name) parts.push({ kind: kindOf(name), header: first, lines: rest })
    else parts.push({ kind: parts.at(-1)?.kind ?? 'verse', header: '', lines: [first, ...rest] })
  }
  return parts
}

/** Writes the parts as one text, and numbers the verses anew. */
export function sheetOf(parts: readonly SheetPart[]): string {
  let verses = 0
  return parts
    .map(({ kind, header: name, lines }) => {
      if (kind === 'verse') verses++
      const title = name.replace(/(?<=^\[\s*Verse )\d+/i, String(verses))
      return [title, ...lines].filter(Boolean).join('\n')
    })
    .join('\n\n')
}

/** The sung stanzas, in the written order. */
export function stanzasOfSheet(lyrics: string | string[]): Stanza[] {
  return partsOfSheet(lyrics)
    .map(({ kind, lines }) => ({ kind, lines: lines.filter((line) => line && !mark.test(line)) }))
    .filter(({ lines }) => lines.length > 0)
}

export interface SungLine {
  /** The line's index in the whole lyric. */
  at: number
  text: string
  kind: Stanza['kind']
  /** Counts verses and other parts: `nth` 2 and `of` 3 is the second of three. */
  nth: number
  of: number
}

/** All sung lines with their positions. */
export function sungLines(lyrics: string): SungLine[] {
  const sung: SungLine[] = []
  const counts = { verse: 0, chorus: 0, bridge: 0 }
  let kind: Stanza['kind'] = 'verse'
  let isNew = true
  for (const [at, line] of lyrics.split('\n').entries()) {
    const text = line.trim()
    const name = header.exec(text)?.[1]
    if (name) kind = kindOf(name)
    if (name || !text) isNew = true
    if (name || !text || mark.test(text)) continue
    if (isNew) counts[kind]++
    isNew = false
    sung.push({ at, text, kind, nth: counts[kind], of: 0 })
  }
  return sung.map((one) => Object.assign(one, { of: counts[one.kind] }))
}
