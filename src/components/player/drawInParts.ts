/** Something large is drawn part by part, so that whatever moves meanwhile never waits for long. */
import { nextTick, onMounted, onScopeDispose, ref } from 'vue'
import { onceDrawn, onNextFrame } from '@/runtime/measure'

/** ms of one frame. Layout and paint take several times as long as the drawing itself. */
const SHARE_OF_FRAME = 1.5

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
    if (!isOver) dropFrame = onNextFrame(drawn.value < count ? draw : onWhole)
  }

  onMounted(() => {
    if (atOnce) onWhole()
    else dropFrame = onceDrawn(draw)
  })
  onScopeDispose(() => {
    isOver = true
    dropFrame()
  })
  return drawn
}
