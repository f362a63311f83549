import { expect, it } from 'vitest'
import { createEdgeWatch } from './edgeReach'

it('reports an end once for each approach, and again once the list has grown', () => {
  const reached: string[] = []
  const watch = createEdgeWatch((edge) => reached.push(edge))
  const scroll = (offset: number, extent = 1000) => watch({ offset, extent, view: 200 }, 50, 50)

  scroll(10) // was at the start already, so this isn't reported
  scroll(740)
  expect(reached).toEqual([])
  scroll(751)
  scroll(800)
  expect(reached).toEqual(['end'])

  scroll(1160, 1400) // a page was added, and its end is near already
  expect(reached).toEqual(['end', 'end'])

  scroll(600, 1400)
  scroll(1200, 1400)
  scroll(30, 1400)
  scroll(0, 1400)
  expect(reached).toEqual(['end', 'end', 'end', 'start'])
})
