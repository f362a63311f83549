/**
 * The local server: plays every server that the app talks to, in development and in tests. All data
 * lives in memory; a restart is a clean slate.
 */
import { readdirSync } from 'node:fs'
import type { Server } from 'node:http'
import { Hono } from 'hono'
import { onlyLocalHosts } from './access'
import { answerRefusal, Refusal } from './answers'
import { API, type Area } from './area'
import { controlRoutes } from './control'
import { refusalFor } from './guard'
import type { Local } from './local'
import { applyRules, ConnectionCut } from './rules'
import { demoAccount } from './seed/people'
import { createSigning } from './signatures'
import { attachSockets } from './sockets'
import { createWorld } from './world/world'

const areaNames = readdirSync(new URL('areas', import.meta.url))
  .filter((file) => !file.endsWith('.test.ts'))
  .map((file) => file.replace('.ts', ''))
const areas: Area[] = await Promise.all(
  areaNames.map(async (name) => (await import(`./areas/${name}.ts`)).default),
)

export interface LocalServerOptions {
  /** The server's clock; tests move it to let codes expire. */
  now?: () => number
  /** Prints the demo account and the sent codes; default: to the console. */
  log?: (line: string) => void
  /** Refuses requests that aren't signed as the app signs them. */
  checkSignatures?: boolean
  /** 0 skips the pauses that a real server would make; default: 1. */
  pace?: number
}

export interface LocalServer {
  /** `environment` holds the HTTP adapter's facts about the connection. */
  fetch(request: Request, environment?: object): Response | Promise<Response>
  attachSockets(server: Server): void
}

export function createLocalServer(options: LocalServerOptions = {}): LocalServer {
  const { now = Date.now, log = console.log, pace = 1 } = options
  const local: Local = { world: createWorld(now()), now, log, pace }
  const signing = createSigning(local)

  const app = new Hono()
  app.use('*', onlyLocalHosts)
  app.route('/control', controlRoutes(local))
  app.use('*', applyRules(local))
  if (options.checkSignatures ?? true) app.use(`${API}/*`, signing.check)
  app.route(API, signing.routes)
  // Longest paths first: "/media" answers everything that "/media/packages" doesn't.
  for (const { path, routes } of areas.toSorted((a, b) => b.path.length - a.path.length)) {
    app.route(path, routes(local))
  }
  app.notFound((context) => answerRefusal(context, new Refusal('NOT_FOUND', { http: 404 })))
  app.onError((error, context) => {
    if (error instanceof ConnectionCut) throw error
    const { method, path } = context.req
    return answerRefusal(context, refusalFor(local, `${method} ${path}`, error))
  })

  const { email, phone, password } = demoAccount
  local.log(`Log in with ${email} or +86 ${phone}, password "${password}".`)
  return {
    fetch: (request, environment) => app.fetch(request, environment),
    attachSockets: (server) => attachSockets(server, local, areas),
  }
}
