/** Honours of the weekly chart. Each is shown for a week, and then moves to the history. */
import type { Local } from '../local'
import { chart } from './ranking'
import type { User } from './types'
import { serverTime } from './views'
import { DAY } from './world'
import { texts } from '../texts'

/**
 * Works out a user's chart honours at each call from the charts of the past six weeks, and keeps
 * no list of them. honorsOf goes back week by week, and honorOf looks up the user in that week's
 * chart and derives the honour's dates from the current Monday.
 */
const WEEK = 7 * DAY
const WEEKS_KEPT = 6
const EIGHT_HOURS = 8 * 3_600_000
/** The first Monday of the calendar, 1970-01-05. */
const FIRST_MONDAY = 4 * DAY - EIGHT_HOURS

const onTheChart = texts(
  'No. {0} on the chart',
  '榜单第 {0} 名',
  'Platz {0} der Charts',
  'المرتبة {0} في القائمة',
)
const heardEverywhere = texts(
  '“{0}” was heard everywhere that week.',
  '那一周，处处都在听《{0}》。',
  '„{0}“ war in jener Woche überall zu hören.',
  'كانت «{0}» تُسمع في كل مكان ذلك الأسبوع.',
)

/**
 * Goes back to the latest Monday midnight at UTC+8, since FIRST_MONDAY has the eight hours taken
 * off. That midnight itself stays unchanged.
 */
const mondayOf = (time: number) => time - ((time - FIRST_MONDAY) % WEEK)

function codeOf(rank: number): string {
  if (rank === 1) return 'wave_champion'
  return rank <= 10 ? 'wave_top10' : 'wave_top100'
}

function honorOf(local: Local, user: User, weeksAgo: number) {
  const place = chart(local.world, weeksAgo).find(({ song }) => song.userId === user.id)
  if (!place) return undefined
  // With weeksAgo 1 this is the current week's Monday, so the honour covers the seven days before
  // it and expires next Monday.
  const awardedAt = mondayOf(local.now()) - (weeksAgo - 1) * WEEK
  return {
    kind: 'wave_rank',
    code: codeOf(place.rank),
    period_key: serverTime(awardedAt - WEEK).slice(0, 10),
    status: weeksAgo === 1 ? 'active' : 'expired',
    title: onTheChart.with(place.rank),
    description: heardEverywhere.with(place.song.title),
    icon_url: '',
    source_rank: place.rank,
    awarded_at: serverTime(awardedAt),
    expires_at: serverTime(awardedAt + WEEK),
  }
}

/** Newest first. Only last week's is still active. */
export function honorsOf(local: Local, user: User) {
  const weeks = Array.from({ length: WEEKS_KEPT }, (_, index) => index + 1)
  // Weeks without a place give an empty array, which flatMap drops.
  return weeks.flatMap((weeksAgo) => honorOf(local, user, weeksAgo) ?? [])
}
