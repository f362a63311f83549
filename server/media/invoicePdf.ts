/** Prints an invoice. It is drawn as a picture, because the built-in fonts of a PDF only have Latin letters. */
import { PDFDocument } from 'pdf-lib'
import { line, paperFonts } from './certificates'
import { pngOf } from './png'

export interface InvoiceFacts {
  invoiceNo: string
  issuedAt: string
  titleName: string
  taxNo: string
  rows: { name: string; tradeNo: string; amount: number }[]
}

const WIDTH = 1240
const HEIGHT = 1754
const LEFT = 110
const RIGHT = WIDTH - LEFT
const GREY = '#6d6877'
const A4 = [595, 842] as const

const yuan = (amount: number) => `¥ ${amount.toFixed(2)}`
export const totalOf = ({ rows }: InvoiceFacts): string =>
  yuan(rows.reduce((sum, { amount }) => sum + amount, 0))

function drawInvoice(facts: InvoiceFacts): string {
  const { invoiceNo, issuedAt, titleName, taxNo, rows } = facts
  const label = { size: 22, fill: GREY, anchor: 'start' } as const
  const text = { size: 28, anchor: 'start' } as const
  const amount = { size: 28, anchor: 'end' } as const
  const below = 640 + rows.length * 84
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}" font-family="Noto Serif">
<path fill="#fff" d="M0 0h${WIDTH}v${HEIGHT}H0z"/>
${line('QOVA', LEFT, 170, { size: 44, weight: 500, spacing: 6, anchor: 'start' })}
${line('Electronic general invoice', RIGHT, 170, { size: 30, anchor: 'end' })}
${line('No.', LEFT, 270, label)}${line(invoiceNo, LEFT, 310, text)}
${line('Issued', 700, 270, label)}${line(issuedAt, 700, 310, text)}
${line('To', LEFT, 400, label)}${line(titleName, LEFT, 442, { size: 34, weight: 500, anchor: 'start' })}
${taxNo ? line(`Tax ID ${taxNo}`, LEFT, 490, label) : ''}
<path stroke="#1c1a24" stroke-width="2" d="M${LEFT} 560H${RIGHT}M${LEFT} ${below}H${RIGHT}"/>
${rows
  .map(({ name, tradeNo, amount: paid }, place) => {
    const y = 620 + place * 84
    return (
      line(name, LEFT, y, text) +
      line(tradeNo, LEFT, y + 32, { ...label, size: 18 }) +
      line(yuan(paid), RIGHT, y, amount)
    )
  })
  .join('\n')}
${line('Total', LEFT, below + 60, { ...text, weight: 500 })}
${line(totalOf(facts), RIGHT, below + 60, { size: 38, weight: 500, anchor: 'end' })}
${line('Printed by the local server: no document for any tax office.', LEFT, HEIGHT - 110, label)}
</svg>`
}

export async function invoicePdf(facts: InvoiceFacts): Promise<Uint8Array> {
  const file = await PDFDocument.create()
  // Describes the picture for screen readers.
  file.setTitle(`${facts.invoiceNo}: ${facts.titleName}, ${totalOf(facts)}`)
  const picture = await file.embedPng(await pngOf(drawInvoice(facts), WIDTH, await paperFonts()))
  const [width, height] = A4
  file.addPage([width, height]).drawImage(picture, { x: 0, y: 0, width, height })
  return file.save()
}
