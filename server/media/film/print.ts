/** Shows the user's picture as a print that hangs on a cord. */
import { runFfmpeg } from '../ffmpeg'
import { circle, line, shape } from '../paint'
import { type Pixels, pixelsOf } from '../png'

interface Photo {
  address: string
  width: number
  height: number
}

const photos = new WeakMap<Uint8Array, Promise<Photo>>()

/** Converts a picture to PNG, since drawings can't show all formats. */
async function develop(picture: Uint8Array): Promise<Photo> {
  const fit = "scale='min(iw,720)':'min(ih,720)':force_original_aspect_ratio=decrease"
  const file = await runFfmpeg({
    args: ['-i', 'picture', '-vf', fit, '-frames:v', '1', 'photo.png'],
    inputs: { picture },
    output: 'photo.png',
  })
  const png = Buffer.from(file)
  return {
    address: `data:image/png;base64,${png.toString('base64')}`,
    width: png.readUInt32BE(16),
    height: png.readUInt32BE(20),
  }
}

/** Draws the print hanging on a cord from the upper edge, as large as `width` and `height` allow. */
export async function drawPrint(
  picture: Uint8Array,
  { width, height }: { width: number; height: number },
): Promise<Pixels> {
  const photo = photos.get(picture) ?? develop(picture)
  photos.set(picture, photo)
  photo.catch(() => photos.delete(picture))
  const { address, ...size } = await photo
  // Draws paper and cord in units of a hundredth of the paper's width.
  const high = (84 * size.height) / size.width
  const scale = Math.min(width / 116, height / (high + 46))
  const box = { width: 116, height: height / scale }
  const top = (box.height - high - 22) * 0.82
  const paper = `<rect x="0" y="${top}" width="100" height="${high + 22}" rx="1.5"`
  const drawing =
    line('#f4efe6', 1.2, `M50 -20V${top}`, 'opacity=".8"') +
    `<g transform="rotate(-2.5 50 ${top})">` +
    `${paper} transform="translate(2.5 4)" fill="#0b0d1a" opacity=".16"/>` +
    `${paper} transform="translate(1 1.6)" fill="#0b0d1a" opacity=".2"/>` +
    `${paper} fill="#fbf8f1"/>` +
    `<image x="8" y="${top + 8}" width="84" height="${high}" preserveAspectRatio="none" href="${address}"/>` +
    shape('#d9a35f', `M46.5 ${top - 5}h7v13h-7z`) +
    circle(50, top + 1.5, 1.2, '#8a5a2e') +
    '</g>'
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-8 0 ${box.width} ${box.height}">${drawing}</svg>`
  return pixelsOf(svg, Math.round(box.width * scale))
}
