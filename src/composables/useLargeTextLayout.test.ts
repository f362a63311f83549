// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent } from 'vue'
import { setDeviceProfile } from '@/runtime/device'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { useLargeTextLayout } from './useLargeTextLayout'

beforeEach(resetRuntime)
afterEach(() => {
  vi.unstubAllGlobals()
  resetRuntime()
})

// Width is divided by the text scale before it is compared with 360: 375 / 1.25 = 300 is compact,
// 430 / 1.15 is about 374 and is not. Text counts as large only above 1.15, so the third row sits
// exactly on the limit.
it.each([
  { width: 390, textScale: 1, isLarge: false, isCompact: false },
  { width: 359, textScale: 1, isLarge: false, isCompact: true },
  { width: 430, textScale: 1.15, isLarge: false, isCompact: false },
  { width: 375, textScale: 1.25, isLarge: true, isCompact: true },
])('$width px, text × $textScale: large text $isLarge, compact $isCompact', async (phone) => {
  const { width, textScale, isLarge, isCompact } = phone
  // Must come before mounting, as the composable reads the layout once during setup.
  vi.stubGlobal('innerWidth', width)
  setDeviceProfile({ textScale: 1 })
  let layout!: ReturnType<typeof useLargeTextLayout>
  const page = await mountPage(
    defineComponent(() => {
      layout = useLargeTextLayout()
      return () => undefined
    }),
  )
  setDeviceProfile({ textScale }) // in the phone's settings, while the app was away
  // Showing the page again makes onPageShow read the layout anew with the changed scale.
  page.hide()
  page.show()
  expect(layout.accessibilityClass.value).toEqual({
    'is-large-text': isLarge,
    'is-compact-layout': isCompact,
  })
  expect(layout.viewportStyle.value).toMatchObject({ height: `${innerHeight}px` })
})
