/**
 * The legal texts as pages of the website, which phones open before the app may start:
 * `/legal.html#privacyContent?os=ios&locale=de`.
 */
import { createApp } from 'vue'
import '@/styles/tokens.css'
import '@/styles/base.css'
import { currentLocale, effectiveLocale, normalizeLocale, translate } from '@/locales/translate'
import { loadMessages } from '@/locales/messages'
import { parseQuery } from '@/runtime/navigation'
import LegalSite from './LegalSite.vue'

const { document } = globalThis
const [page = '', query = ''] = new URL(document.URL).hash.slice(1).split('?')
const { os, locale } = parseQuery(query)

// Only here: the visitor's choice of a language belongs to the app.
if (locale?.trim()) effectiveLocale.value = normalizeLocale(locale)
await loadMessages(currentLocale())
document.documentElement.lang = currentLocale()
document.documentElement.dir = currentLocale() === 'ar' ? 'rtl' : 'ltr'
document.title = translate(page === 'agreement' ? 'settings.terms' : 'settings.policy')

createApp(LegalSite, { page, os }).mount('#app')
