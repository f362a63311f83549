/** The tasks centre: its cards, checking in, rewards, and the time that users spend on a task's page. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { bodyOf } from '../fields'
import { requireUser, tokenOf, type Local } from '../local'
import {
  CHECK_IN,
  CHECK_IN_DAYS,
  checkInRewards,
  type TaskReward,
  type TaskText,
  taskTexts,
} from '../seed/tasks'
import { badgeOf, giveBadge } from '../world/badges'
import { beginCheckInsAnew, checkIn, checkInsOf } from '../world/checkIns'
import { grantCredits } from '../world/credits'
import { grantEvidenceCredits } from '../world/evidenceCredits'
import { proofs } from '../world/proofs'
import {
  beat,
  closeSession,
  countAction,
  isLocked,
  sessionOf,
  standingIn,
  startSession,
  stayedSeconds,
} from '../world/tasks'
import type { User } from '../world/types'
import { audioUrl, serverTime, songsOf } from '../world/views'
import { DAY } from '../world/world'
import { tierLevelOf } from '../world/membership'
import { type Text, texts } from '../texts'

const NOTHING_TO_CLAIM = [
  'TASK_NOT_CLAIMABLE',
  texts(
    'This reward was taken already, or isn’t earned yet',
    '该奖励已领取或尚未完成',
    'Diese Belohnung hast du schon oder noch nicht verdient',
    'أُخذت هذه المكافأة من قبل أو لم تُكتسب بعد',
  ),
] as const
const TASK_LOCKED = [
  'TASK_LOCKED',
  texts(
    'This task isn’t open yet',
    '该任务尚未开放',
    'Diese Aufgabe ist noch nicht offen',
    'هذه المهمة غير متاحة بعد',
  ),
] as const
const SESSION_OVER = [
  'TASK_SESSION_OVER',
  texts(
    'The task has to be started again',
    '请重新开始任务',
    'Die Aufgabe muss neu begonnen werden',
    'يجب بدء المهمة من جديد',
  ),
] as const

const checkInTitle = texts(
  'Seven days of music',
  '七天有音乐',
  'Sieben Tage Musik',
  'سبعة أيام من الموسيقى',
)
const forTask = texts('Task: {0}', '任务：{0}', 'Aufgabe: {0}', 'مهمة: {0}')
const opensAfter = texts('After “{0}”', '完成“{0}”后开放', 'Nach „{0}“', 'بعد «{0}»')

/**
 * Rewards in the form that clients read. The cards and the answers to both claims use it, so a
 * reward looks the same before and after it is paid.
 */
const rewardRecords = (rewards: TaskReward[]) =>
  rewards.map(({ type, amount, badge = '' }) => {
    const given = badgeOf(badge)
    // Levels count from 1 and the list from 0, so level 3 takes its title from index 2. Without a
    // title the record's badge is null.
    const title = given?.series.levels[given.level - 1]?.title
    return {
      reward_type: type,
      reward_amount: amount,
      badge: title ? { code: badge, title } : null,
    }
  })

/**
 * Hands out rewards without asking whether they are due. Callers have to check that first, and
 * record the claim before they call. The title is that of the task or the check-ins, and names the
 * source in the user's records.
 */
function pay(local: Local, user: User, title: Text, rewards: TaskReward[]): void {
  for (const { type, amount, badge = '' } of rewards) {
    if (type === 'badge') giveBadge(local, user, badge)
    if (type === 'evidence') {
      grantEvidenceCredits(local, user.id, { amount, source: 'task_reward', name: title })
    }
    if (type === 'credit') {
      // One reading of the clock serves both times, so the credits last exactly 30 days from the
      // moment they are granted.
      const at = local.now()
      const text = forTask.with(title)
      grantCredits(user, { source: 'task_reward', text, amount, at, expiresAt: at + 30 * DAY })
    }
  }
}

/**
 * The order of the tests decides: a claimed task stays 'claimed' whether or not it is open, and a
 * locked one is 'unavailable' even if its target is reached.
 */
function statusOf(isOpen: boolean, isDone: boolean, isClaimed: boolean): string {
  if (isClaimed) return 'claimed'
  if (!isOpen) return 'unavailable'
  return isDone ? 'completed' : 'in_progress'
}

/** The task for proofs opens the user's newest song without a proof. */
function destinationOf(local: Local, user: User, { destination }: TaskText) {
  // Other tasks keep their destination as it is, and a task without one gets null.
  if (destination?.code !== 'evidence') return destination ?? null
  const song = songsOf(local.world, user)
    .toSorted((a, b) => b.createdAt - a.createdAt)
    .find(({ id }) => !proofs(local).has(id))
  // With no song left to prove, the page opens without a song chosen.
  if (!song) return destination
  // URLSearchParams escapes titles and addresses, which may hold characters such as & or spaces.
  const query = new URLSearchParams({
    song_id: String(song.id),
    song_name: song.title,
    song_cover: song.coverUrl,
    song_audio: audioUrl(song),
    is_member: song.madeAsMember ? '1' : '0',
  })
  // Makes a copy, because the destination belongs to the task texts that all users share. The '?'
  // requires that the address there has no query of its own.
  return { ...destination, url: `${destination.url}?${query}` }
}

/**
 * A card joins the fixed text of a task with the user's standing in it. A reward can be claimed
 * when the task is open, the target is reached and nothing was claimed yet. The percentage is
 * rounded down, so 2 of 3 gives 66 and 100 appears only once the target is reached.
 */
function taskCard(local: Local, user: User, task: TaskText) {
  const { progress, isClaimed } = standingIn(local, user, task)
  const isOpen = !isLocked(local, user, task)
  const isDone = progress >= task.target
  // The task that has to be done first, if there is one. Its title goes into the text for a locked
  // card.
  const before = taskTexts.find(({ code }) => code === task.after)
  return {
    code: task.code,
    round: 1,
    card_role: 'task',
    task_version: 1,
    audience_type: 'all',
    title: task.title,
    description: task.description,
    category: task.category,
    action_type: task.action,
    status: statusOf(isOpen, isDone, isClaimed),
    claimable: isOpen && isDone && !isClaimed,
    can_progress: isOpen && !isDone,
    progress,
    target: task.target,
    progress_percent: Math.floor((progress / task.target) * 100),
    progress_mode: 'direct',
    rewards: rewardRecords(task.rewards),
    destination: destinationOf(local, user, task),
    display_config: before ? { locked_text: opensAfter.with(before.title) } : {},
    pending_reward_count: isDone && !isClaimed ? 1 : 0,
    repeat_limit_reached: false,
    next_round_at: '',
  }
}

/**
 * Has the same shape as the other cards, plus fields about the streak. The status is never
 * 'claimed', since a claim begins the count anew. Checking in is possible once a day until the
 * target is reached; after that the reward has to be claimed first.
 */
function checkInCard(local: Local, user: User) {
  const { progress, previousStreak, missedDays, lastDay, isDoneToday } = checkInsOf(local, user)
  const isDone = progress >= CHECK_IN_DAYS
  // The last check-in is kept as a day number. Multiplied by DAY it gives the milliseconds for a
  // date, whose first ten characters are the day in UTC; a day number of 0 gives an empty string.
  return {
    code: CHECK_IN,
    round: 1,
    card_role: 'task',
    task_version: 1,
    audience_type: 'all',
    title: checkInTitle,
    description: texts('Come by every day', '每天来一次', 'Schau jeden Tag vorbei', 'مُرّ كل يوم'),
    category: 'daily',
    action_type: 'task_center_checkin_day',
    status: isDone ? 'completed' : 'in_progress',
    claimable: isDone,
    can_progress: !isDone && !isDoneToday,
    progress,
    target: CHECK_IN_DAYS,
    progress_percent: Math.floor((progress / CHECK_IN_DAYS) * 100),
    progress_mode: 'direct',
    rewards: rewardRecords(checkInRewards),
    destination: null,
    display_config: { hero_enabled: true },
    pending_reward_count: isDone ? 1 : 0,
    repeat_limit_reached: false,
    next_round_at: '',
    checked_in_today: isDoneToday,
    streak_broken: missedDays > 0,
    previous_streak: previousStreak,
    missed_days: missedDays,
    last_checkin_date: lastDay ? new Date(lastDay * DAY).toISOString().slice(0, 10) : '',
  }
}

export default area(API, (local) => {
  const routes = new Hono()

  const taskOf = (context: Context): TaskText => {
    const task = taskTexts.find(({ code }) => code === context.req.param('code'))
    if (!task) throw new Refusal('NOT_FOUND', { status: 404 })
    return task
  }

  routes.get('/tasks', (context) => {
    // Guests get an answer instead of a refusal, so this test has to come before requireUser.
    if (!tokenOf(context)) return answer(context, { visible: false, visibility_reason: 'guest' })
    const user = requireUser(local, context)
    // Counted before the cards are built, so that they can show the progress this visit brings.
    countAction(local, user, 'daily_login')
    return answer(context, {
      visible: true,
      visibility_reason: '',
      experiment: null,
      audience_context: {
        membership_state: tierLevelOf(local, user.id) > 0 ? 'active' : 'none',
        account_age_day: Math.floor((local.now() - user.createdAt) / DAY),
      },
      tasks: [checkInCard(local, user), ...taskTexts.map((task) => taskCard(local, user, task))],
    })
  })

  routes.post('/tasks/:code/start', (context) => {
    const user = requireUser(local, context)
    const task = taskOf(context)
    // Refused before a session starts, so time can't be collected for a locked task.
    if (isLocked(local, user, task)) throw new Refusal(TASK_LOCKED)
    const { token, endsAt } = startSession(local, user, task)
    return answer(context, {
      destination: destinationOf(local, user, task),
      session_token: token,
      expires_at: serverTime(endsAt),
    })
  })

  routes.post(`/tasks/${CHECK_IN}/check-in`, (context) => {
    // Checking in again on the same day is no error: the answer says so in already_checked_in.
    const { days, wasDone } = checkIn(local, requireUser(local, context))
    return answer(context, {
      progress: days,
      completed: days >= CHECK_IN_DAYS,
      already_checked_in: wasDone,
    })
  })

  // Has to be registered before the claim route with :code, which matches this path too: Hono
  // takes the handler that was registered first.
  routes.post(`/tasks/${CHECK_IN}/claim`, (context) => {
    const user = requireUser(local, context)
    if (checkInsOf(local, user).progress < CHECK_IN_DAYS) throw new Refusal(NOTHING_TO_CLAIM)
    // Check-ins have no mark for a claimed reward. What keeps a second claim from paying is that
    // the count starts over, so this comes before the payment.
    beginCheckInsAnew(local, user)
    pay(local, user, checkInTitle, checkInRewards)
    return answer(context, {
      rewards: rewardRecords(checkInRewards),
      current_credit: user.credit,
    })
  })

  routes.post('/tasks/:code/claim', (context) => {
    const user = requireUser(local, context)
    const task = taskOf(context)
    const standing = standingIn(local, user, task)
    // Progress alone isn't enough: a task that is still locked pays nothing, even with its target
    // reached.
    const isEarned = !isLocked(local, user, task) && standing.progress >= task.target
    if (!isEarned || standing.isClaimed) throw new Refusal(NOTHING_TO_CLAIM)
    // Relies on standingIn returning the stored record, as the mark is set directly on it. It is
    // set before paying, with no await since the check, so two claims can't both get through.
    standing.isClaimed = true
    pay(local, user, task.title, task.rewards)
    return answer(context, { rewards: rewardRecords(task.rewards), current_credit: user.credit })
  })

  routes.post('/task-sessions/heartbeat', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    const session = sessionOf(local, user, fields.text('session_token'))
    // A heartbeat counts for the page that the task sends users to. One from another page is
    // refused just like one for an unknown session, and the user has to start again.
    if (!session || session.task.destination?.code !== fields.text('page_code')) {
      throw new Refusal(SESSION_OVER)
    }
    // Recorded before the seconds are read, so the answer includes this heartbeat. The last
    // argument tells whether the user is leaving the page.
    beat(local, user, session, fields.text('lifecycle') === 'leave')
    const seconds = stayedSeconds(session)
    // For tasks with a session the target is a number of seconds: with a target of 30, 29 seconds
    // are not enough and 30 are.
    return answer(context, {
      continuous_seconds: seconds,
      required_seconds: session.task.target,
      completed: seconds >= session.task.target,
    })
  })
  // Needs no session token, since the session is found through the user.
  routes.post('/task-sessions/close', (context) => {
    closeSession(local, requireUser(local, context))
    return answer(context)
  })
  return routes
})
