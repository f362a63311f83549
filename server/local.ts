/** Shared by all areas of the local server: the data, the clock and the log. */
import { createHash, randomBytes } from 'node:crypto'
import { setTimeout } from 'node:timers/promises'
import type { Context } from 'hono'
import { Refusal } from './answers'
import type { User } from './world/types'
import type { World } from './world/world'

export interface Local {
  /** All data. A reset replaces it, so don't keep it across requests. */
  world: World
  now(): number
  log(line: string): void
  /** Factor for all waiting times: 1 waits as long as a real server, 0 not at all. */
  pace: number
}

/** Waits where a real server would take its time. */
export async function pause({ pace }: Local, ms: number): Promise<void> {
  if (pace > 0) await setTimeout(ms * pace)
}

export function sha256(text: string): string {
  return createHash('sha256').update(text).digest('hex')
}

/** Signs the user in on another phone, and returns its token. */
export function newToken({ world }: Local, user: User): string {
  const token = randomBytes(32).toString('hex')
  world.tokens.set(token, user.id)
  return token
}

const tokenIn = (authorization = '') => /^Bearer (.+)$/.exec(authorization)?.[1] ?? ''

export function tokenOf(context: Context): string {
  return tokenIn(context.req.header('Authorization'))
}

/** The user signed in with "Bearer …"; undefined for guests and for expired tokens. */
export function userBehind({ world }: Local, authorization: string | undefined): User | undefined {
  const id = world.tokens.get(tokenIn(authorization))
  return id ? world.users.get(id) : undefined
}

export function userOf(local: Local, context: Context): User | undefined {
  return userBehind(local, context.req.header('Authorization'))
}

export function requireUser(local: Local, context: Context): User {
  const user = userOf(local, context)
  if (!user) throw new Refusal('NOT_SIGNED_IN', { http: 401 })
  return user
}
