/** The proportions of the screen, where a player's layout needs more than styles. */
import { computed, shallowRef } from 'vue'
import { getWindowSize, onWindowResize } from '@/runtime/measure'

// Measured once for all: each time would lay out the whole screen.
const size = shallowRef(getWindowSize())
onWindowResize((next) => (size.value = next))
const ratio = computed(() => size.value.windowWidth / Math.max(1, size.value.windowHeight))

/** The cover stands beside the controls. */
export const isStageWide = computed(() => ratio.value >= 5 / 4)
/** The top bar has room for a button with words. */
export const hasRoomInBar = computed(() => ratio.value >= 4 / 3)
