/** Greeting, attachment permissions and daily credits for the pages on which songs are created. */
import { Hono } from 'hono'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, queryOf } from '../fields'
import { type Local, requireUser } from '../local'
import { dailyTasks, grantCredits } from '../world/credits'
import type { User } from '../world/types'
import { DAY } from '../world/world'
import { tierLevelOf } from '../world/membership'
import { membershipAction } from './sessions'
import { type Text, texts } from '../texts'

const DAILY_CREDITS = 10
const VALID_DAYS = 7
const HOUR = 3_600_000

const ALREADY_CLAIMED: OwnRefusal = [
  'DAILY_TASK_CLAIMED',
  texts(
    'You have today’s credits already',
    '今天的积分已领取',
    'Die Credits für heute hast du schon',
    'لديك أرصدة اليوم بالفعل',
  ),
]

/** The day on which each user last claimed the credits. */
const claims = areaState(() => new Map<number, string>())

/**
 * Expects an hour from 0 to 23, and each limit belongs to the next greeting: 4 is "Still up?", 5
 * is morning, 12 afternoon and 18 evening.
 */
function greetingAt(hour: number): Text {
  if (hour < 5) return texts('Still up?', '夜深了', 'Noch wach?', 'ما زلت مستيقظًا؟')
  if (hour < 12) return texts('Good morning', '早上好', 'Guten Morgen', 'صباح الخير')
  if (hour < 18) return texts('Good afternoon', '下午好', 'Guten Tag', 'نهارك سعيد')
  return texts('Good evening', '晚上好', 'Guten Abend', 'مساء الخير')
}

const quickCreate = texts('Quick create', '快速创作', 'Schnell erstellen', 'إنشاء سريع')
const forMembers = texts(
  'Songs from your own sounds and videos come with a membership',
  '开通会员后可使用音频和视频',
  'Lieder aus eigenen Tönen und Videos gibt es mit einer Mitgliedschaft',
  'الأغاني من أصواتك ومقاطعك متاحة مع العضوية',
)

/** Daily credits follow the calendar of the user's own time zone. */
const dayFor = (local: Local, { timezone }: User) =>
  new Date(local.now()).toLocaleDateString('sv', { timeZone: timezone })

/**
 * The claims map links the two daily-task routes: check compares the stored day with today, claim
 * writes it. Both get the day from dayFor, so the button and the refusal agree on when a new day
 * begins.
 */
export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/config/greeting', (context) => {
    const fields = queryOf(context)
    const now = fields.number('client_timestamp', local.now())
    const minutes = fields.number('timezone_offset_minutes') // positive west of Greenwich
    // Shifts the time by the offset and then reads it as UTC, so the server's own time zone plays
    // no part. At 10:00 UTC with an offset of -480, eight hours are added and the hour is 18,
    // which greets with "Good evening".
    const hour = new Date(now - (minutes * HOUR) / 60).getUTCHours()
    return answer(context, { text: greetingAt(hour) })
  })

  routes.get('/config/quick-create-entry', (context) => {
    requireUser(local, context)
    return answer(context, { enabled: true, entry_text: quickCreate })
  })

  routes.post('/attachment-reference/access', async (context) => {
    const user = requireUser(local, context)
    const types = (await bodyOf(context)).list('attachment_types').map(String)
    const isMember = tierLevelOf(local, user.id) > 0
    // Audio and video need a membership; other types pass for everyone. The denied ones are
    // returned in the answer instead of a refusal, so the app can name them and offer the upgrade.
    const denied_types = types.filter((type) => !isMember && (type === 'audio' || type === 'video'))
    const refusal = denied_types.length > 0 && {
      upgrade_action: membershipAction('attachment_reference_v1'),
      message: forMembers,
    }
    return answer(context, { allowed: denied_types.length === 0, denied_types, ...refusal })
  })

  routes.get('/daily-task/check', (context) => {
    const user = requireUser(local, context)
    // Compares calendar days, not elapsed time: someone who claimed at 23:50 can claim again after
    // midnight in their own time zone.
    const is_completed = claims(local).get(user.id) === dayFor(local, user)
    return answer(context, {
      reward_credit: DAILY_CREDITS,
      validity_days: VALID_DAYS,
      is_completed,
      show_claim_button: !is_completed,
    })
  })

  routes.post('/daily-task/claim', (context) => {
    const user = requireUser(local, context)
    const today = dayFor(local, user)
    if (claims(local).get(user.id) === today) throw new Refusal(ALREADY_CLAIMED)
    // No await stands between the check and this line, so two requests at once can't both get past
    // the check.
    claims(local).set(user.id, today)
    // Read once, so that the expiry lies exactly VALID_DAYS after the grant: credits from Monday
    // 09:00 UTC last until the next Monday 09:00 UTC.
    const at = local.now()
    grantCredits(user, {
      amount: DAILY_CREDITS,
      source: 'daily_task',
      text: dailyTasks,
      at,
      expiresAt: at + VALID_DAYS * DAY,
    })
    return answer(context, { reward_credit: DAILY_CREDITS })
  })
  return routes
})
