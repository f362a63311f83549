// @vitest-environment jsdom
import { h, render } from 'vue'
import { expect, it } from 'vitest'
import { toRichNodes } from './richTextNodes'

/**
 * The conversion happens before the render, but `links` fills later, when a link is clicked. The
 * outer `div` is the wrapper made here, so its `innerHTML` shows just the converted nodes.
 */
function show(html: string) {
  const links: string[] = []
  const root = document.createElement('div')
  render(
    h(
      'div',
      toRichNodes(html, (href) => links.push(href)),
    ),
    root,
  )
  return { root: root.firstElementChild!, links }
}

// An unknown `form` gives way to its content, while `script` and `style` take their text with
// them. The image goes because "x" matches none of the accepted beginnings of an address.
it.each([
  ['<p class="x" onclick="a()" style="top:0">a</p>', '<p class="x">a</p>'],
  ['<script>a()</script><style>p{}</style>b', 'b'],
  ['<form action="/x"><b>kept</b></form>', '<b>kept</b>'],
  ['<img src="x" onerror="a()"><svg onload="a()"></svg>', ''],
  ['<a href="javascript:a()">a</a>', 'a'],
  ['<a href=" JaVaScRiPt:a()">a</a>', 'a'],
  ['<iframe src="https://x.example"></iframe>&lt;b&gt;', '&lt;b&gt;'],
])('keeps only the allowed elements and attributes of %s', (html, shown) => {
  expect(show(html).root.innerHTML).toBe(shown)
})

it('hands a link to the page instead of following it', () => {
  const { root, links } = show('<p><a href="https://a.example/?b=1&amp;c=2">a</a></p>')
  // Without `cancelable`, `defaultPrevented` would stay false whatever the handler does.
  const click = new MouseEvent('click', { bubbles: true, cancelable: true })
  root.querySelector('a')!.dispatchEvent(click)
  expect(links).toEqual(['https://a.example/?b=1&c=2'])
  expect(click.defaultPrevented).toBe(true)
})
