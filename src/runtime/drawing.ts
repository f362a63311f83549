/** The browser's canvas functions, for drawing code. */
import { getDeviceProfile } from './device/profile'

export function createCanvas(width: number, height: number): HTMLCanvasElement {
  return Object.assign(document.createElement('canvas'), { width, height })
}

/** `?without=webgl` plays a phone that can't draw models. */
export function hasWebGl2(): boolean {
  if (getDeviceProfile().without.includes('webgl')) return false
  const context = createCanvas(1, 1).getContext('webgl2')
  context?.getExtension('WEBGL_lose_context')?.loseContext()
  return context !== null
}

export const pixelRatio = (): number => window.devicePixelRatio || 1
