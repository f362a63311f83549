/** The media host: covers, portraits and songs, each made when first requested. */
import { Hono, type Context } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { areaState } from '../areaState'
import { melodyTune } from '../chat/melodies'
import { sendBytes, sendFile } from '../ranges'
import { mp3Of } from '../media/mp3'
import { type Recording, recordingOf } from '../media/recording'
import { drawBanner } from '../media/banners'
import { clipOf, stillOf } from '../media/clips'
import { drawCover } from '../media/covers'
import { drawDocumentPage } from '../media/documentPages'
import { keptLately } from '../media/keptLately'
import { drawGroupCode } from '../media/groupCode'
import { drawPlaceholder } from '../media/placeholders'
import { pngOf } from '../media/png'
import { drawPortrait, drawStudioMark } from '../media/portraits'
import { looks } from '../seed/looks'
import { languageOf } from '../texts'
import { certificateOf, sendSample } from '../world/certificates'
import { proofs } from '../world/proofs'

/**
 * Makes pictures, sound and video from the data in the world when an address is requested. Most
 * SVGs pass through send, which draws once for each path and then answers from the drawn map.
 * Portraits have a store of their own, and recordings are read in ranges through sendRecording.
 * The other formats are awaited as finished bytes and sent with sendBytes. Where an address names
 * a song, user, proof or melody, that is looked up first, and a missing one is refused with 404.
 */
const drawn = areaState(() => new Map<string, string>())
/**
 * Holds promises, not finished pictures, so requests that arrive while a portrait is being
 * rendered can wait for the same work. It belongs to the module, while drawn is kept for each
 * local server.
 */
const avatars = keptLately<Promise<Uint8Array>>(200)
const AVATAR_WIDTH = 192

/**
 * Passes on a length and a reader instead of the whole sound, so that sendFile can ask for just
 * the range it needs.
 */
const sendRecording = (context: Context, recording: Recording) =>
  sendFile(context, {
    length: recording.length,
    type: 'audio/wav',
    read: (range) => recording.read(range),
    headers: { 'Cache-Control': 'public, max-age=600' },
  })

export default area('/media', (local) => {
  const routes = new Hono()

  // Takes a function so that drawing happens only on the first request for a path. The query is
  // not part of the path, and a stored picture is not drawn again when its song's cover changes.
  const send = (context: Context, draw: () => string) => {
    const pictures = drawn(local)
    const name = context.req.path
    let picture = pictures.get(name)
    if (picture === undefined) pictures.set(name, (picture = draw()))
    return context.body(picture, 200, {
      'Content-Type': 'image/svg+xml',
      'Cache-Control': 'public, max-age=600',
      'Access-Control-Allow-Origin': '*',
    })
  }

  routes.get('/covers/:file{\\d+\\.svg}', (context) => {
    // Parsing stops at the dot, so "12.svg" finds song 12.
    const song = local.world.songs.get(Number.parseInt(context.req.param('file')))
    if (!song) throw new Refusal('NOT_FOUND', { http: 404 })
    return send(context, () => drawCover(song.id, song.cover))
  })

  routes.get('/banners/:file{[a-z-]+\\.svg}', (context) => {
    // Drawn before send is called, because only the result tells whether a banner of that name
    // exists. This way an unknown name never gets into the map.
    const banner = drawBanner(context.req.param('file').replace('.svg', ''))
    if (!banner) throw new Refusal('NOT_FOUND', { http: 404 })
    return send(context, () => banner)
  })

  routes.get('/groups/late-night-canteen.svg', (context) => send(context, drawGroupCode))

  routes.get('/growth/blockchain/evidence_sample.jpg', sendSample)

  // The certificate shows the owner's name and number, so nothing on the way may cache it.
  routes.get('/certificates/:file{[0-9a-f]{48}-(en|zh|zh-Hant|de|ar)\\.png}', async (context) => {
    // The first group cannot contain a hyphen, so it ends after the hex digits, and "zh-Hant"
    // stays whole in the second. The route's pattern already ensures a match.
    const [, secret, language] = /^(\w+)-(.+)\.png$/.exec(context.req.param('file'))!
    // The address carries the proof's secret, not its id, so the proofs are searched by value.
    const proof = [...proofs(local).values()].find((one) => one.secret === secret)
    // Covers an unknown secret and a proof that is not completed yet with the same answer.
    if (proof?.status !== 'completed') throw new Refusal('NOT_FOUND', { http: 404 })
    const picture = await certificateOf(local, proof, languageOf(language))
    return sendBytes(context, picture, 'image/png', { 'Cache-Control': 'no-store' })
  })

  // Not kept in memory, because any seed can be asked for.
  routes.get('/placeholders/seed/:seed/:width/:height', (context) =>
    context.body(drawPlaceholder(context.req.param('seed')), 200, {
      'Content-Type': 'image/svg+xml',
    }),
  )

  // The document is not looked up: any numeric id gets a page, drawn from the id and the page
  // number alone.
  routes.get('/documents/:id{\\d+}/:file{\\d+\\.svg}', (context) =>
    send(context, () =>
      drawDocumentPage(context.req.param('id'), Number.parseInt(context.req.param('file'))),
    ),
  )

  // Sent as pixels: lists show many portraits at once, and drawing SVGs would hold the phone up.
  routes.get('/avatars/:file{\\d+\\.png}', async (context) => {
    const user = local.world.users.get(Number.parseInt(context.req.param('file')))
    const look = user && looks[user.username]
    // Two kinds of users have a portrait: those with an entry in looks, and the one named studio,
    // who gets the mark instead.
    if (!look && user?.username !== 'studio') throw new Refusal('NOT_FOUND', { http: 404 })
    // Stored by username, which is enough because portraits are rendered at one width only.
    const picture = await avatars(user.username, () =>
      pngOf(look ? drawPortrait(user.id, look) : drawStudioMark(), AVATAR_WIDTH),
    )
    return sendBytes(context, picture, 'image/png', { 'Cache-Control': 'public, max-age=600' })
  })

  routes.get('/songs/:file{\\d+\\.(wav|mp3)}', async (context) => {
    const [id, extension] = context.req.param('file').split('.')
    const song = local.world.songs.get(Number(id))
    if (!song) throw new Refusal('NOT_FOUND', { http: 404 })
    // WAV can be read range by range from the recording, whereas the MP3 below is encoded in full
    // before sending starts.
    if (extension === 'wav') return sendRecording(context, recordingOf(song.arrangement))
    return sendBytes(context, await mp3Of(song.arrangement), 'audio/mpeg')
  })

  routes.get('/clips/:file{\\d+\\.mp4}', async (context) => {
    const song = local.world.songs.get(Number.parseInt(context.req.param('file')))
    if (!song) throw new Refusal('NOT_FOUND', { http: 404 })
    // One address serves both the video and a still from it, and this query parameter picks the
    // still.
    const isStill = context.req.query('ci-process') === 'snapshot'
    if (isStill) return sendBytes(context, await stillOf(song), 'image/jpeg')
    return sendBytes(context, await clipOf(song), 'video/mp4')
  })

  // Plays a melody that was read from sheet music, before any song is made with it.
  routes.get('/melodies/:id/:file{[a-z]+\\.wav}', (context) => {
    const choice = context.req.param('file').replace('.wav', '')
    // The melody's id and the chosen reading together pick the tune, and if either is unknown
    // there is nothing to play.
    const tune = melodyTune(context.req.param('id'), choice)
    if (!tune) throw new Refusal('NOT_FOUND', { http: 404 })
    return sendRecording(context, recordingOf(tune, 'band'))
  })
  return routes
})
