/** Writes the English texts into a build as JSON, which browsers read several times faster than code. */
import { type Plugin, runnerImport } from 'vite'

const TEXTS = /src\/locales\/en\/index\.ts$/

export function textsAsJson(): Plugin {
  return {
    name: 'qova-texts-as-json',
    apply: 'build',
    load: {
      filter: { id: TEXTS },
      async handler(id) {
        const { module, dependencies } = await runnerImport<{ english: object }>(id, {
          configFile: false,
        })
        for (const file of dependencies) this.addWatchFile(file)
        const json = JSON.stringify(JSON.stringify(module.english))
        return `export const english = JSON.parse(${json})`
      },
    },
  }
}
