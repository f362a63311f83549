/** The language of everything on screen: it decides fonts, line heights and the direction. */
const RIGHT_TO_LEFT = /^(ar|fa|he|ur)\b/

export function setLanguage(tag: string): void {
  if (typeof document === 'undefined') return
  const { documentElement: root } = document
  root.lang = tag
  root.dir = RIGHT_TO_LEFT.test(tag) ? 'rtl' : 'ltr'
}
