/** Lyrics in LRC form: a time before each line, in some songs before each word as well. */
import { translate } from '@/locales/translate'

export interface LrcWord {
  /** Seconds, as all times here. */
  time: number
  text: string
}

export interface LrcLine {
  time: number
  text: string
  /** True if the words have times of their own. */
  isEnhanced: boolean
  words?: LrcWord[]
}

export interface LyricsWindow {
  prev: string
  current: string
  next: string
}

/** A line lights up a little before it is sung: the eye needs a moment to find it. */
export const lyricTimeOffsetSeconds = 0.22
const SHORTEST_LINE = 0.2
const LAST_LINE = 5
const FIRST_SINGING = 1.5

const SPLIT_WIDTH = 16
const SPLIT_OVER_LENGTH = 15

const lrcLineTimePattern = /\[(\d+):(\d{2})(?:[.:](\d{1,3}))?\]/g
const lrcWordTimePattern = /<(\d+):(\d{2})(?:[.:](\d{1,3}))?>/g
const edge = String.raw`[\s,.!?;:'"()[\]{}~，。！？；：“”‘’（）【】《》、…—-]+`
const leadingEdge = new RegExp(`^${edge}`)
const trailingEdge = new RegExp(`${edge}$`)

/** Characters that end a word or a phrase. A line is cut after one of them. */
const lyricBreakCharacters = /[\s,.!?;:)\]}~，。！？；：）】、]/
/** Chinese, Japanese and Korean letters and emoji, twice as wide as the letters of other scripts. */
const isWide = (character: string) => character >= '\u2E80'

export function lyricLookupTime(time: number): number {
  return Number.isFinite(time) ? Math.max(0, time + lyricTimeOffsetSeconds) : 0
}

export function isLrcText(text: unknown): text is string {
  return typeof text === 'string' && text.includes('[') && text.includes(':')
}

export const normalizeLyricSpaces = (text?: string | null): string =>
  (text ?? '').replace(/[\u00A0\u202F]/g, ' ')

/** Removes the punctuation around a line, which it doesn't need on its own. */
export function cleanLyricLine(text?: string | null): string {
  const line = normalizeLyricSpaces(text).replace(leadingEdge, '').replace(trailingEdge, '')
  // an echo keeps its brackets: "Hold on (hold on)", "(Hey) hold on"
  return line
    .replace(/\([^()]*$/, '$&)')
    .replace(/^[^()]*\)/, '($&')
    .replace(/（[^（）]*$/, '$&）')
    .replace(/^[^（）]*）/, '（$&')
}

const cleanLines = (text: string): string[] => text.split('\n').map(cleanLyricLine).filter(Boolean)

function lyricDisplayWidth(text: string): number {
  let width = 0
  for (const character of text) width += isWide(character) ? 1 : 0.5
  return width
}

/** Returns where to cut a line: at the break nearest to its middle, else in the middle. 0 if that is in a word. */
function cutOf(text: string): number {
  const middle = text.length / 2
  let best = 0
  for (let index = 1; index < text.length - 1; index++) {
    if (!lyricBreakCharacters.test(text[index]!)) continue
    if (!best || Math.abs(index - middle) < Math.abs(best - 1 - middle)) best = index + 1
  }
  if (best) return best
  const letters = [...text]
  const half = letters.slice(0, letters.length / 2).join('').length
  return isWide(text[half]!) ? half : 0
}

export function splitLongLyricLine(text: string, width = SPLIT_WIDTH): string[] {
  const cut = lyricDisplayWidth(text) > width && cutOf(text)
  if (!cut) return [text]
  return [text.slice(0, cut), text.slice(cut)].flatMap((part) => splitLongLyricLine(part, width))
}

function lrcTimeToSeconds([, minutes, seconds, fraction = '']: RegExpMatchArray): number {
  return (
    (Number(minutes) * 60_000 + Number(seconds) * 1000 + Number(fraction.padEnd(3, '0'))) / 1000
  )
}

function readWords(content: string): LrcWord[] {
  const tags = [...content.matchAll(lrcWordTimePattern)]
  const words = tags.map((tag, index) => ({
    time: lrcTimeToSeconds(tag),
    text: normalizeLyricSpaces(
      content.slice(tag.index + tag[0].length, tags[index + 1]?.index ?? content.length),
    ),
  }))
  // the last tag only tells when the word before it ends
  return words.filter(({ text }, index) => text || index === words.length - 1)
}

function trimEnds(words: LrcWord[]): void {
  const first = words.find(({ text }) => text.trim())
  const last = words.findLast(({ text }) => text.trim())
  if (first) first.text = first.text.replace(leadingEdge, '')
  if (last) last.text = last.text.replace(trailingEdge, '')
}

const unifyBreaks = (text: string) => text.replace(/\r\n?/g, '\n')

/** Returns the lines ordered by time. A line that is sung twice appears twice. */
export function parseLrcLines(text: string): LrcLine[] {
  const lines: LrcLine[] = []
  for (const line of unifyBreaks(text).split('\n')) {
    const tags = [...line.matchAll(lrcLineTimePattern)]
    const last = tags.at(-1)
    if (!last) continue
    const content = line.slice(last.index + last[0].length).trimEnd()
    const words = readWords(content)
    const isEnhanced = words.length > 0
    const sung = cleanLyricLine(isEnhanced ? words.map((word) => word.text).join('') : content)
    if (!sung) continue
    trimEnds(words)
    for (const tag of tags) {
      lines.push({
        time: lrcTimeToSeconds(tag),
        text: sung,
        isEnhanced,
        ...(isEnhanced && { words }),
      })
    }
  }
  return lines.toSorted((a, b) => a.time - b.time)
}

/** Splits a long line into pieces. Each gets a share of the line's time that matches its length. */
function splitLine(line: LrcLine, end: number): LrcLine[] {
  if (line.isEnhanced || line.text.length <= SPLIT_OVER_LENGTH) return [line]
  const pieces = splitLongLyricLine(line.text)
  if (pieces.length < 2) return [line]
  let { time } = line
  return pieces.flatMap((text) => {
    const piece = { ...line, time, text }
    time += (text.length / line.text.length) * (end - line.time)
    return text.trim() ? [piece] : []
  })
}

const MOST_PARSED = 12
/** Parsed lyrics, because screens ask for them again with each sung line. The least recently used text is first. */
const lrcParseCache = new Map<string, LrcLine[]>()

/** Parses lyrics for display, with long lines in pieces. The same text gives the same list. */
export function parseLrc(text?: string | null): LrcLine[] {
  if (!text) return []
  const key = unifyBreaks(text)
  let lines = lrcParseCache.get(key)
  lrcParseCache.delete(key)
  if (!lines) {
    const whole = parseLrcLines(key)
    lines = whole.flatMap((line, index) =>
      splitLine(line, whole[index + 1]?.time ?? line.time + LAST_LINE),
    )
    const [oldest] = lrcParseCache.keys()
    if (lrcParseCache.size >= MOST_PARSED) lrcParseCache.delete(oldest!)
  }
  lrcParseCache.set(key, lines)
  return lines
}

/** Returns the index of the last line that has begun, or of the first one if none has. */
export function findLyricIndex(lines: readonly { time: number }[], time: number): number {
  let low = 0
  let high = lines.length - 1
  while (low < high) {
    const middle = Math.ceil((low + high) / 2)
    if (lines[middle]!.time <= time) low = middle
    else high = middle - 1
  }
  return low
}

/** Returns the line that is sung at this time, its neighbours, and how much of it is over, in percent. */
export function getLyricsWindow(
  text: string,
  time: number,
): { lyricsWindow: LyricsWindow; currentPercent: number } {
  if (!isLrcText(text)) {
    const [current = 'Qova Music', next = ''] = cleanLines(text)
    return { lyricsWindow: { prev: '', current, next }, currentPercent: 0 }
  }
  const lines = parseLrc(text)
  if (!lines.length) {
    const current = translate('song.player.instrumental_lyrics_placeholder')
    return { lyricsWindow: { prev: '', current, next: '' }, currentPercent: 0 }
  }
  const now = lyricLookupTime(time)
  const index = findLyricIndex(lines, now)
  const line = lines[index]!
  const next = lines[index + 1]
  const length = Math.max(SHORTEST_LINE, (next?.time ?? line.time + LAST_LINE) - line.time)
  return {
    lyricsWindow: {
      prev: lines[index - 1]?.text ?? '',
      current: line.text,
      next: next?.text ?? '',
    },
    currentPercent: Math.min(100, Math.max(0, ((now - line.time) / length) * 100)),
  }
}

export function getLyricDisplayLines(text?: string | null): string[] {
  if (!text?.trim()) return [translate('song.player.instrumental_enjoy_music')]
  const lines = parseLrc(text)
  return lines.length ? lines.map((line) => line.text) : cleanLines(unifyBreaks(text))
}

export const hasTimedLyrics = (text?: string | null): boolean =>
  isLrcText(text) && parseLrc(text).length > 0

/** Returns the time at which the singing starts. Ignores words in the first moments, such as a short "Oh". */
export function findFirstSungTime(text?: string | null): number | undefined {
  return parseLrc(text)
    .map((line) => line.words?.find((word) => cleanLyricLine(word.text))?.time ?? line.time)
    .find((time) => time > FIRST_SINGING)
}

const scripts: [RegExp, string][] = [
  [/[\u3040-\u30FF]/, 'ja'],
  [/\p{Script=Hangul}/u, 'ko'],
  [/\p{Script=Arabic}/u, 'ar'],
  [/\p{Script=Devanagari}/u, 'hi'],
  [/\p{Script=Thai}/u, 'th'],
  [/\p{Script=Han}/u, 'zh'],
]

/** The language whose letters and line height suit a text; undefined for Latin and the like. */
export function lyricsLanguage(text: string): string | undefined {
  return scripts.find(([letters]) => letters.test(text))?.[1]
}
