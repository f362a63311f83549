/** The grain of a medal's metal, and what is engraved into its back. */
import {
  CanvasTexture,
  DataTexture,
  LinearFilter,
  LinearMipmapLinearFilter,
  RepeatWrapping,
  SRGBColorSpace,
  type Texture,
} from 'three'
import { createCanvas } from '@/runtime/drawing'
import { fitFontSize, fitTextToWidth } from './fitText'

const GRAIN_SIZE = 128
const MODULUS = 2 ** 31 - 1

export type Grain = readonly [seed: number, amplitude: number, low: number, high: number]

/** The same noise for the same seed, so that a medal looks alike on every phone. */
export function grainPixels([seed, amplitude, low, high]: Grain): Uint8ClampedArray<ArrayBuffer> {
  const pixels = new Uint8ClampedArray(GRAIN_SIZE * GRAIN_SIZE * 4)
  let state = seed
  for (let index = 0; index < pixels.length; index += 4) {
    state = (state * 16_807) % MODULUS
    const value = 128 + (state / MODULUS - 0.5) * amplitude
    pixels.fill(Math.min(high, Math.max(low, value)), index, index + 3)
    pixels[index + 3] = 255
  }
  return pixels
}

export function grainTexture(grain: Grain): Texture {
  const texture = new DataTexture(grainPixels(grain), GRAIN_SIZE, GRAIN_SIZE)
  Object.assign(texture, {
    wrapS: RepeatWrapping,
    wrapT: RepeatWrapping,
    magFilter: LinearFilter,
    minFilter: LinearMipmapLinearFilter,
    generateMipmaps: true,
    needsUpdate: true,
  })
  return texture
}

/** The square in whose units everything is placed. */
const CANVAS = 1024
/** Pixels drawn for each unit: a phone shows the engraving on some 300 px. */
const SCALE = 0.5
const WIDEST = 720
const FONTS = '"PingFang SC", "Microsoft YaHei", sans-serif'

export interface EngravingStyle {
  /** Vertical positions of the two lines and the logo. */
  name: number
  date: number
  logo: number
  colours: readonly [highlight: string, shadow: string, body: string]
  /** Horizontal distance of the highlight and the shadow from the text. */
  shift: readonly [highlight: number, shadow: number]
  /** On plaques, long names shrink instead of being cut off, and the date is shown even without a name. */
  isPlaque?: boolean
}

export interface Engraving {
  ownerName: string
  acquiredText: string
  showOwnerEngraving: boolean
}

/** Light above, shadow below, then the words: they look pressed into the metal. */
const layers = ({ colours, shift }: EngravingStyle) =>
  [
    [colours[0], shift[0], -3],
    [colours[1], shift[1], 4],
    [colours[2], 0, 0],
  ] as const

function writeLine(
  context: CanvasRenderingContext2D,
  style: EngravingStyle,
  text: string,
  y: number,
): void {
  for (const [colour, dx, dy] of layers(style)) {
    context.fillStyle = colour
    context.fillText(text, CANVAS / 2 + dx, y + dy)
  }
}

function drawLogo(context: CanvasRenderingContext2D, style: EngravingStyle): void {
  const logo = new Path2D('M22.5 13a9.5 9.5 0 1 1-19 0 9.5 9.5 0 0 1 19 0zM14 14l8 8')
  logo.addPath(new Path2D('M47.5 13a9.5 9.5 0 1 1-19 0 9.5 9.5 0 0 1 19 0z'))
  logo.addPath(new Path2D('M53 4l8 18 8-18M75 22l8-18 8 18'))
  for (const [colour, dx, dy] of layers(style)) {
    context.save()
    context.translate(362 + dx, style.logo + dy)
    context.scale(300 / 96, 300 / 96)
    Object.assign(context, {
      strokeStyle: colour,
      lineWidth: 3.2,
      lineCap: 'round',
      lineJoin: 'round',
    })
    context.stroke(logo)
    context.restore()
  }
}

export function engravingTexture(style: EngravingStyle, engraving: Engraving): Texture {
  const { ownerName, acquiredText, showOwnerEngraving } = engraving
  const canvas = createCanvas(CANVAS * SCALE, CANVAS * SCALE)
  const context = canvas.getContext('2d')!
  context.scale(SCALE, SCALE)
  Object.assign(context, { textAlign: 'center', textBaseline: 'middle' })
  const fontOf = (size: number) => `600 ${size}px ${FONTS}`
  if (style.isPlaque) {
    if (showOwnerEngraving && ownerName) {
      fitFontSize(context, ownerName, WIDEST, 108, { fontOf })
      writeLine(context, style, ownerName, style.name)
    }
    if (acquiredText) {
      fitFontSize(context, acquiredText, WIDEST, 58, { fontOf })
      writeLine(context, style, acquiredText, style.date)
    }
  } else if (showOwnerEngraving) {
    const fitted = fitTextToWidth(context, ownerName, {
      maxWidth: WIDEST,
      font: fontOf(104),
      minFontSize: 84,
    })
    writeLine(context, style, fitted.text, style.name)
    context.font = `500 54px ${FONTS}`
    writeLine(context, style, acquiredText, style.date)
  }
  drawLogo(context, style)
  const texture = new CanvasTexture(canvas)
  Object.assign(texture, {
    colorSpace: SRGBColorSpace,
    minFilter: LinearFilter,
    magFilter: LinearFilter,
    generateMipmaps: false,
  })
  return texture
}
