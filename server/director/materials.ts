/** Material that users upload or choose for their films. */
import type { VideoAsset, VideoAssetKind, VideoFile } from '@/services/videoAgentRecords'
import { Refusal } from '../answers'
import { areaState } from '../areaState'
import { fetchedVideo } from '../contentTransfers'
import type { Fields } from '../fields'
import { type Local, pause } from '../local'
import { readVideo, type VideoFacts } from '../media/film'
import { pictureSize } from '../media/pictureSize'
import { soundLength } from '../media/soundLength'
import type { User } from '../world/types'
import { serverTime } from '../world/views'
import { isOwnMedia, mediaBytes } from './mediaBytes'
import { presetFacts, presetOf, presetUrl } from './presets'
import { newKey } from './projects'
import type { Material } from './records'

/**
 * Turns a request into a stored material record and fills in what analysis finds out.
 * registerMaterial checks the kind, lets sourceOf pick the file, puts the record in the map and
 * starts read. That analysis writes its results into the same object, so later lookups and
 * materialRecord see them without another store. Material counts as present for a user only if it
 * is theirs and not deleted.
 */
const kinds: ReadonlySet<string> = new Set<VideoAssetKind>([
  'character',
  'wardrobe',
  'object',
  'product',
  'logo',
  'scene',
  'style',
  'music',
  'audio',
  'voice',
  'sfx',
  'ambience',
  'reference_video',
])

/** When material is added, the answer waits this long for the file to be analysed. Later requests get the results. */
const LONGEST_READING_MS = 1500

const materials = areaState(() => new Map<string, Material>())

/**
 * Checks neither owner nor deletion, so code that acts on an id sent by a user goes through
 * ownMaterial instead.
 */
export const materialOf = (local: Local, id = ''): Material | undefined => materials(local).get(id)

export function ownMaterial(local: Local, user: User, id: string): Material {
  const material = materialOf(local, id)
  // An unknown id gives undefined here, which never equals a user's id. Unknown, deleted and other
  // people's material thus get the same answer, which doesn't reveal whether the id exists.
  if (material?.userId !== user.id || material.isDeleted) {
    throw new Refusal('NOT_FOUND', { http: 404 })
  }
  return material
}

/**
 * An empty kind lists material of every kind. The latest comes first.
 */
export const materialsOf = (local: Local, user: User, kind: string): Material[] =>
  [...materials(local).values()]
    .filter((one) => one.userId === user.id && !one.isDeleted && (!kind || one.kind === kind))
    .toSorted((one, other) => other.updatedAt - one.updatedAt)

/** The uploaded file in a request. For videos, the store makes a still picture. */
function uploaded(fields: Fields): { name: string; file: VideoFile } {
  const file = fields.record('file')
  const url = file.text('url')
  const type = file.text('media_type') as VideoFile['media_type']
  // The cast above checks nothing at run time, so this test is what keeps other media types out.
  // It also ensures that the type is a key of the table below.
  if (!isOwnMedia(url) || !['image', 'video', 'audio'].includes(type)) {
    throw new Refusal('INVALID_REQUEST', { http: 400 })
  }
  const given = file.text('thumb_url')
  // A picture serves as its own thumbnail and a video uses its frame at one second. A sound has
  // none, so the spread below leaves thumb_url out altogether.
  const own = { image: url, video: `${url}?ci-process=snapshot&time=1`, audio: undefined }[type]
  // A thumbnail address from elsewhere is dropped without refusing the upload.
  const thumb_url = isOwnMedia(given) ? given : own
  return {
    name: fields.text('name') || file.text('name'),
    file: { url, media_type: type, ...(thumb_url && { thumb_url }) },
  }
}

interface Source {
  name: string
  file: VideoFile
  /** Only given for the app's sample films, which needn't be analysed. */
  look?: VideoFacts
}

function sourceOf(local: Local, user: User, fields: Fields): Source {
  const id = fields.number('source_id')
  switch (fields.text('source_type')) {
    case 'operator': {
      const preset = presetOf(id)
      if (!preset) throw new Refusal('NOT_FOUND', { http: 404 })
      const [url, thumb_url] = [presetUrl(preset, 'mp4'), presetUrl(preset, 'svg')]
      const look = presetFacts(preset)
      return { name: preset.title, file: { url, thumb_url, media_type: 'video' }, look }
    }
    case 'third_party': {
      const { url, name, thumbUrl } = fetchedVideo(local, user, id)
      return { name, file: { url, thumb_url: thumbUrl, media_type: 'video' } }
    }
    // Any other source type is handled as an upload, whose address and media type are then
    // checked.
    default:
      return uploaded(fields)
  }
}

export async function registerMaterial(local: Local, user: User, fields: Fields) {
  const kind = fields.text('asset_kind')
  if (!kinds.has(kind)) throw new Refusal('INVALID_REQUEST', { http: 400 })
  const { name, file, look } = sourceOf(local, user, fields)
  const material: Material = {
    id: newKey(),
    userId: user.id,
    kind: kind as VideoAssetKind,
    name,
    file,
    updatedAt: local.now(),
    isDeleted: false,
    ...(look && { look, seconds: look.duration }),
  }
  // Stored before the analysis starts, so that other requests can find the material while it is
  // still being read.
  materials(local).set(material.id, material)
  // Sample films bring their facts and length along, so they are ready at once.
  if (look) return material
  material.reading = read(local, material)
  // The race doesn't cancel the loser: a slow analysis goes on after the answer and still updates
  // the record. At pace 0 there is no time limit, so the answer holds the finished result.
  await (local.pace > 0
    ? Promise.race([material.reading, pause(local, LONGEST_READING_MS)])
    : material.reading)
  return material
}

/**
 * Errors end here instead of rejecting the promise, because nobody may be waiting for it any more
 * once the pause has won the race.
 */
async function read(local: Local, material: Material): Promise<void> {
  try {
    const bytes = await mediaBytes(local, material.file.url)
    if (!bytes) throw new Error('No file lies there.')
    if (material.file.media_type === 'image') material.size = await pictureSize(bytes)
    else if (material.file.media_type === 'audio') material.seconds = await soundLength(bytes)
    else {
      material.look = await readVideo(bytes)
      material.seconds = material.look.duration
    }
  } catch (error) {
    // The record stays in the map, and materialRecord reports it as failed from now on.
    material.hasFailed = true
    local.log(`${material.name || 'A file'} can't be read: ${String(error)}`)
  }
}

/** Includes the length, which players and clips need. */
export function materialRecord(material: Material): VideoAsset {
  const { id, kind, name, file, updatedAt, seconds, hasFailed } = material
  // Pictures are ready even before their size is known. Sounds and videos need a length, and
  // comparing with undefined lets a length of 0 count as read.
  const isRead = seconds !== undefined || file.media_type === 'image'
  return {
    asset_id: id,
    asset_kind: kind,
    name,
    status: hasFailed ? 'failed' : isRead ? 'ready' : 'analyzing',
    updated_at: serverTime(updatedAt),
    file_manifest: { files: [{ ...file, duration_sec: seconds }] },
  }
}
