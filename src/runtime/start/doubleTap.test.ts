// @vitest-environment jsdom
import { expect, it } from 'vitest'
import { dropStrayTaps } from './doubleTap'

it('ignores the second tap of a double tap if the first one has opened or replaced something', () => {
  document.body.innerHTML = `<div id="stage">
    <section class="stage-page"><button id="open"></button><button id="next"></button></section>
    <div id="stage-overlays"><div><i id="mask"></i></div></div>
  </div>`
  dropStrayTaps(document.querySelector<HTMLElement>('#stage')!)
  const heard: string[] = []
  for (const id of ['open', 'next', 'mask']) {
    document.getElementById(id)!.addEventListener('click', () => heard.push(id))
  }
  const tap = (id: string, detail: number) =>
    document.getElementById(id)!.dispatchEvent(new MouseEvent('click', { bubbles: true, detail }))

  tap('open', 1)
  tap('next', 2)
  tap('mask', 3)
  expect(heard).toEqual(['open', 'next'])
  tap('mask', 1)
  expect(heard.at(-1)).toBe('mask')

  tap('open', 1)
  document.getElementById('open')!.remove() // and the next button has moved up
  tap('next', 2)
  expect(heard.at(-1)).toBe('open')
})
