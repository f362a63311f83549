/*
 * Builds the dialog once from the real text files, then checks for each supported locale that both
 * steps have all their texts and link to the two legal documents.
 */
import { expect, it } from 'vitest'
import { supportedLocales } from '../../src/locales/languages'
import { buildPrivacyDialog } from './privacyDialog'

const site = 'https://www.qova.example'
const dialog = buildPrivacyDialog('src/locales/privacyDialog', site)

/** Users must be able to read what they agree to. */
it.each(supportedLocales)(
  'the privacy dialog is complete in %s, and links to both documents',
  (locale) => {
    for (const step of [dialog, dialog.second] as Record<string, Record<string, string>>[]) {
      for (const text of ['title', 'message', 'buttonAccept', 'buttonRefuse']) {
        expect(step[`${text}Locales`]![locale]).toBeTruthy()
      }
      // The comparison is exact, so a third link, a swapped order or an unreplaced `{site}` in a
      // translation fails too.
      const links = step.messageLocales![locale]!.matchAll(/<a href="([^"]+)"/g)
      expect([...links].map(([, address]) => address)).toEqual([
        `${site}/pages/legal/agreement?os=android`,
        `${site}/pages/legal/privacyContent?os=android`,
      ])
    }
  },
)
