/** Playlists and albums, as read from the server's records. */
import { asRecord, countOf, firstFilled, parseBoolFlag, positiveWhole } from '@/utils/serverFields'

export interface Playlist {
  id: number
  type: 'playlist' | 'album'
  title: string
  description: string
  cover_url: string
  /**
   * Unlike `is_collected`, this flag is a number: `mapPlaylist` writes exactly 1 or 0, whatever
   * form the server's value had.
   */
  is_public: 0 | 1
  user_id: number
  user: { id: number; nickname: string; avatar: string }
  song_count: number
  play_count: number
  collect_count: number
  is_collected: boolean
  updated_at: string
}

/** Null without a usable id. */
export function mapPlaylist(value: unknown): Playlist | null {
  const record = asRecord(value)
  const id = positiveWhole(record.id)
  if (!id) return null
  // Turns the first filled value into a string. With none filled, `?? ''` gives an empty string
  // instead of the word "undefined", so the text fields of a mapped list need no null check.
  const text = (...values: unknown[]) => String(firstFilled(...values) ?? '')
  const user = asRecord(record.user)
  // The owner's id may stand on the record or inside its `user`, and the record's own comes first.
  // The one result fills both `user_id` and `user.id`, so the two can't differ.
  const userId = countOf(firstFilled(record.user_id, user.id))
  return {
    id,
    type: record.type === 'album' ? 'album' : 'playlist',
    title: text(record.title),
    description: text(record.description),
    cover_url: text(record.cover_url),
    is_public: parseBoolFlag(record.is_public) ? 1 : 0,
    user_id: userId,
    user: {
      id: userId,
      nickname: text(user.nickname),
      avatar: text(user.avatar_small, user.avatar),
    },
    song_count: countOf(record.song_count),
    play_count: countOf(record.play_count),
    collect_count: countOf(record.collect_count),
    is_collected: parseBoolFlag(record.is_collected, false),
    updated_at: text(record.updated_at),
  }
}

/**
 * The type is part of the path: id 5 of type "album" gives `/pages/album/detail?id=5`.
 */
export const playlistUrl = ({ id, type }: Pick<Playlist, 'id' | 'type'>): string =>
  `/pages/${type}/detail?id=${id}`

/** False for the default picture that the server gives to lists without a cover. */
export const hasOwnCover = ({ cover_url }: Pick<Playlist, 'cover_url'>): boolean =>
  cover_url !== '' && !cover_url.includes('default_playlist')
