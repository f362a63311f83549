/** Daily check-ins: on how many days in a row each user has made one. */
import { areaState } from '../areaState'
import type { Local } from '../local'
import { CHECK_IN_DAYS } from '../seed/tasks'
import { demoAccount, otherDemoPerson } from '../seed/people'
import { dayOf } from './tasks'
import type { User } from './types'
import { personNamed } from './world'

interface CheckIns {
  days: number
  /** The day of the last check-in, counted as `dayOf` does. */
  lastDay: number
}

const checkIns = areaState((world) => {
  const today = dayOf(world.startedAt)
  return new Map<number, CheckIns>([
    [personNamed(world, demoAccount.person).id, { days: 4, lastDay: today - 1 }],
    [personNamed(world, otherDemoPerson).id, { days: 5, lastDay: today - 4 }],
  ])
})

export function checkInsOf(local: Local, user: User) {
  const { days, lastDay } = checkIns(local).get(user.id) ?? { days: 0, lastDay: 0 }
  const today = dayOf(local.now())
  // A finished streak doesn't break: its reward can be claimed at any time.
  const missed = days > 0 && days < CHECK_IN_DAYS ? Math.max(0, today - lastDay - 1) : 0
  return {
    progress: missed > 0 ? 0 : days,
    previousStreak: missed > 0 ? days : 0,
    missedDays: missed,
    lastDay,
    isDoneToday: lastDay === today,
  }
}

/** Returns the days in a row, and whether the user had checked in today already. */
export function checkIn(local: Local, user: User): { days: number; wasDone: boolean } {
  const { progress, isDoneToday } = checkInsOf(local, user)
  if (isDoneToday || progress >= CHECK_IN_DAYS) return { days: progress, wasDone: isDoneToday }
  checkIns(local).set(user.id, { days: progress + 1, lastDay: dayOf(local.now()) })
  return { days: progress + 1, wasDone: false }
}

/** Starts a new streak after the reward was claimed. */
export function beginCheckInsAnew(local: Local, user: User): void {
  const { lastDay } = checkInsOf(local, user)
  checkIns(local).set(user.id, { days: 0, lastDay })
}
