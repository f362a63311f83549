/** Signing in, registering and signing out. */
import { createHash, randomBytes } from 'node:crypto'
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { checkCode, RESEND_SECONDS, sendCode, type CodePurpose } from '../codes'
import { bodyOf, Fields } from '../fields'
import { newToken, tokenOf, userOf, type Local } from '../local'
import { hashPassword, passwordFits } from '../passwords'
import { phoneOf, phoneText, type Phone } from '../phones'
import type { RefusalKey } from '../refusalTexts'
import { noteInvitation } from '../world/invitations'
import type { User } from '../world/types'
import { ownUser } from '../world/views'
import { DAY, newId, newUser } from '../world/world'
import { checkPassword } from '../wrongPasswords'

const OPEN_TOKEN_MS = 15 * 60_000
const OPEN_TOKENS_PER_MINUTE = 10
const PHONE_RESTS_FOR = 183 * DAY

/**
 * Each token stands for a user and, if given, the song to open. It is deleted at the first attempt
 * to use it.
 */
const openTokens = areaState(
  () => new Map<string, { userId: number; songId: number | null; madeAt: number }>(),
)
/** User ids by sign-in provider and person, such as "apple anna". */
const providerAccounts = areaState(() => new Map<string, number>())
/** Phone numbers of deleted accounts, and when each account was deleted. */
const restingPhones = areaState(() => new Map<string, number>())

/**
 * Lets a caller choose its own refusals. The keys `wrong` and `locked` must match the results of
 * `checkCode`, because they are looked up by that result.
 */
export interface CodeRefusals {
  wrong: RefusalKey
  locked: RefusalKey
  http?: number
}

export function requireCode(
  local: Local,
  purpose: CodePurpose,
  to: string,
  code: string,
  refusals: CodeRefusals = { wrong: 'INVALID_PHONE_CODE', locked: 'CODE_LOCKED' },
): void {
  // Spaces are removed first, so "123 456" is checked as "123456".
  const result = checkCode(local, purpose, to, code.replace(/\s/g, ''))
  if (result !== 'right') throw new Refusal(refusals[result], { http: refusals.http })
}

export function requirePassword(fields: Fields): string {
  const password = fields.text('password')
  // The limits apply to UTF-8 bytes, not characters, and both ends are allowed. "päss1" has five
  // characters but six bytes, and passes.
  const bytes = Buffer.byteLength(password)
  if (bytes < 6 || bytes > 32) throw new Refusal('INVALID_PASSWORD')
  return password
}

/**
 * Compares the number together with its country code, since the same digits can exist in two
 * countries.
 */
export function userWithPhone(local: Local, phone: Phone): User | undefined {
  return [...local.world.users.values()].find(
    (user) => user.phone === phone.number && user.countryCode === phone.countryCode,
  )
}

/** Blocks the user's number for new accounts for half a year. */
export function restPhone(local: Local, { phone, countryCode }: User): void {
  // Accounts without a phone number leave nothing to block. `join` looks the number up by the same
  // `phoneText`, so both must build the key alike.
  if (phone) restingPhones(local).set(phoneText({ countryCode, number: phone }), local.now())
}

/** Signs the user in, and answers with the token and `more`. */
function enter(
  local: Local,
  context: Context,
  user: User,
  more: Record<string, unknown> = { is_new_user: false },
): Response {
  // Each sign-in calls `newToken`. `more` replaces the default as a whole, so a caller that passes
  // something else must add `is_new_user` itself if the answer needs it.
  return answer(context, {
    token: newToken(local, user),
    user: ownUser(local.world, user),
    ...more,
  })
}

/** Creates an account, with the language and country that the app has sent. */
function join(local: Local, fields: Fields, facts: Partial<User>): User {
  const { phone: number = '', countryCode = '' } = facts
  // For a number that never rested, -Infinity makes the time since then infinite, so the check
  // passes. A resting number is refused before an id is taken or a user is stored; it is free
  // again after exactly 183 days.
  const restsSince = restingPhones(local).get(phoneText({ countryCode, number })) ?? -Infinity
  if (local.now() - restsSince < PHONE_RESTS_FOR) throw new Refusal('PHONE_RESTS')

  const id = newId(local.world)
  // Stays empty if `source_data` can’t be parsed, so unreadable data never prevents an account
  // from being created.
  let profile: Record<string, unknown> = {}
  try {
    profile = JSON.parse(fields.text('source_data')).locale_profile ?? {}
  } catch {
    // The app sends the record that it has stored, even if it is unreadable.
  }
  // The parsed data may hold values of any type; what isn’t a string counts as empty, and the
  // language then becomes "system".
  const text = (value: unknown) => (typeof value === 'string' ? value : '')
  // `facts` comes last, so what the sign-in has established wins over the data from the app.
  const user = newUser(id, local.now(), {
    country: text(profile.locale_country),
    timezone: text(profile.timezone),
    language: text(profile.preferred_language) || 'system',
    ...facts,
  })
  local.world.users.set(id, user)

  const inviter = local.world.users.get(fields.number('invite_uid'))
  // An unknown inviter is ignored, and the account is created all the same.
  if (inviter) noteInvitation(local, inviter, user)
  return user
}

function passwordLogin(local: Local, fields: Fields): User {
  const account = fields.text('account') || fields.text('phone')
  const byEmail = account.includes('@')
  // Emails are compared in lower case, so stored ones must be in lower case too. Other accounts
  // are put into the `phone` field, so that `phoneOf` reads them like the number in any other
  // request.
  const user = byEmail
    ? [...local.world.users.values()].find(({ email }) => email === account.toLowerCase())
    : userWithPhone(local, phoneOf(new Fields({ ...fields.all(), phone: account })))
  if (!user && byEmail) throw new Refusal('EMAIL_NOT_FOUND')
  // Accounts made by code or through a provider have no password here, and get their own refusal
  // before an attempt is checked.
  if (user && !user.passwordHash) throw new Refusal('PASSWORD_NOT_SET')
  const key = `login ${user?.id ?? account}` // one key per user, however the account name is written
  // False for a phone number without an account, which is therefore handled like a wrong password.
  // The `user!` below depends on `checkPassword` throwing whenever this is false.
  const isRight = () =>
    user !== undefined && passwordFits(fields.text('password'), user.passwordHash)
  checkPassword(local, key, isRight, 'WRONG_PASSWORD')
  return user!
}

export default area(API, (local) => {
  const routes = new Hono()

  routes.post('/auth/send-code', async (context) => {
    const phone = phoneOf(await bodyOf(context))
    if (!sendCode(local, { channel: 'sms', to: phoneText(phone), purpose: 'login' })) {
      throw new Refusal('PHONE_RATE_LIMITED')
    }
    return answer(context, { retry_after: RESEND_SECONDS })
  })

  routes.post('/auth/login', async (context) =>
    enter(local, context, passwordLogin(local, await bodyOf(context))),
  )

  routes.post('/auth/login-code', async (context) => {
    const fields = await bodyOf(context)
    const phone = phoneOf(fields)
    // Must use the same purpose and the same `phoneText` as `send-code`, or the code wouldn’t be
    // found.
    requireCode(local, 'login', phoneText(phone), fields.text('code'))
    // Looked up only after the code has proved right. A number without an account gets one, so
    // this route also registers people.
    const known = userWithPhone(local, phone)
    const facts = { phone: phone.number, countryCode: phone.countryCode }
    return enter(local, context, known ?? join(local, fields, facts), { is_new_user: !known })
  })

  routes.post('/auth/register', async (context) => {
    const fields = await bodyOf(context)
    const phone = phoneOf(fields)
    const password = requirePassword(fields)
    // Comes before the code check, so a number that is taken is refused without `checkCode` being
    // called. The code has the purpose "login", the one that `send-code` uses.
    if (userWithPhone(local, phone)) throw new Refusal('PHONE_REGISTERED')
    requireCode(local, 'login', phoneText(phone), fields.text('code'))
    const facts = { phone: phone.number, countryCode: phone.countryCode }
    const user = join(local, fields, { ...facts, passwordHash: hashPassword(password) })
    return enter(local, context, user, { is_new_user: true })
  })

  /** Signs in through a simulated provider. The same person always gets the same account. */
  const providerLogin = (
    fields: Fields,
    context: Context,
    person: string,
    facts: Partial<User>,
  ) => {
    // The 0 stands for a person who isn’t known yet, so no user may have the id 0. If the stored
    // id leads to no user, a new account is created and the entry below is overwritten.
    const known = local.world.users.get(providerAccounts(local).get(person) ?? 0)
    const user = known ?? join(local, fields, facts)
    providerAccounts(local).set(person, user.id)
    return enter(local, context, user, { is_new_user: !known })
  }

  routes.post('/auth/apple-login', async (context) => {
    const fields = await bodyOf(context)
    const person = /^simulated-apple:(.+)$/.exec(fields.text('identity_token'))?.[1]
    if (!person) throw new Refusal('PROVIDER_REFUSED')
    return providerLogin(fields, context, `apple ${person}`, {})
  })

  routes.post('/auth/univerify-login', async (context) => {
    const fields = await bodyOf(context)
    const openid = fields.text('openid')
    if (![openid, fields.text('access_token')].every((text) => text.startsWith('simulated-'))) {
      throw new Refusal('PROVIDER_REFUSED')
    }
    // A real carrier confirms the number of the phone's SIM card. Here, the number is derived from `openid`.
    const hash = createHash('sha256').update(openid).digest().readUInt32BE()
    // The remainder lies between 0 and 99,999,999, so the result always has 11 digits and starts
    // with 139. A hash of 4,000,000,123 leaves 123 and gives 13900000123.
    const phone = String(13_900_000_000 + (hash % 100_000_000))
    const known = userWithPhone(local, { countryCode: '86', number: phone })
    // An account that already has this number is used as it is, without an entry in
    // `providerAccounts`.
    if (known) return enter(local, context, known)
    return providerLogin(fields, context, `carrier ${openid}`, { phone, countryCode: '86' })
  })

  routes.post('/auth/logout', (context) => {
    // Removes the token of this request only, so the user’s other tokens stay valid.
    local.world.tokens.delete(tokenOf(context))
    return answer(context)
  })

  routes.post('/auth/open-in-browser-token', async (context) => {
    const user = userOf(local, context)
    if (!user) throw new Refusal('NOT_SIGNED_IN', { status: 401 })
    const now = local.now()
    // Counts tokens made less than 60 seconds ago. With ten of them, the next request is refused.
    // Tokens that were used in the meantime are gone from the map and don’t count.
    const recent = [...openTokens(local).values()].filter(
      (token) => token.userId === user.id && now - token.madeAt < 60_000,
    )
    if (recent.length >= OPEN_TOKENS_PER_MINUTE) {
      throw new Refusal('TOO_MANY_REQUESTS', { status: 429 })
    }
    const token = randomBytes(32).toString('hex')
    // Turns 0 into null, so that "no song" has a single form.
    const songId = (await bodyOf(context)).number('song_id') || null
    openTokens(local).set(token, { userId: user.id, songId, madeAt: now })
    return answer(context, { token, expires_in: OPEN_TOKEN_MS / 1000 })
  })

  routes.post('/auth/restore-from-open-token', async (context) => {
    const text = (await bodyOf(context)).text('open_token')
    const open = openTokens(local).get(text)
    // Deleted before the checks, so a token works once, and an expired one is removed when
    // somebody tries it.
    openTokens(local).delete(text)
    const user = open && local.world.users.get(open.userId)
    // `user` is also missing if the token is unknown, so `open` exists once this part is passed. A
    // token that is exactly 15 minutes old still works.
    if (!user || local.now() - open.madeAt > OPEN_TOKEN_MS) {
      throw new Refusal('OPEN_TOKEN_INVALID', { status: 400 })
    }
    // Replaces the default of `enter`, so this answer has `song_id` but no `is_new_user`.
    return enter(local, context, user, { song_id: open.songId })
  })
  return routes
})
