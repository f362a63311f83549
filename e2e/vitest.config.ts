import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

// Journeys through the running app in a real browser, a file on each core: at most ten in a file.
export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('../src', import.meta.url)) } },
  test: {
    include: ['e2e/**/*.test.ts'],
    testTimeout: 60_000,
    hookTimeout: 60_000,
    maxWorkers: '100%',
    silent: 'passed-only',
    expect: { poll: { timeout: 15_000 } },
  },
})
