/** How a medal turns: it swings in, follows the finger, coasts, and goes round by itself. */

export const REST_X = 0.035
const LOWEST = -0.32
const HIGHEST = 0.38
const SWING_SECONDS = 1.45
/**
 * Milliseconds without a touch, while LONGEST_STEP and SWING_SECONDS are in seconds.
 */
const ALONE_AFTER = 1_400
const LONGEST_STEP = 0.05

const tilt = (x: number) => Math.min(HIGHEST, Math.max(LOWEST, x))

export function createTurning(now: () => number) {
  const target = { x: REST_X, y: 0 }
  const current = { x: REST_X, y: 0 }
  const velocity = { x: 0, y: 0 }
  let isHeld = false
  let touchedAt = now()
  let steppedAt = now()
  let swingsSince: number | undefined

  // Moves target and current together, so no gap is left to ease away when the swing ends or is
  // caught.
  const settle = (x: number, y: number) => {
    Object.assign(target, { x, y })
    Object.assign(current, { x, y })
  }

  return {
    current,
    begin(swings: boolean) {
      steppedAt = touchedAt = now()
      swingsSince = swings ? steppedAt : undefined
    },
    hold() {
      if (swingsSince !== undefined) Object.assign(target, current)
      // If this stayed set, the next step would take the swing as over and send the target back to
      // rest under the finger.
      swingsSince = undefined
      isHeld = true
      Object.assign(velocity, { x: 0, y: 0 })
      touchedAt = now()
    },
    drag(dx: number, dy: number) {
      // Sideways movement turns around y: a `dx` of 200 adds 0.8. The last drag's velocity is what
      // the medal coasts with after the release.
      velocity.y = dx * 0.004
      velocity.x = dy * 0.003
      target.y += velocity.y
      target.x = tilt(target.x + velocity.x)
      touchedAt = now()
    },
    release() {
      isHeld = false
      touchedAt = now()
    },
    /** Advances the turning. After a stall, the medal coasts only a short step further instead of jumping. */
    step(time: number, turnsAlone: boolean) {
      const seconds = Math.min(LONGEST_STEP, Math.max(0, (time - steppedAt) / 1_000))
      steppedAt = time
      const swung = swingsSince === undefined ? undefined : (time - swingsSince) / 1_000
      if (swung !== undefined && swung < SWING_SECONDS && !isHeld) {
        // Both sines are 0 at the start, so the swing begins at rest. After 1.45 s `rest` is about
        // 0.03, and easing covers what remains.
        const rest = Math.exp(-2.4 * swung)
        settle(REST_X + 0.055 * rest * Math.sin(4.6 * swung), 1.15 * rest * Math.sin(9.2 * swung))
        return
      }
      if (swung !== undefined) {
        swingsSince = undefined
        Object.assign(target, { x: REST_X, y: 0 })
        // Counts the wait for turning alone from the end of the swing.
        touchedAt = time
      }
      if (!isHeld) {
        // Powers of the elapsed time make the slowdown independent of the frame rate: about 1.4%
        // of `velocity.y` is left after half a second.
        velocity.y *= 0.0002 ** seconds
        velocity.x *= 0.0004 ** seconds
        target.y += velocity.y * seconds * 24
        target.x = tilt(target.x + velocity.x * seconds * 24)
        if (turnsAlone && time - touchedAt > ALONE_AFTER) target.y += 0.24 * seconds
      }
      // The share of the gap closed in this step, about 17% for 16 ms.
      const part = 1 - 0.00001 ** seconds
      current.x += (target.x - current.x) * part
      current.y += (target.y - current.y) * part
    },
  }
}
