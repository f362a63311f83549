/** Previews of documents, page by page. They show sheet music, whatever the document contains. */
import { between, randomFrom } from '../random'

export const PAGE_WIDTH = 1200
export const PAGE_HEIGHT = 1700

const MARGIN = 110
const LINE_GAP = 16

/**
 * Seeds the notes with the document and the page, so a page looks the same each time it is
 * requested, while other pages differ.
 */
export function drawDocumentPage(id: string, page: number): string {
  const random = randomFrom(`${id} ${page}`)
  const staves = Array.from({ length: 9 }, (_, index) => {
    // Nine staves start at heights 260 to 1460; the last ends at 1524, above the page number at
    // 1640.
    const top = 260 + index * 150
    const lines = Array.from({ length: 5 }, (_, line) => {
      const y = top + line * LINE_GAP
      return `<path d="M${MARGIN} ${y}H${PAGE_WIDTH - MARGIN}"/>`
    })
    const notes = Array.from({ length: 14 }, (_, note) => {
      const x = MARGIN + 90 + note * 64
      // Moves in half gaps, so a note sits on a line or between two: step 3 is 24 below the top
      // line, between the lines at 16 and 32.
      const y = top + Math.round(between(random, 0, 8)) * (LINE_GAP / 2)
      return `<ellipse cx="${x}" cy="${y}" rx="10" ry="7.5" fill="#222"/><path d="M${x + 9} ${y}v-52"/>`
    })
    return [...lines, ...notes].join('')
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${PAGE_WIDTH} ${PAGE_HEIGHT}">
<path fill="#fbfaf6" d="M0 0h${PAGE_WIDTH}v${PAGE_HEIGHT}H0z"/>
<g stroke="#222" stroke-width="2">${staves.join('')}</g>
<text x="${PAGE_WIDTH / 2}" y="${PAGE_HEIGHT - 60}" font-family="serif" font-size="28" text-anchor="middle">${page}</text>
</svg>`
}
