import type { VideoWorkspaceItem } from '@/services/videoWorkspace'

/** What is shown of an image: its newest preview, where there is one. */
export const pictureOf = ({ images, preview_images }: VideoWorkspaceItem, place: number): string =>
  preview_images[place] || images[place] || ''

/** "9:16" as CSS wants it. */
export const cssRatio = (ratio = '9:16'): string =>
  /^\d+:\d+$/.test(ratio) ? ratio.replace(':', ' / ') : '9 / 16'
