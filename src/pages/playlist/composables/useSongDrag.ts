/** Drags a song by its handle, while the list makes room and scrolls along. */
import { onScopeDispose, ref } from 'vue'
import type { createSongOrder } from '@/composables/playlist/songOrder'
import { onNextFrame } from '@/runtime/measure'
import type { ClientSong } from '@/services/songMapper'

/** Distance in px from an edge at which the list scrolls, and its largest step per frame. */
const EDGE = 72
const FASTEST = 14

export function useSongDrag(
  order: ReturnType<typeof createSongOrder<ClientSong>>,
  scroller: () => HTMLElement | undefined,
) {
  /** Top of the lifted row in px, measured in the visible part of the list. */
  const top = ref(0)
  const isDragging = ref(false)
  let finger = 0
  let stopFrames = () => {}
  let drag = { pointer: -1, grip: 0, rowHeight: 72, place: 0, start: 0 }

  function follow() {
    const area = scroller()
    if (!area) return
    const window = area.getBoundingClientRect()
    const y = finger - window.top
    const above = Math.max(0, EDGE - y)
    const below = Math.max(0, y - (window.height - EDGE))
    if (above || below) area.scrollTop += Math.min(FASTEST, (below - above) / 5)
    top.value = y - drag.grip
    const moved = y + area.scrollTop - drag.start
    order.moveTo(Math.round(drag.place + moved / drag.rowHeight))
    stopFrames = onNextFrame(follow)
  }

  function start(event: PointerEvent, song: ClientSong) {
    const area = scroller()
    const row = (event.currentTarget as HTMLElement).closest('li')
    if (isDragging.value || !event.isPrimary || !area || !row) return
    event.preventDefault()
    const { top: rowTop, height } = row.getBoundingClientRect()
    finger = event.clientY
    drag = {
      pointer: event.pointerId,
      grip: finger - rowTop,
      rowHeight: height,
      place: order.placeOf(song),
      start: finger - area.getBoundingClientRect().top + area.scrollTop,
    }
    order.lift(song)
    isDragging.value = true
    // the list captures the finger, as the row would lose it when it moves in the document
    area.setPointerCapture(event.pointerId)
    follow()
  }

  function end() {
    stopFrames()
    isDragging.value = false
  }
  onScopeDispose(end)

  return {
    top,
    isDragging,
    start,
    move(event: PointerEvent) {
      if (event.pointerId === drag.pointer) finger = event.clientY
    },
    drop() {
      if (!isDragging.value) return
      end()
      void order.drop()
    },
    cancel() {
      if (!isDragging.value) return
      end()
      order.cancel()
    },
  }
}
