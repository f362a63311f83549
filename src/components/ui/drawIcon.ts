import { type FunctionalComponent, h } from 'vue'

/** An SVG element, such as a path with the attribute `d`. */
type Shape = [tag: string, attributes: Record<string, string>]

interface IconData {
  name: string
  node: Shape[]
}

interface IconProps {
  size?: number | string
  [attribute: string]: unknown
}

/** Attributes of all icons. */
const drawing = {
  xmlns: 'http://www.w3.org/2000/svg',
  viewBox: '0 0 24 24',
  fill: 'none',
  stroke: 'currentColor',
  'stroke-width': 2,
  'stroke-linecap': 'round',
  'stroke-linejoin': 'round',
}

const ellipse = (cx: number, cy: number, rx: number, ry: number) =>
  `M${cx - rx} ${cy}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0z`

function rectangle(x: number, y: number, width: number, height: number, r: number) {
  const across = width - 2 * r
  const down = height - 2 * r
  const corner = (dx: number, dy: number) => (r ? `a${r} ${r} 0 0 1 ${dx} ${dy}` : '')
  return `M${x + r} ${y}h${across}${corner(r, r)}v${down}${corner(-r, r)}h${-across}${corner(-r, -r)}v${-down}${corner(r, -r)}z`
}

/** Writes a shape as part of a path. */
function pathOf([tag, attributes]: Shape): string {
  const read = (name: string) => Number(attributes[name] ?? 0)
  switch (tag) {
    case 'path':
      // A small "m" at the start would continue from the end of the previous shape.
      return `M0 0${attributes.d}`
    case 'circle':
      return ellipse(read('cx'), read('cy'), read('r'), read('r'))
    case 'ellipse':
      return ellipse(read('cx'), read('cy'), read('rx'), read('ry'))
    case 'rect':
      return rectangle(
        read('x'),
        read('y'),
        read('width'),
        read('height'),
        Math.max(read('rx'), read('ry')),
      )
    case 'line':
      return `M${read('x1')} ${read('y1')}L${read('x2')} ${read('y2')}`
    default:
      return `M${attributes.points}${tag === 'polygon' ? 'z' : ''}`
  }
}

/**
 * Makes the icons of `@lucide/vue`, in place of the package's own function (see `vite.config.ts`). A row of a list has up
 * to twelve icons, and these are drawn faster: each is one component, with one path for all shapes.
 */
export default function drawIcon({ name, node }: IconData): FunctionalComponent<IconProps> {
  // A shape with a colour of its own, such as the dots of a palette, can't be part of the path.
  const isPlain = !node.some(([, { fill }]) => fill)
  let d = ''
  const drawShapes = () =>
    isPlain ? h('path', { d: (d ||= node.map(pathOf).join('')) }) : node.map((shape) => h(...shape))

  const Icon: FunctionalComponent<IconProps> = ({ size = 24, ...attributes }) =>
    h(
      'svg',
      {
        ...drawing,
        width: size,
        height: size,
        'aria-hidden': 'aria-label' in attributes ? undefined : true,
        ...attributes,
        class: ['lucide', attributes.class],
      },
      drawShapes(),
    )
  Icon.inheritAttrs = false
  Icon.displayName = name
  return Icon
}
