/** Splits a title at remarks in brackets, such as "(Live)", which are shown less boldly. */

export interface TitleSegment {
  text: string
  isRemark: boolean
}

const ANY = '(){}（）｛｝'
const remarks = new RegExp(
  `(${['()', '{}', '（）', '｛｝'].map(([open, close]) => `\\${open}[^${ANY}]*\\${close}`).join('|')})`,
)

export function splitTitleSegments(title: string): TitleSegment[] {
  const segments = title
    .split(remarks)
    .map((text, index) => ({ text, isRemark: index % 2 === 1 }))
    .filter(({ text }) => text)
  return segments.length ? segments : [{ text: '', isRemark: false }]
}
