/** Invited friends. The friend gets a reward for registering, the inviter for the friend's first song. */
import { areaState } from '../areaState'
import type { Local } from '../local'
import { grantCredits } from './credits'
import { notify } from './notifications'
import type { User } from './types'
import { type Text, texts } from '../texts'

/**
 * Records who invited whom, and pays both sides the same amount at different moments.
 * noteInvitation stores the invitation and pays the friend at once, and rewardInviter later finds
 * that entry by the friend's id and pays the inviter. The isRewarded flag on the shared entry
 * links the two steps.
 */
export const INVITATION_CREDITS = 200

export interface Invitation {
  inviterId: number
  friendId: number
  at: number
  isRewarded: boolean
}

const all = areaState((): Invitation[] => [])

/** Newest first. */
export const invitationsBy = (local: Local, inviterId: number): Invitation[] =>
  all(local)
    .filter((invitation) => invitation.inviterId === inviterId)
    .toReversed()

const reward = (local: Local, user: User) =>
  grantCredits(user, {
    amount: INVITATION_CREDITS,
    source: 'invitation',
    text: texts('Invitation', '邀请好友', 'Einladung', 'دعوة'),
    at: local.now(),
  })

const friendJoined = texts(
  '{0} has joined with your link.',
  '{0} 通过你的链接加入了 QOVA。',
  '{0} ist über deinen Link dazugekommen.',
  'انضم {0} عبر رابطك.',
)
const friendSang = texts(
  '{0} has made a first song. {1} credits are yours.',
  '{0} 完成了第一首歌，你获得 {1} 积分。',
  '{0} hat das erste Lied gemacht. {1} Credits gehören dir.',
  'أنجز {0} أغنيته الأولى. لك {1} من الأرصدة.',
)
const tell = (local: Local, to: User, text: Text) =>
  notify(local, { to, kind: 'notice', notice: { text, url: '/pages/referral/dashboard' } })

/**
 * Each call adds an entry and pays the friend without looking for an earlier one, so it belongs in
 * a place that runs once per registration.
 */
export function noteInvitation(local: Local, inviter: User, friend: User): void {
  const invitation = { inviterId: inviter.id, friendId: friend.id, at: local.now() }
  all(local).push({ ...invitation, isRewarded: false })
  reward(local, friend)
  tell(local, inviter, friendJoined.with(friend.nickname))
}

/** Call this when a user's songs are done. */
export function rewardInviter(local: Local, friendId: number): void {
  // Finds nothing for users who came without an invitation or whose inviter has been paid, so
  // later songs have no effect.
  const invitation = all(local).find((one) => one.friendId === friendId && !one.isRewarded)
  const inviter = invitation && local.world.users.get(invitation.inviterId)
  if (!inviter) return
  // Set after the inviter is found, so an invitation whose inviter is unknown stays unrewarded.
  invitation.isRewarded = true
  reward(local, inviter)
  const { nickname = '' } = local.world.users.get(friendId) ?? {}
  tell(local, inviter, friendSang.with(nickname, INVITATION_CREDITS))
}
