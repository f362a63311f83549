/** An area of the server: a file of `areas/`, whose default export says which paths it answers. */
import type { Hono } from 'hono'
import type { Local } from './local'
import type { SocketHandler } from './sockets'

export const API = '/serv/api/v1'

export interface Area {
  path: string
  routes(local: Local): Hono
  /** Handlers of web sockets, by their path below the area's path. */
  sockets: Record<string, SocketHandler>
}

export function area(path: string, routes: Area['routes'], sockets: Area['sockets'] = {}): Area {
  return { path, routes, sockets }
}
