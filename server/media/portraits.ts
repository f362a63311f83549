/** Portraits: flat, friendly, and easy to tell apart even when small. */
import { circle, line, Paint, shape } from './paint'

/**
 * The paths share the coordinates of the head in drawFigure, an ellipse round 200, 190 that spans
 * x 134 to 266 and y 112 to 268. Each one runs over the crown and comes back along the hairline,
 * so the face stays open below it. The keys are the cuts that a Look can name.
 */
const cuts = {
  crop: 'M130 186C122 96 160 72 204 74S282 104 272 186C262 150 240 132 200 132S142 150 130 186z',
  swept:
    'M126 188C108 100 170 50 220 76C276 72 292 130 274 186C266 160 250 150 232 146C200 156 160 142 126 188z',
  buzz: 'M134 172C130 100 160 86 200 86S270 100 266 172C256 140 240 128 200 128S144 140 134 172z',
  curls:
    'M122 196C96 170 104 128 128 120C124 88 160 70 182 82C204 58 246 68 252 94C284 92 300 130 282 152C298 168 292 190 276 196C276 166 262 146 240 144C212 150 186 142 168 142C142 146 126 168 122 196z',
  long: 'M128 200C122 116 160 100 200 100S278 116 272 200C258 156 236 140 206 140S142 160 128 200z',
  bob: 'M128 200C122 116 160 100 200 100S278 116 272 200C258 166 240 150 182 146S140 168 128 200z',
  bun: 'M128 196C120 110 160 90 200 90S280 110 272 196C262 156 240 138 200 138S138 156 128 196z',
} as const

/** Hair behind the shoulders or above the head, which is drawn first. */
const behind: Partial<Record<keyof typeof cuts, string>> = {
  long: 'M112 330C96 120 150 74 202 74S304 120 288 330z',
  bob: 'M116 258C100 120 150 74 202 74S300 120 284 258Q266 276 246 262H154Q134 276 116 258z',
  bun: 'M160 76a40 34 0 1 1 80 0a40 34 0 1 1-80 0z',
}

/**
 * drawFigure ignores ground and cloth. Only drawPortrait uses them, and it hands over the clothes
 * as finished SVG.
 */
export interface Look {
  ground: string
  skin: string
  hair: string
  /**
   * long, bob and bun also have a second shape in behind. The other cuts consist of the front
   * shape alone.
   */
  cut: keyof typeof cuts
  cloth: string
  /**
   * Also turns the mouth to the colour of the skin, because the beard covers the place where the
   * mouth is drawn.
   */
  beard?: boolean
  /**
   * Rings of radius 22 round the eyes at x 172 and 228. They end at 194 and 206, which the bridge
   * of 12 joins.
   */
  glasses?: boolean
}

/** Draws hair, clothes and face in the order in which they cover each other. */
export function drawFigure({ skin, hair, cut, beard, glasses }: Look, clothes: string): string {
  // Undefined for crop, swept, buzz and curls, which then add an empty string. SVG paints later
  // elements over earlier ones, so this shape has to come before the clothes and the head.
  const hairBehind = behind[cut]
  return (
    (hairBehind ? shape(hair, hairBehind) : '') +
    clothes +
    shape(skin, 'M172 240H228V300Q200 330 172 300z') +
    shape('#000', 'M172 262Q200 284 228 262V274Q200 296 172 274z', 'opacity=".12"') +
    `<ellipse cx="200" cy="190" rx="66" ry="78" fill="${skin}"/>` +
    (beard
      ? shape(
          hair,
          'M134 196Q140 276 200 276T266 196Q258 224 234 222Q200 210 166 222Q142 224 134 196z',
        )
      : '') +
    shape(hair, cuts[cut]) +
    line('#231816', 9, 'M172 194h.1M228 194h.1') +
    (glasses
      ? circle(172, 194, 22, 'none', 'stroke="#231816" stroke-width="5"') +
        circle(228, 194, 22, 'none', 'stroke="#231816" stroke-width="5"') +
        line('#231816', 5, 'M194 192h12')
      : '') +
    line(beard ? skin : '#231816', 4, 'M182 236q18 13 36 0', 'opacity=".8"')
  )
}

export function drawPortrait(id: number, look: Look): string {
  const { ground, cloth } = look
  const paint = new Paint(`portrait ${id}`)
  // The clothes reach up to y 300 and the neck is drawn over them down to about 315, which makes
  // the neckline.
  return paint.finish(
    paint.sky(ground, ground) +
      circle(200, 190, 150, '#fff', 'opacity=".13"') +
      drawFigure(look, shape(cloth, 'M56 400C66 326 128 300 200 300S334 326 344 400z')),
  )
}

/** QOVA's own account has a logo instead of a face. */
export function drawStudioMark(): string {
  const paint = new Paint('studio')
  // The ring covers radius 72 to 112. The stroke starts about 57 from its centre, inside the hole,
  // and ends about 141 away, so it cuts through the ring like the tail of a Q.
  return paint.finish(
    paint.sky('#ffffff', '#eceaf2') +
      circle(196, 196, 92, 'none', 'stroke="#111014" stroke-width="40"') +
      line('#111014', 40, 'M236 236L296 296'),
  )
}
