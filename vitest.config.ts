import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

// Tests run without a DOM, unless a file asks for one with `// @vitest-environment jsdom`. Each file loads its own
// modules, because much of the app's state outlives a screen and would leak into the next file.
export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  test: {
    env: { VITE_SIMULATIONS: 'on' },
    include: ['src/**/*.test.ts', 'server/**/*.test.ts', 'tools/**/*.test.ts'],
    setupFiles: ['./tools/patientTests.ts', './tools/quietTests.ts'],
    restoreMocks: true,
    unstubGlobals: true,
    testTimeout: 60_000, // on a busy machine
    hookTimeout: 60_000,
    expect: { poll: { timeout: 20_000 } },
    disableConsoleIntercept: true, // a late line from a finished test would count as a failure
  },
})
