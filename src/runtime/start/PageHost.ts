/** The frame of one page: its bar, its scroller, its motion. */
import {
  defineComponent,
  h,
  onBeforeUnmount,
  onErrorCaptured,
  onMounted,
  provide,
  ref,
  watch,
  type TransitionHooks,
} from 'vue'
import { laterComponent } from '../later'
import { showTopPage, currentMotion } from '../stack'
import { pageKey, type Page } from '../stack/page'
import { belowFrame, getSwiped, play, restingFrame, risingFrame, topFrame } from './motion'

const NativeBar = laterComponent(() => import('./NativeBar.vue'))
const BrokenPage = laterComponent(() => import('./BrokenPage.vue'))

/** True if the page on top sinks. After a swipe to the side, it leaves to that side instead. */
const isSinking = () => currentMotion() === 'sink' && !getSwiped()

/** Removes the focus, which closes the keyboard. Returns the element that had it. */
function dropFocus(element: HTMLElement): HTMLElement | undefined {
  const focused = document.activeElement
  if (!(focused instanceof HTMLElement) || !element.contains(focused)) return undefined
  focused.blur()
  return focused
}

/**
 * Animates new and closed pages. A closed page's component is unmounted at once, but its elements stay until
 * the animation has ended.
 */
const motion: TransitionHooks<HTMLElement> = {
  mode: 'default',
  persisted: false,
  beforeEnter() {},
  enter(element) {
    if (currentMotion() === 'push') void play(element, [topFrame(1), topFrame(0)])
    if (currentMotion() === 'rise') void play(element, [risingFrame(1), risingFrame(0)])
  },
  async leave(element, remove) {
    if ('covered' in element.dataset) return remove() // else a covered page would appear just to slide out
    dropFocus(element)
    element.dataset.leaving = ''
    if (isSinking()) await play(element, [risingFrame(0), risingFrame(1)])
    else if (currentMotion() === 'pop' || currentMotion() === 'sink') {
      await play(element, [topFrame(getSwiped()), topFrame(1)])
    } else if (currentMotion() === 'fade') {
      await play(element, [{ opacity: 1 }, { opacity: 0 }], 160)
    }
    remove()
  },
  clone: () => motion,
}

export const PageHost = defineComponent({
  name: 'PageHost',
  props: { page: { type: Object as () => Page, required: true } },
  setup({ page }) {
    const isBroken = ref(false)
    let focused: HTMLElement | undefined
    provide(pageKey, page)

    onMounted(() => {
      page.isMounted = true
      // lays out the hidden page now, not when it is shown
      if (page.isAhead) return void page.scroller.value!.getBoundingClientRect()
      showTopPage()
      page.ready.run()
    })
    onBeforeUnmount(() => {
      page.element.value = undefined
      page.scroller.value = undefined
    })
    // A page that fails before it is mounted would leave a blank screen.
    onErrorCaptured((_error, instance) => {
      if (!page.isMounted && instance?.$.type === page.component) isBroken.value = true
    })

    watch(
      page.isCovered,
      (isCovered) => {
        const element = page.element.value
        if (!element) return
        if (isCovered) {
          focused = dropFocus(element)
          if (currentMotion() === 'push') void play(element, [belowFrame(1), belowFrame(0)])
          if (currentMotion() === 'rise') void play(element, [restingFrame(1), restingFrame(0)])
          return
        }
        if (isSinking()) void play(element, [restingFrame(0), restingFrame(1)])
        else if (currentMotion() === 'pop' || currentMotion() === 'sink') {
          void play(element, [belowFrame(getSwiped()), belowFrame(1)])
        }
        // A text field would open the keyboard again.
        if (focused instanceof HTMLButtonElement) focused.focus({ preventScroll: true })
      },
      { flush: 'post' },
    )

    const render = () => {
      const { bar, scroll } = page.settings
      const host = h(
        'div',
        {
          ref: (element) => (page.element.value = (element as HTMLElement) ?? undefined),
          class: 'stage-page',
          'data-route': page.handle.route,
          'data-covered': page.isCovered.value ? '' : undefined,
        },
        [
          bar === 'native' ? h(NativeBar, { page }) : null,
          h('main', { class: ['stage-view', { 'under-bar': bar === 'native' }] }, [
            h(
              'div',
              {
                ref: (element) => (page.scroller.value = (element as HTMLElement) ?? undefined),
                class: ['stage-scroller', { fixed: scroll === false }],
              },
              [h(isBroken.value ? BrokenPage : page.component)],
            ),
          ]),
        ],
      )
      host.transition = motion
      return host
    }
    return render
  },
})
