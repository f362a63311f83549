/** A legal text as a page of the website, which phones also open before the app may start. */
import { loadMessages } from '@/locales/messages'
import { currentLocale, effectiveLocale, normalizeLocale } from '@/locales/translate'
import { setOriginMap } from '@/runtime/http'
import { parseQuery } from '@/runtime/navigation'
import { showAlone } from '@/runtime/start/alone'
import { localServerPaths } from '@/origins'
import LegalSite from './LegalSite.vue'

/** `address`: "privacyContent?os=ios&locale=de" */
export async function showLegalPage(address: string): Promise<void> {
  const [page = '', query = ''] = address.split('?')
  const { os, locale } = parseQuery(query)
  setOriginMap(localServerPaths) // the links to the partners' policies
  // For this visit: the stored choice of a language belongs to the app.
  if (locale?.trim()) effectiveLocale.value = normalizeLocale(locale)
  await loadMessages(currentLocale())
  showAlone(LegalSite, { page, os })
}
