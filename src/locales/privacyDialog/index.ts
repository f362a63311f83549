/** The texts of the privacy dialog that an Android phone shows before the app's first page. */
import type { PrivacyDialogTexts } from '@/runtime/start'

const files = import.meta.glob<PrivacyDialogTexts>('./*.json', { import: 'default' })

/** The texts in one language, English for an unknown one, with links to the documents on `site`. */
export async function loadPrivacyDialog(locale: string, site: string): Promise<PrivacyDialogTexts> {
  const load = files[`./${locale}.json`] ?? files['./en.json']!
  const texts = { ...(await load()) }
  for (const key of ['nativePrivacy.message', 'nativePrivacy.second.message'] as const) {
    texts[key] = texts[key].replaceAll('{site}', site)
  }
  return texts
}
