/** What stands on the screen, and which words have no room. Runs in the page. */
import type { Page } from 'playwright-core'

export interface Look {
  /** Each once, as it stands between two tags. */
  texts: string[]
  /** Labels without room, with what is wrong. */
  cramped: { text: string; fault: string }[]
}

export const look = (page: Page): Promise<Look> =>
  page.evaluate(() => {
    const LABELS =
      'button, a, label, h1, h2, h3, [role=tab], [role=button], [role=switch], nav span'
    const SLACK = 2 // px: letters lean over their box
    const { lang } = document.documentElement
    const words = new Intl.Segmenter(lang, { granularity: 'word' })
    const breaksAnywhere = /^(zh|ja)/.test(lang)
    const texts = new Set<string>()
    const cramped: { text: string; fault: string }[] = []
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)

    for (let node = walker.nextNode(); node; node = walker.nextNode()) {
      const text = node.textContent!.trim()
      const parent = node.parentElement!
      const isSeen = parent.checkVisibility({ opacityProperty: true, visibilityProperty: true })
      if (
        !text ||
        !isSeen ||
        parent.closest('script, style, [inert], .simulation, [lang=en]:not(html)')
      )
        continue
      texts.add(text)
      if (parent.clientWidth === 1) continue // read aloud only
      const label = parent.closest<HTMLElement>(LABELS)
      if (!label) continue

      const style = getComputedStyle(parent)
      const fault = (is: boolean, what: string) => {
        if (is) cramped.push({ text, fault: what })
      }
      const hides = style.overflow !== 'visible' && style.display !== 'inline'
      fault(hides && parent.scrollWidth > parent.clientWidth + SLACK, 'is cut')
      fault(hides && parent.scrollHeight > parent.clientHeight + SLACK, 'is clipped')
      const range = document.createRange()
      range.selectNodeContents(node)
      const own = range.getBoundingClientRect()
      const frame = label.getBoundingClientRect()
      const isOutside = own.left < frame.left - SLACK || own.right > frame.right + SLACK
      fault(!hides && isOutside && !label.matches('nav span, a'), 'leaves its button')
      if (style.hyphens === 'auto' || breaksAnywhere) continue
      for (const { segment, index, isWordLike } of words.segment(node.textContent!)) {
        if (!isWordLike || segment.length < 2) continue
        range.setStart(node, index)
        range.setEnd(node, index + segment.length)
        const tops = [...range.getClientRects()].map(({ top }) => top)
        fault(Math.max(...tops) - Math.min(...tops) > 8, `breaks inside "${segment}"`)
      }
    }
    return { texts: [...texts], cramped }
  })
