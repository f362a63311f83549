/** A person as shown on their profile, read from the user's own record or from a public one. */
import type { DisplayBadge } from '@/components/badges/userBadge'
import { translate } from '@/locales/translate'
import { asRecord, countOf, firstFilled, parseBoolFlag } from '@/utils/serverFields'

/**
 * The names match the fields of the record's privacy_settings, because toUserProfile looks each
 * one up by its key.
 */
export interface PrivacySettings {
  followers_visible: boolean
  following_visible: boolean
  likes_visible: boolean
  playlists_visible: boolean
  membership_badge_visible: boolean
  badge_wall_visible: boolean
}

export interface UserProfile {
  id: number
  name: string
  /** The public ID with its "@". */
  handle: string
  /**
   * An empty string if the person has no picture.
   */
  avatarUrl: string
  bio: string
  location: string
  /**
   * Left undefined for a missing value or one that isn't in GENDERS.
   */
  gender?: 'male' | 'female'
  badges: DisplayBadge[]
  stats: { followers: number; following: number; likes: number; likedSongs: number }
  counts: { albums: number; playlists: number; collected: number }
  privacySettings: PrivacySettings
}

/**
 * Object keys are strings, so both the number 1 and the text "1" find their entry.
 */
const GENDERS: Record<string, UserProfile['gender']> = { 1: 'male', 2: 'female' }

/** Returns undefined while the person is unknown. */
export function toUserProfile(user: unknown): UserProfile | undefined {
  const record = asRecord(user)
  const id = Number(record.id)
  // Written as a negation so that NaN is rejected along with 0 and negative numbers: a missing ID
  // becomes NaN, and `NaN > 0` is false. An ID sent as the text "7" passes as the number 7.
  if (!(id > 0)) return undefined
  // Gives the first filled value as text. Without the fallback to '', a person without a location
  // would show the word "undefined" or "null".
  const text = (...values: unknown[]): string => String(firstFilled(...values) ?? '')
  // Empty entries are dropped first, so a list that holds nothing but null counts as having no
  // badges.
  const badges: unknown[] = Array.isArray(record.badges) ? record.badges.filter(Boolean) : []
  // Stands in for the list of badges only if that list is empty. Both spellings of the field are
  // accepted.
  const only = firstFilled(record.primary_badge, record.primaryBadge)
  const privacy = asRecord(record.privacy_settings)
  // The key type limits the lookup to known settings, so a misspelled name doesn't compile.
  const isShown = (setting: keyof PrivacySettings) => parseBoolFlag(privacy[setting])
  return {
    id,
    name: text(record.nickname) || translate('profile.home.default_nickname', { value1: id }),
    handle: `@${text(record.qova_no) || `user${id}`}`,
    avatarUrl: text(record.avatar_small, record.avatar),
    bio: text(record.signature, record.bio),
    location: text(record.location),
    gender: GENDERS[record.gender],
    badges: (badges.length || !only ? badges : [only]) as DisplayBadge[],
    stats: {
      followers: countOf(record.followers_count),
      following: countOf(record.following_count),
      likes: countOf(record.likes_count),
      likedSongs: countOf(record.liked_songs_count),
    },
    counts: {
      albums: countOf(record.albums_count),
      playlists: countOf(record.playlists_count),
      collected: countOf(record.collected_playlists_count),
    },
    privacySettings: {
      followers_visible: isShown('followers_visible'),
      following_visible: isShown('following_visible'),
      likes_visible: isShown('likes_visible'),
      playlists_visible: isShown('playlists_visible'),
      membership_badge_visible: isShown('membership_badge_visible'),
      badge_wall_visible: isShown('badge_wall_visible'),
    },
  }
}
