/** Touch events from the mouse, so that screens handle touches only. */

export function installMouseTouches(): () => void {
  return () => {}
}
