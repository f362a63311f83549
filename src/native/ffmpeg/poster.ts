/** The picture of a video card: cover, title, names and the line that is being sung. */
import { createPen, fitText, FONTS, LINE, type Pen, pictureOf, shorten } from './canvas'

export interface PosterFields {
  width: number
  height: number
  songTitle: string
  creatorName: string
  coverColor: string
  isPureMusic: boolean
  moodSummary: string
  /** Joined by commas. */
  tagsText: string
  brandTagline: string
}

export interface PosterMoment {
  /** How far a long title has moved, in px of a card 1,080 wide. */
  titleMarqueeOffset: number
  prevLyric: string
  currentLyric: string
  nextLyric: string
  /** Progress within the sung line, 0 to 1. For instrumental music, progress within the wave's cycle. */
  currentPercent: number
}

export interface PosterPictures {
  /** Missing if it couldn't be loaded. */
  cover?: ImageBitmap
  /** The logo. Without it the name is written in letters. */
  logo?: ImageBitmap
}

export interface Poster {
  fields: PosterFields
  /** Each moment becomes one picture. */
  moments: PosterMoment[]
  /** Scrolls a title that is too long, instead of shortening it. */
  animateTitle: boolean
}

// Everything is drawn on a card of this size and scaled to the one asked for.
const WIDTH = 1080
const HEIGHT = 1920
const MIDDLE = WIDTH / 2
const COVER = { left: 140, top: 300, size: 800, corner: 44 }
const TITLE_WIDTH = 860
const WORDS = { white: '#f5f5f5', soft: 'rgb(255 255 255 / 0.72)', quiet: 'rgb(255 255 255 / 0.5)' }

export async function* drawPosters(poster: Poster, pictures: PosterPictures): AsyncGenerator<Blob> {
  const ground = drawGround(poster, pictures)
  const pen = createPen(poster.fields.width, poster.fields.height)
  for (const moment of poster.moments) {
    pen.resetTransform()
    pen.drawImage(ground, 0, 0)
    drawMoment(pen, poster, moment)
    yield pictureOf(pen, 'image/jpeg')
  }
}

/** Draws everything that stays the same from picture to picture. */
function drawGround({ fields }: Poster, { cover, logo }: PosterPictures): OffscreenCanvas {
  const pen = createPen(fields.width, fields.height)
  pen.scale(fields.width / WIDTH, fields.height / HEIGHT)
  pen.fillStyle = '#000'
  pen.fillRect(0, 0, WIDTH, HEIGHT)

  if (cover) drawCover(pen, cover)
  drawBrand(pen, logo)

  pen.fillStyle = WORDS.soft
  pen.font = `500 38px ${FONTS}`
  pen.fillText(shorten(pen, fields.creatorName, TITLE_WIDTH), MIDDLE, 1274)
  const facts = [fields.moodSummary, ...fields.tagsText.split(',')].map((fact) => fact.trim())
  pen.fillStyle = WORDS.quiet
  pen.font = `400 30px ${FONTS}`
  const line = facts.filter(Boolean).join('  ·  ')
  pen.fillText(shorten(pen, line, TITLE_WIDTH), MIDDLE, 1334)
  pen.fillText(shorten(pen, fields.brandTagline, TITLE_WIDTH), MIDDLE, 1810)
  return pen.canvas
}

function drawCover(pen: Pen, cover: ImageBitmap): void {
  const side = Math.min(cover.width, cover.height)
  const from = [(cover.width - side) / 2, (cover.height - side) / 2, side, side] as const
  const { left, top, size, corner } = COVER

  // The background is a blurred cover: a few of its pixels, enlarged to the size of the card.
  const small = createPen(9, 16)
  small.drawImage(cover, ...from, 0, 0, 9, 16)
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(small.canvas, 1, 1, 7, 14, 0, 0, WIDTH, HEIGHT)
  const shade = pen.createLinearGradient(0, 0, 0, HEIGHT)
  shade.addColorStop(0, 'rgb(0 0 0 / 0.45)')
  shade.addColorStop(0.65, 'rgb(0 0 0 / 0.72)')
  shade.addColorStop(1, 'rgb(0 0 0 / 0.92)')
  pen.fillStyle = shade
  pen.fillRect(0, 0, WIDTH, HEIGHT)

  pen.save()
  pen.beginPath()
  pen.roundRect(left, top, size, size, corner)
  pen.shadowColor = 'rgb(0 0 0 / 0.5)'
  pen.shadowBlur = 60
  pen.shadowOffsetY = 24
  pen.fillStyle = '#000'
  pen.fill()
  pen.shadowColor = 'transparent'
  pen.clip()
  pen.drawImage(cover, ...from, left, top, size, size)
  pen.restore()
}

function drawBrand(pen: Pen, logo?: ImageBitmap): void {
  if (logo) {
    const height = 64
    const width = (logo.width / logo.height) * height
    pen.drawImage(logo, MIDDLE - width / 2, 160, width, height)
    return
  }
  pen.fillStyle = WORDS.white
  pen.font = `800 56px ${FONTS}`
  pen.letterSpacing = '10px'
  pen.fillText('QOVA', MIDDLE + 5, 192)
  pen.letterSpacing = '0px'
}

function drawMoment(pen: Pen, { fields, animateTitle }: Poster, moment: PosterMoment): void {
  pen.scale(fields.width / WIDTH, fields.height / HEIGHT)
  drawTitle(pen, fields.songTitle, animateTitle ? moment.titleMarqueeOffset : undefined)
  if (fields.isPureMusic) drawWave(pen, moment.currentPercent)
  else drawLyric(pen, moment)
}

function drawTitle(pen: Pen, title: string, offset: number | undefined): void {
  const line = 1196
  pen.fillStyle = WORDS.white
  pen.font = `700 64px ${FONTS}`
  const { width } = pen.measureText(title)
  if (width <= TITLE_WIDTH) return pen.fillText(title, MIDDLE, line)
  if (offset === undefined) return pen.fillText(shorten(pen, title, TITLE_WIDTH), MIDDLE, line)

  // The title scrolls in a loop, so a second copy follows the first.
  const round = width + 120
  const left = MIDDLE - TITLE_WIDTH / 2 - (offset % round)
  pen.save()
  pen.beginPath()
  pen.rect(MIDDLE - TITLE_WIDTH / 2, line - 60, TITLE_WIDTH, 120)
  pen.clip()
  pen.textAlign = 'left'
  pen.fillText(title, left, line)
  pen.fillText(title, left + round, line)
  pen.restore()
}

function drawLyric(pen: Pen, moment: PosterMoment): void {
  const middle = 1520
  const box = { width: 860, height: 190, largest: 52, smallest: 32, weight: 700 }
  const { lines, size } = fitText(pen, moment.currentLyric, box)
  const top = middle - ((lines.length - 1) * size * LINE) / 2
  const write = () =>
    lines.forEach((line, index) => pen.fillText(line, MIDDLE, top + index * size * LINE))

  pen.fillStyle = WORDS.quiet
  if (moment.currentPercent < 1) write()
  pen.save()
  pen.beginPath()
  pen.rect(MIDDLE - box.width / 2, middle - 110, box.width * moment.currentPercent, 220)
  pen.clip() // the sung part is white
  pen.fillStyle = WORDS.white
  write()
  pen.restore()

  pen.font = `500 34px ${FONTS}`
  pen.fillText(shorten(pen, moment.prevLyric, box.width), MIDDLE, middle - 130)
  pen.fillText(shorten(pen, moment.nextLyric, box.width), MIDDLE, middle + 130)
}

/** Draws the wave of an instrumental song. It repeats each time `round` grows by 1. */
function drawWave(pen: Pen, round: number): void {
  const bars = 25
  const step = 24
  pen.fillStyle = WORDS.white
  for (let bar = 0; bar < bars; bar++) {
    const place = bar / (bars - 1)
    const swing =
      Math.sin(2 * Math.PI * (round + place * 2)) * Math.sin(2 * Math.PI * (2 * round - place * 3))
    const height = 14 + 90 * Math.sin(Math.PI * place) * (0.35 + 0.65 * Math.abs(swing))
    pen.beginPath()
    pen.roundRect(MIDDLE + (bar - (bars - 1) / 2) * step - 5, 1520 - height / 2, 10, height, 5)
    pen.fill()
  }
}
