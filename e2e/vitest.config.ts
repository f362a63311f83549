import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

// Journeys through the running app in a real browser, at most ten in a file. Each browser needs more than one core. On
// an overloaded machine it may crash, so a failed journey is run once more.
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
