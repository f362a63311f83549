/** The few texts of the phone itself, such as "Cancel", in the system's language. */
import { shallowRef } from 'vue'
import { getDeviceProfile, onDeviceProfileChange } from './device/profile'

const names = [
  'ok',
  'cancel',
  'back',
  'close',
  'save',
  'loading',
  'failed',
  'closed',
  'reopen',
  'saved',
  'notSaved',
  'copyLink',
  'chooseFile',
  'outdated',
  'browserSettings',
] as const
export type SystemText = (typeof names)[number]

/** The languages and their texts. The browser fetches all but English after the first screen. */
const texts = shallowRef<Record<string, string>>({
  en: 'OK|Cancel|Back|Close|Save|Loading|This page couldn’t open|QOVA is closed|Open again|Saved|Couldn’t save|Copy link|Choose a file|There is a new version of QOVA|Allow it in your browser, in its settings for this site',
})

const language = shallowRef(getDeviceProfile().language)
onDeviceProfileChange((profile) => {
  if (profile.language === language.value) return
  language.value = profile.language
  void prepareSystemTexts()
})

/** Loads the translations, unless the phone is in English. */
export async function prepareSystemTexts(): Promise<void> {
  if (language.value.startsWith('en')) return
  const { systemTranslations } = await import('./systemTranslations')
  texts.value = { ...texts.value, ...systemTranslations }
}

/** Finds the best of the given locales for a language tag such as "zh-TW" or "pt-BR". */
export function matchLocale(language: string, locales: string[]): string {
  const tag = language.replaceAll('_', '-')
  const [base = ''] = tag.toLowerCase().split('-')
  const isTraditional = /-(hant|tw|hk|mo)\b/i.test(tag)
  const wanted = base === 'zh' ? (isTraditional ? 'zh-Hant' : 'zh-Hans') : base
  const found = [language, tag, wanted === 'tl' ? 'fil' : wanted, 'en']
  return found.find((locale) => locales.includes(locale)) ?? locales[0] ?? ''
}

export function systemText(name: SystemText): string {
  const locale = matchLocale(language.value, Object.keys(texts.value))
  return texts.value[locale]!.split('|')[names.indexOf(name)]!
}
