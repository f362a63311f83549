/** People in films, from head to foot. */
import { circle, line, shape } from '../paint'
import { drawFigure, type Look } from '../portraits'

/** The bounds of the whole drawing. */
export const FIGURE = { left: 50, top: 34, width: 300, height: 966 }

/**
 * Draws the body around the middle line x = 200 and hands it to `drawFigure` together with the
 * look.
 */
export function drawPerson(look: Look): string {
  const { cloth, skin } = look
  const trousers = '#2b2a3a'
  // The parts are listed from back to front. Trousers and hands come before the sleeves and the
  // jacket, whose edges cover their upper ends; swapping them would show the trousers' waist and
  // bare wrists on top of the cloth. Seams, collar and pockets come last, as faint lines and
  // shapes over the cloth colour.
  return drawFigure(
    look,
    shape(trousers, 'M128 610H272L262 950H214L204 700H196L186 950H138z') +
      shape('#15141d', 'M186 944v34q0 8-8 8H116q0-30 24-42zM214 944v34q0 8 8 8H284q0-30-24-42z') +
      circle(92, 636, 19, skin) +
      circle(308, 636, 19, skin) +
      line(cloth, 46, 'M124 372Q96 470 92 606M276 372Q304 470 308 606') +
      shape(
        cloth,
        'M100 392C102 330 140 308 176 300Q200 322 224 300C260 308 298 330 300 392L288 668Q200 684 112 668z',
      ) +
      line(
        '#000',
        4,
        'M200 340V676M122 420Q116 520 118 600M278 420Q284 520 282 600',
        'opacity=".16"',
      ) +
      shape('#fff', 'M160 304L200 372 182 300zM240 304L200 372 218 300z', 'opacity=".28"') +
      line('#000', 5, 'M140 560l34 12M260 560l-34 12', 'opacity=".14"'),
  )
}

/** Closed eyes, drawn over the open ones. */
export const drawLids = ({ skin }: Look): string =>
  circle(172, 194, 7, skin) +
  circle(228, 194, 7, skin) +
  line('#231816', 4, 'M165 196q7 5 14 0M221 196q7 5 14 0')
