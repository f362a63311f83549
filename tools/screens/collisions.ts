/** Finds what lies on each other or can't be reached, also further down the page, by where it is painted. */
import type { Page } from 'playwright-core'

export interface Collision {
  /** The text, or the name of the button or the icon. */
  name: string
  fault: string
}

/** Scrolls through the page as a user could, and leaves it as it was. */
export const findCollisions = (page: Page): Promise<Collision[]> =>
  page.evaluate(() => {
    const CONTROLS = 'button, a[href], input, textarea, [role=switch], [role=slider]'
    const NOT_THE_APP = 'script, style, [inert], .simulation'
    const SLACK = 3 // px: letters lean over their box
    const pen = document.createElement('canvas').getContext('2d')!
    const found = new Map<string, Collision>()

    const shorten = (text: string) => text.replace(/\s+/g, ' ').trim().slice(0, 60)
    function report(name: string, fault: string): void {
      found.set(`${name}: ${fault}`, { name: shorten(name), fault })
    }
    const nameOf = (element: Element) =>
      element.getAttribute('aria-label') ??
      (element.textContent || element.getAttribute('placeholder') || element.localName)

    /** Below a sheet or a dialog, nothing has to be reached. */
    const stage =
      [...document.querySelectorAll('[aria-modal=true]')].findLast(sight.isShown) ?? document.body
    const isSeen = (element: Element) =>
      stage.contains(element) && !element.closest(NOT_THE_APP) && sight.isShown(element)

    const scrolled = new Map<Element, { left: number; top: number }>()
    /** Scrolls everything around a box, as a user can. By default, moves the box to the middle. */
    function bringIntoView(element: Element, box: () => DOMRect, place = 0.5): void {
      for (let one = element.parentElement; one; one = one.parentElement) {
        const { overflowX, overflowY } = getComputedStyle(one)
        const goesAcross = /auto|scroll/.test(overflowX) && one.scrollWidth > one.clientWidth
        const goesDown = /auto|scroll/.test(overflowY) && one.scrollHeight > one.clientHeight
        if (!goesAcross && !goesDown) continue
        if (!scrolled.has(one)) scrolled.set(one, { left: one.scrollLeft, top: one.scrollTop })
        const frame = one.getBoundingClientRect()
        const { x, y, width, height } = box()
        if (goesAcross) one.scrollLeft += x + width / 2 - frame.x - frame.width * place
        if (goesDown) one.scrollTop += y + height / 2 - frame.y - frame.height * place
      }
    }

    function scrollBack(): void {
      for (const [element, place] of scrolled) element.scrollTo(place)
      scrolled.clear()
    }

    /** Tells whether scrolling makes something true, such as clear of a bar that stays in its place. */
    const canScrollUntil = (isTrue: () => boolean, element: Element, box: () => DOMRect) =>
      isTrue() ||
      [0.5, 0.8, 0.2].some((place) => {
        bringIntoView(element, box, place)
        return isTrue()
      })

    /** True for items of a row that hides those without room. */
    function isLeftOut(element: Element): boolean {
      for (let one = element.parentElement; one; one = one.parentElement) {
        const { flexWrap, overflowY } = getComputedStyle(one)
        if (flexWrap !== 'wrap' || overflowY === 'visible') continue
        return element.getBoundingClientRect().top >= one.getBoundingClientRect().bottom - 1
      }
      return false
    }

    // Controls whose middle something else takes

    /** True for a small button on a large one, such as a tag in a song's row. */
    function isPartOf(control: Element, other: Element | null): boolean {
      if (!other) return false
      const frame = control.getBoundingClientRect()
      const { left, right, top, bottom, width, height } = other.getBoundingClientRect()
      const isInside =
        left >= frame.left && right <= frame.right && top >= frame.top && bottom <= frame.bottom
      return isInside && width * height < (frame.width * frame.height) / 3
    }

    function checkControl(control: HTMLInputElement): void {
      const box = () => control.getClientRects()[0] ?? new DOMRect()
      const isFree = (hit: Element | null) =>
        !!hit &&
        (control.contains(hit) ||
          hit.closest('label')?.control === control ||
          isPartOf(control, hit.closest(CONTROLS)))
      const hitMiddle = () => {
        const { x, y, width, height } = box()
        return document.elementFromPoint(x + width / 2, y + height / 2)
      }
      if (canScrollUntil(() => isFree(hitMiddle()), control, box)) return
      bringIntoView(control, box)
      const hit = hitMiddle()
      const taker = hit && shorten(nameOf(hit.closest(CONTROLS) ?? hit))
      report(nameOf(control), hit ? `can’t be tapped because of "${taker}"` : 'can’t be reached')
    }

    const style = document.createElement('style')
    style.textContent = '.push-banner { display: none !important }'
    document.head.append(style)
    for (const control of document.querySelectorAll<HTMLInputElement>(CONTROLS)) {
      const isTapped = getComputedStyle(control).pointerEvents !== 'none' && control.offsetWidth > 1
      if (isTapped && isSeen(control) && !isLeftOut(control)) checkControl(control)
    }

    scrollBack()

    // Painted areas

    // finds all elements at a point, also in their rounded corners
    style.textContent += '* { pointer-events: auto !important; border-radius: 0 !important }'

    const isOpaque = (color: string) => Number(/^rgba.* ([\d.]+)\)$/.exec(color)?.[1] ?? 1) > 0.5

    /** The elements at a point, from the top down to the first one that hides all others. */
    function paintedAt(x: number, y: number): Element[] {
      const all = document.elementsFromPoint(x, y)
      const end = all.findIndex((one, place) => {
        const { left, right, top, bottom } = one.getBoundingClientRect()
        const isInside = x >= left && x <= right && y >= top && y <= bottom
        // else only the element's `::after` is there
        const isItself = isInside && !all.slice(place + 1).some((other) => one.contains(other))
        if (!isItself || !sight.isShown(one)) return false
        const { backgroundColor, backdropFilter } = getComputedStyle(one)
        return (
          one.matches('img, canvas, video') ||
          isOpaque(backgroundColor) ||
          backdropFilter !== 'none'
        )
      })
      return end < 0 ? all : all.slice(0, end + 1)
    }

    interface Ink {
      name: string
      element: Element
      /** The painted box of each line. */
      lines(): DOMRect[]
    }

    /** Shrinks the boxes of a text's lines to the height of its letters. */
    function inkOf(name: string, element: Element, boxes: () => DOMRect[]): Ink {
      pen.font = sight.fontOf(element)
      const letters = pen.measureText(name)
      const above = letters.fontBoundingBoxAscent - letters.actualBoundingBoxAscent
      const height = letters.actualBoundingBoxAscent + letters.actualBoundingBoxDescent
      const shrink = ({ x, y, width }: DOMRect) => new DOMRect(x, y + above, width, height)
      const lines = () =>
        boxes()
          .filter(({ width }) => width > 1)
          .map(shrink)
      return { name, element, lines }
    }

    const texts: Ink[] = []
    const walker = document.createTreeWalker(stage, NodeFilter.SHOW_TEXT)
    for (let node = walker.nextNode(); node; node = walker.nextNode()) {
      const text = node.textContent!.trim()
      const element = node.parentElement!
      if (!text || !isSeen(element) || element.clientWidth === 1) continue // 1: for screen readers
      const { color, backgroundClip } = getComputedStyle(element)
      if (!isOpaque(color) && backgroundClip !== 'text') continue
      const range = document.createRange()
      range.selectNodeContents(node)
      texts.push(inkOf(text, element, () => [...range.getClientRects()]))
    }
    for (const field of stage.querySelectorAll<HTMLInputElement>('input, textarea')) {
      const text = field.value || field.placeholder
      const { color } = getComputedStyle(field, field.value ? null : '::placeholder')
      if (!text || !isSeen(field) || !isOpaque(color)) continue
      const firstLine = () => {
        const { x, y } = field.getBoundingClientRect()
        const { paddingLeft, paddingTop } = getComputedStyle(field)
        const room = field.clientWidth - 2 * parseFloat(paddingLeft)
        pen.font = sight.fontOf(field)
        const width = Math.min(room, pen.measureText(text).width)
        return [new DOMRect(x + parseFloat(paddingLeft), y + parseFloat(paddingTop), width)]
      }
      texts.push(inkOf(text, field, firstLine))
    }
    const icons = [...stage.querySelectorAll('svg.lucide')].filter(isSeen).map((icon): Ink => {
      const name = `the icon of "${nameOf(icon.closest('[aria-label], button') ?? icon)}"`
      const lines = () => {
        const { x, y, width, height } = icon.getBoundingClientRect()
        const rim = width / 8
        return [new DOMRect(x + rim, y + rim, width - 2 * rim, height - 2 * rim)]
      }
      return { name, element: icon, lines }
    })

    // Texts and icons that lie on each other

    const places = [...texts, ...icons]
      .flatMap((ink) => ink.lines().map((box, index) => ({ ink, index, box })))
      .toSorted((one, other) => one.box.top - other.box.top)
    const boxAt = ({ ink, index }: (typeof places)[number]) => ink.lines()[index] ?? new DOMRect()

    function checkPair(one: (typeof places)[number], other: (typeof places)[number]): void {
      const shared = () => {
        const [a, b] = [boxAt(one), boxAt(other)]
        const x = Math.max(a.left, b.left)
        const y = Math.max(a.top, b.top)
        return new DOMRect(x, y, Math.min(a.right, b.right) - x, Math.min(a.bottom, b.bottom) - y)
      }
      const isShared = () => shared().width > SLACK && shared().height > SLACK
      if (one.ink === other.ink || !isShared()) return
      bringIntoView(one.ink.element, shared)
      if (!isShared()) return // one of them has stayed in its place
      const { x, y, width, height } = shared()
      const painted = paintedAt(x + width / 2, y + height / 2)
      const isPainted = ({ ink }: typeof one) => painted.some((hit) => ink.element.contains(hit))
      if (isPainted(one) && isPainted(other))
        report(one.ink.name, `lies on "${shorten(other.ink.name)}"`)
    }
    for (const [place, one] of places.entries()) {
      for (let next = place + 1; next < places.length; next++) {
        if (places[next]!.box.top > one.box.bottom - SLACK) break
        checkPair(one, places[next]!)
      }
    }

    // Texts that can't be read whole

    /** The nearest element that cuts off long texts. */
    function frameOf(element: Element): Element | undefined {
      for (let one: Element | null = element; one; one = one.parentElement) {
        const { display, overflowX } = getComputedStyle(one)
        if (display !== 'inline' && /hidden|clip/.test(overflowX)) return one
      }
      return undefined
    }

    /** True for texts that end in an ellipsis or fade out if they are too long. */
    function isShortened(element: Element): boolean {
      const frame = frameOf(element)
      if (!frame) return false
      const { textOverflow, webkitLineClamp, maskImage } = getComputedStyle(frame)
      return textOverflow === 'ellipsis' || webkitLineClamp !== 'none' || maskImage !== 'none'
    }

    /** True if the ellipsis is at the beginning, as in a page that runs in the other direction than the text. */
    function losesBeginning({ name, element, lines }: Ink): boolean {
      const frame = frameOf(element)
      const [line] = lines()
      if (!frame || !line || getComputedStyle(frame).textOverflow !== 'ellipsis') return false
      const { left, right } = frame.getBoundingClientRect()
      const isFromRight = /^\P{L}*[\p{Script=Arabic}\p{Script=Hebrew}]/u.test(name)
      return isFromRight ? line.right > right + SLACK : line.left < left - SLACK
    }
    for (const text of texts) if (losesBeginning(text)) report(text.name, 'loses its beginning')
    for (const { name, element, lines } of texts) {
      if (isShortened(element) || isLeftOut(element)) continue
      for (const index of new Set([0, lines().length - 1])) {
        const box = () => lines().at(index) ?? new DOMRect()
        const isWhole = () => {
          const { left, right, top, height } = box()
          return [left + SLACK, (left + right) / 2, right - SLACK].every((x) =>
            paintedAt(x, top + height / 2).some((hit) => element.contains(hit)),
          )
        }
        if (!canScrollUntil(isWhole, element, box)) report(name, 'can’t be read whole')
      }
    }

    style.remove()
    scrollBack()
    return [...found.values()]
  })
