/** Files of a song on their way to the phone: each once at a time, with its progress. */
import { shallowReactive } from 'vue'
import type { FileSaveProgress } from '@/composables/files/fileProgress'
import { songNumber } from '@/composables/player/playQueue'
import type { ClientSong } from '@/services/songMapper'

export type OnProgress = (at: FileSaveProgress) => void

/** A save outlives its page: whoever comes back finds how far it is. */
const running = shallowReactive(new Map<string, FileSaveProgress | undefined>())

/** `group` keeps apart what has the same name: the archive of the notes, and that of the tracks. */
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
    /** Does nothing while the same file is under way. */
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
