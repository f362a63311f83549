import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

const folders = ['src', 'server', 'tools']
const tests = folders.flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.test.ts'))
    .map((file) => `${folder}/${file.replaceAll('\\', '/')}`),
)
/** What a test replaces or loads anew would reach the next file as well. */
const alone = tests.filter((file) => /vi\.(mock|resetModules)\(/.test(readFileSync(file, 'utf8')))

// Tests run without a DOM unless a file asks for one with `// @vitest-environment jsdom`.
export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  test: {
    restoreMocks: true,
    unstubGlobals: true,
    testTimeout: 60_000, // on a busy machine
    disableConsoleIntercept: true, // a late line from a finished test would count as a failure
    projects: [
      { extends: true, test: { name: 'alone', include: alone } },
      {
        extends: true,
        test: {
          name: 'together',
          include: folders.map((folder) => `${folder}/**/*.test.ts`),
          exclude: alone,
          isolate: false,
          setupFiles: 'tools/sharedPage.ts',
        },
      },
    ],
  },
})
