/** Height of a touch in px from the top; 0 for key presses. */
export function touchHeight(event: Event): number {
  const { touches, changedTouches, clientY } = event as TouchEvent & MouseEvent
  const height = Number((touches?.[0] ?? changedTouches?.[0])?.clientY ?? clientY)
  return Number.isFinite(height) ? height : 0
}
