import { defineConfig } from 'vitest/config'

// Journeys through the running app in a real browser, several pages at a time.
export default defineConfig({
  test: {
    include: ['e2e/**/*.test.ts'],
    testTimeout: 60_000,
    hookTimeout: 60_000,
    maxWorkers: 4,
    silent: 'passed-only',
    expect: { poll: { timeout: 15_000 } },
  },
})
