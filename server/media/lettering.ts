/**
 * Draws the texts of certificates and invoices as outlines, in every script that people and songs have names in. The
 * program that turns drawings into pictures would overlap the letters of some scripts.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { create, type Font } from 'fontkit'

const { resolve } = createRequire(import.meta.url)
const google = (file: string) => `@expo-google-fonts/${file}.ttf`
const notoOf = (script: string) =>
  `@fontsource/noto-serif-${script}/files/noto-serif-${script}-${script}-400-normal.woff2`

/** Signs with a font of their own. The first that matches counts. */
const scripts: [signs: RegExp, file: string][] = [
  [/\p{scx=Arabic}/u, google('noto-naskh-arabic/400Regular/NotoNaskhArabic_400Regular')],
  [
    /\p{scx=Devanagari}/u,
    google('noto-serif-devanagari/400Regular/NotoSerifDevanagari_400Regular'),
  ],
  [/\p{scx=Thai}/u, notoOf('thai')],
  [/\p{scx=Lao}/u, notoOf('lao')],
  [/\p{scx=Khmer}/u, notoOf('khmer')],
  [/\p{scx=Myanmar}/u, notoOf('myanmar')],
  [/\p{sc=Hangul}/u, google('gowun-batang/400Regular/GowunBatang_400Regular')],
  [
    /\p{Emoji_Presentation}|[\ufe0f❤\u{1f000}-\u{1faff}]/u,
    google('noto-emoji/400Regular/NotoEmoji_400Regular'),
  ],
  [
    // Both Chinese scripts, Japanese, and signs such as ★ and ♪.
    /[\p{scx=Han}\p{scx=Hiragana}\p{scx=Katakana}\u2190-\u27bf\uff00-\uffef]/u,
    google('cactus-classical-serif/400Regular/CactusClassicalSerif_400Regular'),
  ],
]

const fonts = new Map<string, Font>()

function fontIn(file: string): Font {
  const font = fonts.get(file) ?? (create(readFileSync(resolve(file))) as Font)
  fonts.set(file, font)
  return font
}

type Direction = 'ltr' | 'rtl'

interface Run {
  text: string
  file: string
  direction: Direction
}

const signs = new Intl.Segmenter('en', { granularity: 'grapheme' })

/** Splits a text where its font changes. Spaces stay with the word before them. */
function runsOf(text: string, weight: number, direction: Direction): Run[] {
  const common = weight > 400 ? '500Medium/NotoSerif_500Medium' : '400Regular/NotoSerif_400Regular'
  const runs: Run[] = []
  for (const { segment } of signs.segment(text)) {
    const own = scripts.find(([pattern]) => pattern.test(segment))
    const file = own?.[1] ?? google(`noto-serif/${common}`)
    const last = runs.at(-1)
    const sign = segment.replaceAll('\ufe0f', '') // asks for an emoji, and would leave a gap
    if (last && (last.file === file || sign === ' ')) last.text += sign
    else runs.push({ text: sign, file, direction })
  }
  return runs
}

const arabic = /\p{Script=Arabic}/u
const notArabic = String.raw`(?:\p{Nd}|(?!\p{Script=Arabic})\p{L})`
/** Numbers and foreign words in an Arabic line, with all that is between them. They run from left to right. */
const foreign = new RegExp(
  String.raw`(${notArabic}(?:(?:\p{Nd}|[^\p{Script=Arabic}()[\]])*${notArabic})?\p{M}*)`,
  'u',
)

const brackets = '()[]{}<>«»'
const mirrored = (text: string) =>
  text.replace(/[()[\]{}<>«»]/g, (sign) => brackets[brackets.indexOf(sign) ^ 1]!)

/** The runs of a line from left to right, as they are seen. */
function seenRuns(text: string, weight: number): Run[] {
  if (!arabic.test(text)) return runsOf(text, weight, 'ltr')
  const pieces = text
    .split(foreign)
    .map((piece, place) =>
      place % 2
        ? runsOf(piece, weight, 'ltr')
        : runsOf(mirrored(piece), weight, 'rtl').toReversed(),
    )
  return pieces.toReversed().flat()
}

/** Chooses and places the glyphs of a line. All lengths are parts of the text's size. */
export function layOut(text: string, weight = 400) {
  let width = 0
  const glyphs = seenRuns(text, weight).flatMap(({ text: words, file, direction }) => {
    const font = fontIn(file)
    const run = font.layout(words, undefined, undefined, undefined, direction)
    return run.glyphs.map((glyph, place) => {
      const { xAdvance, xOffset, yOffset } = run.positions[place]!
      const x = width + xOffset / font.unitsPerEm
      width += xAdvance / font.unitsPerEm
      return {
        glyph,
        x,
        y: -yOffset / font.unitsPerEm,
        isWide: xAdvance > 0,
        scale: 1 / font.unitsPerEm,
      }
    })
  })
  return { glyphs, width }
}

export interface Look {
  size: number
  fill?: string
  weight?: 400 | 500
  spacing?: number
  anchor?: 'start' | 'middle' | 'end'
}

const shares = { start: 0, middle: 0.5, end: 1 }

export function line(text: string, x: number, y: number, look: Look): string {
  const { size, fill = '#1c1a24', weight, anchor = 'middle' } = look
  const spacing = arabic.test(text) ? 0 : (look.spacing ?? 0) // Arabic letters are joined
  const { glyphs, width } = layOut(text, weight)
  let gaps = 0
  const outlines = glyphs.map(({ glyph, isWide, scale, ...at }) => {
    const left = at.x * size + gaps
    if (isWide) gaps += spacing
    return glyph.path.transform(scale * size, 0, 0, -scale * size, left, at.y * size).toSVG()
  })
  const start = x - (width * size + gaps - spacing) * shares[anchor]
  return `<path transform="translate(${start.toFixed(2)} ${y})" fill="${fill}" d="${outlines.join('')}"/>`
}

/** The largest size at which a text fits into a width. */
export const fitting = (text: string, width: number, largest: number): number =>
  Math.min(largest, width / layOut(text, 500).width)
