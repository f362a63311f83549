/** Remembers the proportions of pictures and films, so that a message drawn again doesn't move those below. */
import { computed, shallowReactive } from 'vue'

/** Start position in seconds. It isn't 0, as iPhones show no picture until a film's position has changed. */
export const FIRST_FRAME = 0.001

/** Width divided by height, for each address. */
const shapes = shallowReactive(new Map<string, number>())

/** Limits the shape, so that no picture is as low as a line or higher than the screen. */
const within = (shape: number) => Math.min(3, Math.max(0.5, shape))

export function useMediaShape(address: () => string, guess: () => number) {
  return {
    shape: computed(() => within(shapes.get(address()) ?? guess())),
    measure({ width, height }: { width: number; height: number }) {
      if (width && height) shapes.set(address(), width / height)
    },
  }
}
