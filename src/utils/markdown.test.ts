/*
 * Compares the HTML of the chat converter and of the rules page with exact expected texts. Further
 * tests cover the helpers for a text that is still growing: where it can be split, how open bold
 * marks are completed and which way a block is read. One test limits the running time, as a
 * pattern that backtracks too much would still give the right result.
 */
import { expect, it } from 'vitest'
import {
  completeBold,
  directionOf,
  markdownBlocks,
  markdownToHtml,
  settledLength,
} from './markdown'
import { renderRulesMarkdown } from './rulesMarkdown'

it.each([
  ['', ''],
  [undefined, ''],
  [' \n\n', ''],
  ['a\r\nb\rc\n\nd', '<p>a<br/>b<br/>c</p><p>d</p>'],
  ['## A *b* ##', '<h2>A <em>b</em> ##</h2>'],
  ['#a\n####### b', '<p>#a<br/>####### b</p>'],
  ['1) a\n 2. b\n\n3. c', '<ol><li>a</li><li>b</li></ol><ol start="3"><li>c</li></ol>'],
  ['- a\n+ b\n* c', '<ul><li>a</li><li>b</li><li>c</li></ul>'],
  ['> a\n>\n> b', '<blockquote>a<br/><br/>b</blockquote>'],
  ['a\n---\n\n---', '<p>a<br/>---</p><hr/>'],
  ['a\n- \nb', '<p>a</p><p>- <br/>b</p>'],
  ['``` JSON\n{"a":"<"}', '<div class="qova-json-block">{&quot;a&quot;:&quot;&lt;&quot;}</div>'],
  ['```\n**a**\n```\nb', '<pre><code>**a**</code></pre><p>b</p>'],
  ['```c++\na', '<p>```c++<br/>a</p>'],
  ['<b onclick="a()">&\'', '<p>&lt;b onclick=&quot;a()&quot;&gt;&amp;&#39;</p>'],
  [
    '`**a** <i>` **b** __c__ ~~d~~',
    '<p><code>**a** &lt;i&gt;</code> <strong>b</strong> <strong>c</strong> <del>d</del></p>',
  ],
  ['2*3*4', '<p>2<em>3</em>4</p>'],
  ['**“a”**', '<p>“<strong>a</strong>”</p>'],
  ['[a](javascript:b) [c](/d)', '<p>[a](javascript:b) [c](/d)</p>'],
  // marks inside an address aren't Markdown
  [
    '[**a**](HTTPS://x.example/__b__?*c*&d)',
    '<p><a href="HTTPS://x.example/__b__?*c*&amp;d"><strong>a</strong></a></p>',
  ],
])('%j becomes %s', (text, html) => {
  expect(markdownToHtml(text)).toBe(html)
})

// Repeats openings that are never closed, which make a regular expression search the rest of the
// text again and again.
it.each(['[', '[a](', '`', '*', '**', '- ', '```\n', '> ', '**“', '[a](http://'])(
  'stays fast for a text that repeats %j 30,000 times',
  (piece) => {
    const start = performance.now()
    markdownToHtml(piece.repeat(30_000))
    expect(performance.now() - start).toBeLessThan(15_000) // for busy machines; a slow pattern takes minutes
  },
)

/**
 * Lists the class attributes in the order of the HTML, so the first one belongs to the outermost
 * card.
 */
const classesOf = (html: string) => [...html.matchAll(/class="([^"]*)"/g)].map(([, name]) => name)

it.each([
  ['### TOP 1', 'prize-card top-1'],
  ['### **top2**', 'prize-card top-2'],
  ['### TOP 1-3', 'prize-card'],
  ['### TOP 4', 'prize-card'],
  ['### Laptop 1', 'rule-item'],
])('a page of rules shows %j as %s', (text, name) => {
  expect(classesOf(renderRulesMarkdown(text))[0]).toBe(name)
})

it('a declaration numbers its items across lists and ends with a footer', () => {
  const html = renderRulesMarkdown('## 违规与声明\n1. **a** b\n\n1. c\n\nd\n\ne\n## f\ng')
  // Both lists start with "1." in the Markdown, but the second item has to show 2.
  expect(html.match(/(?<=declaration-index">)\d/g)).toEqual(['1', '2'])
  expect(html).toContain('<div class="declaration-body"> b</div>')
  expect(html).toContain('<p class="rule-paragraph">d</p><p class="declaration-footer">e</p></div>')
  expect(html).toContain('<p class="rule-paragraph">g</p>')
})

it('gives the same result for a growing text in two parts as for the whole', () => {
  const text =
    '# Plan\n\nOne **bold\nline**\n\n- a\n- b\n\n- c\n> said\n\n\n1. x\n\n```json\n{\n\n}\n```\n\nEnd'
  // Cuts the text after every character, so that each half-written mark, list and code block
  // occurs once as the end.
  for (let length = 0; length <= text.length; length++) {
    const soFar = text.slice(0, length)
    const settled = settledLength(soFar)
    const parts = [soFar.slice(0, settled), soFar.slice(settled)].flatMap((part) =>
      markdownBlocks(part),
    )
    // If this fails, blocks kept from the settled part would differ from those of a full
    // conversion.
    expect(parts).toEqual(markdownBlocks(soFar))
  }
})

// Quotations are removed before the first letter is looked for. The last case has no letter left,
// hence "auto".
it.each([
  ['<p>«Tin <b>roof</b>» لا يفارقني.</p>', 'rtl'],
  ['<p>“نعم” is what she said</p>', 'ltr'],
  ['<p>«Tin roof»</p>', 'auto'],
])('the direction of %s is %s', (html, direction) => expect(directionOf(html)).toBe(direction))

// A single star at the end may be half of a closing mark, so it is dropped before the bold text is
// completed.
it.each([
  ['The **chor', 'The **chor**'],
  ['The **', 'The '],
  ['The *', 'The '],
  ['The **chorus*', 'The **chorus**'],
  ['The **chorus** is', 'The **chorus** is'],
  ['**One**\nand **tw', '**One**\nand **tw**'],
])('completes the bold words of a growing text: %j', (text, completed) => {
  expect(completeBold(text)).toBe(completed)
})
