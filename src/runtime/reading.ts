/** How text is read: its language, with the direction and the fonts that follow from it, and its size. */
import { getTextScale, onDeviceProfileChange } from './device'

const RIGHT_TO_LEFT = /^(ar|fa|he|ur)\b/

/** For the root of texts in a language, where it isn't the app's own. */
export const languageAttributes = (tag: string) => ({
  lang: tag,
  dir: RIGHT_TO_LEFT.test(tag) ? 'rtl' : 'ltr',
})

export function setLanguage(tag: string): void {
  if (typeof document === 'undefined') return
  Object.assign(document.documentElement, languageAttributes(tag))
}

/** Everything is sized in rem, so the text size of the phone's settings scales the whole app. */
export function followTextScale(): void {
  const apply = () => {
    document.documentElement.style.fontSize = `${getTextScale() * 100}%`
  }
  apply()
  onDeviceProfileChange(apply)
}
