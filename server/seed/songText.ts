import type { Stanza } from '../media/arrangement'
import type { SceneName } from '../media/scenes'
import type { StyleName } from '../media/styles'
import type { PersonName } from './people'

export interface SongText {
  by: PersonName
  title: string
  language: string
  style: StyleName
  /** The sound, in the author's own words. */
  sound: string
  tags: string[]
  mood: string
  scene: SceneName
  /** Stanzas with the headers "verse", "chorus" and "bridge"; empty for music without words. */
  lyrics: string
  /** The lyrics have no timestamps yet. */
  isUntimed?: true
  isPrivate?: true
  closedToRemix?: true
}

export function stanzasOf(lyrics: string): Stanza[] {
  const stanzas: Stanza[] = []
  for (const line of lyrics.split('\n').map((text) => text.trim())) {
    if (line === 'verse' || line === 'chorus' || line === 'bridge') {
      stanzas.push({ kind: line, lines: [] })
    } else if (line) {
      stanzas.at(-1)!.lines.push(line)
    }
  }
  return stanzas
}

/** Puts the first chorus after each of the other stanzas, and once more at the end. */
export function inSingingOrder(stanzas: Stanza[]): Stanza[] {
  const chorus = stanzas.find(({ kind }) => kind === 'chorus')
  if (!chorus) return stanzas
  const others = stanzas.filter((stanza) => stanza !== chorus)
  return [...others.flatMap((stanza) => [stanza, chorus]), chorus]
}
