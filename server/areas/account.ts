/** The signed-in user's own account: profile, language, password and deletion. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { RESEND_SECONDS, sendCode } from '../codes'
import { bodyOf, type Fields } from '../fields'
import { requireUser, type Local } from '../local'
import { hashPassword } from '../passwords'
import { phoneText } from '../phones'
import { profileRecord } from '../world/profile'
import type { User } from '../world/types'
import { maskPhone, ownUser, serverTime } from '../world/views'
import { DAY, personNamed } from '../world/world'
import { requireCode, requirePassword, restPhone } from './signIn'
import { texts } from '../texts'

const QOVA_ID_COOLDOWN_DAYS = 90
const NICKNAME_WINDOW_DAYS = 30
/**
 * This is also the number of change times that are kept for a user.
 */
const NICKNAME_CHANGES = 3
/**
 * The length counts UTF-16 units, so most emoji take up two of the twelve.
 */
const LONGEST_NICKNAME = 12
const LONGEST_BIO = 50

/** Times at which each user changed their name. The demo account did so twice in the last two weeks. */
const nicknameChanges = areaState(
  (world) =>
    new Map([
      [personNamed(world, 'noor').id, [world.startedAt - 12 * DAY, world.startedAt - 3 * DAY]],
    ]),
)

/**
 * Keeps the first character and everything from the @ on: "noor" before the @ becomes "n***",
 * whatever its length.
 */
function maskEmail(email: string): string {
  return email.replace(/^(.).*(?=@)/, '$1***')
}

/**
 * Counts the changes within the last 30 days. The demo account starts with two, made 12 and 3 days
 * before the server started, so one remains. Once that is used, the next is possible when the
 * oldest leaves the window, 18 days after the start. The times must stay in ascending order,
 * because the first is taken as the oldest.
 */
function nicknamePolicy(local: Local, user: User) {
  const since = local.now() - NICKNAME_WINDOW_DAYS * DAY
  const changes = (nicknameChanges(local).get(user.id) ?? []).filter((time) => time > since)
  const remaining = Math.max(0, NICKNAME_CHANGES - changes.length)
  return {
    window_days: NICKNAME_WINDOW_DAYS,
    max_changes: NICKNAME_CHANGES,
    used_changes: changes.length,
    remaining_changes: remaining,
    can_change: remaining > 0,
    next_change_at: remaining > 0 ? null : serverTime(changes[0]! + NICKNAME_WINDOW_DAYS * DAY),
  }
}

function qovaIdPolicy(local: Local, user: User) {
  const changedAt = user.changedAt.qovaNo
  // Somebody who has never changed their id gets 0 here, a time long past, and so may change it at
  // once.
  const nextAt = changedAt === undefined ? 0 : changedAt + QOVA_ID_COOLDOWN_DAYS * DAY
  const can_change = nextAt <= local.now()
  return {
    cooldown_days: QOVA_ID_COOLDOWN_DAYS,
    can_change,
    next_change_date: can_change ? null : serverTime(nextAt).slice(0, 10),
  }
}

/** Returns where to send a code for a new password: to the phone, or else to the e-mail address. */
function recipientOf(user: User) {
  if (user.phone) {
    const to = phoneText({ countryCode: user.countryCode, number: user.phone })
    return { channel: 'sms' as const, to, mask: maskPhone(user.phone) }
  }
  if (user.email) return { channel: 'email' as const, to: user.email, mask: maskEmail(user.email) }
  return undefined
}

/**
 * Without a recipient both fields are empty strings, so the app can ask for the recipient without
 * being refused.
 */
const recipientRecord = (recipient: ReturnType<typeof recipientOf>) => ({
  channel: recipient?.channel ?? '',
  recipient_mask: recipient?.mask ?? '',
})

/**
 * Collects the new values first and writes them to the user at the very end. A refusal on any
 * field therefore leaves the whole profile as it was.
 */
function updateProfile(local: Local, user: User, fields: Fields): void {
  const changes: Partial<User> = {}
  // Sending the current name again isn't a change: it is neither checked nor counted.
  if (fields.has('nickname') && fields.text('nickname') !== user.nickname) {
    const nickname = fields.text('nickname')
    if (!nickname || nickname.length > LONGEST_NICKNAME) throw new Refusal('NICKNAME_INVALID')
    const data = nicknamePolicy(local, user)
    // A user without a name may set one regardless of the limit. The policy goes along with the
    // refusal, so the app can say when the next change is possible.
    if (user.nickname && !data.can_change) {
      throw new Refusal(
        [
          'NICKNAME_CHANGE_LIMITED',
          texts(
            'You have changed your name too often',
            '昵称修改过于频繁',
            'Du hast deinen Namen zu oft geändert',
            'لقد غيّرت اسمك مرات كثيرة',
          ),
        ],
        { http: 400, data },
      )
    }
    changes.nickname = nickname
  }
  if (fields.has('qova_no') && fields.text('qova_no') !== user.qovaNo) {
    const qovaNo = fields.text('qova_no')
    // Takes 6 to 15 letters and digits, but not digits alone: "noor01" fits, "123456" doesn't.
    if (!/^(?!\d+$)[A-Za-z0-9]{6,15}$/.test(qovaNo)) throw new Refusal('QOVA_ID_INVALID')
    // Ids that differ only in upper and lower case count as the same. The user's own id is left
    // out, so they can change its case.
    const taken = [...local.world.users.values()].some(
      (other) => other.qovaNo.toLowerCase() === qovaNo.toLowerCase() && other !== user,
    )
    if (taken) throw new Refusal('QOVA_ID_TAKEN')
    if (!qovaIdPolicy(local, user).can_change) {
      throw new Refusal('QOVA_ID_COOLDOWN')
    }
    changes.qovaNo = qovaNo
  }
  if (fields.has('preferred_language')) changes.language = fields.text('preferred_language')
  if (fields.has('gender')) changes.gender = fields.number('gender')
  if (fields.has('avatar')) changes.avatarUrl = fields.text('avatar')
  if (fields.has('signature')) {
    changes.bio = fields.text('signature')
    if (changes.bio.length > LONGEST_BIO) throw new Refusal('INVALID_REQUEST')
  }

  // This has to run before the new values are assigned, while `user.nickname` is still the old
  // name; otherwise a first name would count as a change. Three times are enough to keep, as the
  // limit is reached with three.
  if (changes.nickname && user.nickname) {
    const times = nicknameChanges(local).get(user.id) ?? []
    nicknameChanges(local).set(user.id, [...times, local.now()].slice(-NICKNAME_CHANGES))
  }
  // Starts the waiting period for the next change of the id.
  if (changes.qovaNo) user.changedAt.qovaNo = local.now()
  Object.assign(user, changes)
}

export default area(API, (local) => {
  const routes = new Hono()

  // Where both records have a field of the same name, the one from the profile wins.
  const ownRecord = (user: User) => ({
    ...ownUser(local.world, user),
    ...profileRecord(local, user),
  })

  // Some screens read the user's fields from the record itself, others from its `user`.
  routes.get('/auth/me', (context) => {
    const user = ownRecord(requireUser(local, context))
    return answer(context, { ...user, user })
  })

  routes.post('/auth/update', async (context) => {
    const user = requireUser(local, context)
    updateProfile(local, user, await bodyOf(context))
    // Built after the update, so that the answer shows the new values.
    const record = ownRecord(user)
    const { avatar, avatar_small } = record
    return answer(context, { user: record, avatar, avatar_small })
  })

  routes.get('/auth/qova-id-policy', (context) =>
    answer(context, qovaIdPolicy(local, requireUser(local, context))),
  )
  routes.get('/auth/nickname-policy', (context) =>
    answer(context, nicknamePolicy(local, requireUser(local, context))),
  )

  routes.get('/auth/password-recipient', (context) =>
    answer(context, recipientRecord(recipientOf(requireUser(local, context)))),
  )

  routes.post('/auth/send-password-code', (context) => {
    const recipient = recipientOf(requireUser(local, context))
    if (!recipient) throw new Refusal('NO_PASSWORD_RECIPIENT')
    const { channel, to } = recipient
    // When no code could be sent, the user is told to wait instead of being shown the recipient.
    if (!sendCode(local, { channel, to, purpose: 'password' })) {
      throw new Refusal('PHONE_RATE_LIMITED')
    }
    return answer(context, { ...recipientRecord(recipient), retry_after: RESEND_SECONDS })
  })

  routes.post('/auth/set-password', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    const password = requirePassword(fields)
    const recipient = recipientOf(user)
    if (!recipient) throw new Refusal('NO_PASSWORD_RECIPIENT')
    // The recipient is worked out from the account, not taken from the request, so the code has to
    // belong to the user's own phone or e-mail address.
    requireCode(local, 'password', recipient.to, fields.text('code'))
    user.passwordHash = hashPassword(password)
    return answer(context)
  })

  /** Deletes the user and their comments. Their songs and playlists stay in the data, but nobody sees them. */
  routes.post('/auth/delete-account', (context) => {
    const { world } = local
    const user = requireUser(local, context)
    for (const song of world.songs.values()) {
      // The song itself stays, but the user's like disappears from it and from everybody else's
      // songs, which lowers their counts.
      if (song.userId === user.id) song.isPublic = false
      song.likedBy.delete(user.id)
    }
    for (const list of world.playlists.values()) {
      if (list.userId === user.id) list.isPublic = false
      list.collectedBy.delete(user.id)
    }
    for (const comment of world.comments.values()) {
      // A Map allows entries to be deleted while it is being looped over, here and for the tokens
      // below.
      if (comment.userId === user.id) world.comments.delete(comment.id)
    }
    for (const other of world.users.values()) other.following.delete(user.id)
    // Removes every token of the user, which signs them out on all devices and not just on this
    // one.
    for (const [token, id] of world.tokens) if (id === user.id) world.tokens.delete(token)
    restPhone(local, user)
    world.users.delete(user.id)
    return answer(context)
  })
  return routes
})
