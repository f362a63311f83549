/** Privacy settings, and the lists that users hide with them. */
import type { Context } from 'hono'
import { Refusal } from './answers'
import { queryOf } from './fields'
import { requireUser, userOf, type Local } from './local'
import type { User } from './world/types'

export const privacyDefaults = {
  following_visible: true,
  followers_visible: true,
  likes_visible: true,
  allow_find_by_phone: true,
  playlists_visible: true,
  new_songs_public: true,
  membership_badge_visible: true,
  badge_wall_visible: true,
}

export const privacyOf = (user: User) => ({ ...privacyDefaults, ...user.privacy })

/**
 * The user whose list is requested: the one with `user_id`, or else the viewer. Refuses if that user hides the list.
 */
export function ownerOf(
  local: Local,
  context: Context,
  setting: keyof typeof privacyDefaults,
): User {
  const asked = queryOf(context).number('user_id')
  if (!asked) return requireUser(local, context)
  const owner = local.world.users.get(asked)
  if (!owner) throw new Refusal('NOT_FOUND', { status: 404 })
  if (owner.privacy[setting] === false && owner !== userOf(local, context)) {
    throw new Refusal('NOT_ALLOWED', { status: 403 })
  }
  return owner
}
