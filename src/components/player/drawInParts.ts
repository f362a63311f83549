/** Something large is drawn part by part, so that whatever moves meanwhile never waits for long. */
import { nextTick, onMounted, onScopeDispose, ref } from 'vue'
import { onNextFrame } from '@/runtime/measure'

/** ms of one frame; the rest of it is for layout and paint. */
const SHARE_OF_FRAME = 6

/** How many of the parts are there: one more each frame, and as many as a fast phone can take. */
export function useParts(count: number, atOnce: boolean, onWhole: () => void) {
  const drawn = ref(atOnce ? count : 0)
  let isOver = false
  let dropFrame = () => {}

  async function draw() {
    const start = performance.now()
    do {
      drawn.value++
      await nextTick()
    } while (drawn.value < count && performance.now() - start < SHARE_OF_FRAME)
    if (isOver) return
    if (drawn.value < count) dropFrame = onNextFrame(draw)
    else onWhole()
  }

  onMounted(() => {
    if (atOnce) return onWhole()
    // the second frame: what is there already is painted first
    dropFrame = onNextFrame(() => (dropFrame = onNextFrame(draw)))
  })
  onScopeDispose(() => {
    isOver = true
    dropFrame()
  })
  return drawn
}
