/** What pictures and films measure, so that a message drawn anew doesn't move those below it. */
import { computed, shallowReactive } from 'vue'

/** Seconds: an iPhone shows nothing of a film that has never moved. */
export const FIRST_FRAME = 0.001

/** Width by height, by address. */
const shapes = shallowReactive(new Map<string, number>())

/** A strip would be no higher than a line, or longer than the screen. */
const within = (shape: number) => Math.min(3, Math.max(0.5, shape))

export function useMediaShape(address: () => string, guess: () => number) {
  return {
    shape: computed(() => within(shapes.get(address()) ?? guess())),
    measure({ width, height }: { width: number; height: number }) {
      if (width && height) shapes.set(address(), width / height)
    },
  }
}
