/** Running downloads of a song's files with their progress. Each file is downloaded once at a time. */
import { shallowReactive } from 'vue'
import type { FileSaveProgress } from '@/composables/files/fileProgress'
import { songNumber } from '@/composables/player/playQueue'
import type { ClientSong } from '@/services/songMapper'

export type OnProgress = (at: FileSaveProgress) => void

/** Kept when the page closes, so that a returning user sees the progress. */
const running = shallowReactive(new Map<string, FileSaveProgress | undefined>())

/** `group` names the kind of files, such as "audio". `isAnyBusy` looks only at files of this kind. */
export function useFileSaves<Name extends string>(
  song: () => ClientSong | undefined,
  group: string,
) {
  const groupKey = () => `${songNumber(song())} ${group} `
  const keyOf = (name: Name) => groupKey() + name

  return {
    isBusy: (name: Name) => running.has(keyOf(name)),
    isAnyBusy: () => [...running.keys()].some((key) => key.startsWith(groupKey())),
    progressOf: (name: Name) => running.get(keyOf(name)),
    /** Does nothing while the same file is being saved. */
    async run(name: Name, work: (onProgress: OnProgress) => Promise<void>): Promise<void> {
      const key = keyOf(name)
      if (running.has(key)) return
      running.set(key, undefined)
      try {
        await work((at) => void running.set(key, at))
      } finally {
        running.delete(key)
      }
    },
  }
}
