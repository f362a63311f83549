/** Reads the texts on the screen, and finds those without enough room. Runs in the page. */
import type { Page } from 'playwright-core'

export interface Look {
  /** Each text between two tags, once. Includes placeholders of fields, and texts for screen readers. */
  texts: string[]
  /** Texts without enough room, with a description of the fault. */
  cramped: { text: string; fault: string }[]
}

export const look = (page: Page): Promise<Look> =>
  page.evaluate(() => {
    const LABELS =
      'button, a, label, h1, h2, h3, [role=tab], [role=button], [role=switch], nav span'
    const NOT_THE_APP = 'script, style, [inert], .simulation, .push-banner, [lang=en]:not(html)'
    const SLACK = 2 // px: letters lean over their box
    const { lang } = document.documentElement
    const words = new Intl.Segmenter(lang, { granularity: 'word' })
    const breaksAnywhere = /^(zh|ja)/.test(lang)
    const pen = document.createElement('canvas').getContext('2d')!
    const texts = new Set<string>()
    const cramped: { text: string; fault: string }[] = []
    const isSeen = (element: Element) => !element.closest(NOT_THE_APP) && sight.isShown(element)

    /** False if a box that cuts off its content hides the whole element, to the left or to the right. */
    function isWithin(element: Element): boolean {
      const own = element.getBoundingClientRect()
      for (let one = element.parentElement; one; one = one.parentElement) {
        if (getComputedStyle(one).overflowX === 'visible') continue
        const { left, right } = one.getBoundingClientRect()
        if (own.right <= left || own.left >= right) return false
      }
      return true
    }

    /** The nearest box that cuts off letters above or below, unless the content can be scrolled there. */
    function maskOf(element: Element): DOMRect | undefined {
      for (let one: Element | null = element; one; one = one.parentElement) {
        const { overflowY, display, overflowClipMargin } = getComputedStyle(one)
        if (display === 'inline' || overflowY === 'visible') continue
        if (!/hidden|clip/.test(overflowY)) return undefined
        const { x, y, width, height } = one.getBoundingClientRect()
        const margin = overflowY === 'clip' ? parseFloat(overflowClipMargin) || 0 : 0
        return new DOMRect(x, y - margin, width, height + 2 * margin)
      }
      return undefined
    }

    /** Tells whether marks above or below letters are cut off. In some scripts they reach far out of the line. */
    function losesMarks(range: Range, mask: DOMRect): boolean {
      const [line] = range.getClientRects()
      const middle = line ? (line.top + line.bottom) / 2 : Infinity
      if (!line || middle < mask.top || middle > mask.bottom) return false
      const ink = pen.measureText(range.toString())
      const base = line.top + ink.fontBoundingBoxAscent
      return (
        base - ink.actualBoundingBoxAscent < mask.top - 1 ||
        base + ink.actualBoundingBoxDescent > mask.bottom + 1
      )
    }

    for (const element of document.querySelectorAll<HTMLElement>('[aria-label], [placeholder]')) {
      if (!isSeen(element)) continue
      const label = element.getAttribute('aria-label')?.trim()
      if (label) texts.add(label)
      const hint = element.getAttribute('placeholder')?.trim()
      if (!hint) continue
      texts.add(hint)
      const isWrittenBeside = getComputedStyle(element, '::placeholder').color.endsWith(', 0)')
      if (!(element instanceof HTMLInputElement) || element.value || isWrittenBeside) continue
      const { paddingLeft, paddingRight } = getComputedStyle(element)
      pen.font = sight.fontOf(element)
      const room = element.clientWidth - parseFloat(paddingLeft) - parseFloat(paddingRight)
      if (pen.measureText(hint).width > room + SLACK) cramped.push({ text: hint, fault: 'is cut' })
    }

    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
    for (let node = walker.nextNode(); node; node = walker.nextNode()) {
      const text = node.textContent!.trim()
      const parent = node.parentElement!
      if (!text || !isSeen(parent)) continue
      texts.add(text)
      if (parent.clientWidth === 1) continue // only for screen readers

      const style = getComputedStyle(parent)
      const fault = (is: boolean, what: string) => {
        if (is && isWithin(parent)) cramped.push({ text, fault: what })
      }
      const range = document.createRange()
      const pieces = [...words.segment(node.textContent!)].filter(({ isWordLike }) => isWordLike)
      const reach = ({ index, segment }: { index: number; segment: string }) => {
        range.setStart(node, index)
        range.setEnd(node, index + segment.length)
        return range
      }
      const mask = maskOf(parent)
      pen.font = sight.fontOf(parent)
      fault(!!mask && pieces.some((piece) => losesMarks(reach(piece), mask)), 'loses marks')

      const label = parent.closest<HTMLElement>(LABELS)
      if (!label) continue
      const hides = style.overflow !== 'visible' && style.display !== 'inline'
      fault(hides && parent.scrollWidth > parent.clientWidth + SLACK, 'is cut')
      fault(hides && parent.scrollHeight > parent.clientHeight + SLACK, 'is clipped')
      range.selectNodeContents(node)
      const own = range.getBoundingClientRect()
      const frame = label.getBoundingClientRect()
      const isOutside = own.left < frame.left - SLACK || own.right > frame.right + SLACK
      fault(!hides && isOutside && !label.matches('nav span, a'), 'leaves its button')
      if (style.hyphens === 'auto' || breaksAnywhere) continue
      for (const piece of pieces) {
        if (piece.segment.length < 2 || piece.segment.includes('\u00AD')) continue
        const tops = [...reach(piece).getClientRects()].map(({ top }) => top)
        fault(Math.max(...tops) - Math.min(...tops) > 8, `breaks inside "${piece.segment}"`)
      }
    }
    return { texts: [...texts], cramped }
  })
