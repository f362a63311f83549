/** The app's language and writing direction, and the size of its text. */
import { getTextScale, onDeviceProfileChange } from './device'

const RIGHT_TO_LEFT = /^(ar|fa|he|ur)\b/

/** Returns attributes for the root of texts in another language than the app's. */
export const languageAttributes = (tag: string) => ({
  lang: tag,
  dir: RIGHT_TO_LEFT.test(tag) ? 'rtl' : 'ltr',
})

export function setLanguage(tag: string): void {
  if (typeof document === 'undefined') return
  Object.assign(document.documentElement, languageAttributes(tag))
}

/** Scales the whole app with the phone's text size, as all lengths are in rem. */
export function followTextScale(): void {
  const apply = () => {
    document.documentElement.style.fontSize = `${getTextScale() * 100}%`
  }
  apply()
  onDeviceProfileChange(apply)
}
