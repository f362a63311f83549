/** The texts of the privacy dialog that Android phones show before the app runs. */
import { readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import type { PrivacyDialogTexts } from '../../src/runtime/definition'

type Texts = Record<string, PrivacyDialogTexts>

/**
 * Maps each locale to its texts, taking the locale from the file name: "en.json" gives "en". The
 * site's address goes in before parsing, so it lands inside JSON strings and must hold no quotes
 * or backslashes. Sorting keeps the order of the output the same on every file system.
 */
function readTexts(folder: string, siteOrigin: string): Texts {
  const texts: Texts = {}
  for (const file of readdirSync(folder).toSorted()) {
    if (!file.endsWith('.json')) continue
    const content = readFileSync(join(folder, file), 'utf8').replaceAll('{site}', siteOrigin)
    texts[basename(file, '.json')] = JSON.parse(content)
  }
  return texts
}

/**
 * Turns texts grouped by locale into texts grouped by field. With the step "second.", the key
 * "title" reads `nativePrivacy.second.title`.
 */
function dialog(texts: Texts, step: '' | 'second.') {
  const inAll = (key: string) =>
    Object.fromEntries(
      Object.entries(texts).map(([locale, own]) => [
        locale,
        own[`nativePrivacy.${step}${key}` as keyof PrivacyDialogTexts],
      ]),
    )
  const fields = {
    title: inAll('title'),
    message: inAll('message'),
    buttonAccept: inAll('button_accept'),
    buttonRefuse: inAll('button_refuse'),
  }
  // Each field comes out twice: `title` holds the English text and `titleLocales` those of all
  // locales. Without an `en.json`, `locales.en` throws nothing and just leaves `title` undefined.
  return Object.fromEntries(
    Object.entries(fields).flatMap(([name, locales]) => [
      [name, locales.en],
      [`${name}Locales`, locales],
    ]),
  )
}

export function buildPrivacyDialog(folder: string, siteOrigin: string) {
  const texts = readTexts(folder, siteOrigin)
  return {
    version: '4',
    prompt: 'template',
    ...dialog(texts, ''),
    hrefLoader: 'system',
    backToExit: 'false',
    second: dialog(texts, 'second.'),
    disagreeMode: {
      support: false,
      loadNativePlugins: false,
      visitorEntry: false,
      showAlways: false,
    },
  }
}
