/**
 * The local server: plays every server that the app talks to, in development and in tests. All data
 * lives in memory; a restart is a clean slate.
 */
import type { Server } from 'node:http'
import { Hono } from 'hono'
import { onlyLocalHosts } from './access'
import { answerRefusal, Refusal } from './answers'
import { accountRoutes } from './areas/account'
import { adRoutes } from './areas/ads'
import { bindingRoutes } from './areas/binding'
import { configRoutes } from './areas/config'
import { controlRoutes } from './areas/control'
import { deviceRoutes } from './areas/device'
import { coverLinkRoutes, downloadRoutes } from './areas/downloads'
import { logRoutes } from './areas/logs'
import { lyricsRoutes } from './areas/lyrics'
import { membershipRoutes } from './areas/membership'
import { minorModeRoutes } from './areas/minorMode'
import { neighbourRoutes } from './areas/neighbours'
import { objectStoreRoutes } from './areas/objectStore'
import { mediaRoutes } from './areas/media'
import { playlistRoutes } from './areas/playlists'
import { signInRoutes } from './areas/signIn'
import { PushLine, simulationRoutes } from './areas/simulation'
import { siteRoutes } from './areas/site'
import { socialRoutes } from './areas/social'
import { songExtraRoutes } from './areas/songExtras'
import { songListRoutes } from './areas/songLists'
import { songRoutes } from './areas/songs'
import { updatePackageRoutes } from './areas/updatePackages'
import type { Local } from './local'
import { applyRules, ConnectionCut } from './rules'
import { demoAccount } from './seed/people'
import { createSigning } from './signatures'
import { createWorld } from './world/world'

export interface LocalServerOptions {
  /** The server's clock; tests move it to let codes expire. */
  now?: () => number
  /** Where the demo account and the sent codes are told; the console unless given. */
  log?: (line: string) => void
  /** Whether requests must be signed as the app signs them. */
  checkSignatures?: boolean
}

export interface LocalServer {
  /** `environment` is what the HTTP adapter knows of the connection. */
  fetch(request: Request, environment?: object): Response | Promise<Response>
  attachSockets(server: Server): void
}

export function createLocalServer(options: LocalServerOptions = {}): LocalServer {
  const now = options.now ?? Date.now
  const local: Local = { world: createWorld(now()), now, log: options.log ?? console.log }
  const signing = createSigning(local)
  const pushes = new PushLine()

  const api = new Hono()
  if (options.checkSignatures ?? true) api.use('*', signing.check)
  for (const area of [
    signing.routes,
    configRoutes(),
    signInRoutes(local),
    accountRoutes(local),
    bindingRoutes(local),
    songListRoutes(local),
    songRoutes(local),
    lyricsRoutes(local),
    downloadRoutes(local),
    songExtraRoutes(local),
    socialRoutes(local),
    playlistRoutes(local),
    membershipRoutes(local),
    deviceRoutes(local),
    adRoutes(local),
    minorModeRoutes(local),
    neighbourRoutes(local),
  ]) {
    api.route('/v1', area)
  }
  api.route('/', coverLinkRoutes(local))

  const app = new Hono()
  app.use('*', onlyLocalHosts)
  app.route('/control', controlRoutes(local, pushes))
  app.use('*', applyRules(local))
  app.route('/serv/api', api)
  app.route('/media/packages', updatePackageRoutes())
  app.route('/media', mediaRoutes(local))
  app.route('/store', objectStoreRoutes(local))
  app.route('/h5', siteRoutes())
  app.route('/log', logRoutes(local))
  app.route('/simulation', simulationRoutes(local))
  app.notFound((context) => answerRefusal(context, new Refusal('NOT_FOUND', { http: 404 })))
  app.onError((error, context) => {
    if (error instanceof ConnectionCut) throw error
    if (error instanceof Refusal) return answerRefusal(context, error)
    local.log(`${context.req.method} ${context.req.path} failed: ${error.stack}`)
    return answerRefusal(context, new Refusal('SERVER_FAILED', { http: 500 }))
  })

  const { email, phone, password } = demoAccount
  local.log(`Log in with ${email} or +86 ${phone}, password "${password}".`)
  return {
    fetch: (request, environment) => app.fetch(request, environment),
    attachSockets: (server) => pushes.attach(server),
  }
}
