import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'

export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: {
    target: 'es2022',
    cssCodeSplit: true,
    rolldownOptions: {
      output: {
        // Fetched beside the entry, and kept by the browser when only code changes.
        codeSplitting: { groups: [{ name: 'english', test: /src\/locales\/en\// }] },
      },
    },
  },
})
