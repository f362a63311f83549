/** The shared state of a render: whether it was cancelled, its progress and its temporary files. */
import { detectAppPlatform } from '@/utils/systemInfo'
import { removeCardFile, uniqueName, videoCardPartsFolder } from './cardFiles'

export interface RenderProgress {
  /** From 0 to 100; never falls. */
  percent: number
  /** The running step, as text for the user. */
  stage: string
}

export const CANCELLED = '已取消生成'

export type CardRender = ReturnType<typeof createCardRender>

export function createCardRender(
  signal: AbortSignal,
  onProgress?: (progress: RenderProgress) => void,
) {
  const platform = detectAppPlatform()
  const isAndroid = platform === 'android'
  const temporary: string[] = []
  let reached: RenderProgress = { percent: 0, stage: '' }

  return {
    signal,
    platform,
    isAndroid,

    throwIfCancelled(): void {
      if (signal.aborted) throw new Error(CANCELLED)
    },

    /** FFmpeg reports its progress only on Android, so it gets a larger share of the bar there. */
    report(percent: number | { android: number; others: number }, stage: string): void {
      const told = typeof percent === 'number' ? percent : percent[isAndroid ? 'android' : 'others']
      const whole = Math.min(100, Math.max(0, Math.round(told)))
      if (whole >= reached.percent) reached = { percent: whole, stage }
      onProgress?.(reached)
    },

    /** Returns a path for a file that is deleted when the render ends. */
    temporaryFile(kind: string, extension: string): string {
      const path = `${videoCardPartsFolder}/${kind}_${uniqueName()}.${extension}`
      temporary.push(path)
      return path
    },

    addTemporaryFiles: (paths: string[]) => void temporary.push(...paths),

    removeTemporaryFiles: () => Promise.all(temporary.map(removeCardFile)),
  }
}
