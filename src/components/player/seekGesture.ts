/**
 * Dragging on a progress bar. The thumb snaps to the song's marks, and stays at the chosen position until
 * the player gets there.
 */
import { computed, onScopeDispose, type Ref, ref, watch } from 'vue'
import { vibrate } from '@/runtime/device'
import { onNextFrame, onWindowResize } from '@/runtime/measure'
import { nearestMark, type ProgressMark } from './progressMarks'

/** Longest time in ms that the thumb waits for the player to reach the chosen position. */
const LONGEST_HOLD = 3000
const ARRIVED_WITHIN = 0.5
const SNAP_GLOW = 260
/** Time in ms after which the phone vibrates again for the same mark. */
const TICK_AGAIN = 700

export function useSeekGesture({
  track,
  currentTime,
  duration,
  marks,
  isReadonly,
  on,
}: {
  track: Readonly<Ref<HTMLElement | null>>
  currentTime(): number
  duration(): number
  marks: Readonly<Ref<ProgressMark[]>>
  isReadonly(): boolean | undefined
  on: {
    start(): void
    move(seconds: number): void
    seek(seconds: number): void
    end(): void
  }
}) {
  /** The position under the finger in percent, kept until the player has reached it. */
  const held = ref<number>()
  const isDragging = ref(false)
  const isSnapping = ref(false)
  /** True while the song plays on evenly, so that the bar may glide. */
  const isSmooth = ref(false)
  /** The position in seconds to which the player was told to seek. */
  let target: number | undefined
  let holdTimer: ReturnType<typeof setTimeout> | undefined
  let glowTimer: ReturnType<typeof setTimeout> | undefined
  let tick = { key: '', time: -Infinity }
  let box = { left: 0, width: 0 }
  let dropFrame: (() => void) | undefined

  const played = () =>
    duration() > 0 ? Math.min(100, Math.max(0, (currentTime() / duration()) * 100)) : 0
  const percent = computed(() => held.value ?? played())
  const secondsAt = (place: number) => (place / 100) * duration()

  function letGo() {
    clearTimeout(holdTimer)
    target = undefined
    if (!isDragging.value) held.value = undefined
  }

  watch(currentTime, (now, before) => {
    if (target !== undefined && Math.abs(now - target) <= ARRIVED_WITHIN) letGo()
    isSmooth.value = held.value === undefined && now > before && now - before <= 1.5
  })

  function feel(seconds: number) {
    const mark = nearestMark(marks.value, seconds, duration())
    clearTimeout(glowTimer)
    if (!mark) {
      isSnapping.value = false
      tick.key = ''
      return
    }
    isSnapping.value = true
    glowTimer = setTimeout(() => (isSnapping.value = isDragging.value), SNAP_GLOW)
    const now = performance.now()
    if (tick.key === mark.key && now - tick.time < TICK_AGAIN) return
    tick = { key: mark.key, time: now }
    vibrate('light').catch((error: unknown) => console.warn('[Progress] no vibration', error))
  }

  function follow({ clientX }: PointerEvent) {
    held.value = Math.min(100, Math.max(0, ((clientX - box.left) / box.width) * 100))
    feel(secondsAt(held.value))
  }

  function press(event: PointerEvent) {
    if (isReadonly() || !event.isPrimary || event.button || !track.value) return
    box = track.value.getBoundingClientRect()
    if (!box.width) return
    ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
    letGo()
    isDragging.value = true
    on.start()
    follow(event)
    on.move(secondsAt(held.value!))
  }

  function move(event: PointerEvent) {
    if (!isDragging.value) return
    follow(event)
    dropFrame ??= onNextFrame(() => {
      dropFrame = undefined
      if (isDragging.value) on.move(secondsAt(held.value!))
    })
  }

  function release(event: PointerEvent) {
    if (!isDragging.value) return
    follow(event)
    const raw = secondsAt(held.value!)
    target = nearestMark(marks.value, raw, duration())?.anchor ?? raw
    if (duration() > 0) held.value = (target / duration()) * 100
    holdTimer = setTimeout(() => {
      console.warn('[Progress] the player did not get there')
      letGo()
    }, LONGEST_HOLD)
    on.seek(target)
    isDragging.value = false
    on.end()
  }

  /** Ends the drag without seeking, and returns the bar to the song's position. */
  function cancel() {
    if (!isDragging.value) return
    isDragging.value = false
    letGo()
    on.end()
  }

  onWindowResize(cancel)
  onScopeDispose(() => {
    clearTimeout(holdTimer)
    clearTimeout(glowTimer)
    dropFrame?.()
  })

  return { percent, isDragging, isSnapping, isSmooth, press, move, release, cancel }
}
