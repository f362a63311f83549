/** The director's request for a file as its card shows it, with the running upload. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { VideoInputRequest } from '@/services/videoAgentRecords'
import type { ServerRecord } from '@/utils/serverFields'
import type { VideoInputUpload } from '../../records'
import { filesOf, isDesigned } from './cardData'

export type ShownRequest = Omit<VideoInputRequest, 'status'> & {
  /** "superseded": the director asks for something else by now. */
  status: VideoInputRequest['status'] | 'superseded'
}

/** Returns the current state of a request. The message only has the state in which it was stored. */
export function currentRequest(stored: ShownRequest, live?: VideoInputRequest | null) {
  // Without live data the stored request stands, even if it is still waiting.
  if (!live) return stored
  if (live.request_id === stored.request_id) return live
  // The live request has another id, so a stored one that still waits is out of date. A stored
  // status such as "fulfilled" is kept, because that request did get its answer.
  return stored.status === 'waiting' ? { ...stored, status: 'superseded' as const } : stored
}

const SOUNDS = new Set<unknown>(['audio', 'music', 'voice', 'sfx', 'ambience'])

const mediumOf = ({ asset_kind }: ShownRequest) => {
  if (asset_kind === 'reference_video') return 'video'
  // Unknown kinds count as pictures, so a new kind of sound must be added to `SOUNDS`.
  return SOUNDS.has(asset_kind) ? 'sound' : 'image'
}

/**
 * Gives an empty string if the upload holds no path as text, so that the `||` chains in
 * `requestPreview` go on to the next address.
 */
const localPath = (upload?: VideoInputUpload) =>
  typeof upload?.file.file === 'string' ? upload.file.file : ''

const videoFile = (files: ServerRecord[]) =>
  files.find(({ media_type, role }) => media_type === 'video' && role !== 'semantic_carrier')

/**
 * Looks for a still picture of a film, and gives an empty string if there is none.
 */
function posterOf(files: ServerRecord[], upload?: VideoInputUpload): string {
  const still = files.find(({ role }) => role === 'thumbnail')?.url
  // A preview with the same address as the picked file is the film itself, which can't serve as
  // its poster. If both are "/tmp/a.mp4", nothing is left here.
  const ownStill = upload?.file.preview === localPath(upload) ? '' : upload?.file.preview
  const thumb = files.find(({ media_type }) => media_type === 'video')?.thumb_url
  // Stills from the request's files come before the upload's own. `||` also passes over empty
  // addresses, which `??` would keep.
  return still || thumb || ownStill || ''
}

/** Returns what the card shows of the file. `upload` must be an answer to this request. */
export function requestPreview(request: ShownRequest, upload?: VideoInputUpload) {
  const medium = mediumOf(request)
  const files = filesOf(request.asset)
  if (medium === 'video') {
    // The request's own file wins once it has an address. Until then the film plays from the
    // picked file, and only then from the upload's address.
    const url = videoFile(files)?.url || localPath(upload) || upload?.file.url || ''
    return { medium, url, poster: posterOf(files, upload) }
  }
  // A file accepted by `isDesigned` wins over a plain image, even if the image comes first in the
  // list.
  const given = files.find(isDesigned) ?? files.find(({ media_type }) => media_type === 'image')
  // Sounds take this path too, so an image among the files comes before the uploaded file.
  return { medium, url: given?.url || upload?.file.preview || upload?.file.url || '', poster: '' }
}

const CARD = 'video_agent.video_input_request_card'

const PURPOSES = new Map<string, PlainMessageKey>([
  ['lead', `${CARD}.as_the_protagonist`],
  ['supporting', `${CARD}.as_a_supporting_role`],
  ['wardrobe', `${CARD}.character_clothing`],
  ['scene', 'video_agent.director.select_scene'],
  ['prop', `${CARD}.items_on_the_screen`],
  ['style', `${CARD}.overall_visual_reference`],
  ['content_audio', `${CARD}.the_sound_of_this_film`],
])

export const purposeText = ({ usage_role }: ShownRequest): string =>
  translate(PURPOSES.get(usage_role) ?? `${CARD}.for_this_authoring_request`)

const STATES = new Map<string, PlainMessageKey>([
  ['waiting', `${CARD}.waiting_for_you_to_choose_materials`],
  ['fulfilled', `${CARD}.materials_received`],
  ['consumed', `${CARD}.used`],
  ['skipped', `${CARD}.no_additions_will_be_made_this`],
  ['superseded', `${CARD}.the_scheme_has_been_updated`],
])

/**
 * A running or failed upload hides the request's status, which may still be "waiting" at that
 * time. In other phases the status decides.
 */
export function stateText({ status }: ShownRequest, upload?: VideoInputUpload): string {
  if (upload?.phase === 'uploading') {
    const value1 = Math.round(upload.file.progress ?? 0)
    return translate('profile.voice_manager.uploading', { value1 })
  }
  if (upload?.phase === 'binding') return translate(`${CARD}.saving_material`)
  if (upload?.phase === 'failed') return translate(`${CARD}.not_yet_completed`)
  const key = STATES.get(status)
  // A status without a text leaves the line empty.
  return key ? translate(key) : ''
}
