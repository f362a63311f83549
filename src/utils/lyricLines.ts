/** Lyrics as the agent writes them: sung lines between section marks, notes on style and on mood. */
import { type PlainMessageKey, translate } from '@/locales/translate'

export type LyricLineType = 'empty' | 'section' | 'style' | 'mood' | 'lyrics'

export type ParsedLyricLine =
  /** A sung line. `lyricsIndex` only counts such lines. */
  | { type: 'lyrics'; content: string; lyricsIndex: number }
  | { type: Exclude<LyricLineType, 'lyrics'>; content: string; displayText: string }

const LABELS: [PlainMessageKey, ...string[]][] = [
  ['ui.lyrics_utils.prelude', 'intro', '前奏'],
  ['ui.lyrics_utils.main_song', 'verse', '主歌'],
  ['ui.lyrics_utils.guide_song', 'pre-chorus', '导歌', '预副歌'],
  ['ui.lyrics_utils.chorus', 'chorus', '副歌'],
  ['ui.lyrics_utils.the_second_part_of_the_chorus', 'post-chorus'],
  ['ui.lyrics_utils.bridge_section', 'bridge', '桥段'],
  ['ui.lyrics_utils.interlude', 'interlude', '间奏'],
  ['ui.lyrics_utils.solo', 'solo', '独奏'],
  ['ui.lyrics_utils.end', 'outro', '尾奏', '尾声'],
  ['profile.voice_manager.end', 'end', '结束'],
  ['ui.lyrics_utils.memory_point', 'hook', '记忆点'],
  ['ui.lyrics_utils.refrain', 'refrain'],
  ['ui.lyrics_utils.rhythm_interval', 'breakdown'],
  ['ui.lyrics_utils.explosion_point', 'drop'],
  ['ui.lyrics_utils.progressive', 'build'],
  ['ui.lyrics_utils.fade_out', 'fade', 'fade out'],
  ['ui.lyrics_utils.sudden_stop', 'stop now', '骤停'],
  ['ui.lyrics_utils.powerful_ending', 'big finish'],
  ['ui.lyrics_utils.pause', 'pause'],
  ['ui.lyrics_utils.whisper', 'whisper'],
]

/** The message for each section name. The names are in lower case. */
export const lyricSectionLabels: ReadonlyMap<string, PlainMessageKey> = new Map(
  LABELS.flatMap(([message, ...names]) => names.map((name) => [name, message] as const)),
)

const linesOf = (text: unknown) =>
  typeof text === 'string' && text ? text.split(/\r\n|\r|\n/) : []

/** Removes texts in square or round brackets. */
export function stripLyricAnnotations(line: unknown): string {
  if (typeof line !== 'string') return ''
  return line
    .replace(/\[[^\]]*\]/g, '')
    .replace(/\([^)]*\)/g, '')
    .trim()
}

/** Returns the lines that have sung words, without anything in brackets. */
export const lyricTextLines = (text: unknown): string[] =>
  linesOf(text).map(stripLyricAnnotations).filter(Boolean)

/** True if the whole line is in brackets of any kind. */
export const isBracketedLine = (line: string): boolean =>
  /^[(（{｛[【][^]*[)）}｝\]】]$/.test(line.trim())

/** Removes lines in brackets, such as section marks, and repeated empty lines. All other lines stay as written. */
export function cleanLyricsForCard(lyrics: unknown): string {
  const text = Array.isArray(lyrics) ? lyrics.join('\n') : String(lyrics ?? '')
  const kept: string[] = []
  let isAfterGap = false
  for (const line of linesOf(text)) {
    if (!line.trim()) isAfterGap = kept.length > 0
    else if (!isBracketedLine(line)) {
      if (isAfterGap) kept.push('')
      kept.push(line)
      isAfterGap = false
    }
  }
  return kept.join('\n')
}

/** "Chorus 2" in the user's language; unknown names stay as they are. */
export function lyricSectionLabel(name: string): string {
  const [, word = name, number] = /^([a-z\p{Script=Han}-]+)(?:\s*(\d+))?$/iu.exec(name) ?? []
  const message = lyricSectionLabels.get(word.toLowerCase())
  const label = message ? translate(message) : word
  return number ? `${label} ${number}` : label
}

export function lyricLineDisplayText(line: string, type: LyricLineType): string {
  const text = line.trim()
  const square = /\[([^\]]*)\]/.exec(text)?.[1]?.trim()
  const round = /\(([^)]*)\)/.exec(text)?.[1]?.trim()
  if (square && type === 'section') return lyricSectionLabel(square)
  if (square) return round ? `${square} (${round})` : square
  return round || text.replace(/^[[(]+|[\])]+$/g, '').trim()
}

export function lyricLineType(line: unknown): LyricLineType {
  const text = typeof line === 'string' ? line.trim() : ''
  if (!text) return 'empty'
  if (/^\[[a-z\s-]+\d*\](?:\s*\([^)]+\))?$/i.test(text)) return 'section'
  if (/^\[.+?\]/.test(text)) return 'style'
  return /^\(.+\)$/.test(text) ? 'mood' : 'lyrics'
}

export function parseLyricLines(text: unknown): ParsedLyricLine[] {
  let sung = 0
  return linesOf(text).map((content) => {
    const type = lyricLineType(content)
    return type === 'lyrics'
      ? { type, content, lyricsIndex: sung++ }
      : { type, content, displayText: lyricLineDisplayText(content, type) }
  })
}

export function expandLinesText(count: number): string {
  const values = { value1: count }
  return count === 1
    ? translate('chat.lyrics_reference_card.expand_full_content_one_line', values)
    : translate('chat.lyrics_reference_card.expand_full_content_line', values)
}
