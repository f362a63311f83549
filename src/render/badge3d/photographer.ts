/** Takes still pictures of medals on a transparent background. */
import { createCanvas } from '@/runtime/drawing'
import { createMedal, disposeMedal } from './medal'
import { pictureFrame } from './pictureFrames'
import { createStudio } from './studio'
import { REST_X } from './turning'
import type { BadgeRenderOptions } from './types'

/** Size of the canvas in pixels. It is larger than the pictures, as scaling them down smooths the edges. */
const STAGE = 1024

export function createPhotographer(ground: string) {
  const canvas = createCanvas(1, 1)
  const studio = createStudio(canvas, ground, false)
  studio.renderer.setClearColor(0, 0)
  studio.resize(STAGE, STAGE)

  function develop({ badgeSeries, modelScale }: BadgeRenderOptions, size: number): string {
    const picture = createCanvas(size, size)
    const { side, rise } = pictureFrame(badgeSeries, modelScale)
    const [width, start] = [side * canvas.height, (1 - side) / 2]
    const context = picture.getContext('2d')!
    context.imageSmoothingQuality = 'high'
    context.drawImage(
      canvas,
      start * canvas.width,
      (start - rise) * canvas.height,
      width,
      width,
      0,
      0,
      size,
      size,
    )
    return picture.toDataURL('image/webp', 0.85)
  }

  return {
    /** Takes a picture at each angle, in radians from the front. Returns data URLs. */
    async take(options: BadgeRenderOptions, angles: number[], size: number): Promise<string[]> {
      const medal = await createMedal(options)
      await studio.place(medal)
      studio.turntable.add(medal)
      const pictures = angles.map((angle) => {
        studio.turntable.rotation.set(REST_X, angle, 0)
        studio.render()
        return develop(options, size)
      })
      studio.turntable.remove(medal)
      disposeMedal(medal)
      return pictures
    },
    dispose: () => studio.dispose(undefined),
  }
}
