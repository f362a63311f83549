/** Functions by which the page's code sees like a user. `installSight` is an init script, so it can't use anything else. */
export interface Sight {
  /** False for what is hidden or transparent, also by an element around it. */
  isShown(element: Element): boolean
  /** The font for a canvas. The style's own `font` is empty if digits have equal widths. */
  fontOf(element: Element): string
}
declare global {
  var sight: Sight
}

export function installSight(): void {
  globalThis.sight = {
    isShown: (element) =>
      element.checkVisibility({
        opacityProperty: true,
        visibilityProperty: true,
        contentVisibilityAuto: true,
      }),
    fontOf(element) {
      const { fontWeight, fontSize, fontFamily } = getComputedStyle(element)
      return `${fontWeight} ${fontSize} ${fontFamily}`
    },
  }
}
