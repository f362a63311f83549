/** Downloads of a song: permissions, short-lived links, and the phone's reports. */
import { randomBytes } from 'node:crypto'
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, queryOf } from '../fields'
import { userOf, type Local } from '../local'
import type { Part } from '../media/music/mix'
import { mp3Of } from '../media/mp3'
import { recordingOf } from '../media/recording'
import { sendBytes, sendFile } from '../ranges'
import { lrcOf, revisionOf, srtOf } from '../world/timeline'
import type { Song, User } from '../world/types'
import { songRecord } from '../world/views'
import { tierLevelOf } from '../world/membership'
import { songForUser, songOf } from './songs'

/**
 * Sent to the phone in seconds as expires_in, but multiplied by 1000 for expiresAt, because the
 * server's clock counts milliseconds.
 */
const LINK_SECONDS = 600

/** The file name in the address of a cover download. Phones read the type of the picture from it. */
const coverFile = (song: Song) => (isDrawn(song) ? 'cover.png' : song.coverUrl.split('/').at(-1)!)

/** Covers drawn by this server are SVG; all others are picture files already. */
export const isDrawn = (song: Song) => new URL(song.coverUrl).pathname.endsWith('.svg')

/**
 * What a token stands for. The type has a meaning only together with the kind: "wav" for audio,
 * "vocal" for stems, "srt" for lyrics. The revision is used for lyrics alone, and expiresAt is in
 * milliseconds.
 */
interface DownloadLink {
  songId: number
  kind: string
  type: string
  revision: number
  expiresAt: number
}

/**
 * Links by token. The map is exported because cover links are redeemed by another area. Redeeming
 * a link doesn't remove it, so a phone can fetch a file in several requests until the link
 * expires.
 */
export const links = areaState(() => new Map<string, DownloadLink>())
const downloadReports = areaState((): Record<string, unknown>[] => [])

/**
 * Gives the reason why this user can't download the song's audio, or undefined if nothing stands
 * in the way. The song's own setting is tested first, so a stranger sees NOT_ALLOWED even without
 * a membership. Owners pass that test but still need a tier above 0, and a visitor who isn't
 * signed in is always denied.
 */
function denialOf(local: Local, song: Song, user: User | undefined) {
  if (!song.allowDownload && song.userId !== user?.id) return 'NOT_ALLOWED' as const
  return user && tierLevelOf(local, user.id) > 0 ? undefined : ('NEED_VIP' as const)
}

/**
 * Headers can't carry every character, so the title is percent-encoded as UTF-8: "Café" with the
 * extension mp3 becomes Caf%C3%A9.mp3.
 */
export const attachment = (song: Song, extension: string) => ({
  'Content-Disposition': `attachment; filename*=UTF-8''${encodeURIComponent(song.title)}.${extension}`,
  'Cache-Control': 'no-store',
})

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/songs/:id{\\d+}/download-status', (context) => {
    const user = userOf(local, context)
    const song = songOf(local, context, user)
    const { audio_wav_url, download_rights } = songRecord(local.world, song, user)
    const denial = denialOf(local, song, user)
    // MP3 and WAV share this object, because the permission doesn't depend on the format.
    const format = {
      generated: true,
      has_download_permission: !denial,
      deny_reason: denial ?? '',
      deny_message: '',
    }
    return answer(context, {
      song_id: song.id,
      audio_url: `https://media.qova.example/songs/${song.id}.mp3`,
      audio_wav_url,
      download_rights,
      mp3: format,
      wav: format,
    })
  })

  routes.post('/songs/:id{\\d+}/download-token', async (context) => {
    const { song, user } = songForUser(local, context)
    const fields = await bodyOf(context)
    const kind = fields.text('kind', 'audio')
    // Only audio goes through the membership check; for other kinds this is false. Stems have
    // their own rule below, for the owner alone, and covers and lyrics need no more than what
    // songForUser asks.
    const denial = kind === 'audio' && denialOf(local, song, user)
    if (denial) throw new Refusal(denial)
    if (kind === 'stem' && song.userId !== user.id) throw new Refusal('NOT_ALLOWED')
    const token = randomBytes(24).toString('hex')
    // The kind, type and revision are fixed now. The routes that redeem the token read them from
    // here, so they don't need to repeat the permission checks above.
    links(local).set(token, {
      songId: song.id,
      kind,
      type: fields.text('type'),
      revision: fields.number('revision'),
      expiresAt: local.now() + LINK_SECONDS * 1000,
    })
    const downloadId = fields.text('download_id')
    // Spreading false adds nothing, so url_path appears for covers only. The other kinds are
    // fetched from the song's own download addresses, with the token in the query.
    return answer(context, {
      token,
      ...(kind === 'cover' && { url_path: `/serv/api/d/${token}/${coverFile(song)}` }),
      expires_in: LINK_SECONDS,
      download_id: downloadId,
    })
  })

  routes.post('/download-records/:id/callback', async (context) => {
    downloadReports(local).push((await bodyOf(context)).all())
    return answer(context)
  })

  // Redeems the token in the query. Kind and song must both match, so a lyrics link can't fetch
  // audio, and a link for song 7 fails at the address of song 8. A link is already invalid at the
  // very millisecond of expiresAt.
  const linkOf = (context: Context, kind: string): { song: Song; link: DownloadLink } => {
    const link = links(local).get(queryOf(context).text('token'))
    const song = link && local.world.songs.get(link.songId)
    const isRight = link?.kind === kind && link.songId === Number(context.req.param('id'))
    if (!song || !isRight || link.expiresAt <= local.now()) {
      throw new Refusal('OPEN_TOKEN_INVALID', { http: 403 })
    }
    return { song, link }
  }

  const sendMp3 = async (context: Context, song: Song, part?: Part) =>
    sendBytes(context, await mp3Of(song.arrangement, part), 'audio/mpeg', attachment(song, 'mp3'))

  routes.get('/songs/:id{\\d+}/download', (context) => {
    const { song, link } = linkOf(context, 'audio')
    // Every type but "wav" gets the MP3, also an empty one.
    if (link.type !== 'wav') return sendMp3(context, song)
    const recording = recordingOf(song.arrangement)
    return sendFile(context, {
      length: recording.length,
      type: 'audio/wav',
      // The recording is read by range, so a request for a part of the file doesn't need the whole
      // WAV at once.
      read: (range) => recording.read(range),
      headers: attachment(song, 'wav'),
    })
  })
  routes.get('/songs/:id{\\d+}/stem-download', (context) => {
    const { song, link } = linkOf(context, 'stem')
    // Every type but "vocal" gets the band.
    return sendMp3(context, song, link.type === 'vocal' ? 'voice' : 'band')
  })

  routes.get('/songs/:id{\\d+}/lyrics-download', (context) => {
    const { song, link } = linkOf(context, 'lyrics')
    // A format in the query wins over the type kept in the link. Anything but "srt" gives LRC.
    const isSrt = (queryOf(context).text('format') || link.type) === 'srt'
    // The revision comes from the link, so edits made after the token was issued don't change
    // which one is asked for.
    const document = revisionOf(song.timeline, link.revision)
    return context.body(isSrt ? srtOf(document) : lrcOf(document), 200, {
      'Content-Type': 'text/plain; charset=utf-8',
      ...attachment(song, isSrt ? 'srt' : 'lrc'),
    })
  })
  return routes
})
