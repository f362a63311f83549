/** Puts pictures together from pixels, for FFmpeg and for pictures of designs. */
import { crc32, deflateSync } from 'node:zlib'
import type { Pixels } from '../png'

/**
 * Views the same bytes as one 32-bit number per pixel, so that a whole pixel moves in one
 * assignment. Nothing is copied, and the data must start at a multiple of four bytes.
 */
const wordsOf = ({ data }: Pixels) =>
  new Uint32Array(data.buffer, data.byteOffset, data.byteLength / 4)

/** Blurs a row of pixels. */
function softened(row: Uint32Array, distance: number): Uint32Array {
  const colours = new Uint8Array(row.buffer, row.byteOffset, row.byteLength)
  const soft = new Uint8Array(row.byteLength)
  // Limits the window to a quarter of the row on either side: 480 pixels allow a reach of 120 at
  // most.
  const reach = Math.min(distance, row.length >> 2)
  // Places outside the row count as its first or last pixel.
  const at = (x: number) => Math.min(Math.max(x, 0), row.length - 1) * 4
  for (let part = 0; part < 4; part++) {
    let sum = 0
    for (let x = -reach; x <= reach; x++) sum += colours[at(x) + part]!
    for (let x = 0; x < row.length; x++) {
      soft[x * 4 + part] = sum / (2 * reach + 1)
      // Moves the window by adding the pixel that enters and subtracting the one that leaves, so a
      // wide blur costs no more than a narrow one.
      sum += colours[at(x + reach + 1) + part]! - colours[at(x - reach) + part]!
    }
  }
  return new Uint32Array(soft.buffer)
}

/**
 * Crops or extends a picture. Repeats its first and last row above and below, more and more blurred, and mirrors it at
 * the sides.
 */
export function extended(
  picture: Pixels,
  { left, top, width, height }: { left: number; top: number; width: number; height: number },
): Pixels {
  const source = wordsOf(picture)
  const target = new Uint32Array(width * height)
  for (let y = 0; y < height; y++) {
    const from = Math.min(Math.max(y - top, 0), picture.height - 1) * picture.width
    const row = source.subarray(from, from + picture.width)
    // Above the picture the blur grows by one per row, below it by one every four rows. With `top`
    // 100 and a height of 640, row 0 gets 100 and row 780 gets 10.
    const beyond = Math.max(top - y, (y - top - picture.height) >> 2)
    // A negative `left` crops: that many pixels are skipped at the start of the row.
    const shown = (beyond > 0 ? softened(row, beyond) : row).subarray(Math.max(0, -left))
    target.set(shown.subarray(0, width), y * width + Math.max(0, left))
    // Runs only for a positive `left`. The right margin must be as wide as the left one, so the
    // picture has to measure `width - 2 * left`. With `left` 2, the target starts with source
    // pixels 1 and 0.
    for (let x = 0; x < left; x++) {
      target[y * width + x] = source[from + left - x - 1]!
      target[(y + 1) * width - x - 1] = source[from + picture.width - left + x]!
    }
  }
  return { width, height, data: new Uint8Array(target.buffer) }
}

/** Colours that aren't multiplied by the opacity, as FFmpeg needs them. */
export function unmultiplied({ width, height, data }: Pixels): Pixels {
  // Works on a copy, since callers may still need the multiplied colours.
  const own = new Uint8Array(data)
  for (let at = 0; at < own.length; at += 4) {
    const opacity = own[at + 3]!
    // Opaque pixels wouldn't change, and an opacity of 0 can't be a divisor.
    if (opacity === 0 || opacity === 255) continue
    for (let part = at; part < at + 3; part++) own[part] = (own[part]! * 255) / opacity
  }
  return { width, height, data: own }
}

/** Draws one picture onto another, and leaves out the parts that don't fit. */
export function lay(layer: Pixels, onto: Pixels, left: number, top: number): void {
  // Both loops run over the overlap only: with `top` -5, drawing starts at the layer's row 5.
  for (let y = Math.max(0, -top); y < Math.min(layer.height, onto.height - top); y++) {
    for (let x = Math.max(0, -left); x < Math.min(layer.width, onto.width - left); x++) {
      const from = (y * layer.width + x) * 4
      const to = ((y + top) * onto.width + x + left) * 4
      const through = 1 - layer.data[from + 3]! / 255
      for (let part = 0; part < 4; part++) {
        // The layer's colours are already multiplied by its opacity, so they are added whole. At
        // opacity 51, a 40 over a 200 gives 40 + 200 * 0.8 = 200.
        onto.data[to + part] = layer.data[from + part]! + onto.data[to + part]! * through
      }
    }
  }
}

/**
 * Frames content as a PNG chunk: length, name, content, checksum. The length counts the content
 * alone, while the checksum covers name and content, so both must be written before it is
 * computed.
 */
function chunk(name: string, content: Uint8Array): Uint8Array {
  const bytes = Buffer.alloc(content.length + 12)
  bytes.writeUInt32BE(content.length)
  bytes.write(name, 4, 'latin1')
  bytes.set(content, 8)
  bytes.writeUInt32BE(crc32(bytes.subarray(4, -4)), content.length + 8)
  return bytes
}

/** A PNG file without transparency. */
export function pngFile({ width, height, data }: Pixels): Uint8Array {
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width)
  header.writeUInt32BE(height, 4)
  // 8 bits per channel, colour type 2 (RGB). The three bytes left at zero mean standard
  // compression, standard filtering and no interlacing.
  header.set([8, 2], 8)
  const rows = Buffer.alloc((width * 3 + 1) * height)
  for (let y = 0, at = 0, from = 0; y < height; y++) {
    // Each row starts with its filter type; 0 leaves the bytes as they are.
    rows[at++] = 0
    for (let x = 0; x < width; x++, from += 4) {
      rows[at++] = data[from]!
      rows[at++] = data[from + 1]!
      rows[at++] = data[from + 2]!
    }
  }
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows, { level: 6 })),
    chunk('IEND', new Uint8Array()),
  ])
}
