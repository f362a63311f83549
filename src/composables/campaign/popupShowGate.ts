/**
 * Tells a page when its next round of offers begins: when the user comes back from another page, not when
 * the app comes back from the background. Pass `getPageForegroundCount()` as `count`.
 */
export function createPopupShowGate() {
  let lastCount: number | undefined
  let isHidden = false
  let isForced = false
  return {
    show(count: number): boolean {
      const isNew = lastCount === undefined || (isHidden && (isForced || count === lastCount))
      lastCount = count
      isHidden = isForced = false
      return isNew
    },
    hide(force = false): void {
      isHidden = true
      isForced ||= force
    },
  }
}
