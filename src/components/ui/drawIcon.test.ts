// @vitest-environment jsdom
import { expect, it } from 'vitest'
import { createApp, h } from 'vue'
import drawIcon from './drawIcon'

/**
 * Taken from the function's parameter, as the module doesn't export its type for shapes.
 */
type Shapes = Parameters<typeof drawIcon>[0]['node']

/**
 * Mounts the icon in an element outside the document and returns the `svg` itself.
 */
function draw(node: Shapes, props = {}): Element {
  const host = document.createElement('div')
  const Icon = drawIcon({ name: 'test', node })
  createApp({ render: () => h(Icon, props) }).mount(host)
  return host.firstElementChild!
}

it('draws all shapes of an icon as one path', () => {
  const icon = draw([
    ['path', { d: 'm9 18 6-6' }],
    ['line', { x1: '1', y1: '2', x2: '3', y2: '4' }],
    ['polygon', { points: '1 1 5 1 3 4' }],
    ['circle', { cx: '12', cy: '12', r: '10' }],
    ['rect', { x: '2', y: '3', width: '20', height: '10', rx: '2' }],
  ])
  expect(icon.children).toHaveLength(1)
  // The "M0 0" keeps the small "m" from continuing at the previous shape. The circle starts at its
  // left edge, 12 - 10 = 2. The rectangle has corners of radius 2, so it starts at x = 2 + 2 = 4,
  // and its straight sides measure 20 - 4 = 16 and 10 - 4 = 6.
  expect(icon.firstElementChild!.getAttribute('d')).toBe(
    'M0 0m9 18 6-6' +
      'M1 2L3 4' +
      'M1 1 5 1 3 4z' +
      'M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0z' +
      'M4 3h16a2 2 0 0 1 2 2v6a2 2 0 0 1 -2 2h-16a2 2 0 0 1 -2 -2v-6a2 2 0 0 1 2 -2z',
  )
})

it('keeps shapes apart if one has its own colour', () => {
  // One path has one fill for everything in it, so a single shape with `fill` makes the icon keep
  // all its shapes as separate elements.
  const dot = { cx: '6', cy: '12', r: '.5', fill: 'currentColor' }
  const icon = draw([
    ['path', { d: 'M2 2h20' }],
    ['circle', dot],
  ])
  expect([...icon.children].map(({ tagName }) => tagName)).toEqual(['path', 'circle'])
})

it('hides an icon from screen readers unless it has a label', () => {
  const shapes: Shapes = [['path', { d: 'M2 2h20' }]]
  expect(draw(shapes).getAttribute('aria-hidden')).toBe('true')
  // `size` sets the width and height in place of the default 24, and the given class is added to
  // the icon's own.
  const labelled = draw(shapes, { 'aria-label': 'Private', size: 12, class: 'lock' })
  expect(labelled.getAttribute('aria-hidden')).toBeNull()
  expect([labelled.getAttribute('width'), labelled.getAttribute('class')]).toEqual([
    '12',
    'lucide lock',
  ])
})
