/** Profile fields beyond the public user record. */
import { wornBadge } from '../areas/badges'
import { membershipOf } from './membership'
import type { Local } from '../local'
import { privacyOf } from '../privacy'
import type { User } from './types'

/**
 * Combines a user's privacy settings with their badges, the membership badge before the worn one
 * and each left out if missing; without a membership the primary badge is null, even when another
 * badge is worn.
 */
export function profileRecord(local: Local, user: User) {
  const membership = membershipOf(local, user.id)
  const badge = membership && {
    code: membership.tier_code.replace('_single', ''),
    type: 'membership',
    membership,
  }
  const worn = wornBadge(local, user)
  return {
    privacy_settings: privacyOf(user),
    badges: [...(badge ? [badge] : []), ...(worn ? [{ ...worn, type: 'achievement' }] : [])],
    primary_badge: badge ?? null,
  }
}
