/**
 * Binding and changing the phone number and the e-mail address. The app takes every 2xx answer of
 * these endpoints for a success, so refusals are 4xx answers.
 */
import { randomBytes } from 'node:crypto'
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { RESEND_SECONDS, sendCode } from '../codes'
import { bodyOf, type Fields } from '../fields'
import { requireUser, type Local } from '../local'
import { phoneOf, phoneText, type Phone } from '../phones'
import type { User } from '../world/types'
import { maskPhone, serverTime } from '../world/views'
import { DAY } from '../world/world'
import { requireCode, userWithPhone, type CodeRefusals } from './signIn'

const REFUSED = 400
const TOO_MANY = 429
/**
 * Ten minutes, counted from the moment the old number's code was accepted.
 */
const TICKET_MS = 10 * 60_000
/** The app's form for phone numbers has a text for a wrong code, but none for a locked one. */
const phoneCodeRefusals: CodeRefusals = {
  wrong: 'INVALID_PHONE_CODE',
  locked: 'INVALID_PHONE_CODE',
  http: REFUSED,
}
const emailCodeRefusals: CodeRefusals = {
  wrong: 'INVALID_EMAIL_CODE',
  locked: 'CODE_LOCKED',
  http: REFUSED,
}
const YOUNGEST_ACCOUNT_MS = 3 * DAY

/** Proof that the user has just confirmed a code sent to the old number. */
const tickets = areaState(() => new Map<string, { userId: number; expiresAt: number }>())

/**
 * Both cut the text from serverTime, which has to start like "2025-03-09": the month is "2025-03",
 * the day is all ten characters. The limits therefore follow the calendar of serverTime, not spans
 * of 30 days or 24 hours.
 */
const monthOf = (time: number) => serverTime(time).slice(0, 7)
const dayOf = (time: number) => serverTime(time).slice(0, 10)

/**
 * Says why the number can't be changed now, or undefined if it can. A first binding is never held
 * back. The limit is one change per calendar month, so a change on 31 March allows the next on 1
 * April.
 */
function refusalOfChange(local: Local, user: User) {
  if (!user.phone) return undefined
  if (local.now() - user.createdAt < YOUNGEST_ACCOUNT_MS) return 'PHONE_ACCOUNT_TOO_NEW' as const
  const changedAt = user.changedAt.phone
  const usedUp = changedAt !== undefined && monthOf(changedAt) === monthOf(local.now())
  return usedUp ? ('PHONE_CHANGE_LIMITED' as const) : undefined
}

/**
 * When a change becomes possible, in Unix seconds, or null if it already is. The account's age is
 * rounded up, so the app isn't told a moment that is still too early.
 */
function nextChangeAt(local: Local, user: User): number | null {
  const refusal = refusalOfChange(local, user)
  if (refusal === 'PHONE_ACCOUNT_TOO_NEW') {
    return Math.ceil((user.createdAt + YOUNGEST_ACCOUNT_MS) / 1000)
  }
  if (refusal === undefined) return null
  const [year, month] = monthOf(local.now()).split('-').map(Number)
  // The month from the text counts from 1 and Date.UTC counts from 0, so the same number means the
  // following month, and 12 rolls over into January. The hour -8 makes it midnight at UTC+8:
  // "2025-03" gives 31 March 16:00 UTC, which is 1 April 00:00 there.
  return Date.UTC(year!, month!, 1, -8) / 1000
}

/** The user's current number; refuses if it can't be changed now. */
function changeablePhone(local: Local, user: User): Phone {
  if (!user.phone) throw new Refusal('PHONE_NOT_BOUND', { http: REFUSED })
  const refusal = refusalOfChange(local, user)
  if (refusal) throw new Refusal(refusal, { http: REFUSED })
  return { countryCode: user.countryCode, number: user.phone }
}

function newPhone(
  local: Local,
  user: User,
  fields: Fields,
  taken: 'PHONE_IN_USE' | 'PHONE_CHANGE_CONFLICT',
): Phone {
  // A user without a number is binding the first one and needs no ticket. Everybody else has to
  // pass the limits again and show a ticket from /verify-old.
  if (user.phone) {
    changeablePhone(local, user)
    const ticket = tickets(local).get(fields.text('ticket'))
    // A missing ticket fails the first comparison, as undefined isn't the user's id, so expiresAt
    // is only read from a ticket that exists. A ticket also only works for the user it was made
    // for.
    if (ticket?.userId !== user.id || ticket.expiresAt <= local.now()) {
      throw new Refusal('INVALID_PHONE_TICKET', { http: REFUSED })
    }
  }
  const phone = phoneOf(fields, REFUSED)
  const owner = userWithPhone(local, phone)
  if (owner === user) throw new Refusal('PHONE_UNCHANGED', { http: REFUSED })
  // The caller chooses the key: when sending the code the number is simply in use, while at
  // confirmation it counts as a conflict. Both are 409.
  if (owner) throw new Refusal(taken, { http: 409 })
  return phone
}

function phoneRoutes(local: Local): Hono {
  const routes = new Hono()

  routes.get('/', (context) => {
    const user = requireUser(local, context)
    // This endpoint reports the refusal instead of throwing it, so that the app can show the
    // reason and the next date.
    const refusal = refusalOfChange(local, user)
    return answer(context, {
      mode: user.phone ? 'change' : 'bind',
      can_change: refusal === undefined,
      reason: refusal ?? '',
      phone_mask: maskPhone(user.phone),
      country_code: user.phone ? user.countryCode : '',
      next_change_at: nextChangeAt(local, user),
    })
  })

  // The purpose has to match the one given to requireCode later, which is why codes for the old
  // and the new number have separate purposes.
  const send = (to: string, purpose: 'old phone' | 'new phone') => {
    if (!sendCode(local, { channel: 'sms', to, purpose })) {
      throw new Refusal('PHONE_RATE_LIMITED', { http: TOO_MANY })
    }
    return { retry_after: RESEND_SECONDS }
  }

  routes.post('/send-old-code', (context) => {
    const phone = changeablePhone(local, requireUser(local, context))
    return answer(context, send(phoneText(phone), 'old phone'))
  })

  routes.post('/verify-old', async (context) => {
    const user = requireUser(local, context)
    // The old number comes from the account, not from the request, so the body only needs the
    // code.
    const phone = phoneText(changeablePhone(local, user))
    const code = (await bodyOf(context)).text('code')
    // Has to come before the ticket is made: a wrong code throws here, and no ticket is handed
    // out.
    requireCode(local, 'old phone', phone, code, phoneCodeRefusals)
    const ticket = randomBytes(16).toString('hex')
    tickets(local).set(ticket, { userId: user.id, expiresAt: local.now() + TICKET_MS })
    return answer(context, { ticket })
  })

  routes.post('/send-new-code', async (context) => {
    const user = requireUser(local, context)
    // Checks the ticket but leaves it valid, because /confirm needs the same one again.
    const phone = newPhone(local, user, await bodyOf(context), 'PHONE_IN_USE')
    return answer(context, send(phoneText(phone), 'new phone'))
  })

  routes.post('/confirm', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    // Checked again: somebody may have taken the number since the code was sent.
    const phone = newPhone(local, user, fields, 'PHONE_CHANGE_CONFLICT')
    const code = fields.text('code')
    requireCode(local, 'new phone', phoneText(phone), code, phoneCodeRefusals)
    // Has to run before the number is replaced, since the old value tells a change from a first
    // binding. A first binding doesn't use up the month's change.
    if (user.phone) user.changedAt.phone = local.now()
    user.phone = phone.number
    user.countryCode = phone.countryCode
    // The ticket is spent only after the change has succeeded, so a wrong code leaves it usable
    // for another try. After a first binding there is usually nothing to delete.
    tickets(local).delete(fields.text('ticket'))
    return answer(context, { phone_mask: maskPhone(user.phone) })
  })
  return routes
}

function newEmail(local: Local, user: User, fields: Fields): string {
  // Lower case makes the comparison with stored addresses work, as /bind stores this form too.
  const email = fields.text('email').toLowerCase()
  if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) {
    throw new Refusal('INVALID_EMAIL', { http: REFUSED })
  }
  const changedAt = user.changedAt.email
  // One change per calendar day. As with the phone, only replacing an address sets changedAt, so
  // the first one can be changed on the same day.
  if (changedAt !== undefined && dayOf(changedAt) === dayOf(local.now())) {
    throw new Refusal('EMAIL_CHANGE_LIMITED', { http: REFUSED })
  }
  // The user's own entry isn't left out, so sending the current address again also gives
  // EMAIL_IN_USE.
  const taken = [...local.world.users.values()].some((other) => other.email === email)
  if (taken) throw new Refusal('EMAIL_IN_USE', { http: 409 })
  return email
}

function emailRoutes(local: Local): Hono {
  const routes = new Hono()
  routes.get('/', (context) => answer(context, { email: requireUser(local, context).email }))

  routes.post('/send-code', async (context) => {
    const email = newEmail(local, requireUser(local, context), await bodyOf(context))
    if (!sendCode(local, { channel: 'email', to: email, purpose: 'email' })) {
      throw new Refusal('EMAIL_RATE_LIMITED', { http: TOO_MANY })
    }
    return answer(context, { retry_after: RESEND_SECONDS })
  })

  routes.post('/bind', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    // Runs all the checks again, because the address may have been taken since the code was sent.
    // The code is then checked against this lower-case form, the same one it was sent to.
    const email = newEmail(local, user, fields)
    requireCode(local, 'email', email, fields.text('code'), emailCodeRefusals)
    // Before the assignment for the same reason as in /confirm: afterwards a first address would
    // look like a change.
    if (user.email) user.changedAt.email = local.now()
    user.email = email
    return answer(context, { email })
  })
  return routes
}

export default area(API, (local) => {
  return new Hono()
    .route('/auth/phone-change', phoneRoutes(local))
    .route('/auth/email', emailRoutes(local))
})
