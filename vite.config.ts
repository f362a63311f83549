import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, loadEnv } from 'vite'
import manifest from './package.json' with { type: 'json' }
import { LICENSES, packaging } from './tools/packaging/plugin.ts'
import { quickStart } from './tools/quickStart.ts'
import { steadyImports } from './tools/steadyImports.ts'
import { textsAsJson } from './tools/textsAsJson.ts'

/** As lightningcss numbers what it rewrites for old browsers. */
const DIR_SELECTOR = 4

export default defineConfig(({ mode }) => ({
  plugins: [
    vue(),
    packaging(manifest.version, loadEnv(mode, '.', '')),
    quickStart('home'),
    steadyImports(),
    textsAsJson(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  // Rewritten, `:dir()` would go by the page's language in place of the text's own direction.
  css: { lightningcss: { exclude: DIR_SELECTOR } },
  build: {
    target: ['chrome100', 'safari15.4'], // as the README promises
    license: { fileName: LICENSES },
    chunkSizeWarningLimit: 750, // kB: the texts of one language
    rolldownOptions: {
      output: {
        codeSplitting: {
          // A handful of files brings the first screen; every other page comes when it is opened. A module
          // goes to the first group that wants it, with all that it needs.
          groups: [
            // Kept by the browser when only code changes.
            { name: 'english', test: /src\/locales\/en\// },
            // Without the entry itself: it waits for other files, and those need this one.
            { name: 'app', tags: ['$initial'], test: /^(?!.*(src\/main\.ts|\.html))/ },
            { name: 'home', test: /src\/pages\/(boot|index)\/index\.vue/ },
            // Loaded by every start behind the splash: what identifies the phone, reports events and finds
            // updates. With a need in another group, a start would fetch all of that one.
            {
              name: 'launch',
              test: /src\/(native\/(?!ffmpeg\/)|services\/(appUpdate|deviceIdentity|tracking)\/)/,
            },
            // One file instead of dozens for each page, by what is used together.
            { name: 'player', test: /src\/composables\/(player\/|usePlayer)/, minShareCount: 2 },
            { name: 'chat', test: /src\/\w+\/(agent|chat|composer|voice)\//, minShareCount: 2 },
            {
              name: 'controls',
              test: /src\/(components\/(ui|shell)|runtime\/controls)\//,
              minShareCount: 2,
            },
            { name: 'shared', minShareCount: 3 },
          ],
        },
      },
    },
  },
}))
