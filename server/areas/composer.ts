/** What the composers ask before the agent is asked: greetings, rights to files, the day's credits. */
import type { Context } from 'hono'
import { Hono } from 'hono'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, queryOf } from '../fields'
import { type Local, requireUser } from '../local'
import { grantCredits } from '../world/credits'
import type { User } from '../world/types'
import { tierLevelOf } from './membership'
import { membershipAction } from './sessions'

const DAILY_CREDITS = 10
const VALID_DAYS = 7
const HOUR = 3_600_000

const ALREADY_CLAIMED: OwnRefusal = [
  'DAILY_TASK_CLAIMED',
  'You have today’s credits already',
  '今天的音粒已领取',
]

/** The day on which each user last took the credits. */
const claims = areaState(() => new Map<number, string>())

function greetingAt(hour: number, isChinese: boolean): string {
  if (hour < 5) return isChinese ? '夜深了' : 'Still up?'
  if (hour < 12) return isChinese ? '早上好' : 'Good morning'
  if (hour < 18) return isChinese ? '下午好' : 'Good afternoon'
  return isChinese ? '晚上好' : 'Good evening'
}

const wantsChinese = (context: Context) =>
  context.req.header('Accept-Language')?.startsWith('zh') ?? false

/** The credits are given by the user's own calendar. */
const dayFor = (local: Local, { timezone }: User) =>
  new Date(local.now()).toLocaleDateString('sv', { timeZone: timezone })

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/config/greeting', (context) => {
    const fields = queryOf(context)
    const now = fields.number('client_timestamp', local.now())
    const minutes = fields.number('timezone_offset_minutes') // west of Greenwich
    const hour = new Date(now - (minutes * HOUR) / 60).getUTCHours()
    return answer(context, { text: greetingAt(hour, wantsChinese(context)) })
  })

  routes.get('/config/quick-create-entry', (context) => {
    requireUser(local, context)
    const entry_text = wantsChinese(context) ? '快速创作' : 'Quick create'
    return answer(context, { enabled: true, entry_text })
  })

  routes.post('/attachment-reference/access', async (context) => {
    const user = requireUser(local, context)
    const types = (await bodyOf(context)).list('attachment_types').map(String)
    const isMember = tierLevelOf(local, user.id) > 0
    const denied_types = types.filter((type) => !isMember && (type === 'audio' || type === 'video'))
    const refusal = denied_types.length > 0 && {
      upgrade_action: membershipAction('attachment_reference_v1'),
      message: wantsChinese(context)
        ? '开通会员后可使用音频和视频'
        : 'Songs from your own sounds and videos come with a membership',
    }
    return answer(context, { allowed: denied_types.length === 0, denied_types, ...refusal })
  })

  routes.get('/daily-task/check', (context) => {
    const user = requireUser(local, context)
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
    claims(local).set(user.id, today)
    grantCredits(user, { amount: DAILY_CREDITS })
    return answer(context, { reward_credit: DAILY_CREDITS })
  })
  return routes
})
