/** The name of a region that codes can be sent to. */
import { currentLocale, type MessageKey, translate } from '@/locales/translate'

/** Regions without a message of their own are named by their letters: "region.PT". */
export function regionName(nameKey: string): string {
  const letters = /\.([A-Z]{2})$/.exec(nameKey)?.[1]
  if (!letters) return translate(nameKey as MessageKey)
  return new Intl.DisplayNames([currentLocale()], { type: 'region' }).of(letters) ?? letters
}
