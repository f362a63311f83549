import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, loadEnv } from 'vite'
import manifest from './package.json' with { type: 'json' }
import { packaging, readSettings } from './tools/packaging/plugin.ts'

export default defineConfig(({ mode }) => ({
  plugins: [vue(), packaging(manifest.version, readSettings(loadEnv(mode, '.', '')))],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: {
    target: 'es2022',
    rolldownOptions: {
      output: {
        // Fetched beside the entry, and kept by the browser when only code changes.
        codeSplitting: { groups: [{ name: 'english', test: /src\/locales\/en\// }] },
      },
    },
  },
}))
