/**
 * Tabs that stick to the top of a page while their lists run below them. Each list is found again where it was
 * left, and one that answers another question begins at its top.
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
  /** The bar and the lists. */
  content: Readonly<Ref<HTMLElement | null>>
  tab: () => string
  /** What its list is asked for: an order, a filter, a search. */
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
    // Only now the rows above it have their true height.
    onceDrawn(() => tab() === now && scrollTo(place))
  })

  return {
    onScroll: (state: { scrollTop: number }) => (scrollTop = state.scrollTop),
    /** Moves the bar to where it sticks. */
    stick: () => scroller.value?.scrollTo(stickPoint(), { animated: true }),
    /** For a list that may become short, which would pull the bar down with it. */
    async holdBar() {
      const wasStuck = isStuck()
      await nextTick()
      if (wasStuck) onceDrawn(() => isStuck() || scrollTo(stickPoint()))
    },
  }
}
