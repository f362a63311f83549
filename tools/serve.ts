/** Serves the app and its local server on one port, from the sources or from a finished build. */
import { existsSync } from 'node:fs'
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono, type MiddlewareHandler } from 'hono'
import { createServer as createVite } from 'vite'
import { createLocalServer, type LocalServer } from '../server/app'

const FIRST_PORT = 5173
const PORTS_TO_TRY = 20
const serverPaths = /^\/(serv|agent|log|media|store|simulation|control|h5)(\/|$|\?)/

type Listener = (request: IncomingMessage, response: ServerResponse) => void

export interface ServeOptions {
  /** "source" compiles on the fly and follows changes, "build" serves the folder that Vite wrote. */
  from: 'source' | 'build'
  folder?: string
  /** If the given port is busy, serving fails. Without one, the next free port is used. */
  port?: number
  /** Reloads open pages when the sources change. */
  watch?: boolean
  /** Factor for the duration of the server's work: 1 is as long as users wait, 0 takes no time. */
  pace?: number
  /** Called with every answer of the local server. */
  onAnswer?: (answer: Response) => void
}

export interface RunningApp {
  address: string
  local: LocalServer
  close(): Promise<void>
}

async function listen(server: Server, wanted: number | undefined): Promise<number> {
  const first = wanted ?? FIRST_PORT
  const last = wanted === undefined ? first + PORTS_TO_TRY - 1 : first
  for (let port = first; port <= last; port++) {
    const error = await new Promise<NodeJS.ErrnoException | undefined>((resolve) => {
      server.once('error', resolve)
      server.listen(port, 'localhost', () => {
        server.off('error', resolve)
        resolve(undefined)
      })
    })
    if (!error) return (server.address() as AddressInfo).port
    if (error.code !== 'EADDRINUSE') throw error
  }
  throw new Error(
    wanted === undefined
      ? `Ports ${first} to ${last} are all in use. Choose one with PORT=…`
      : `Port ${wanted} is in use. Stop what runs there, or choose another with PORT=…`,
  )
}

/** Serves a build as the README says. `index.html` gets the headers in addition. */
export function siteOf(folder: string, headers: Record<string, string> = {}): Hono {
  const page = `${folder}/index.html`
  if (!existsSync(page)) throw new Error(`There is no build in "${folder}".`)
  const site = new Hono()
  site.use('/assets/*', async (context, next) => {
    await next()
    if (context.res.ok) context.header('Cache-Control', 'public, max-age=31536000, immutable')
  })
  const sendPage: MiddlewareHandler = (context, next) => {
    for (const [name, value] of Object.entries({ 'Cache-Control': 'no-cache', ...headers })) {
      context.header(name, value)
    }
    return serveStatic({ path: page, precompressed: true })(context, next)
  }
  for (const path of ['/', '/index.html', '/pages/*']) site.get(path, sendPage)
  site.use('*', serveStatic({ root: folder, precompressed: true }))
  return site
}

export async function serveApp(options: ServeOptions): Promise<RunningApp> {
  const local = createLocalServer({ pace: options.pace })
  const answerLocal = getRequestListener(async (request, env) => {
    const answer = await local.fetch(request, env)
    options.onAnswer?.(answer)
    return answer
  })
  let answerApp: Listener
  const server = createServer((request, response) => {
    const answer = serverPaths.test(request.url ?? '/') ? answerLocal : answerApp
    void answer(request, response)
  })
  local.attachSockets(server)

  let closeVite = async () => {}
  if (options.from === 'source') {
    const watched = options.watch ?? true
    const vite = await createVite({
      appType: 'spa',
      server: {
        middlewareMode: true,
        hmr: watched ? { server } : false,
        watch: watched ? undefined : null,
      },
    })
    answerApp = vite.middlewares
    closeVite = () => vite.close()
  } else {
    answerApp = getRequestListener(siteOf(options.folder ?? 'dist').fetch)
  }

  const port = await listen(server, options.port)
  return {
    address: `http://localhost:${port}`,
    local,
    async close() {
      await closeVite()
      server.closeAllConnections()
      await new Promise((resolve) => server.close(resolve))
    },
  }
}
