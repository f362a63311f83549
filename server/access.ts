/** Access to the local server: pages of this machine may call it, and only this machine may control it. */
import type { Context, MiddlewareHandler } from 'hono'

const LOCAL_NAMES = /^(localhost|127(\.\d+){3}|\[::1\]|.+\.localhost)$/

function isLocalAddress(address: string): boolean {
  return URL.canParse(address) && LOCAL_NAMES.test(new URL(address).hostname)
}

/** Returns false for pages of other hosts, even if their domain name points to this machine. */
export function isLocalRequest(address: string, origin?: string): boolean {
  return isLocalAddress(address) && (!origin || isLocalAddress(origin))
}

export const onlyLocalHosts: MiddlewareHandler = async (context, next) => {
  if (!isLocalRequest(context.req.url, context.req.header('Origin'))) {
    return context.text('This server answers pages of this machine only.', 403)
  }
  return next()
}

function remoteAddress(context: Context): string | undefined {
  const environment = context.env as
    | { incoming?: { socket?: { remoteAddress?: string } } }
    | undefined
  return environment?.incoming?.socket?.remoteAddress
}

export const onlyThisMachine: MiddlewareHandler = async (context, next) => {
  const address = remoteAddress(context)
  if (address && !/^(::1|(::ffff:)?127\.)/.test(address)) {
    return context.text('Control is open to this machine only.', 403)
  }
  return next()
}
