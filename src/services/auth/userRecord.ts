/** The signed-in user as sent by the server, with one spelling for each field that screens read. */
import { asRecord } from '@/utils/serverFields'

export interface UserRecord {
  id: number
  username?: string
  nickname: string
  avatar: string
  avatar_small?: string
  /** The public id, shown behind an "@". */
  qova_no?: string
  gender?: number
  phone?: string
  phone_mask?: string
  country_code?: string
  account_region?: string
  credit?: number
  following_count?: number
  created_at?: string
  /** ISO 3166-1, upper case. */
  locale_country?: string | null
  /** A canonical IANA name. */
  timezone?: string | null
  /** "system" or a language of the app. */
  preferred_language?: string
  [field: string]: unknown
}

const firstText = (...values: unknown[]) =>
  values.find((value): value is string => typeof value === 'string' && value !== '') ?? ''

/** Finds the user in an answer or its data, or takes the user itself. Returns null without a record. */
export function normalizeUser(value: unknown): UserRecord | null {
  const outer = asRecord(value)
  const user = outer.user ?? asRecord(outer.data).user ?? outer.data ?? value
  if (typeof user !== 'object' || user === null) return null
  const record = user as Record<string, unknown>
  const profile = asRecord(record.profile)
  return {
    ...record,
    avatar: firstText(
      record.avatar,
      record.avatar_url,
      record.avatarUrl,
      record.headimg,
      record.head_img,
      profile.avatar,
    ),
    nickname: firstText(record.nickname, record.nickName, record.name, profile.nickname),
  } as UserRecord
}
