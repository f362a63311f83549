/** The website, which the app shows in a frame: the files of `site/`, and a campaign page. */
import { readFile } from 'node:fs/promises'
import { extname, join, sep } from 'node:path'
import { fileURLToPath } from 'node:url'
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { sendSample } from '../world/certificates'

const folder = fileURLToPath(new URL('../../site', import.meta.url))

const songWeek = new URL('../seed/song-week.html', import.meta.url)

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.txt': 'text/plain; charset=utf-8',
}

/** Returns the file for a path, or undefined if the path leads out of the website's folder. */
export function fileOf(path: string): string | undefined {
  try {
    const file = join(folder, decodeURIComponent(path))
    return file.startsWith(folder + sep) && !file.includes('\0') ? file : undefined
  } catch {
    return undefined
  }
}

export default area('/h5', () => {
  const routes = new Hono()
  // Paths under /pages belong to the app itself.
  routes.get('/pages/*', (context) => {
    const { pathname, search } = new URL(context.req.url)
    return context.redirect(pathname.replace(/^\/h5/, '') + search)
  })
  routes.get('/licenses.txt', (context) => context.redirect('/licenses.txt'))
  routes.get('/banners/:file', (context) =>
    context.redirect(`/media/banners/${encodeURIComponent(context.req.param('file'))}`),
  )
  // Lets `auth-handoff.html` accept visitors from this server, and sign them in here.
  routes.get('/handoff-settings.js', (context) => {
    const { origin, host } = new URL(context.req.url)
    const settings = JSON.stringify({ test: { origin, site: host } })
    return context.body(`window.handoffSettings = ${settings}`, 200, {
      'Content-Type': types['.js']!,
    })
  })
  routes.get('/song-week.html', async (context) => context.html(await readFile(songWeek, 'utf8')))
  // A real site redirects from here to the partner's own policy.
  routes.get('/partners/:name{[a-z-]+}', (context) => {
    const name = context.req.param('name')
    return context.html(
      `<!doctype html><meta name="viewport" content="width=device-width"><title>${name}</title>` +
        `<style>body{margin:3rem 1.25rem;background:#000;color:#f5f5f5;font:1rem/1.5 sans-serif}</style>` +
        `<h1>${name}</h1><p>On the real site, this address leads to the partner’s privacy policy.`,
    )
  })
  routes.get('/growth/blockchain/evidence_sample.jpg', sendSample)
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
})
