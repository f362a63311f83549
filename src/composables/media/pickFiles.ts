/** Lets the user pick files for a message. Refused files are reported to the user and left out. */
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showActionSheet, showToast } from '@/runtime/feedback'
import { extensionOf, typeOfName } from '@/runtime/files'
import type { PickedFile } from '@/runtime/media'
import { checkPickedFileSize, formatFileSize } from '@/services/upload/fileSizes'
import { probeMediaDuration } from '@/services/upload/mediaDuration'
import { attachmentSizeLimits } from '@/utils/attachmentLimits'
import { randomText } from '@/utils/randomText'
import type { MediaKind, SelectedFile } from '@/utils/selectedFile'
import { asRecord } from '@/utils/serverFields'
import { chooseFile } from './chooseFile'
import { chooseImageWithPurpose, chooseVideoWithPurpose } from './pickMedia'
import { removeLocalFile } from './processing/workFiles'

export interface PickOptions {
  /** Number of pictures. Other kinds are picked one at a time. */
  count?: number
  /** Replaces the usual limit for the kind. */
  maxFileSizeBytes?: number
  /** A sound may also be taken from a video, up to this size. */
  maxVideoSourceBytes?: number
}

/** Time in ms to read a whole sentence. */
const TOLD_FOR = 3_000
/** Error code of the phone's file chooser. */
const FILE_TOO_LARGE = 9_010_002

const audioFileExtensions = new Set(['mp3', 'wav', 'm4a', 'aac', 'flac'])
const videoFileExtensions = new Set(['mp4', 'mov', 'webm', 'avi', 'mkv'])
const documentExtensions = new Set(['pdf', 'musicxml', 'xml', 'mxl', 'mid', 'midi'])

/** Ends a pick, and tells the user the reason. */
class Refused extends Error {
  /**
   * Creating the error already shows the toast, so it should be created only to be thrown.
   * `pickFiles` recognises the class and doesn't show a second message.
   */
  constructor(text: string, duration = TOLD_FOR) {
    super(text)
    showToast(text, { duration })
  }
}

/**
 * The texts for the kind `file` are stored under `document`, while the other kinds use their own
 * name.
 */
const sizeRefusal = (kind: MediaKind, limit: string) =>
  translate(kind === 'file' ? 'ui.upload.document_size_limit' : `ui.upload.${kind}_size_limit`, {
    limit,
  })

function checkSize(size: number, kind: MediaKind, given?: number): void {
  const { ok, limit } = checkPickedFileSize(size, kind, given)
  if (!ok) throw new Refused(sizeRefusal(kind, limit))
}

/**
 * `facts` is spread last and can override the defaults. A size of 0 is stored as undefined, so it
 * reads as unknown and not as an empty file.
 */
const newItem = (
  type: MediaKind,
  { path, name, size }: PickedFile,
  facts?: Partial<SelectedFile>,
): SelectedFile => ({
  id: randomText(),
  type,
  name: name || `${type}_${Date.now()}`,
  file: path,
  size: size || undefined,
  uploading: false,
  progress: 0,
  ...facts,
})

async function pickImages({ count, maxFileSizeBytes }: PickOptions): Promise<SelectedFile[]> {
  const picked = await chooseImageWithPurpose('uploadImage', { count, compressed: true })
  // Pictures that are too large are dropped one by one and the rest are kept. `checkSize` would
  // throw and so end the whole pick.
  const fits = picked.filter(({ size }) => checkPickedFileSize(size, 'image', maxFileSizeBytes).ok)
  if (fits.length < picked.length) {
    // `||` makes a limit of 0 fall back to the usual one in the message, not just a missing limit.
    const limit = formatFileSize(maxFileSizeBytes || attachmentSizeLimits.image)
    showToast(sizeRefusal('image', limit), { duration: TOLD_FOR })
  }
  // A camera's file names may tell time and place, so they stay on the phone.
  return fits.map((file, index) => {
    // The index is added to the time because several pictures are named within the same
    // millisecond and would otherwise share a name.
    const name = `image_${Date.now() + index}.${extensionOf(file.path) || 'jpg'}`
    return newItem('image', { ...file, name }, { preview: file.path })
  })
}

async function pickVideo({ maxFileSizeBytes }: PickOptions): Promise<SelectedFile> {
  const video = await chooseVideoWithPurpose('uploadVideo')
  checkSize(video.size, 'video', maxFileSizeBytes)
  // An empty thumbnail path becomes undefined, so that the item has no preview instead of a blank
  // one.
  const preview = video.thumbPath || undefined
  return newItem('video', video, { preview, duration: video.duration, source_media_type: 'video' })
}

/** Returns the file with its kind, taken from its name. */
async function chooseKnownFile(
  kindOf: (extension: string) => MediaKind | undefined,
  refusal: string,
  limitOf: (kind: MediaKind) => number | undefined,
  largest: number,
): Promise<{ item: SelectedFile; kind: MediaKind }> {
  try {
    // The callback judges the file while `chooseFile` is still handling it. A refusal thrown there
    // rejects this call and passes through the catch below unchanged.
    return await chooseFile(
      ({ path, name, size, duration = 0, copy }) => {
        // The path stands in for the name if the chooser gives none, so the extension can still be
        // found.
        const kind = kindOf(extensionOf(name || path))
        if (!kind) throw new Refused(refusal)
        checkSize(size, kind, limitOf(kind))
        // The chooser counts in milliseconds and items in seconds: 600,000 becomes 600, and 0
        // becomes undefined, meaning unknown. The copy's path is kept so that `measured` can
        // delete the copy if the item is refused later.
        const facts = { duration: duration / 1000 || undefined, source_cleanup_path: copy }
        return { kind, item: newItem(kind, { path, name, size, type: typeOfName(name) }, facts) }
      },
      { maxFileSizeBytes: largest },
    )
  } catch (error) {
    // The chooser itself stops at `largest`, before the callback can name a limit for the kind.
    // That failure becomes a refusal with a text, and other errors, including a cancel, go on as
    // they are.
    if (asRecord(error).errCode !== FILE_TOO_LARGE) throw error
    throw new Refused(translate('ui.upload.file_size_limit', { limit: formatFileSize(largest) }))
  }
}

async function pickAudio(options: PickOptions): Promise<SelectedFile> {
  // A video limit of 0 turns videos off: no question about the source is asked, and video
  // extensions are refused.
  const { maxFileSizeBytes = attachmentSizeLimits.audio, maxVideoSourceBytes = 0 } = options
  // The item is treated as a sound from here on. `source_media_type` still tells that the file
  // behind it may be a video.
  const asSound = (item: SelectedFile): SelectedFile => ({
    ...item,
    type: 'audio',
    preview: undefined,
  })
  if (maxVideoSourceBytes > 0) {
    const choice = await showActionSheet(
      [
        translate('song.actions.select_mobile_phone_album'),
        translate('ui.upload.choose_from_files'),
      ],
      { cancelText: translate('common.cancel') },
    )
    // The first entry is the album. The second one falls through to the file chooser below.
    if (choice === 0) {
      const video = await chooseVideoWithPurpose('uploadVideo', {
        sources: ['album'],
        maxDuration: 60,
      })
      checkSize(video.size, 'video', maxVideoSourceBytes)
      const { duration } = video
      return asSound(newItem('video', video, { duration, source_media_type: 'video' }))
    }
  }
  // The chooser takes a single limit before the kind is known, so it gets the larger of the two.
  // The callback then applies the limit of the kind that was found.
  const chosen = await chooseKnownFile(
    (extension) => {
      if (audioFileExtensions.has(extension)) return 'audio'
      // Without a video limit, `clip.mkv` yields undefined here and is refused as not being a
      // sound.
      return maxVideoSourceBytes && videoFileExtensions.has(extension) ? 'video' : undefined
    },
    translate(maxVideoSourceBytes ? 'ui.upload.choose_audio_or_video' : 'ui.upload.choose_audio'),
    (kind) => (kind === 'video' ? maxVideoSourceBytes : maxFileSizeBytes),
    Math.max(maxFileSizeBytes, maxVideoSourceBytes),
  )
  // The kind is read from `chosen`, because `asSound` sets the item's type to `audio` in both
  // cases.
  const source_media_type = chosen.kind === 'video' ? 'video' : 'audio'
  return { ...asSound(chosen.item), source_media_type }
}

async function pickDocument({
  maxFileSizeBytes = attachmentSizeLimits.file,
}: PickOptions): Promise<SelectedFile> {
  const chosen = await chooseKnownFile(
    (extension) => (documentExtensions.has(extension) ? 'file' : undefined),
    translate('ui.upload.document_format_hint'),
    () => maxFileSizeBytes,
    Infinity, // no limit here, so that `checkSize` refuses a large document with its own message
  )
  return chosen.item
}

async function measured(item: SelectedFile): Promise<SelectedFile> {
  // The source type goes first when measuring, so the sound of a video is probed as the video file
  // that it still is.
  const { file = '', source_media_type, type, duration } = item
  try {
    return {
      ...item,
      duration: await probeMediaDuration(file, source_media_type ?? type, duration),
    }
  } catch (error) {
    // No item is returned after this, so nobody else would know of the temporary copy. It is
    // deleted before the refusal is thrown.
    await removeLocalFile(item.source_cleanup_path)
    throw new Refused((error as Error).message)
  }
}

const pickers = { image: pickImages, video: pickVideo, audio: pickAudio, file: pickDocument }

export async function pickFiles(
  type: MediaKind,
  options: PickOptions = {},
): Promise<SelectedFile[]> {
  try {
    const picked = await pickers[type](options)
    // `flat` lets a picker return one item or a list. If measuring one item fails, the whole pick
    // ends with an empty list.
    return await Promise.all([picked].flat().map(measured))
  } catch (error) {
    // Cancelling needs no message and a refusal has already shown its own. Other errors are logged
    // and get a general toast, and the caller receives an empty list in each case.
    if (wasCancelled(error) || error instanceof Refused) return []
    console.error('[Media] a file was not picked', error)
    showToast(translate('ui.file_handler.file_selection_failed'))
    return []
  }
}
