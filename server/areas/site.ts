/** The website, which the app shows inside itself: the files of `public/h5`. */
import { readFile } from 'node:fs/promises'
import { extname, join, sep } from 'node:path'
import { fileURLToPath } from 'node:url'
import { Hono } from 'hono'
import { Refusal } from '../answers'

const folder = fileURLToPath(new URL('../../public/h5', import.meta.url))

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.txt': 'text/plain; charset=utf-8',
}

/** The file of a path, which stays inside the folder however the path is written. */
export function fileOf(path: string): string | undefined {
  try {
    const file = join(folder, decodeURIComponent(path))
    return file.startsWith(folder + sep) && !file.includes('\0') ? file : undefined
  } catch {
    return undefined
  }
}

export function siteRoutes(): Hono {
  const routes = new Hono()
  // Behind the "#", as the app takes what stands before it for facts about the phone.
  routes.get('/pages/legal/:page', (context) => {
    const page = context.req.param('page')
    return context.redirect(`/#legal/${page}${new URL(context.req.url).search}`)
  })
  // The hand-off page takes this server for the one of the tests.
  routes.get('/handoff-settings.js', (context) => {
    const { origin, host } = new URL(context.req.url)
    const settings = JSON.stringify({ test: { origin, site: host } })
    return context.body(`window.handoffSettings = ${settings}`, 200, {
      'Content-Type': types['.js']!,
    })
  })
  routes.get('/*', async (context) => {
    const file = fileOf(context.req.path.replace(/^\/h5/, ''))
    for (const name of file ? [file, `${file}.html`] : []) {
      const content = await readFile(name).catch(() => undefined)
      if (!content) continue
      return context.body(new Uint8Array(content), 200, {
        'Content-Type': types[extname(name)] ?? 'application/octet-stream',
        'Cache-Control': 'no-store',
      })
    }
    throw new Refusal('NOT_FOUND', { http: 404 })
  })
  return routes
}
