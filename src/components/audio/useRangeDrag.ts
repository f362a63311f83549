/** Dragging on a clip of a song: moves the whole clip or one end. A tap beside the clip moves it there. */
import type { Ref } from 'vue'
import {
  type AudioRange,
  moveRange,
  moveRangeHandle,
  normalizeAudioRange,
  type RangeHandle,
  type RangeLimits,
} from '@/utils/audioRange'

/** Time in ms after a drag in which clicks are ignored, because the browser also reports one when the finger lifts. */
const QUIET_MS = 250
/** Distance in px that a finger may move before it counts as a drag. */
const STILL = 7
const STEP = 1
const LARGE_STEP = 5

export type DragPart = 'selection' | RangeHandle

export function useRangeDrag({
  track,
  range,
  limits,
  isDisabled,
  on,
}: {
  track: Readonly<Ref<HTMLElement | null>>
  range(): AudioRange
  limits(): RangeLimits
  isDisabled(): boolean | undefined
  on: { start(): void; change(range: AudioRange): void; end(range: AudioRange): void }
}) {
  let box = { left: 0, width: 1 }
  let drag: { part: DragPart; fromX: number; grabbed: number; hasMoved: boolean } | undefined
  let quietUntil = 0

  function measureTrack(): void {
    const { left = 0, width = 0 } = track.value?.getBoundingClientRect() ?? {}
    if (width > 0) box = { left, width }
  }
  const timeAt = ({ clientX }: MouseEvent): number => {
    const { duration } = limits()
    return Math.min(duration, Math.max(0, ((clientX - box.left) / box.width) * duration))
  }
  const change = (next: AudioRange) => on.change(normalizeAudioRange(next, limits()))

  function press(event: PointerEvent, part: DragPart): void {
    if (isDisabled() || limits().duration <= 0 || !event.isPrimary || event.button) return
    ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
    measureTrack()
    drag = {
      part,
      fromX: event.clientX,
      grabbed: timeAt(event) - range().start,
      hasMoved: event.pointerType !== 'touch',
    }
    on.start()
  }

  function move(event: PointerEvent): void {
    if (!drag || isDisabled()) return
    drag.hasMoved ||= Math.abs(event.clientX - drag.fromX) >= STILL
    if (!drag.hasMoved) return
    const time = timeAt(event)
    const { part, grabbed } = drag
    if (part === 'selection') change(moveRange(range(), time - grabbed, limits()))
    else change(moveRangeHandle(range(), part, time, limits()))
  }

  function release(): void {
    if (!drag) return
    drag = undefined
    quietUntil = Date.now() + QUIET_MS
    on.end(range())
  }

  /** Called when the finger scrolls the page instead. */
  function cancel(): void {
    drag = undefined
  }

  function tap(event: MouseEvent): void {
    if (isDisabled() || limits().duration <= 0 || Date.now() < quietUntil) return
    measureTrack()
    const { start, end } = range()
    const centred = moveRange(range(), timeAt(event) - (end - start) / 2, limits())
    on.start()
    change(centred)
    on.end(centred)
  }

  function walk(event: KeyboardEvent, handle: RangeHandle): void {
    const direction = { ArrowLeft: -1, ArrowRight: 1 }[event.key]
    if (!direction || isDisabled()) return
    event.preventDefault()
    const step = direction * (event.shiftKey ? LARGE_STEP : STEP)
    const next = moveRangeHandle(range(), handle, range()[handle] + step, limits())
    on.start()
    change(next)
    on.end(next)
  }

  return { press, move, release, cancel, tap, walk }
}
