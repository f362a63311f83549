/** Replaces Vite's helper for dynamic imports by `importSteadily` in builds. */
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const HELPER = '\0vite/preload-helper.js'
const ours = fileURLToPath(new URL('../src/runtime/start/importSteadily.ts', import.meta.url))

export function steadyImports(): Plugin {
  let isUsed = false
  return {
    name: 'qova-steady-imports',
    apply: 'build',
    enforce: 'pre',
    config: () => ({
      build: {
        modulePreload: {
          // Vite lists no files for a chunk without dependencies, so the chunk itself is added.
          resolveDependencies: (file, needed) => (needed.length > 0 ? needed : [file]),
        },
      },
    }),
    resolveId(source) {
      if (source !== HELPER) return undefined
      isUsed = true
      return ours
    },
    buildEnd(error) {
      if (!error && !isUsed)
        throw new Error('Vite loads code in a way that steadyImports doesn’t know.')
    },
  }
}
