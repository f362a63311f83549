/** Tells pages to use another layout of their rows when the phone's text is enlarged. */
import { computed, ref } from 'vue'
import { getSystemInfo, getTextScale } from '@/runtime/device'
import { onPageReady, onPageResize, onPageShow } from '@/runtime/lifecycle'

const STANDARD_TEXT = 16
const LARGE_FROM = 1.15
const COMPACT_BELOW = 360
const STACKED_FROM = 1.5
const TABLET_FROM = 768
/** Height below which a list has almost no room under bars that don't scroll. */
const LOW_BELOW = 440

function readLayout() {
  const { windowWidth, windowHeight, fontSizeSetting } = getSystemInfo()
  const fontScale = Math.max(1, fontSizeSetting / STANDARD_TEXT, getTextScale())
  return {
    isLarge: fontScale > LARGE_FROM,
    isCompact: windowWidth / fontScale < COMPACT_BELOW,
    isStacked: fontScale >= STACKED_FROM && windowWidth < TABLET_FROM,
    isLow: windowHeight / fontScale < LOW_BELOW,
    windowHeight,
  }
}

/** Class and style go on the page's root element, which is then exactly as high as the window. */
export function useLargeTextLayout() {
  const layout = ref(readLayout())
  const update = () => void (layout.value = readLayout())
  onPageShow(update)
  onPageReady(update)
  onPageResize(update)

  return {
    /** True when the bars above a list should scroll away with it. */
    isLow: computed(() => layout.value.isLow),
    /** True when the tabs of a row should be below each other. */
    isStacked: computed(() => layout.value.isStacked),
    accessibilityClass: computed(() => ({
      'is-large-text': layout.value.isLarge,
      'is-compact-layout': layout.value.isCompact,
    })),
    viewportStyle: computed(() => ({ height: `${layout.value.windowHeight}px`, minHeight: '0' })),
  }
}
