/** The player's screen is drawn in steps: it begins to rise with the little that is seen of it first. */
import { onMounted, onScopeDispose, ref } from 'vue'
import { onNextFrame } from '@/runtime/measure'

export const OPENING = {
  /** The upper half of the song in sight. */
  top: 0,
  /** All of it; from here on the server is asked about the song. */
  song: 1,
  next: 2,
  previous: 3,
} as const

const NEIGHBOUR_DELAY = 250

export function useOpeningSteps() {
  const step = ref<number>(OPENING.top)
  const reach = (next: number) => (step.value = Math.max(step.value, next))

  let dropFrame = () => {}
  onMounted(() => {
    // the second frame: the first one has been painted
    dropFrame = onNextFrame(() => (dropFrame = onNextFrame(() => reach(OPENING.song))))
  })
  const timers = [OPENING.next, OPENING.previous].map((next) =>
    setTimeout(reach, next * NEIGHBOUR_DELAY, next),
  )
  onScopeDispose(() => {
    dropFrame()
    timers.forEach(clearTimeout)
  })

  return {
    step,
    /** A finger asks for the neighbours now. */
    hurry: () => reach(OPENING.previous),
  }
}
