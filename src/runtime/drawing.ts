/** The browser's canvas functions, for drawing code. */
import { getDeviceProfile } from './device/profile'

export function createCanvas(width: number, height: number): HTMLCanvasElement {
  return Object.assign(document.createElement('canvas'), { width, height })
}

let isDrawable: boolean | undefined

/** Also false with `?without=webgl`, which simulates a phone that can't draw 3D models. */
export function hasWebGl2(): boolean {
  if (getDeviceProfile().without.includes('webgl')) return false
  if (isDrawable === undefined) {
    const context = createCanvas(1, 1).getContext('webgl2')
    context?.getExtension('WEBGL_lose_context')?.loseContext()
    isDrawable = context !== null
  }
  return isDrawable
}

export const pixelRatio = (): number => window.devicePixelRatio || 1
