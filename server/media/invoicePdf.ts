/** Prints an invoice. It is drawn as a picture, because the built-in fonts of a PDF only have Latin letters. */
import { PDFDocument } from 'pdf-lib'
import { type Text, type TextLanguage, texts } from '../texts'
import { line } from './lettering'
import { pngOf } from './png'

/**
 * Amounts are in yuan, not in cents. The other values are printed as given, and an empty `taxNo`
 * leaves out its line.
 */
export interface InvoiceFacts {
  invoiceNo: string
  issuedAt: string
  titleName: string
  taxNo: string
  rows: { name: Text; tradeNo: string; amount: number }[]
}

/**
 * The drawing's size in pixels. Its proportions match those of `A4` (both about 1 to 1.414), so
 * filling the page doesn't distort it; change them together.
 */
const WIDTH = 1240
const HEIGHT = 1754
const LEFT = 110
const RIGHT = WIDTH - LEFT
const GREY = '#6d6877'
const A4 = [595, 842] as const

const yuan = (amount: number) => `¥ ${amount.toFixed(2)}`
/**
 * Adds the unrounded amounts and rounds once, at the end: 12.5 and 7.25 give "¥ 19.75". Without
 * rows the result is "¥ 0.00".
 */
export const totalOf = ({ rows }: InvoiceFacts): string =>
  yuan(rows.reduce((sum, { amount }) => sum + amount, 0))

/**
 * Each entry gives its texts in the same order: English, Chinese, German, Arabic. `{0}` marks the
 * place that `with` fills.
 */
const words = {
  heading: texts(
    'Electronic general invoice',
    '电子普通发票',
    'Elektronische Rechnung',
    'فاتورة إلكترونية عامة',
  ),
  number: texts('No.', '发票号码', 'Nr.', 'الرقم'),
  issued: texts('Issued', '开票日期', 'Ausgestellt am', 'تاريخ الإصدار'),
  to: texts('To', '购买方', 'An', 'إلى'),
  taxNo: texts('Tax ID {0}', '税号 {0}', 'Steuernummer {0}', 'الرقم الضريبي {0}'),
  total: texts('Total', '合计', 'Summe', 'المجموع'),
  origin: texts(
    'Printed by the local server: no document for any tax office.',
    '由本地服务器打印，不可作为税务凭证。',
    'Vom lokalen Server gedruckt: kein Beleg für ein Finanzamt.',
    'طبعها الخادم المحلي، ولا تصلح مستندًا ضريبيًا.',
  ),
}

function drawInvoice(facts: InvoiceFacts, language: TextLanguage): string {
  const { invoiceNo, issuedAt, titleName, taxNo, rows } = facts
  const say = (text: Text) => text.in(language)
  const isFromRight = language === 'ar'
  // Arabic mirrors the page: `at` flips each place and the anchors swap with it, so both must be
  // used together. A label at 110 that begins there moves to 1130 and ends there.
  const [start, end] = isFromRight ? (['end', 'start'] as const) : (['start', 'end'] as const)
  const at = (x: number) => (isFromRight ? WIDTH - x : x)
  const label = { size: 22, fill: GREY, anchor: start }
  const text = { size: 28, anchor: start }
  const amount = { size: 28, anchor: end }
  // The line under the rows. Rows are 84 apart from 620 on, so three rows end with a trade number
  // at 820, and the line follows at 892.
  const below = 640 + rows.length * 84
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}">
<path fill="#fff" d="M0 0h${WIDTH}v${HEIGHT}H0z"/>
${line('QOVA', at(LEFT), 170, { size: 44, weight: 500, spacing: 6, anchor: start })}
${line(say(words.heading), at(RIGHT), 170, { size: 30, anchor: end })}
${line(say(words.number), at(LEFT), 270, label)}${line(invoiceNo, at(LEFT), 310, text)}
${line(say(words.issued), at(700), 270, label)}${line(issuedAt, at(700), 310, text)}
${line(say(words.to), at(LEFT), 400, label)}${line(titleName, at(LEFT), 442, { size: 34, weight: 500, anchor: start })}
${taxNo ? line(say(words.taxNo.with(taxNo)), at(LEFT), 490, label) : ''}
<path stroke="#1c1a24" stroke-width="2" d="M${LEFT} 560H${RIGHT}M${LEFT} ${below}H${RIGHT}"/>
${rows
  .map(({ name, tradeNo, amount: paid }, place) => {
    const y = 620 + place * 84
    return (
      line(say(name), at(LEFT), y, text) +
      line(tradeNo, at(LEFT), y + 32, { ...label, size: 18 }) +
      line(yuan(paid), at(RIGHT), y, amount)
    )
  })
  .join('\n')}
${line(say(words.total), at(LEFT), below + 60, { ...text, weight: 500 })}
${line(totalOf(facts), at(RIGHT), below + 60, { size: 38, weight: 500, anchor: end })}
${line(say(words.origin), at(LEFT), HEIGHT - 110, label)}
</svg>`
}

/**
 * Draws the invoice as SVG, turns it into a PNG and lays that over a single page. The text in the
 * file is therefore part of a picture and can't be selected or searched.
 */
export async function invoicePdf(facts: InvoiceFacts, language: TextLanguage): Promise<Uint8Array> {
  const file = await PDFDocument.create()
  // Describes the picture for screen readers.
  file.setTitle(`${facts.invoiceNo}: ${facts.titleName}, ${totalOf(facts)}`)
  const picture = await file.embedPng(await pngOf(drawInvoice(facts, language), WIDTH))
  // The page is measured in points, 72 to an inch, so 1240 pixels across 595 points print at about
  // 150 pixels per inch.
  const [width, height] = A4
  file.addPage([width, height]).drawImage(picture, { x: 0, y: 0, width, height })
  return file.save()
}
