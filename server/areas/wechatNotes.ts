/** Picture posts about songs for WeChat. The app gets a ticket, with which the mini program looks up the song. */
import { randomBytes } from 'node:crypto'
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf } from '../fields'
import type { Song } from '../world/types'
import { songForUser } from './songs'
import { texts } from '../texts'

const MINUTE = 60_000
/**
 * Counted from the creation of the ticket. Looking the song up doesn't extend it.
 */
const LASTS = 30 * MINUTE
const MOST_IN_A_MINUTE = 5

/**
 * Pairs the error key with its message in four languages, so that Refusal gets both as one value.
 * "as const" keeps it a tuple with a literal key instead of a loose array.
 */
const PUBLIC_REQUIRED = [
  'NOTE_PUBLIC_REQUIRED',
  texts(
    'The song has to be public first',
    '请先公开歌曲',
    'Das Lied muss erst öffentlich sein',
    'يجب أن تكون الأغنية عامة أولًا',
  ),
] as const
const CONTENT_CHANGED = [
  'NOTE_CONTENT_CHANGED',
  texts(
    'The pictures for this song have changed. Please prepare them again.',
    '歌曲内容已变化，请重新准备',
    'Die Bilder zu diesem Lied haben sich geändert. Bitte bereite sie neu vor.',
    'تغيّرت صور هذه الأغنية. أعدّها من جديد من فضلك.',
  ),
] as const
const SESSION_EXPIRED = [
  'NOTE_SESSION_EXPIRED',
  texts(
    'This share has expired. Please prepare it again.',
    '分享已过期，请重新准备',
    'Diese Freigabe ist abgelaufen. Bitte bereite sie neu vor.',
    'انتهت صلاحية هذه المشاركة. أعدّها من جديد من فضلك.',
  ),
] as const
const RATE_LIMIT = [
  'NOTE_RATE_LIMIT',
  texts(
    'That was a lot at once. Take a short break.',
    '操作过于频繁，请稍后再试',
    'Das war viel auf einmal. Mach eine kurze Pause.',
    'كان هذا كثيرًا دفعة واحدة. خذ استراحة قصيرة.',
  ),
] as const

interface Note {
  songId: number
  look: string
  createdAt: number
}
const notes = areaState(() => new Map<string, Note>())
/** Times at which each user began their latest posts. */
const beginnings = areaState(() => new Map<number, number[]>())

/**
 * Only title and cover count as the look, so a change to the lyrics leaves a ticket valid, while a
 * new title makes the session route answer 409.
 */
const lookOf = ({ title, coverUrl }: Song) => `${title}\n${coverUrl}`

export default area(API, (local) => {
  const routes = new Hono()

  routes.post('/songs/:id{\\d+}/wechat-note', (context) => {
    const { song, user } = songForUser(local, context)
    if (!song.isPublic) throw new Refusal(PUBLIC_REQUIRED, { http: 409 })
    const now = local.now()
    // A sliding window: a time exactly 60,000 ms old no longer counts. Private songs are refused
    // above, so they don't use up an attempt.
    const recent = (beginnings(local).get(user.id) ?? []).filter((time) => now - time < MINUTE)
    if (recent.length >= MOST_IN_A_MINUTE) {
      // New times are appended, so the first is the oldest and the next to drop out. If it is 42.5
      // s old, 17.5 s remain, rounded up to 18 so that a retry doesn't come too early. Refused
      // attempts aren't recorded and don't lengthen the wait.
      const retry_after_seconds = Math.ceil((recent[0]! + MINUTE - now) / 1_000)
      throw new Refusal(RATE_LIMIT, { http: 429, data: { retry_after_seconds } })
    }
    beginnings(local).set(user.id, [...recent, now])
    const ticket = randomBytes(32).toString('hex')
    notes(local).set(ticket, { songId: song.id, look: lookOf(song), createdAt: now })
    return answer(context, { ticket, song_id: song.id })
  })

  // Asks for no user: the ticket is all that the caller has to present.
  routes.post('/wechat-note/session', async (context) => {
    const ticket = (await bodyOf(context)).text('ticket')
    const note = notes(local).get(ticket)
    // Reads the song afresh, so that deletion and changes since the ticket was made are noticed.
    // An unknown ticket leaves song undefined and gets the same 410 as an expired one.
    const song = note && local.world.songs.get(note.songId)
    if (!song || song.deletedAt || local.now() - note.createdAt > LASTS) {
      throw new Refusal(SESSION_EXPIRED, { http: 410 })
    }
    if (lookOf(song) !== note.look) throw new Refusal(CONTENT_CHANGED, { http: 409 })
    return answer(context, { ticket, song_id: song.id })
  })
  return routes
})
