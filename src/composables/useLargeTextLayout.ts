/** For pages whose rows break differently when the user has enlarged the phone's text. */
import { computed, ref } from 'vue'
import { getSystemInfo, getTextScale } from '@/runtime/device'
import { onPageReady, onPageResize, onPageShow } from '@/runtime/lifecycle'

const STANDARD_TEXT = 16
const LARGE_FROM = 1.15
const COMPACT_BELOW = 360

const positive = (value: number) => (Number.isFinite(value) && value > 0 ? value : 0)

function readLayout() {
  const { windowWidth, windowHeight, fontSizeSetting } = getSystemInfo()
  const fontScale = Math.max(1, positive(fontSizeSetting) / STANDARD_TEXT, positive(getTextScale()))
  return {
    isLarge: fontScale > LARGE_FROM,
    isCompact: (positive(windowWidth) || 375) / fontScale < COMPACT_BELOW,
    windowHeight: positive(windowHeight),
  }
}

/** Both results go on the page's root element, which is then exactly as high as the window. */
export function useLargeTextLayout() {
  const layout = ref({ isLarge: false, isCompact: false, windowHeight: 0 })

  function update() {
    try {
      layout.value = readLayout()
    } catch (error) {
      console.warn('[TextScale] the layout stays as it is', error)
    }
  }
  update()
  onPageShow(update)
  onPageReady(update)
  onPageResize(update)

  return {
    accessibilityClass: computed(() => ({
      'is-large-text': layout.value.isLarge,
      'is-compact-layout': layout.value.isCompact,
    })),
    viewportStyle: computed(() =>
      layout.value.windowHeight ? { height: `${layout.value.windowHeight}px`, minHeight: '0' } : {},
    ),
  }
}
