/**
 * Writes the texts into a build as JSON, which browsers read several times faster than code: English,
 * and for each other language one file with the whole catalogue.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { type Plugin, runnerImport } from 'vite'

const locales = resolve('src/locales')
const ENGLISH = 'src/locales/en/index.ts'
const TRANSLATIONS = 'src/locales/translations.ts'
/** A module for each language that has messages. */
const CATALOG = 'qova-catalog/messages-'

type Messages = Record<string, string>

const asCode = (messages: Messages) => `JSON.parse(${JSON.stringify(JSON.stringify(messages))})`

function readFolder(folder: string): string[] {
  return existsSync(folder) ? readdirSync(folder).toSorted() : []
}

export function textsAsJson(): Plugin {
  let english: Promise<Messages> | undefined

  async function readEnglish(): Promise<Messages> {
    const { module } = await runnerImport<{ english: Messages }>(resolve(ENGLISH), {
      configFile: false,
    })
    return module.english
  }

  async function readCatalog(locale: string): Promise<Messages> {
    const folder = join(locales, 'translations', locale)
    const areas = readFolder(folder).map((file) => readFileSync(join(folder, file), 'utf8'))
    return Object.assign({}, await english, ...areas.map((text) => JSON.parse(text)))
  }

  return {
    name: 'qova-texts-as-json',
    apply: 'build',
    buildStart() {
      english = readEnglish()
    },
    resolveId: (id) => (id.startsWith(CATALOG) ? `\0${id}` : undefined),
    load: {
      filter: { id: /src\/locales\/(en\/index|translations)\.ts$|qova-catalog\// },
      async handler(id) {
        if (id.endsWith(ENGLISH)) return `export const english = ${asCode(await english!)}`
        if (!id.endsWith(TRANSLATIONS)) {
          return `export default ${asCode(await readCatalog(id.slice(CATALOG.length + 1)))}`
        }
        const catalogs = readFolder(join(locales, 'translations')).map(
          (locale) => `'${locale}': () => import('${CATALOG}${locale}')`,
        )
        return `const catalogs = { ${catalogs.join(', ')} }
          export const fetchCatalog = async (locale) => (await catalogs[locale]?.())?.default`
      },
    },
  }
}
