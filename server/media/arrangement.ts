/** Lays a song out in bars: its sections, its length, and when each line of the lyrics is sung. */
import { between, randomFrom } from '../random'
import { styles, type Style, type StyleName } from './styles'

export type SectionKind = 'intro' | 'verse' | 'chorus' | 'bridge' | 'break' | 'outro'

export interface Stanza {
  kind: 'verse' | 'chorus' | 'bridge'
  lines: string[]
}

export interface Section {
  kind: SectionKind
  firstBar: number
  bars: number
}

export interface SungLine {
  text: string
  section: SectionKind
  /** Seconds from the start of the song. */
  start: number
  end: number
  firstBar: number
  bars: number
}

export interface Arrangement {
  seed: string
  style: StyleName
  tempo: number
  barSeconds: number
  sections: Section[]
  lines: SungLine[]
  /** Whole seconds; the sound file is exactly as long. */
  duration: number
}

const COMFORTABLE_LINE_SECONDS = 4.2
const FADE_SECONDS = 2.5

/** Arranges the stanzas in the given order. Without `wantedTempo`, the style decides how fast the song is. */
export function arrange(
  seed: string,
  styleName: StyleName,
  stanzas: Stanza[],
  wantedTempo?: number,
): Arrangement {
  const style: Style = styles[styleName]
  const random = randomFrom(`tempo ${seed}`)
  const tempo = wantedTempo ?? Math.round(between(random, style.tempo[0], style.tempo[1]))
  const barSeconds = (style.beats * 60) / tempo
  const barsPerLine = [1, 2].toSorted(
    (a, b) =>
      Math.abs(a * barSeconds - COMFORTABLE_LINE_SECONDS) -
      Math.abs(b * barSeconds - COMFORTABLE_LINE_SECONDS),
  )[0]!

  const sections: Section[] = []
  const lines: SungLine[] = []
  let bar = 0
  const add = (kind: SectionKind, bars: number) => {
    sections.push({ kind, firstBar: bar, bars })
    bar += bars
  }

  add('intro', 4)
  for (const [index, stanza] of stanzas.entries()) {
    for (const [position, text] of stanza.lines.entries()) {
      const firstBar = bar + position * barsPerLine
      lines.push({
        text,
        section: stanza.kind,
        firstBar,
        bars: barsPerLine,
        start: firstBar * barSeconds,
        end: (firstBar + barsPerLine) * barSeconds,
      })
    }
    add(stanza.kind, stanza.lines.length * barsPerLine)
    if (index === 1) add('break', 4)
    if (index === 3) add('break', 8)
  }
  if (stanzas.length === 0) {
    for (const kind of ['verse', 'chorus', 'verse', 'chorus', 'bridge', 'chorus'] as const)
      add(kind, 8)
  }
  add('outro', 4)

  const duration = Math.ceil(bar * barSeconds + FADE_SECONDS)
  return { seed, style: styleName, tempo, barSeconds, sections, lines, duration }
}
