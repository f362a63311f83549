/** Texts on a draft's card. */
import { translate } from '@/locales/translate'
import type { LyricsDraft } from '@/utils/chat/types'
import { lyricTextLines, parseLyricLines, stripLyricAnnotations } from '@/utils/lyricLines'
import { formatSecondsClock } from '@/utils/time'
import { formatWorkNumber } from '@/utils/workNumber'

/** Names the draft's change or source; undefined for a conversation's first draft. */
export function draftHeading(draft: LyricsDraft): string | undefined {
  const { continuation } = draft
  if (!continuation) return undefined
  const { intent, source, source_audio, source_song_id, reference_kind } = continuation
  if (intent === 'revise') {
    const number = formatWorkNumber(source_song_id)
    return translate('chat.draft_editor.modification_plan', {
      value1: source?.title || source_audio?.title || draft.title || '',
      value2: number && ` ${number}`,
    })
  }
  if (intent !== 'reference') return translate('chat.draft.new_song_plan')
  const kinds = { lyrics: 'song.lyrics', inspiration: 'chat.draft.inspiration' } as const
  return translate('chat.draft_editor.new_song_referring_to', {
    value1: source?.title ?? '',
    value2: translate(kinds[reference_kind as keyof typeof kinds] ?? 'chat.draft.genre'),
  })
}

/** "Target duration 3:04" */
export function draftDuration({ duration }: LyricsDraft): string | undefined {
  if (!Number(duration)) return undefined
  const [value1 = '', value2 = ''] = formatSecondsClock(Number(duration)).split(':')
  return translate('chat.draft.target_duration', { value1, value2 })
}

/** The lyrics, verse by verse. Lines that came as a list are shown as they are. */
export function draftStanzas({ lyrics }: LyricsDraft): string[][] {
  if (Array.isArray(lyrics)) return lyrics.length ? [lyrics] : []
  const stanzas: string[][] = [[]]
  for (const { type, content } of parseLyricLines(lyrics)) {
    const text = stripLyricAnnotations(content)
    if (text) stanzas.at(-1)!.push(text)
    else if (type === 'section' || type === 'empty') stanzas.push([])
  }
  return stanzas.filter((lines) => lines.length > 0)
}

/** Returns only the first `lineCount` lines, still in stanzas. */
export function firstStanzas(stanzas: string[][], lineCount: number): string[][] {
  let left = lineCount
  return stanzas.flatMap((lines) => {
    const shown = lines.slice(0, Math.max(0, left))
    left -= lines.length
    return shown.length ? [shown] : []
  })
}

/** Returns only the sung text. */
export const draftLyricsToCopy = ({ lyrics }: LyricsDraft): string =>
  lyricTextLines(Array.isArray(lyrics) ? lyrics.join('\n') : lyrics).join('\n')
