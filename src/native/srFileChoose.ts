/** The phone's file chooser, and two synchronous functions that read a chosen file. */
import { createClipPlayer } from '@/runtime/audio'
import { toBase64 } from '@/runtime/digest'
import { addFile, readBytesNow, toAppPath } from '@/runtime/files'
import { openFileField } from '@/runtime/media'
import { pluginFailure } from './failure'

export interface ChosenFile {
  /** "" when nothing was chosen. */
  path: string
  name: string
  size: number
  /** In ms, where known. */
  duration?: number
  /** True if the caller has to delete the file after use. */
  temporaryCopy?: boolean
}

export interface FileChoosePlugin {
  /** Rejects with code 9010002 when the file is too big. */
  chooseFileFromModule(options?: {
    maxFileSizeBytes?: number
    accept?: string
  }): Promise<ChosenFile>
  /** The whole file as Base64 text, "" when it cannot be read. */
  readFileFromModule(path: string): string
  /** In ms, 0 when unknown. */
  readAudioDurationFromModule(pathOrUrl: string): number
}

const TOO_BIG = 9_010_002
const MEASURED_WITHIN = 5000

export function createFileChoose(): FileChoosePlugin {
  const durations = new Map<string, number>()
  return {
    async chooseFileFromModule({ maxFileSizeBytes = Infinity, accept = '' } = {}) {
      const [file] = (await openFileField({ accept })) ?? []
      if (!file) return { path: '', name: '', size: 0 }
      if (file.size > maxFileSizeBytes) {
        throw pluginFailure('chooseFile:fail file size limit', { errCode: TOO_BIG })
      }
      const path = addFile(file)
      const chosen: ChosenFile = { path, name: file.name, size: file.size, temporaryCopy: true }
      if (!/^(audio|video)\//.test(file.type)) return chosen
      const duration = await measureDuration(path)
      if (!duration) return chosen
      durations.set(path, duration)
      return { ...chosen, duration }
    },
    readFileFromModule(path) {
      const bytes = readBytesNow(path)
      return bytes ? toBase64(bytes) : ''
    },
    readAudioDurationFromModule: (pathOrUrl) => durations.get(toAppPath(pathOrUrl)) ?? 0,
  }
}

/** 0 when the browser cannot play the file. */
async function measureDuration(path: string): Promise<number> {
  const player = createClipPlayer()
  const seconds = await new Promise<number>((resolve) => {
    player.on('canplay', ({ duration }) => resolve(duration))
    player.on('error', () => resolve(0))
    setTimeout(resolve, MEASURED_WITHIN, 0)
    player.src = path
  })
  player.destroy()
  return Math.round(seconds * 1000)
}
