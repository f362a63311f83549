/**
 * Writes the texts into a build as JSON, which browsers read several times faster than code. Each language has one file
 * with the texts of the app, and one with those of the legal pages. Only `index.html` names these files, so that a new
 * translation changes no code file.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { type Plugin, runnerImport } from 'vite'
import type * as English from '../src/locales/en'

const translations = resolve('src/locales/translations')
const ENGLISH = 'src/locales/en/index.ts'

/** Matches the files' names in a bundle. Each begins with its part of the texts, and ends in its language. */
export const catalogName = /^((?:messages|legal)-[\w-]+)\.json$/

/** `quickStart` writes the addresses into the page. */
const loader = `
export const present = {}
export async function fetchMessages(locale, part) {
  const address = window.qovaCatalogs[part + '-' + locale]
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(address + ' did not arrive: ' + answer.status)
  return answer.json()
}`

type Messages = Record<string, string>

function readTranslation(locale: string): Messages {
  const folder = join(translations, locale)
  const areas = readdirSync(folder).map((file) => readFileSync(join(folder, file), 'utf8'))
  return Object.assign({}, ...areas.map((text) => JSON.parse(text)))
}

export function textsAsJson(): Plugin {
  return {
    name: 'qova-texts-as-json',
    apply: 'build',
    async buildStart() {
      const { module } = await runnerImport<typeof English>(resolve(ENGLISH), { configFile: false })
      const { english, legal, reserved } = module
      const keys = Object.keys(english) as (keyof typeof english)[]
      const parts = {
        messages: keys.filter((key) => !(key in legal) && !(key in reserved)),
        legal: Object.keys(legal) as (keyof typeof legal)[],
      }
      for (const locale of ['en', ...readdirSync(translations)]) {
        const own = locale === 'en' ? {} : readTranslation(locale)
        for (const [part, itsKeys] of Object.entries(parts)) {
          const messages = Object.fromEntries(itsKeys.map((key) => [key, own[key] ?? english[key]]))
          const source = JSON.stringify(messages)
          this.emitFile({ type: 'asset', name: `${part}-${locale}.json`, source })
        }
      }
    },
    load: {
      filter: { id: /src\/locales\/translations\.ts$/ },
      handler: () => loader,
    },
  }
}
