/** Files of a page on their way to the phone: each once at a time, with its progress. */
import { shallowReactive } from 'vue'
import type { FileSaveProgress } from '@/composables/files/fileProgress'

export type OnProgress = (at: FileSaveProgress) => void

export function useFileSaves<Key extends string>() {
  const running = shallowReactive(new Map<Key, FileSaveProgress | undefined>())

  return {
    isBusy: (key: Key) => running.has(key),
    isAnyBusy: () => running.size > 0,
    progressOf: (key: Key) => running.get(key),
    /** Does nothing while the same file is under way. */
    async run(key: Key, work: (onProgress: OnProgress) => Promise<void>): Promise<void> {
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
