/** Rules that slow down, break, refuse or change any answer and any socket, for people and tests. */
import { setTimeout } from 'node:timers/promises'
import type { Context, MiddlewareHandler } from 'hono'
import { areaState } from './areaState'
import type { Local } from './local'

export interface Rule {
  // Method and path, with "*" for any part: "POST /serv/api/v1/songs/*/like", or just "*/like". Sockets have the method
  // "WS". Work in the background has the method "JOB", and rules without a method don't apply to it.
  match: string
  /** How often the rule applies; default: until the rules are cleared. */
  times?: number
  /**
   * The rule waits until this many pieces of a stream or messages of a socket have passed. With any other answer, it
   * waits until the server has done the work.
   */
  after?: number
  delayMs?: number
  /** Ends the connection without an answer. */
  cut?: boolean
  /** Answers with a web page, as a broken gateway does. */
  html?: boolean
  http?: number
  /** A refusal in the envelope; `http` still sets the HTTP status. */
  refuse?: { errorKey?: string; msg?: string; status?: number; data?: unknown }
  /** Merged into the `data` of the real answer, or of each message. A list replaces it. */
  data?: Record<string, unknown> | unknown[]
}

export const rules = areaState((): Rule[] => [])

function covers({ match }: Rule, method: string, path: string): boolean {
  const [, wantedMethod, pattern] = /^(?:([A-Z]+) )?(.*)$/.exec(match)!
  const expression = pattern!
    .split('*')
    .map((part) => part.replace(/[.+?^${}()|[\]\\]/g, '\\$&'))
    .join('.*')
  const isMeant = wantedMethod ? wantedMethod === method : method !== 'JOB'
  return isMeant && new RegExp(`^${expression}$`).test(path)
}

/** Finds the rule for a request, and counts it as used. */
export function takeRule(local: Local, method: string, path: string): Rule | undefined {
  const known = rules(local)
  const rule = known.find((candidate) => covers(candidate, method, path))
  if (rule?.times !== undefined) {
    rule.times -= 1
    if (rule.times <= 0) known.splice(known.indexOf(rule), 1)
  }
  return rule
}

export interface Replacement {
  http: number
  type: string
  text: string
}

/** The answer that a rule gives in place of the server, if any. */
export function replacementOf({ html, http, refuse }: Rule): Replacement | undefined {
  if (html) {
    return { http: http ?? 200, type: 'text/html', text: '<!doctype html><title>Gateway</title>' }
  }
  if (!refuse && http === undefined) return undefined
  const { errorKey, msg = 'Refused by a rule', status = 40000, data = null } = refuse ?? {}
  const envelope = refuse ? { status, msg, errorKey, data } : { status: http, msg: '', data: null }
  return { http: http ?? 200, type: 'application/json', text: JSON.stringify(envelope) }
}

/** Merges `data` into the text's `data` if it is JSON; other text stays as it is. */
export function withData(text: string, data: Rule['data']): string {
  if (!data) return text
  try {
    const envelope = JSON.parse(text) as { data?: object }
    const told = Array.isArray(data) ? data : { ...envelope.data, ...data }
    return JSON.stringify({ ...envelope, data: told })
  } catch {
    return text
  }
}

/** Passed on to the caller of `fetch`, who sees it as a broken connection. */
export class ConnectionCut extends TypeError {}

function cutConnection(context: Context): ConnectionCut {
  const environment = context.env as { incoming?: { socket: { destroy(): void } } } | undefined
  environment?.incoming?.socket.destroy()
  return new ConnectionCut('fetch failed')
}

/** Delays, cuts or replaces an answer. Returns undefined if the rule doesn't replace it. */
async function interfere(context: Context, rule: Rule): Promise<Response | undefined> {
  if (rule.delayMs) await setTimeout(rule.delayMs)
  if (rule.cut) throw cutConnection(context)
  const replacement = replacementOf(rule)
  return (
    replacement &&
    new Response(replacement.text, {
      status: replacement.http,
      headers: { 'Content-Type': replacement.type },
    })
  )
}

/** Applies a rule after the first pieces of a stream. If the rule has an answer of its own, that is the last piece. */
function interrupt(context: Context, rule: Rule): TransformStream<Uint8Array, Uint8Array> {
  let left = rule.after ?? 0
  return new TransformStream({
    async transform(piece, stream) {
      if (left-- > 0) return stream.enqueue(piece)
      if (left === -1 && rule.delayMs) await setTimeout(rule.delayMs)
      if (rule.cut) return stream.error(cutConnection(context))
      const replacement = replacementOf(rule)
      stream.enqueue(replacement ? new TextEncoder().encode(replacement.text) : piece)
      if (replacement) stream.terminate()
    },
  })
}

export function applyRules(local: Local): MiddlewareHandler {
  return async (context, next) => {
    const rule = takeRule(local, context.req.method, context.req.path)
    if (!rule) return next()
    const instead = rule.after === undefined && (await interfere(context, rule))
    if (instead) return instead

    await next()
    const answer = context.res
    const replace = (by: Response) => {
      context.res = undefined // drops the old headers, among them the wrong length
      context.res = by
    }
    if (rule.after !== undefined) {
      if (answer.headers.get('Content-Type')?.startsWith('text/event-stream') && answer.body) {
        return replace(new Response(answer.body.pipeThrough(interrupt(context, rule)), answer))
      }
      const late = await interfere(context, rule)
      if (late) return replace(late)
    }
    if (rule.data) replace(context.body(withData(await answer.text(), rule.data), answer))
    return undefined
  }
}
