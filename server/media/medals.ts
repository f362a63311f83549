/** Draws badges: enamel on metal, a motif for each series, and a richer rim for each level. */
import type { SolidMotif } from './medalPhotos'

/**
 * Ordered by level, the lowest first. drawMedal subtracts 1 from the level to find the entry.
 */
const metals = [
  { light: '#f0b795', middle: '#b0704c', dark: '#5b2d1c' },
  { light: '#ffffff', middle: '#aeb7c6', dark: '#525c6e' },
  { light: '#fff4cf', middle: '#dcae4f', dark: '#7d5415' },
] as const

/** The colour of the enamel, and a drawing that fills the middle of a square of 100, from 28 to 72. */
const motifs = {
  songs: ['#23868d', 'M39 66a7 6 0 1 1-4-6V35l26-6v29a7 6 0 1 1-4-6V37l-18 4z'],
  days: [
    '#c4492f',
    'M51 27c10 9 16 17 16 26a17 17 0 0 1-34 0c0-6 4-11 8-14 0 4 2 6 5 7-1-7 1-13 5-19z',
  ],
  genres: [
    '#b03a78',
    'M50 25l5 14 14-8-8 14 14 5-14 5 8 14-14-8-5 14-5-14-14 8 8-14-14-5 14-5-8-14 14 8z',
  ],
  words: [
    '#c2701c',
    'M33 32h34a6 6 0 0 1 6 6v18a6 6 0 0 1-6 6H53L42 72V62h-9a6 6 0 0 1-6-6V38a6 6 0 0 1 6-6zM36 42v3h28v-3zM36 50v3h18v-3z',
  ],
  company: [
    '#b8324e',
    'M50 71C35 60 28 51 28 42a11.5 11.5 0 0 1 22-4 11.5 11.5 0 0 1 22 4c0 9-7 18-22 29z',
  ],
} as const

/**
 * Names with a drawing here and names with a 3D model both fit this type, but the guard below
 * accepts only the drawn ones: for "plays" it gives false.
 */
export type MedalMotif = keyof typeof motifs | SolidMotif
export const isMedalMotif = (name: string): name is keyof typeof motifs =>
  Object.hasOwn(motifs, name)

/**
 * Offsets go from 0 to 1 and have to rise, because SVG lifts a lower offset to the one before it.
 */
type Stops = [offset: number, colour: string][]
const stops = (all: Stops) =>
  all.map(([offset, colour]) => `<stop offset="${offset}" stop-color="${colour}"/>`).join('')

/** The rim of a level: plain, beaded, or with rays. */
function edge(level: number): string {
  if (level === 1) return '<circle cx="100" cy="100" r="97" fill="url(#rim)"/>'
  if (level === 2) {
    // The beads are dashes of length 0, which only the round caps make visible, as dots 7 wide.
    // The circle is 2π · 95 ≈ 596.9 long, and 596.9 / 9.948 ≈ 60, so sixty beads close without a
    // seam. A new radius needs a new dash length.
    return (
      '<circle cx="100" cy="100" r="95" fill="url(#rim)"/>' +
      '<circle cx="100" cy="100" r="95" fill="none" stroke="url(#rim)" stroke-width="7" ' +
      'stroke-linecap="round" stroke-dasharray="0 9.948"/>'
    )
  }
  // The 64 points lie in turn on radius 99.5 and 91, which gives 32 rays. Index 0 is the top, at
  // 100 and 0.5, and the angle grows clockwise. Levels other than 1 and 2 all end up here.
  const points = Array.from({ length: 64 }, (_, index) => {
    const angle = (index / 64) * 2 * Math.PI
    const radius = index % 2 ? 91 : 99.5
    return `${(100 + Math.sin(angle) * radius).toFixed(1)} ${(100 - Math.cos(angle) * radius).toFixed(1)}`
  })
  return `<path fill="url(#rim)" stroke="url(#rim)" stroke-width="1" stroke-linejoin="round" d="M${points.join('L')}z"/>`
}

/** `level` counts from 1. */
export function drawMedal(motif: keyof typeof motifs, level: number): string {
  // Level 5 becomes min(5, 3) - 1 = 2, the last metal. Level 0 would give index -1, where there is
  // nothing, so the first metal is taken.
  const { light, middle, dark } = metals[Math.min(level, metals.length) - 1] ?? metals[0]
  const [enamel, drawing] = motifs[motif]
  // Light and dark take turns twice, like reflections on polished metal. The gradients "rim" and
  // "back" share these stops but run in opposite directions, so that the plate stands out from the
  // rim around it.
  const brushed = stops([
    [0, light],
    [0.22, middle],
    [0.42, dark],
    [0.58, middle],
    [0.76, light],
    [1, dark],
  ])
  const raised = stops([
    [0, light],
    [0.55, middle],
    [1, dark],
  ])
  const ring = (radius: number, colour: string, width: number) =>
    `<circle cx="100" cy="100" r="${radius}" fill="none" stroke="${colour}" stroke-width="${width}"/>`
  // The drawings use a square of 100 and the medal one of 200, hence the scale. The shift is
  // applied after scaling, so it counts in units of the medal. With the even-odd rule inner shapes
  // become holes, such as the two lines of text in the speech bubble of "words".
  const figure = (fill: string, shift: number) =>
    `<path fill="${fill}" fill-rule="evenodd" transform="translate(${shift} ${shift}) scale(2)" d="${drawing}"/>`
  // Later shapes cover earlier ones, so the order matters: rim, plate, enamel, rays, shading,
  // rings, figure, gloss. The rays are one circle of radius 38 with a stroke of 76, which reaches
  // from the centre to 76; its length of 238.8 holds 48 dashes of 1.658 + 3.316. The figure is
  // drawn three times: a shadow to the lower right, a light edge to the upper left, and the metal
  // on top.
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" width="512" height="512" viewBox="0 0 200 200"><defs>' +
    `<linearGradient id="rim" gradientUnits="userSpaceOnUse" x1="20" y1="10" x2="180" y2="190">${brushed}</linearGradient>` +
    `<linearGradient id="back" gradientUnits="userSpaceOnUse" x1="180" y1="190" x2="20" y2="10">${brushed}</linearGradient>` +
    `<linearGradient id="raised" gradientUnits="userSpaceOnUse" x1="60" y1="50" x2="140" y2="150">${raised}</linearGradient>` +
    `<radialGradient id="deep" cx=".38" cy=".28" r=".8"><stop stop-color="#fff" stop-opacity=".34"/>` +
    '<stop offset=".4" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#000" stop-opacity=".62"/></radialGradient>' +
    '<linearGradient id="gloss" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".42"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>' +
    `</defs>${edge(level)}` +
    `<circle cx="100" cy="100" r="84" fill="url(#back)"/><circle cx="100" cy="100" r="78" fill="${enamel}"/>` +
    // Rays cut into the metal shine through the enamel.
    '<circle cx="100" cy="100" r="38" fill="none" stroke="#fff" stroke-opacity=".1" stroke-width="76" stroke-dasharray="1.658 3.316"/>' +
    `<circle cx="100" cy="100" r="78" fill="url(#deep)"/>${ring(77.5, '#000', 1)}${ring(68, 'url(#raised)', level === 1 ? 1.2 : 2)}` +
    (level === 3 ? ring(63.5, 'url(#raised)', 0.8) : '') +
    `${figure('rgba(0,0,0,.45)', 2.4)}${figure(light, -0.8)}${figure('url(#raised)', 0)}` +
    '<path fill="url(#gloss)" d="M30 82a74 74 0 0 1 140 0q-70-34-140 0z"/></svg>'
  )
}

/** A sign with the name of a membership, four times as wide as high. */
export function drawMembershipSign(name: string, isRunning: boolean): string {
  // One colour serves the ground, the crown and the name. The crown takes up 7.8 to 23.2 of the
  // width of 80, so the name is centred at 49 instead of 40.
  const colour = isRunning ? '#e9c98a' : '#95959b'
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" width="320" height="80" viewBox="0 0 80 20">' +
    `<rect width="80" height="20" rx="6" fill="${colour}" fill-opacity=".16"/>` +
    `<path fill="none" stroke="${colour}" stroke-width="1.4" stroke-linejoin="round" ` +
    'd="M9.5 14.5L7.8 6.8l4.4 3 3.3-4.3 3.3 4.3 4.4-3-1.7 7.7z"/>' +
    `<text x="49" y="13.8" text-anchor="middle" fill="${colour}" font-size="10.5" font-weight="600" ` +
    `font-family="system-ui,Roboto,sans-serif">${name}</text></svg>`
  )
}
