import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

// Journeys through the running app in a real browser: at most ten in a file. A browser keeps more than a core busy,
// and a machine that is busier still may break off one of them, which is then walked once more.
export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('../src', import.meta.url)) } },
  test: {
    include: ['e2e/**/*.test.ts'],
    testTimeout: 60_000,
    hookTimeout: 60_000,
    maxWorkers: '60%',
    retry: 1,
    silent: 'passed-only',
    expect: { poll: { timeout: 15_000 } },
  },
})
