/** The plaque of the moon festival. Its outline and its picture are drawn from the same numbers. */
import type { MedalMotif } from './medals'

/**
 * The width and height of the drawing. The contour has its own units, which `place` converts to
 * these.
 */
const SIZE = 1024
/**
 * One point for every 2.5 degrees, close enough to keep the clouds round.
 */
const POINTS = 144
/** In picture heights: the middle of the picture is 0, its upper edge 0.5. */
const RADIUS = 0.44
/**
 * Heights grow upwards here. The circle reaches up to 0.48, and the clouds down to -0.43, so the
 * outline stays inside the picture.
 */
const CENTRE_Y = 0.04
/** The angle at which the outline changes from a circle to clouds. */
const CLOUDS_FROM = Math.asin((-0.2 - CENTRE_Y) / RADIUS)
/**
 * The number of bulges along the lower edge.
 */
const CLOUDS = 5

function radiusAt(angle: number): number {
  // Angles past half a turn become negative, so the lower half runs from 0 down to -180 degrees
  // and can be compared with `CLOUDS_FROM`, which is about -33 degrees.
  const below = angle > Math.PI ? angle - 2 * Math.PI : angle
  const width = Math.PI + 2 * CLOUDS_FROM // the angle that the clouds take up
  // Runs from 0 at the right end of the clouds to 1 at their left end, about 114 degrees further.
  // Outside that range the outline is a plain circle.
  const way = (CLOUDS_FROM - below) / width
  if (way <= 0 || way >= 1) return RADIUS
  // The sine is 0 at both ends, so the clouds join the circle without a step. At the very bottom
  // `way` is 0.5, in the middle of the third cloud, and the radius reaches 0.47.
  return RADIUS + 0.03 * Math.abs(Math.sin(way * CLOUDS * Math.PI))
}

/**
 * Starts at the right with 0.44, 0.04 and runs anticlockwise. The first point is not repeated at
 * the end, so whoever draws the contour has to close it, as `outline` does.
 */
const contour = Array.from({ length: POINTS }, (_, index): [number, number] => {
  const angle = (index / POINTS) * 2 * Math.PI
  const radius = radiusAt(angle)
  return [
    Number((Math.cos(angle) * radius).toFixed(4)),
    Number((CENTRE_Y + Math.sin(angle) * radius).toFixed(4)),
  ]
})

/**
 * Moves the origin from the middle to the upper left corner and turns y round, because it grows
 * downwards in SVG: 0.44, 0.04 becomes 962.6 471.0.
 */
const place = ([x, y]: [number, number]) =>
  `${((x + 0.5) * SIZE).toFixed(1)} ${((0.5 - y) * SIZE).toFixed(1)}`
const outline = `M${contour.map(place).join('L')}z`

/**
 * Only the moon has a plaque; other motifs get null. The result holds `contour` itself and not a
 * copy, so changing its points would change every later answer.
 */
export const presentationOf = (motif: MedalMotif) =>
  motif === 'moon'
    ? {
        model_key: 'festival_image_plaque',
        front_texture_url: 'https://media.qova.example/icon/badges/moon/front.svg',
        contour_points: contour,
        upper_shape: 'circle',
        plate_margin: 0.035,
      }
    : null

/**
 * The cloud is drawn around its own origin, scaled, and then moved. The scale also applies to the
 * lines: at a size of 2.1 a stroke of 5 becomes 10.5 wide. The second path adds the curls inside.
 */
const cloud = (x: number, y: number, size: number, fill: string) =>
  `<path transform="translate(${x} ${y}) scale(${size})" fill="${fill}" stroke="url(#wire)" stroke-width="5" ` +
  'd="M-120 40a42 42 0 0 1 12-82 62 62 0 0 1 112-22 50 50 0 0 1 84 26 40 40 0 0 1 14 78z"/>' +
  `<path transform="translate(${x} ${y}) scale(${size})" fill="none" stroke="url(#wire)" stroke-width="4" stroke-linecap="round" ` +
  'd="M-78 14a22 22 0 1 1 30-18M-18 16a30 30 0 1 1 42-26M46 18a20 20 0 1 1 28-16"/>'

const blossom = (x: number, y: number) =>
  `<g transform="translate(${x} ${y})" fill="#ffcf6b" stroke="#a86a14" stroke-width="2">` +
  '<circle cx="-8" r="8"/><circle cx="8" r="8"/><circle cy="-8" r="8"/><circle cy="8" r="8"/></g>'

/**
 * Draws from back to front, so the order matters: the branch crosses the moon, the clouds cover
 * what lies behind them, and the light falls over everything. The ids it refers to, such as `wire`
 * and `shape`, are defined in `drawPlaque`. The outline comes last and is clipped by the same
 * shape, so only the inner half of its stroke shows.
 */
function drawFront(): string {
  const blossoms = [
    [196, 330],
    [236, 288],
    [262, 346],
    [304, 262],
    [322, 316],
    [372, 236],
    [166, 392],
  ] as const
  const stars = [
    [700, 150],
    [812, 300],
    [858, 440],
    [240, 520],
    [188, 600],
    [560, 118],
  ] as const
  return (
    `<g clip-path="url(#shape)"><rect width="${SIZE}" height="${SIZE}" fill="url(#night)"/>` +
    '<circle cx="560" cy="430" r="420" fill="url(#glow)"/>' +
    stars
      .map(
        ([x, y]) =>
          `<path transform="translate(${x} ${y})" fill="#ffe9b0" d="M0-16 4-4 16 0 4 4 0 16-4 4-16 0-4-4z"/>`,
      )
      .join('') +
    '<circle cx="566" cy="416" r="216" fill="url(#moon)" stroke="url(#wire)" stroke-width="7"/>' +
    '<g fill="#caa55a" opacity=".3"><circle cx="640" cy="350" r="44"/><circle cx="500" cy="470" r="58"/>' +
    '<circle cx="628" cy="512" r="28"/><circle cx="498" cy="330" r="24"/></g>' +
    // Two notes hang from the branch like lanterns.
    '<path fill="none" stroke="#5b3a16" stroke-width="16" stroke-linecap="round" d="M60 452C180 420 300 320 430 196"/>' +
    '<path fill="none" stroke="url(#wire)" stroke-width="5" stroke-linecap="round" d="M60 448C180 416 300 316 430 192"/>' +
    blossoms.map(([x, y]) => blossom(x, y)).join('') +
    '<g fill="url(#lantern)" stroke="url(#wire)" stroke-width="5" stroke-linejoin="round">' +
    '<path d="M352 300v190a44 34 0 1 1-14-24V300z"/><path d="M252 372v150a38 30 0 1 1-12-22V372z"/></g>' +
    cloud(250, 760, 1.5, '#1c5f86') +
    cloud(770, 740, 1.7, '#174f78') +
    cloud(520, 840, 2.1, '#2f86a6') +
    `<rect width="${SIZE}" height="${SIZE}" fill="url(#light)"/></g>` +
    `<path fill="none" stroke="url(#wire)" stroke-width="14" stroke-linejoin="round" d="${outline}" clip-path="url(#shape)"/>`
  )
}

/** The picture on the plaque. */
export function drawPlaque(): string {
  // A colour may carry its opacity after a slash: `#ffe6a3/.6` is 60% opaque, and without a slash
  // it is fully opaque. The stops are spread evenly, so there must be at least two. `rest` sets
  // the direction or centre.
  const gradient = (id: string, kind: string, colours: string[], rest = '') =>
    `<${kind} id="${id}" ${rest}>${colours
      .map((colour, index) => {
        const [name, opacity = 1] = colour.split('/')
        return `<stop offset="${index / (colours.length - 1)}" stop-color="${name}" stop-opacity="${opacity}"/>`
      })
      .join('')}</${kind}>`
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}" viewBox="0 0 ${SIZE} ${SIZE}"><defs>` +
    `<clipPath id="shape"><path d="${outline}"/></clipPath>` +
    gradient('night', 'linearGradient', ['#0b1140', '#16307a', '#1d6b8f'], 'x2="0" y2="1"') +
    gradient('glow', 'radialGradient', ['#ffe6a3/.6', '#ffd98a/.14', '#ffd98a/0']) +
    gradient(
      'moon',
      'radialGradient',
      ['#fffdf0', '#ffeab3', '#e9b95a'],
      'cx=".38" cy=".32" r=".78"',
    ) +
    gradient('lantern', 'linearGradient', ['#ff7a55', '#c3272b'], 'x2="0" y2="1"') +
    gradient(
      'wire',
      'linearGradient',
      ['#fff3c4', '#d9a441', '#fff0b8', '#9a6a1c'],
      'x2="1" y2="1"',
    ) +
    gradient(
      'light',
      'linearGradient',
      ['#ffffff/.26', '#ffffff/0', '#000020/.34'],
      'x2="1" y2="1"',
    ) +
    `</defs>${drawFront()}</svg>`
  )
}
