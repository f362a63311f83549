/** Reads the size of pictures, and makes smaller copies or JPEGs of them. */
import { RuntimeError, unavailable } from '@/runtime/error'
import {
  addFile,
  extensionOf,
  fileExists,
  getFileObject,
  isFilePath,
  toAppPath,
  writeFile,
} from '@/runtime/files'

/** Returns the path of a picture or video in the file store, and downloads it if necessary. */
export async function toLocalPath(operation: string, source: string): Promise<string> {
  // A blob or data address carries its own content, so it goes into the file store without a
  // download. Whatever is no store path either counts as a web address below.
  if (/^(blob|data):/.test(source)) return addFile(await getFileObject(source))
  if (isFilePath(source)) return toAppPath(source)
  // Imported only when a remote source turns up, so local pictures don't wait for the download
  // code.
  const { download } = await import('@/runtime/http/download')
  const { statusCode, path: downloaded } = await download({ url: source })
  // The answer to a failed request can have a body too. Without this check, the error page of a
  // 404 would be returned as the picture.
  if (statusCode >= 400) throw new RuntimeError(`${operation}:fail HTTP ${statusCode}`)
  return downloaded
}

/**
 * Gives back the element only after `decode` has succeeded, so callers can read `naturalWidth` and
 * draw it at once.
 */
async function loadImage(operation: string, path: string): Promise<HTMLImageElement> {
  const url = URL.createObjectURL(await getFileObject(path))
  const image = new Image()
  image.src = url
  try {
    await image.decode()
    return image
  } catch (cause) {
    throw new RuntimeError(`${operation}:fail not a picture`, { cause })
  } finally {
    // By now the picture is decoded or has failed, so the address is no longer needed. Left in
    // place, it would keep the file's data in memory.
    URL.revokeObjectURL(url)
  }
}

export async function getImageInfo(
  src: string,
): Promise<{ path: string; width: number; height: number; type: string }> {
  const path = await toLocalPath('getImageInfo', src)
  const { naturalWidth: width, naturalHeight: height } = await loadImage('getImageInfo', path)
  const extension = extensionOf(path)
  // The type follows from the path, not from the content: "jpg" becomes "jpeg", and "png" stays as
  // it is.
  return { path, width, height, type: extension === 'jpg' ? 'jpeg' : extension }
}

/** JPEG has no transparency, so clear areas become white. */
async function drawJpeg(
  operation: string,
  image: HTMLImageElement,
  { width, height, quality }: { width: number; height: number; quality: number },
): Promise<Blob> {
  const canvas = document.createElement('canvas')
  // A canvas with a side of 0 can't be encoded. A picture of 3000 × 1 that is reduced to a width
  // of 100 would get a height of 0.03, which rounds to 0, so 1 is used.
  canvas.width = Math.max(1, Math.round(width))
  canvas.height = Math.max(1, Math.round(height))
  const context = canvas.getContext('2d')
  if (!context) throw unavailable(operation)
  // The white has to be painted before the picture, which it would cover otherwise. Clear pixels
  // with nothing beneath them would turn black in the JPEG.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  const jpeg = await new Promise<Blob | null>((resolve) => {
    // `quality` runs from 0 to 100 here, but the canvas expects 0 to 1, so 80 is passed as 0.8.
    canvas.toBlob(resolve, 'image/jpeg', quality / 100)
  })
  if (!jpeg) throw new RuntimeError(`${operation}:fail picture too large`)
  return jpeg
}

/** Makes a JPEG copy. With only one side given, the other follows from the picture. */
export async function compressImage(options: {
  src: string
  quality?: number
  width?: number
  height?: number
}): Promise<string> {
  const path = await toLocalPath('compressImage', options.src)
  const image = await loadImage('compressImage', path)
  const ratio = image.naturalWidth / image.naturalHeight
  // A picture of 4000 × 3000 has a ratio of 1.33. A height of 600 alone gives a width of 800, and
  // a width of 800 alone gives a height of 600. With both sides given, the ratio is ignored, and
  // with neither, the size stays. A side of 0 counts as not given.
  const width = options.width || (options.height ? options.height * ratio : image.naturalWidth)
  const height = options.height || width / ratio
  const size = { width, height, quality: options.quality ?? 80 }
  return addFile(await drawJpeg('compressImage', image, size), 'picture.jpg')
}

export async function convertToJpeg(options: {
  src: string
  target: string
  quality?: number
  overwrite?: boolean
}): Promise<string> {
  const { src, target, quality = 90, overwrite = false } = options
  // Asked first, so that a refused call neither downloads nor decodes anything.
  if (!overwrite && (await fileExists(target))) {
    throw new RuntimeError('convertToJpeg:fail file exists')
  }
  const path = await toLocalPath('convertToJpeg', src)
  const image = await loadImage('convertToJpeg', path)
  const { naturalWidth: width, naturalHeight: height } = image
  // The JPEG is complete before `writeFile` starts, so a picture that can't be drawn leaves the
  // target as it was.
  await writeFile(target, await drawJpeg('convertToJpeg', image, { width, height, quality }))
  return target
}
