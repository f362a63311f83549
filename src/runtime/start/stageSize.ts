/** Provides the stage's size and safe areas as CSS variables, and reports when the size changes. */
import { getDeviceProfile, onDeviceProfileChange } from '../device'
import { getWindowSize, windowResized } from '../measure'

export function followStageSize(stage: HTMLElement): void {
  function applyProfile() {
    const { stage: wanted, statusBarHeight, safeAreaBottom } = getDeviceProfile()
    // "390x844" gives a fixed size of 390 by 844 px. Any other value leaves both undefined, which
    // clears the inline sizes and puts the value itself into `data-size`.
    const [width, height] = /^(\d+)x(\d+)$/.exec(wanted)?.slice(1) ?? []
    stage.dataset.size = width ? 'fixed' : wanted
    stage.style.inlineSize = width ? `${width}px` : ''
    stage.style.blockSize = height ? `${height}px` : ''
    stage.style.setProperty('--safe-top', `max(env(safe-area-inset-top), ${statusBarHeight}px)`)
    stage.style.setProperty(
      '--safe-bottom',
      `max(env(safe-area-inset-bottom), ${safeAreaBottom}px)`,
    )
  }

  // The last size applied, empty before the first call. The first call sets the variables without
  // reporting a change, and a repeated size does nothing.
  let before = ''
  function applySize() {
    const size = getWindowSize()
    const now = `${size.windowWidth}x${size.windowHeight}`
    if (now === before) return
    const isFirst = before === ''
    before = now
    stage.style.setProperty('--unit', `${size.windowWidth / 750}px`)
    stage.style.setProperty('--window-height', `${size.windowHeight}px`)
    if (!isFirst) windowResized.run(size)
  }

  // The profile comes first, as it sets the size of the stage.
  applyProfile()
  applySize()
  onDeviceProfileChange(applyProfile)
  new ResizeObserver(applySize).observe(stage)
}
