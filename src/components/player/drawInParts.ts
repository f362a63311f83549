/** Something large is drawn part by part, so that whatever moves meanwhile never waits for long. */
import { onMounted, onScopeDispose, ref } from 'vue'
import { onceDrawn, onNextFrame } from '@/runtime/measure'

/** How many of the parts are there: one more each frame. */
export function useParts(count: number, atOnce: boolean, onWhole: () => void) {
  const drawn = ref(atOnce ? count : 0)
  let dropFrame = () => {}

  function draw() {
    drawn.value++
    dropFrame = onNextFrame(drawn.value < count ? draw : onWhole)
  }

  onMounted(() => {
    if (atOnce) onWhole()
    else dropFrame = onceDrawn(draw)
  })
  onScopeDispose(() => dropFrame())
  return drawn
}
