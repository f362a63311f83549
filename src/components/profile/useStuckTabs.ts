/**
 * Tabs that stick to the top of a page while their lists scroll below them. Each list returns to its last
 * position, and starts at the top after a new search, filter or order.
 */
import { nextTick, type Ref, watch } from 'vue'
import type ScrollArea from '@/runtime/controls/ScrollArea.vue'
import { onceDrawn } from '@/runtime/measure'

export function useStuckTabs({
  scroller,
  content,
  tab,
  question,
}: {
  scroller: Readonly<Ref<InstanceType<typeof ScrollArea> | null>>
  /** The element with the bar of tabs and the lists. */
  content: Readonly<Ref<HTMLElement | null>>
  tab: () => string
  /** Changes with the list's order, filter or search. */
  question: () => string
}) {
  let scrollTop = 0
  const places = new Map<string, number>()
  const stickPoint = () => content.value?.offsetTop ?? 0
  const isStuck = () => scrollTop >= stickPoint()
  const scrollTo = (place: number) => scroller.value?.scrollTo(place)

  watch([tab, question], async ([now], [before]) => {
    if (now !== before) places.set(before, scrollTop)
    const wasStuck = isStuck()
    await nextTick()
    if (!wasStuck) return
    const place = Math.max(stickPoint(), (now !== before && places.get(now)) || 0)
    scrollTo(place)
    // Once drawn, the rows above may have another height, so the list is scrolled again.
    onceDrawn(() => tab() === now && scrollTo(place))
  })

  return {
    onScroll: (state: { scrollTop: number }) => (scrollTop = state.scrollTop),
    /** Scrolls until the bar sticks. */
    stick: () => scroller.value?.scrollTo(stickPoint(), { animated: true }),
    /** Call this before a list may become short, which would move the bar down. */
    async holdBar() {
      const wasStuck = isStuck()
      await nextTick()
      if (wasStuck) onceDrawn(() => isStuck() || scrollTo(stickPoint()))
    },
  }
}
