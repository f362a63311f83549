/** A person in a list, read from any of the server's record forms. */
import { asRecord, countOf, firstFilled, firstPresent, positiveWhole } from '@/utils/serverFields'

export interface RelationUser {
  id: number
  name: string
  avatar: string
  qovaNo: string
  works: number
  /** Undefined when the server doesn't tell. */
  followers?: number
  /** True if the person is in a list of the user's own followers. */
  isFan: boolean
}

/** Returns undefined for a record without a person. */
export function mapRelationUser(value: unknown, isFan: boolean): RelationUser | undefined {
  const item = asRecord(value)
  const user = { ...asRecord(item.user), ...item }
  const id = positiveWhole(
    firstPresent(user.id, user.user_id, user.uid, user.target_user_id, user.followed_user_id),
  )
  if (!id) return undefined
  const text = (...values: unknown[]) => String(firstFilled(...values) ?? '')
  const followers = firstPresent(user.followers_count, user.fans_count, user.follower_count)
  return {
    id,
    name: text(user.nickname, user.name, user.nick_name, user.username, user.user_name),
    avatar: text(user.avatar, user.avatar_url, user.avatarUrl, asRecord(user.profile).avatar),
    qovaNo: text(user.qova_no, user.qovaNo),
    works: countOf(
      firstPresent(user.notes_count, user.works_count, user.song_count, user.songs_count),
    ),
    followers: followers === undefined ? undefined : countOf(followers),
    isFan,
  }
}
