/** Builds the app as the journeys use it, and the small pages that it is compared with. */
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { build } from 'vite'

const root = fileURLToPath(new URL('../..', import.meta.url))
/** Each run has its own folder, in case another is still going on. */
export const folder = `.cache/bench-${process.pid}`
export const pagesPath = '/bench/'

export async function buildAll(): Promise<void> {
  await build({
    root,
    mode: 'journeys',
    logLevel: 'error',
    build: { outDir: folder, emptyOutDir: true },
  })
  const pages = join(root, 'tools/bench/pages')
  await build({
    configFile: false,
    root: pages,
    envDir: root,
    base: pagesPath,
    mode: 'journeys',
    logLevel: 'error',
    plugins: [vue()],
    resolve: { alias: { '@': join(root, 'src') } },
    build: {
      target: 'es2022',
      outDir: join(root, folder, pagesPath),
      emptyOutDir: true,
      rolldownOptions: {
        input: ['bare', 'requests', 'turns'].map((name) => join(pages, `${name}.html`)),
      },
    },
  })
}
