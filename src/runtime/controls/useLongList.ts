/** Decides which items of a long list are drawn, and leaves empty space for the others. */
import {
  computed,
  onBeforeUnmount,
  onMounted,
  onUpdated,
  type Ref,
  shallowRef,
  type ShallowRef,
  watch,
} from 'vue'
import { observeSize, onNextFrame } from '../measure'

interface Listed {
  id: PropertyKey
}
export type Entry<Item> = { item: Item; place: number }
/** A gap in px that replaces rows which aren't drawn. */
export type Room = { key: string; room: number }
/** A range of rows. `end` is the first row after it. */
type Rows = { start: number; end: number }

const ROWS_AT_FIRST = 6
/** Part of a screen that is drawn on either side of the visible rows. */
const AHEAD = 0.6

export const isRoom = <Item>(piece: Entry<Item> | Room): piece is Room => 'room' in piece

export function useLongList<Item extends Listed>(
  list: Readonly<ShallowRef<HTMLElement | null>>,
  getItems: () => readonly Item[],
  /** The focused item, whose neighbours are always drawn for the keyboard, wherever the list was scrolled. */
  focused: Ref<PropertyKey | undefined>,
) {
  let scroller: Element | undefined
  const layout = shallowRef({ columns: 1, gap: 0, style: '' })
  const near = shallowRef<Rows>({ start: 0, end: ROWS_AT_FIRST })
  /** The rows that were on the screen when `look` last ran. */
  let onScreen: Rows = { start: 0, end: Infinity }
  /**
   * Returns how many frames later an item should be drawn. A new row is drawn column by column, so that
   * scrolling never waits for all of it.
   */
  function pauseBefore(place: number): number {
    const row = rowOf(place)
    const isSeen = row >= onScreen.start && row < onScreen.end
    return isSeen ? 0 : place % layout.value.columns
  }

  /** Measured row heights, by the item's id. */
  const heights = new Map<PropertyKey, number>()
  let usualHeight = 0
  const rowOf = (place: number) => Math.floor(place / layout.value.columns)
  /** A copy, because each frame reads all ids, which is slow on reactive items. */
  const ids = computed(() => getItems().map(({ id }) => id))
  /** Returns what a loop over all rows needs, so that the loop itself reads no reactive values, which is slow. */
  function allRows() {
    const all = ids.value
    const { columns, gap } = layout.value
    const heightOf = (row: number) => (heights.get(all[row * columns]!) ?? usualHeight) + gap
    return { rows: Math.ceil(all.length / columns), heightOf }
  }

  const pieces = computed(() => {
    const { columns, gap } = layout.value
    const items = getItems()
    const { rows, heightOf } = allRows()
    const { start, end } = near.value
    const place = focused.value === undefined ? -1 : ids.value.indexOf(focused.value)
    const focusedRow = place < 0 ? -Infinity : rowOf(place)
    const exists = (row: number) => (row >= start && row < end) || Math.abs(row - focusedRow) <= 1

    const found: (Entry<Item> | Room)[] = []
    for (let row = 0, rooms = 0; row < rows; row++) {
      if (exists(row)) {
        const first = row * columns
        const inRow = items.slice(first, first + columns)
        found.push(...inRow.map((item, index) => ({ item, place: first + index })))
        continue
      }
      let room = -gap // the grid itself adds a gap after this element
      for (; row < rows && !exists(row); row++) room += heightOf(row)
      row--
      found.push({ key: `room ${rooms++}`, room })
    }
    return found
  })

  /** The pieces as they are in the document. */
  let drawn = pieces.value
  const boxOf = (index: number) => list.value!.children[index]!.getBoundingClientRect()
  /** The drawn items from the top of the screen on, when `look` last ran. */
  let seen: { id: PropertyKey; row: number; top: number }[] = []
  /** The visible item that stays in place while those above it are added, removed or resized. */
  let held: (typeof seen)[number] | undefined

  function rowsBetween(start: number, end: number): Rows {
    const { rows, heightOf } = allRows()
    const found = { start: 0, end: 0 }
    for (let row = 0, top = 0; row < rows && top < end; row++) {
      top += heightOf(row)
      if (top <= start) found.start = row + 1
      found.end = row + 1
    }
    return found
  }

  /** True when only invisible rows come next. Measuring them can wait for the frame's own layout. */
  let isOutOfSight = false
  let dropFrame = () => {}
  /** Draws the visible rows at once, and those on either side row by row. */
  function bring(top: number, height: number, more: number) {
    onScreen = rowsBetween(top, top + height)
    const wanted = rowsBetween(top - AHEAD * height, top + (1 + AHEAD) * height)
    const { start, end } = near.value
    const next = {
      start: Math.max(wanted.start, Math.min(onScreen.start, start - more)),
      end: Math.min(wanted.end, Math.max(onScreen.end, end + more)),
    }
    if (next.start !== start || next.end !== end) near.value = next
    isOutOfSight = onScreen.start >= start && onScreen.end <= end
    dropFrame()
    if (next.start > wanted.start || next.end < wanted.end) dropFrame = onNextFrame(scrolled)
  }

  function look(more = 0) {
    const view = scroller?.getBoundingClientRect()
    if (!view?.height || !list.value) return
    const { gridTemplateColumns, rowGap, fontSize } = getComputedStyle(list.value)
    const style = [view.width, gridTemplateColumns, rowGap, fontSize].join()
    const isNew = style !== layout.value.style
    if (isNew) heights.clear()

    const inSight: typeof seen = []
    drawn.forEach((piece, index) => {
      if (isRoom(piece)) return
      const { top, bottom, height } = boxOf(index)
      heights.set(piece.item.id, height)
      if (bottom <= view.top) return
      inSight.push({ id: piece.item.id, row: rowOf(piece.place), top: top - view.top })
    })
    if (heights.size === 0) return
    if (isNew) {
      usualHeight = [...heights.values()].reduce((sum, height) => sum + height) / heights.size
      const columns = gridTemplateColumns.split(' ').length
      layout.value = { columns, gap: Number.parseFloat(rowGap) || 0, style }
      return // once the new layout is drawn, `onUpdated` calls `look` again
    }
    seen = scroller!.scrollTop > 0 ? inSight : [] // new items at the very top should be seen
    bring(view.top - list.value.getBoundingClientRect().top, view.height, more)
  }
  const scrolled = () => look(1)
  /** Adds one row in each frame, instead of one for the scroll event and one for the frame. */
  function lookInFrame() {
    dropFrame()
    dropFrame = onNextFrame(scrolled)
  }

  watch([getItems, layout], () => {
    isOutOfSight = false
    const places = new Map(ids.value.map((id, place) => [id, place]))
    held = seen.find(({ id }) => places.has(id))
    if (!held) return
    const moved = rowOf(places.get(held.id)!) - held.row
    const { start, end } = near.value
    if (moved) near.value = { start: Math.max(0, start + moved), end: end + moved }
  })
  onUpdated(() => {
    drawn = pieces.value
    if (isOutOfSight) {
      isOutOfSight = false
      return lookInFrame()
    }
    const index = drawn.findIndex((piece) => !isRoom(piece) && piece.item.id === held?.id)
    if (held && index >= 0) {
      const moved = boxOf(index).top - scroller!.getBoundingClientRect().top - held.top
      if (Math.abs(moved) >= 1) scroller!.scrollTop += moved
    }
    held = undefined
    look()
  })

  onMounted(() => {
    scroller = list.value!.closest('.scroll-area, .stage-scroller') ?? undefined
    if (!scroller) return void (near.value = { start: 0, end: Infinity })
    scroller.addEventListener('scroll', lookInFrame, { passive: true })
    observeSize([scroller], () => look())
  })
  onBeforeUnmount(() => {
    dropFrame()
    scroller?.removeEventListener('scroll', lookInFrame)
  })

  return { pieces, pauseBefore }
}
