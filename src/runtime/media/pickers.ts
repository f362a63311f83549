/** The phone's pickers, made from the browser's file fields. Picked files are added to the file store. */
import { RuntimeError } from '@/runtime/error'
import { showModal } from '@/runtime/feedback'
import { addFile, getFileSize, removeFile } from '@/runtime/files'
import { systemText } from '@/runtime/systemTexts'
import { compressImage, getImageInfo } from './images'
import { captureVideoFrame, getVideoInfo } from './videos'

export type PickSource = 'album' | 'camera'

export interface PickedFile {
  path: string
  name: string
  size: number
  type: string
  /** In seconds, 0 = unknown. */
  duration?: number
  width?: number
  height?: number
  thumbPath?: string
}

export interface FileFieldOptions {
  /** The `accept` of a file field: ".mp3,image/*". */
  accept: string
  count?: number
  camera?: boolean
}

/**
 * Browsers only open a file field soon after a tap. If the last one was too long ago, a dialog asks for
 * another.
 */
async function hasFreshTap(): Promise<boolean> {
  if (navigator.userActivation?.isActive ?? true) return true
  return (await showModal({ title: systemText('chooseFile') })).confirmed
}

/** Undefined when the user dismisses the picker. */
export async function openFileField(options: FileFieldOptions): Promise<File[] | undefined> {
  if (!(await hasFreshTap())) return undefined
  const field = document.createElement('input')
  field.type = 'file'
  field.accept = options.accept
  field.multiple = (options.count ?? 1) > 1
  if (options.camera) field.capture = 'environment'
  field.hidden = true
  document.body.append(field) // some browsers forget a field that is in no page
  return new Promise((resolve) => {
    const settle = () => {
      const files = [...(field.files ?? [])].slice(0, options.count ?? 1)
      field.remove()
      resolve(files.length > 0 ? files : undefined)
    }
    field.addEventListener('change', settle)
    field.addEventListener('cancel', settle)
    field.click()
  })
}

async function pick(
  operation: string,
  options: FileFieldOptions,
  cancelCode?: number,
): Promise<File[]> {
  const files = await openFileField(options)
  if (!files) {
    throw new RuntimeError(`${operation}:fail cancel`, { code: cancelCode, cancelled: true })
  }
  return files
}

const cameraOnly = (sources: PickSource[] = ['album', 'camera']) => !sources.includes('album')

async function describeImage(file: File): Promise<PickedFile> {
  const path = addFile(file)
  const { name, size, type } = file
  // A picture that the browser cannot draw can still be uploaded.
  const info = await getImageInfo(path).catch(() => ({ width: 0, height: 0 }))
  return { path, name, size, type, width: info.width, height: info.height }
}

async function describeVideo(file: File): Promise<PickedFile> {
  const path = addFile(file)
  const { name, size, type } = file
  const unknown = { duration: 0, width: 0, height: 0 }
  const { duration, width, height } = await getVideoInfo(path).catch(() => unknown)
  const thumbPath = width > 0 ? await captureVideoFrame(path) : ''
  return { path, name, size, type, duration, width, height, thumbPath }
}

/** Returns a compressed copy if that is smaller, else the original. */
async function compressed(picked: PickedFile): Promise<PickedFile> {
  if (!['image/jpeg', 'image/heic', 'image/webp'].includes(picked.type)) return picked
  const path = await compressImage({ src: picked.path }).catch(() => picked.path)
  if (path === picked.path) return picked
  const size = await getFileSize(path)
  const unwanted = size < picked.size ? picked.path : path
  await removeFile(unwanted)
  return unwanted === path ? picked : { ...picked, path, size, type: 'image/jpeg' }
}

export async function chooseImages(
  options: {
    count?: number
    sources?: PickSource[]
    compressed?: boolean
    extensions?: string[]
  } = {},
): Promise<PickedFile[]> {
  const { count = 9, sources, extensions } = options
  const accept = extensions?.length ? extensions.map((name) => `.${name}`).join(',') : 'image/*'
  const files = await pick('chooseImage', { accept, count, camera: cameraOnly(sources) })
  const picked = await Promise.all(files.map(describeImage))
  return options.compressed ? Promise.all(picked.map(compressed)) : picked
}

/** `maxDuration` and `compressed` have no effect, as browsers can't pass them on to the camera. */
export async function chooseVideo(
  options: { sources?: PickSource[]; maxDuration?: number; compressed?: boolean } = {},
): Promise<PickedFile> {
  const camera = cameraOnly(options.sources)
  const [file] = await pick('chooseVideo', { accept: 'video/*', camera })
  return describeVideo(file!)
}

/** The system's own picker, which needs no permission. */
export async function chooseMedia(options: {
  mediaType: ('image' | 'video')[]
  count?: number
  sources?: PickSource[]
  /** Pictures only. */
  compressed?: boolean
}): Promise<PickedFile[]> {
  const { mediaType, count = 9, sources } = options
  const accept = mediaType.map((type) => `${type}/*`).join(',')
  const files = await pick('chooseMedia', { accept, count, camera: cameraOnly(sources) }, 1101001)
  const picked = await Promise.all(
    files.map((file) => (file.type.startsWith('video/') ? describeVideo : describeImage)(file)),
  )
  return options.compressed ? Promise.all(picked.map(compressed)) : picked
}
