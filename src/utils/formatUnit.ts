/** Writes amounts with their unit in the user's language, such as "1 min" or "12 Monate". */
import { numberFormat } from '@/locales/translate'

type Display = 'short' | 'long'

/** Units in languages that many browsers don't know. Such browsers would write them in English. */
const ownWords: Record<string, Record<string, string> | undefined> = {
  my: { second: 'စက္ကန့်', minute: 'မိနစ်', day: 'ရက်', week: 'ပတ်', month: 'လ', year: 'နှစ်' },
  km: { second: 'វិនាទី', minute: 'នាទី', day: 'ថ្ងៃ', week: 'សប្ដាហ៍', month: 'ខែ', year: 'ឆ្នាំ' },
  lo: { second: 'ວິນາທີ', minute: 'ນາທີ', day: 'ມື້', week: 'ອາທິດ', month: 'ເດືອນ', year: 'ປີ' },
}

/** Throws for a language or a unit that this phone doesn't know. */
export function formatUnit(value: number, unit: string, display: Display, locale: string): string {
  const word = ownWords[locale]?.[unit]
  if (word) return `${value} ${word}`
  return numberFormat(locale, { style: 'unit', unit, unitDisplay: display }).format(value)
}
