/** The screen's proportions, for layouts that styles alone can't do. */
import { computed, shallowRef } from 'vue'
import { getTextScale } from '@/runtime/device'
import { getWindowSize, onWindowResize } from '@/runtime/measure'

// Shared by all components, as each measurement would lay out the whole screen.
const size = shallowRef(getWindowSize())
onWindowResize((next) => (size.value = next))
const ratio = computed(() => size.value.windowWidth / Math.max(1, size.value.windowHeight))

/** True when the cover is beside the controls. */
export const isStageWide = computed(() => ratio.value >= 5 / 4)
/** True when the top bar has room for a button with text. */
export const hasRoomInBar = computed(() => ratio.value >= 4 / 3)
/** True when there is little room between the top and the bottom of the player. */
export const isStageLow = computed(() => size.value.windowHeight / getTextScale() < 580)
