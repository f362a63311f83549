import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, loadEnv } from 'vite'
import manifest from './package.json' with { type: 'json' }
import { LICENSES, packaging } from './tools/packaging/plugin.ts'
import { quickStart } from './tools/quickStart.ts'
import { steadyImports } from './tools/steadyImports.ts'
import { textsAsJson } from './tools/textsAsJson.ts'

/** The number that lightningcss gives this feature. */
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
  // Keeps `:dir()`. Rewritten for old browsers, it would follow the page's language instead of the text's own
  // direction.
  css: { lightningcss: { exclude: DIR_SELECTOR } },
  build: {
    target: ['chrome105', 'safari16'], // see the README
    license: { fileName: LICENSES },
    chunkSizeWarningLimit: 750, // kB, for the 3D models of badges
    rolldownOptions: {
      output: {
        codeSplitting: {
          // The first screen needs only a few files, and other pages are loaded when they are opened. A module goes to
          // the first group that matches it, together with everything that it imports.
          groups: [
            // Leaves out the entry, which waits for other files that need this one.
            { name: 'app', tags: ['$initial'], test: /^(?!.*(src\/main\.ts|\.html))/ },
            { name: 'home', test: /src\/pages\/(boot|index)\/index\.vue/ },
            // Every start loads this behind the splash: it identifies the phone, reports events and finds updates. If
            // it needed a module from another group, a start would load that whole group.
            {
              name: 'launch',
              test: /src\/(native\/(?!ffmpeg\/)|services\/(appUpdate|deviceIdentity|tracking)\/)/,
            },
            // Joins modules that are used together. Otherwise each page would load dozens of small files.
            { name: 'player', test: /src\/composables\/player\//, minShareCount: 2 },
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
