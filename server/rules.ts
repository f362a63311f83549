/** Rules by which people and tests slow down, break, refuse or change any answer. */
import type { Context, MiddlewareHandler } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { areaState } from './areaState'
import type { Local } from './local'

export interface Rule {
  // Method and path, "*" for any part: "POST /serv/api/v1/songs/*/like", or just "*/like".
  match: string
  /** How often the rule holds; without it until the rules are cleared. */
  times?: number
  delayMs?: number
  /** Ends the connection without an answer. */
  cut?: boolean
  /** Answers with a page, as a broken gateway does. */
  html?: boolean
  http?: number
  /** A refusal in the envelope; `http` still sets the HTTP status. */
  refuse?: { errorKey?: string; msg?: string; status?: number; data?: unknown }
  /** Laid over the `data` of the real answer. */
  data?: Record<string, unknown>
}

export const rules = areaState((): Rule[] => [])

function covers({ match }: Rule, method: string, path: string): boolean {
  const [, wantedMethod, pattern] = /^(?:([A-Z]+) )?(.*)$/.exec(match)!
  const expression = pattern!
    .split('*')
    .map((part) => part.replace(/[.+?^${}()|[\]\\]/g, '\\$&'))
    .join('.*')
  return (!wantedMethod || wantedMethod === method) && new RegExp(`^${expression}$`).test(path)
}

/** Passes through to the caller of `fetch`, who sees what a broken line looks like. */
export class ConnectionCut extends TypeError {}

function cutConnection(context: Context): never {
  const environment = context.env as { incoming?: { socket: { destroy(): void } } } | undefined
  environment?.incoming?.socket.destroy()
  throw new ConnectionCut('fetch failed')
}

export function applyRules(local: Local): MiddlewareHandler {
  return async (context, next) => {
    const { method, path } = context.req
    const known = rules(local)
    const rule = known.find((candidate) => covers(candidate, method, path))
    if (!rule) return next()
    if (rule.times !== undefined) {
      rule.times -= 1
      if (rule.times <= 0) known.splice(known.indexOf(rule), 1)
    }

    if (rule.delayMs) await new Promise((resolve) => setTimeout(resolve, rule.delayMs))
    if (rule.cut) return cutConnection(context)
    const http = (rule.http ?? (rule.refuse || rule.html ? 200 : 500)) as ContentfulStatusCode
    if (rule.html) return context.html('<!doctype html><title>Gateway</title>', http)
    if (rule.refuse) {
      const { errorKey, msg = 'Refused by a rule', status = 40000, data = null } = rule.refuse
      return context.json({ status, msg, errorKey, data }, http)
    }
    if (rule.http !== undefined) return context.json({ status: http, msg: '', data: null }, http)

    await next()
    if (rule.data) {
      const envelope = (await context.res.json()) as { data?: object }
      context.res = context.json({ ...envelope, data: { ...envelope.data, ...rule.data } })
    }
    return undefined
  }
}
