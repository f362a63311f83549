/** The proportions of the screen, where a player's layout needs more than styles. */
import { computed, ref } from 'vue'
import { getWindowSize, onWindowResize } from '@/runtime/measure'

export function useStageShape() {
  const size = ref(getWindowSize())
  onWindowResize((next) => (size.value = next))
  const ratio = computed(() => size.value.windowWidth / Math.max(1, size.value.windowHeight))
  return {
    size,
    /** The cover stands beside the controls. */
    isWide: computed(() => ratio.value >= 5 / 4),
    /** The top bar has room for a button with words. */
    hasRoomInBar: computed(() => ratio.value >= 4 / 3),
  }
}
