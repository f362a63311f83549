/** The languages of the app, in the order of every list that shows them. */
export const localeDisplayNames = {
  'zh-Hans': '简体中文',
  'zh-Hant': '繁體中文',
  en: 'English',
  ja: '日本語',
  ko: '한국어',
  es: 'Español',
  fr: 'Français',
  de: 'Deutsch',
  pt: 'Português',
  it: 'Italiano',
  ru: 'Русский',
  ar: 'العربية',
  hi: 'हिन्दी',
  th: 'ไทย',
  vi: 'Tiếng Việt',
  my: 'မြန်မာ',
  km: 'ខ្មែរ',
  lo: 'ລາວ',
  id: 'Bahasa Indonesia',
  ms: 'Bahasa Melayu',
  fil: 'Filipino',
}

export type Locale = keyof typeof localeDisplayNames

export const supportedLocales = Object.keys(localeDisplayNames) as Locale[]

export const localeOptions = supportedLocales.map((value) => ({
  value,
  label: localeDisplayNames[value],
}))

export function isLocale(value: unknown): value is Locale {
  return typeof value === 'string' && Object.hasOwn(localeDisplayNames, value)
}

/** Returns the app's language that fits a language tag, or English if none does. */
export function normalizeLocale(tag: unknown): Locale {
  const text = String(tag ?? '')
    .trim()
    .replaceAll('_', '-')
    .toLowerCase()
  if (!/^[a-z]{2,3}(?:-[a-z0-9]{2,8})*$/.test(text)) return 'en'
  const parts = text.split('-')
  const primary = parts[0]
  if (primary === 'bo' || primary === 'ug') return 'zh-Hans'
  if (primary === 'zh') {
    if (parts.includes('hans')) return 'zh-Hans'
    return parts.some((part) => ['hant', 'tw', 'hk', 'mo'].includes(part)) ? 'zh-Hant' : 'zh-Hans'
  }
  return isLocale(primary) ? primary : 'en'
}
