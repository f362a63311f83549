/** Shows a legal text as a website page. Phones open it from the consent dialog before the app starts. */
import { normalizeLocale, showLocale } from '@/locales/translate'
import { setOriginMap } from '@/runtime/http'
import { parseQuery } from '@/runtime/navigation'
import { showAlone } from '@/runtime/start/alone'
import { localServerPaths } from '@/origins'
import LegalSite from './LegalSite.vue'

/** `address` is the page with its parameters, such as "privacyContent?os=ios&locale=de". */
export async function showLegalPage(address: string): Promise<void> {
  const [page = '', query = ''] = address.split('?')
  const { os, locale } = parseQuery(query)
  setOriginMap(localServerPaths) // for the links to the partners' policies
  // For this visit only: the stored language belongs to the app.
  if (locale?.trim()) await showLocale(normalizeLocale(locale))
  showAlone(LegalSite, { page, os })
}
