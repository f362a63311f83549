/** How text is read: its language, with the direction and the fonts that follow from it, and its size. */
import { getTextScale, onDeviceProfileChange } from './device'

const RIGHT_TO_LEFT = /^(ar|fa|he|ur)\b/

export function setLanguage(tag: string): void {
  if (typeof document === 'undefined') return
  const { documentElement: root } = document
  root.lang = tag
  root.dir = RIGHT_TO_LEFT.test(tag) ? 'rtl' : 'ltr'
}

/** Everything is sized in rem, so the text size of the phone's settings scales the whole app. */
export function followTextScale(): void {
  const apply = () => {
    document.documentElement.style.fontSize = `${getTextScale() * 100}%`
  }
  apply()
  onDeviceProfileChange(apply)
}
