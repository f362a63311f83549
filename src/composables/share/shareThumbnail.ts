/** The small picture that a share to Moments may carry on iPhones. */
import { getFileSize } from '@/runtime/files'
import { compressImage, getImageInfo } from '@/runtime/media'

const MOST_BYTES = 32_768
const QUALITY = 60
/** px of the longer side: smaller ones are tried when the first is still too heavy. */
const SIDES = [160, 96, 64]

const isLight = async (path: string) => {
  const bytes = await getFileSize(path)
  return bytes > 0 && bytes <= MOST_BYTES
}

export async function prepareIosShareThumbnail(source: string): Promise<string> {
  const { path, width, height } = await getImageInfo(source)
  if (await isLight(path)) return path
  if (!(width > 0 && height > 0)) throw new Error('Invalid thumbnail dimensions')
  for (const side of SIDES) {
    const scale = Math.min(1, side / Math.max(width, height))
    const [smallWidth, smallHeight] = [width, height].map((length) =>
      Math.max(1, Math.round(length * scale)),
    )
    const small = await compressImage({
      src: path,
      quality: QUALITY,
      width: smallWidth,
      height: smallHeight,
    })
    if (await isLight(small)) return small
  }
  throw new Error(`Thumbnail exceeds ${MOST_BYTES} bytes`)
}
