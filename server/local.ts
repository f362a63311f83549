/** What the areas of the local server share: its data, its clock and its voice. */
import { createHash, randomBytes } from 'node:crypto'
import type { Context } from 'hono'
import { Refusal } from './answers'
import type { User } from './world/types'
import type { World } from './world/world'

export interface Local {
  /** All data. A reset puts a new world here, so nobody keeps it across requests. */
  world: World
  now(): number
  log(line: string): void
}

export function sha256(text: string): string {
  return createHash('sha256').update(text).digest('hex')
}

/** Signs a user in on one more phone. */
export function newToken({ world }: Local, user: User): string {
  const token = randomBytes(32).toString('hex')
  world.tokens.set(token, user.id)
  return token
}

export function tokenOf(context: Context): string {
  return /^Bearer (.+)$/.exec(context.req.header('Authorization') ?? '')?.[1] ?? ''
}

/** The signed-in user of a request, or nothing for a guest and for a token that no longer holds. */
export function userOf(local: Local, context: Context): User | undefined {
  const id = local.world.tokens.get(tokenOf(context))
  return id ? local.world.users.get(id) : undefined
}

export function requireUser(local: Local, context: Context): User {
  const user = userOf(local, context)
  if (!user) throw new Refusal('NOT_SIGNED_IN', { http: 401 })
  return user
}
