/** Every user's progress with the tasks of `seed/tasks.ts`, and the sessions of tasks that ask for time on a page. */
import { randomBytes } from 'node:crypto'
import { areaState } from '../areaState'
import type { Local } from '../local'
import { demoAccount } from '../seed/people'
import { taskTexts, type TaskText } from '../seed/tasks'
import type { User } from './types'
import { DAY, personNamed } from './world'

const EIGHT_HOURS = 8 * 3_600_000
const SESSION_MS = 30 * 60_000
/** The most time that counts between two heartbeats. If the next one comes later, the user was away. */
const LONGEST_BEAT_MS = 10_000

/** Counts days in the server's time zone. */
export const dayOf = (time: number): number => Math.floor((time + EIGHT_HOURS) / DAY)
/** Weeks begin on Monday; day 0 was a Thursday. */
const weekOf = (time: number): number => Math.floor((dayOf(time) + 3) / 7)

function periodOf({ category }: TaskText, now: number): number {
  if (category === 'daily') return dayOf(now)
  return category === 'weekly' ? weekOf(now) : 0
}

export interface Standing {
  progress: number
  isClaimed: boolean
  /** The day or week that the progress counts for. */
  period: number
}

const standings = areaState((world) => {
  const { id } = personNamed(world, demoAccount.person)
  const begun = taskTexts.map((task): [string, Standing] => {
    const { progress = 0, isClaimed = false } = task.start ?? {}
    return [task.code, { progress, isClaimed, period: periodOf(task, world.startedAt) }]
  })
  return new Map([[id, new Map(begun)]])
})

export function standingIn(local: Local, user: User, task: TaskText): Standing {
  const own = standings(local).get(user.id) ?? new Map<string, Standing>()
  standings(local).set(user.id, own)
  const period = periodOf(task, local.now())
  const known = own.get(task.code)
  if (known?.period === period) return known
  const fresh = { progress: 0, isClaimed: false, period }
  own.set(task.code, fresh)
  return fresh
}

export function isLocked(local: Local, user: User, { after }: TaskText): boolean {
  const before = taskTexts.find(({ code }) => code === after)
  return before !== undefined && !standingIn(local, user, before).isClaimed
}

export interface TaskSession {
  token: string
  task: TaskText
  endsAt: number
  stayedMs: number
  lastBeatAt?: number
}

/** Each user has one session at most: a new one replaces the last. */
const sessions = areaState(() => new Map<number, TaskSession>())

export function startSession(local: Local, user: User, task: TaskText): TaskSession {
  const token = randomBytes(24).toString('hex')
  const session = { token, task, endsAt: local.now() + SESSION_MS, stayedMs: 0 }
  sessions(local).set(user.id, session)
  return session
}

export function sessionOf(local: Local, user: User, token = ''): TaskSession | undefined {
  const session = sessions(local).get(user.id)
  return session?.token === token && session.endsAt > local.now() ? session : undefined
}

export const closeSession = (local: Local, user: User) => void sessions(local).delete(user.id)

/** Reports that the user is still on the page, or has just left it. */
export function beat(local: Local, user: User, session: TaskSession, hasLeft: boolean): void {
  const now = local.now()
  const { task, lastBeatAt = now } = session
  session.stayedMs = hasLeft
    ? 0
    : session.stayedMs + Math.min(LONGEST_BEAT_MS, Math.max(0, now - lastBeatAt))
  session.lastBeatAt = hasLeft ? undefined : now
  if (stayedSeconds(session) >= task.target) standingIn(local, user, task).progress = task.target
}

/** Rounded, because heartbeats come a little early or late. */
export const stayedSeconds = ({ stayedMs }: TaskSession) => Math.round(stayedMs / 1000)

/** Actions that also count as "social_interaction". */
const social = new Set(['song_liked', 'comment_created', 'creator_followed'])

/** Counts an action for all tasks that ask for it. Tasks that ask for time on a page use `beat` instead. */
export function countAction(local: Local, user: User | undefined, action: string): void {
  if (!user) return
  for (const task of taskTexts) {
    const isMeant =
      task.action === action || (task.action === 'social_interaction' && social.has(action))
    if (!isMeant || isLocked(local, user, task)) continue
    const standing = standingIn(local, user, task)
    standing.progress = Math.min(task.target, standing.progress + 1)
  }
}
