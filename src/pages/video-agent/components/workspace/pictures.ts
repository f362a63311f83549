import type { VideoWorkspaceItem } from '@/services/videoWorkspace'

/** Returns the preview of an image, or the image itself if it has none. */
export const pictureOf = ({ images, preview_images }: VideoWorkspaceItem, place: number): string =>
  preview_images[place] || images[place] || ''

/** Converts "9:16" for CSS. */
export const cssRatio = (ratio = '9:16'): string =>
  /^\d+:\d+$/.test(ratio) ? ratio.replace(':', ' / ') : '9 / 16'
