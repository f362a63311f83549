/** Who has brought whom, and what both get for it: one at the registration, the other after the first song. */
import { areaState } from '../areaState'
import type { Local } from '../local'
import { grantCredits } from './credits'
import type { User } from './types'
import { texts } from '../texts'

export const INVITATION_CREDITS = 200

export interface Invitation {
  inviterId: number
  friendId: number
  at: number
  isRewarded: boolean
}

const all = areaState((): Invitation[] => [])

/** The newest first. */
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

export function noteInvitation(local: Local, inviter: User, friend: User): void {
  const invitation = { inviterId: inviter.id, friendId: friend.id, at: local.now() }
  all(local).push({ ...invitation, isRewarded: false })
  reward(local, friend)
}

/** Somebody's songs are done. */
export function rewardInviter(local: Local, friendId: number): void {
  const invitation = all(local).find((one) => one.friendId === friendId && !one.isRewarded)
  const inviter = invitation && local.world.users.get(invitation.inviterId)
  if (!inviter) return
  invitation.isRewarded = true
  reward(local, inviter)
}
