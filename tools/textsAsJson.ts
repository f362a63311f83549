/**
 * Writes the texts into a build as JSON, which browsers read several times faster than code. English is JSON inside its
 * own module. Each other language is a file with the whole catalogue. Only `index.html` names these files, so that a
 * new translation changes no code file.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { type Plugin, runnerImport } from 'vite'

const locales = resolve('src/locales')
const ENGLISH = 'src/locales/en/index.ts'
/** The beginning of the files' names, before the language. */
export const CATALOG = 'messages-'

/** `quickStart` writes the addresses by language into the page. */
const fetchCatalog = `async (locale) => {
  const address = window.qovaCatalogs?.[locale]
  if (!address) return undefined
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(address + ' did not arrive: ' + answer.status)
  return answer.json()
}`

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
    async buildStart() {
      english = readEnglish()
      for (const locale of readFolder(join(locales, 'translations'))) {
        const source = JSON.stringify(await readCatalog(locale))
        this.emitFile({ type: 'asset', name: `${CATALOG}${locale}.json`, source })
      }
    },
    load: {
      filter: { id: /src\/locales\/(en\/index|translations)\.ts$/ },
      async handler(id) {
        return id.endsWith(ENGLISH)
          ? `export const english = ${asCode(await english!)}`
          : `export const fetchCatalog = ${fetchCatalog}`
      },
    },
  }
}
