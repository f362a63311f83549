import { currentLocale, type ShownKey, translate } from '@/locales/translate'
import { knownRegionName } from './regionNames'

/** Returns a region's name. Keys with a country code, such as "region.PT", have no translation of their own. */
export function regionName(nameKey: string): string {
  const letters = /\.([A-Z]{2})$/.exec(nameKey)?.[1]
  if (!letters) return translate(nameKey as ShownKey)
  const locale = currentLocale()
  // For an unknown locale the browser would answer in another language.
  const isSpoken = Intl.DisplayNames.supportedLocalesOf(locale).length > 0
  const name = isSpoken ? undefined : knownRegionName(locale, letters)
  return name ?? new Intl.DisplayNames([locale], { type: 'region' }).of(letters) ?? letters
}
