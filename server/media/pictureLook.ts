/** Describes a picture by its colours and their places, without recognising its content. */
import { runFfmpeg } from './ffmpeg'

/**
 * Each number is the last degree of its colour on the colour wheel, so they must ascend. Red
 * stands at both ends because the wheel closes there.
 */
const hues = [
  ['red', 15],
  ['orange', 45],
  ['yellow', 68],
  ['green', 165],
  ['blue', 255],
  ['violet', 290],
  ['pink', 340],
  ['red', 360],
] as const

export type ColourName = (typeof hues)[number][0] | 'white' | 'grey' | 'black' | 'brown'

export interface PictureLook {
  /** The one or two colours that cover most of the picture. */
  colours: ColourName[]
  /** Set if the upper and lower half differ, like sky and ground. */
  halves?: { above: ColourName; below: ColourName }
  /** The side with a small spot that is much brighter than the rest. */
  light?: 'left' | 'middle' | 'right'
}

function colourOf(red: number, green: number, blue: number): ColourName {
  const [least, most] = [Math.min(red, green, blue), Math.max(red, green, blue)]
  const spread = most - least
  // The mean of the strongest and weakest channel, from 0 to 1.
  const lightness = (most + least) / 510
  // With so little difference between the channels, the hue would be mostly chance, so only the
  // lightness counts.
  if (spread < 28) return lightness > 0.8 ? 'white' : lightness < 0.2 ? 'black' : 'grey'
  if (lightness < 0.1) return 'black'
  const turn =
    most === red
      ? (green - blue) / spread
      : most === green
        ? 2 + (blue - red) / spread
        : 4 + (red - green) / spread
  // Adding 360 lifts the negative turns between red and blue: 255, 0, 128 gives about -30, which
  // becomes 330 and so pink.
  const hue = (turn * 60 + 360) % 360
  const name = hues.find(([, end]) => hue <= end)![0]
  // Brown is a dark orange: 120, 70, 30 has a hue of 27 and a lightness of 0.29.
  return name === 'orange' && lightness < 0.42 ? 'brown' : name
}

function mostOf(names: readonly ColourName[]): { name: ColourName; share: number }[] {
  const counts = new Map<ColourName, number>()
  for (const name of names) counts.set(name, (counts.get(name) ?? 0) + 1)
  // Largest share first. Names with equal shares keep the order in which they first appeared.
  return [...counts]
    .map(([name, count]) => ({ name, share: count / names.length }))
    .toSorted((one, other) => other.share - one.share)
}

/**
 * The picture is squeezed to 24 by 24 spots whatever its proportions, which gives 576 spots of 3
 * bytes.
 */
const SIDE = 24

export async function lookAt(picture: Uint8Array): Promise<PictureLook> {
  const format = ['-f', 'rawvideo', '-pix_fmt', 'rgb24', 'pixels']
  const pixels = await runFfmpeg({
    args: ['-i', 'picture', '-frames:v', '1', '-vf', `scale=${SIDE}:${SIDE}`, ...format],
    inputs: { picture },
    output: 'pixels',
  })
  const spots = Array.from({ length: SIDE * SIDE }, (_, at) => {
    const [red, green, blue] = pixels.subarray(at * 3, at * 3 + 3) as unknown as [
      number,
      number,
      number,
    ]
    return { name: colourOf(red, green, blue), light: (red + green + blue) / 3, x: at % SIDE }
  })
  const names = spots.map(({ name }) => name)
  // The spots run row by row from the top, so the first 288 are the upper half.
  const half = names.length / 2
  const [above, below] = [mostOf(names.slice(0, half))[0]!, mostOf(names.slice(half))[0]!]
  const areHalves = above.name !== below.name && above.share > 0.5 && below.share > 0.5

  const usual = spots.reduce((sum, { light }) => sum + light, 0) / spots.length
  // Compares with the mean of the picture, so a picture that is bright all over has no such spots.
  const bright = spots.filter(({ light }) => light > usual + 80)
  // Accepts 4 to 95 spots: fewer may be chance, and more are no small light.
  const isSmall = bright.length > 3 && bright.length < spots.length / 6
  // Without bright spots this is not a number, but then `isSmall` is false and it goes unused.
  const centre = bright.reduce((sum, { x }) => sum + x, 0) / bright.length / SIDE
  return {
    colours: mostOf(names)
      .filter(({ share }, index) => index === 0 || (index === 1 && share > 0.15))
      .map(({ name }) => name),
    ...(areHalves ? { halves: { above: above.name, below: below.name } } : {}),
    ...(isSmall ? { light: centre < 0.38 ? 'left' : centre > 0.62 ? 'right' : 'middle' } : {}),
  }
}

/** The month and hour at which a camera took the picture, in local time. */
export function takenAt(picture: Uint8Array): { month: number; hour: number } | undefined {
  // Cameras write the date near the start of the file. Latin-1 turns each byte into one character,
  // so the binary data around the date does no harm.
  const head = Buffer.from(picture.subarray(0, 65_536)).toString('latin1')
  // Takes the first date of the form `2021:07:15 18:30:00`, here month 7 and hour 18.
  const [, month, hour] = /\b(?:19|20)\d\d:(\d\d):\d\d (\d\d):\d\d:\d\d\b/.exec(head) ?? []
  return month ? { month: Number(month), hour: Number(hour) } : undefined
}
