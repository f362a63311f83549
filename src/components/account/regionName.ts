/** The name of a region that codes can be sent to. */
import { currentLocale, type MessageKey, translate } from '@/locales/translate'
import { knownRegionName } from './regionNames'

/** Regions without a message of their own are named by their letters: "region.PT". */
export function regionName(nameKey: string): string {
  const letters = /\.([A-Z]{2})$/.exec(nameKey)?.[1]
  if (!letters) return translate(nameKey as MessageKey)
  const locale = currentLocale()
  // The browser would answer in another language.
  const isSpoken = Intl.DisplayNames.supportedLocalesOf(locale).length > 0
  const name = isSpoken ? undefined : knownRegionName(locale, letters)
  return name ?? new Intl.DisplayNames([locale], { type: 'region' }).of(letters) ?? letters
}
