/** Pictures of the tasks centre and the badge wall. */

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width * 2}" height="${height * 2}" viewBox="0 0 ${width} ${height}">${content}</svg>`

/**
 * Spreads the colours evenly: three get the offsets 0, 0.5 and 1. It needs at least two, since a
 * single one would divide 0 by 0. By default the gradient runs from the top left corner to the
 * bottom right.
 */
const gradient = (id: string, colours: string[], rest = 'x2="1" y2="1"') =>
  `<linearGradient id="${id}" ${rest}>${colours
    .map(
      (colour, index) => `<stop offset="${index / (colours.length - 1)}" stop-color="${colour}"/>`,
    )
    .join('')}</linearGradient>`

/** Facets of a cut stone, in different lights. */
const facets = [
  ['M60 14 92 44 60 56z', '#f4f0ff'],
  ['M60 14 28 44 60 56z', '#c9bbfb'],
  ['M92 44 60 108 60 56z', '#8b6cf0'],
  ['M28 44 60 108 60 56z', '#b39df8'],
  ['M92 44 104 52 60 108z', '#5b3fc4'],
  ['M28 44 16 52 60 108z', '#7b5ce0'],
  ['M60 14 104 52 92 44z', '#e4dcff'],
  ['M60 14 16 52 28 44z', '#a893f5'],
]
/**
 * A star with four points, drawn around the origin and 10 units long each way, so `x` and `y` are
 * its centre. A size of 2.4 makes it reach 24 units.
 */
const sparkle = (x: number, y: number, size: number, colour = '#fff') =>
  `<path fill="${colour}" transform="translate(${x} ${y}) scale(${size})" d="M0-10 2.5-2.5 10 0 2.5 2.5 0 10-2.5 2.5-10 0-2.5-2.500z"/>`

/**
 * The sparkles come last so that they lie over the facets. The sheen repeats the stone's outline
 * on the same 120 by 120 canvas; a new shape here needs the same change there.
 */
const crystal = () =>
  svg(
    120,
    120,
    facets.map(([path, colour]) => `<path fill="${colour}" d="${path}"/>`).join('') +
      sparkle(100, 22, 1) +
      sparkle(16, 92, 0.7, '#cdbfff'),
  )

/** A gleam that runs over the stone. */
const sheen = () =>
  svg(
    120,
    120,
    `<defs>${gradient('a', ['#fff0', '#ffffffb0', '#fff0'])}</defs>` +
      '<path fill="url(#a)" d="M60 14 104 52 60 108 16 52z"/>',
  )

/** The left half of a laurel wreath. */
const laurel = () => {
  // Seven steps with two leaves each, one on either side of the stem.
  const leaves = Array.from({ length: 7 }, (_, step) => {
    // Runs from 62 down to -52 degrees. Rotated by the opposite angle around (58, 50), the leaves
    // climb from the bottom of the stem to its top. Their feet are 44 and 40 units from that
    // centre, on both sides of the stem's arc of radius 42.
    const turn = 62 - step * 19
    return [-1, 1]
      .map(
        (side) =>
          `<path transform="rotate(${-turn} 58 50) translate(${side < 0 ? 14 : 18} 50) rotate(${side < 0 ? -42 : 34})" ` +
          'd="M0 0C-6-4-7-13 0-19 7-13 6-4 0 0z"/>',
      )
      .join('')
  })
  // The leaves inherit the group's fill, so the gradient is fitted to each leaf separately and not
  // stretched over the wreath.
  return svg(
    52,
    100,
    `<defs>${gradient('a', ['#f5f5f5', '#95959b'], 'x2="0" y2="1"')}</defs><g fill="url(#a)">` +
      '<path fill="none" stroke="url(#a)" stroke-width="1.4" d="M38 88A42 42 0 0 1 34 16"/>' +
      `${leaves.join('')}</g>`,
  )
}

/**
 * Painted from the back: the rim's disc, then the enamel, which leaves 9 units of rim visible,
 * then a thin ring and the mark. The mark is SVG in the coordinates of the 120 by 120 canvas.
 */
const medal = (rim: string[], enamel: string[], mark: string) =>
  svg(
    120,
    120,
    `<defs>${gradient('a', rim)}${gradient('b', enamel)}</defs>` +
      '<circle cx="60" cy="60" r="54" fill="url(#a)"/><circle cx="60" cy="60" r="45" fill="url(#b)"/>' +
      `<circle cx="60" cy="60" r="39" fill="none" stroke="url(#a)" stroke-width="1.5"/>${mark}`,
  )
const note = 'M50 76a8 7 0 1 1-5-7V42l28-7v31a8 7 0 1 1-5-7V45l-18 4.500z'

/**
 * The values are functions, so a picture is drawn only when asked for. The `undefined` in the type
 * makes callers deal with names that aren't here. The pictures reuse the gradient ids "a" and "b",
 * which works as long as each one stays a document of its own.
 */
export const taskPictures: Record<string, (() => string) | undefined> = {
  'task-center-crystal-sparkles-base-v3': crystal,
  'task-center-crystal-sparkles-sheen-overlay-v2': sheen,
  'task-center-crystal-sparkles-v1': crystal,
  'badge-sheaf-laurel': laurel,
  'badge-claim-medal': () =>
    medal(['#fff4cf', '#a9771f'], ['#7446e6', '#2a1670'], sparkle(60, 60, 2.4, '#fff4cf')),
  'badge-default-medal': () =>
    medal(['#5a5a60', '#242427'], ['#2a2a2d', '#161617'], `<path fill="#5a5a60" d="${note}"/>`),
  'rare-badge-placeholder': () =>
    medal(
      ['#4a4a50', '#1d1d1f'],
      ['#1f1f22', '#121212'],
      '<text x="60" y="76" text-anchor="middle" fill="#5a5a60" font-size="46" font-weight="700" font-family="system-ui,Roboto,sans-serif">?</text>',
    ),
}
