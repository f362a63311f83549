/** Draws something large part by part, so that animations go on smoothly. */
import { nextTick, onMounted, onScopeDispose, ref } from 'vue'
import { onceDrawn, onNextFrame } from '@/runtime/measure'

/** Time in ms per frame for rendering parts. The browser's layout and paint take several times as long. */
const SHARE_OF_FRAME = 1.5

/** Returns the number of parts to draw. It grows by one each frame, and by more on fast phones. */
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
