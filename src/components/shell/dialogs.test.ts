// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { type Component, defineComponent, h, nextTick, reactive } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import ConfirmActionModal from './ConfirmActionModal.vue'
import QovaActionSheet, { type ActionSheetItem } from './QovaActionSheet.vue'
import QovaTopNav from './QovaTopNav.vue'

beforeEach(resetRuntime)
afterEach(resetRuntime)

/** Opens a component and records its events. `show` stays true, whatever it emits. */
async function open(component: Component, props: object) {
  // Takes the names from the component's own `emits` array, so a newly declared event is recorded
  // without a change here. For example, `update:show` gets the listener `onUpdate:show`, and a
  // value of false is noted as "update:show false".
  const events = (component as { emits: string[] }).emits
  const heard: string[] = []
  const listeners = Object.fromEntries(
    events.map((name) => [
      `on${name[0]!.toUpperCase()}${name.slice(1)}`,
      (value?: unknown) => heard.push(value === undefined ? name : `${name} ${String(value)}`),
    ]),
  )
  const shown = reactive({ show: true, ...props, ...listeners })
  await mountPage(defineComponent(() => () => h(component, { ...shown })))
  await nextTick()
  // Searches the whole document, not just the mounted element, so it also finds a dialog that is
  // rendered elsewhere. Without `text`, the first element that fits the selector is tapped.
  const press = (selector: string, text = '') =>
    [...document.querySelectorAll<HTMLElement>(selector)]
      .find(({ textContent }) => textContent?.includes(text))
      ?.click()
  return { heard, press }
}

describe('the confirm dialog', () => {
  // The lists are compared in order, so `cancel` must come before the dialog asks to be hidden,
  // and `close` comes last. While `loading` is set, no tap may emit anything, not even one on
  // "Cancel" or the mask.
  it.each([
    { tap: 'Confirm', tells: ['confirm'] }, // the dialog stays open while the action runs
    { tap: 'Cancel', tells: ['cancel', 'update:show false', 'close'] },
    { tap: 'mask', tells: ['cancel', 'update:show false', 'close'] },
    { tap: 'mask', props: { closeOnMask: false }, tells: [] },
    { tap: 'Processing', props: { loading: true }, tells: [] },
    { tap: 'Cancel', props: { loading: true }, tells: [] },
    { tap: 'mask', props: { loading: true }, tells: [] },
  ])('emits $tells on a tap on $tap (props: $props)', async ({ tap, props = {}, tells }) => {
    const { heard, press } = await open(ConfirmActionModal, props)
    if (tap === 'mask') press('.mask')
    else press('button', tap)
    expect(heard).toEqual(tells)
  })
})

describe('the action sheet', () => {
  // The destructive item is deliberately first here, so the test of the order below can see it
  // move to the end.
  const items: ActionSheetItem[] = [
    { key: 'delete', label: 'Delete', tone: 'danger' },
    { key: 'pin', label: 'Pin' },
    { key: 'edit', label: 'Edit', disabled: true },
  ]
  // Choosing an item hides the sheet without `close`, which is emitted only when the user cancels.
  // A disabled item emits nothing, so the sheet stays open.
  it.each([
    { tap: 'Pin', tells: ['select pin', 'update:show false'] },
    { tap: 'Edit', tells: [] },
    { tap: 'Cancel', tells: ['update:show false', 'close'] },
  ])('emits $tells on a tap on $tap', async ({ tap, tells }) => {
    const { heard, press } = await open(QovaActionSheet, { items })
    press('button', tap)
    expect(heard).toEqual(tells)
  })

  it('puts destructive actions below the others, and "Cancel" at the end', async () => {
    await open(QovaActionSheet, { items })
    const labels = [...document.querySelectorAll('button')].map(({ textContent }) => textContent)
    expect(labels.map((label) => label?.trim())).toEqual(['Pin', 'Edit', 'Delete', 'Cancel'])
  })
})

it('a dialog opened from a menu gets the focus, and returns it to the button that opened the menu', async () => {
  // The menu and the question have separate flags, because one tap on "Delete" hides the first and
  // shows the second. The focus has to survive that overlap.
  const open = reactive({ menu: false, question: false })
  const items: ActionSheetItem[] = [{ key: 'delete', label: 'Delete' }]
  await mountPage(
    defineComponent(() => () => [
      h('button', { class: 'more', onClick: () => (open.menu = true) }),
      h(QovaActionSheet, {
        show: open.menu,
        items,
        onSelect: () => (open.question = true),
        'onUpdate:show': () => (open.menu = false),
      }),
      h(ConfirmActionModal, {
        show: open.question,
        'onUpdate:show': () => (open.question = false),
      }),
    ]),
  )
  const press = async (text: string) => {
    // Takes the last match, since both the sheet and the dialog have a "Cancel" and the dialog is
    // rendered later. The button that opens the menu has no text and is found by its class.
    const button = [...document.querySelectorAll('button')].findLast(
      ({ textContent, className }) => textContent?.includes(text) || className === text,
    )!
    // `click()` from a script doesn't move the focus as a real tap on a button can, so it is moved
    // by hand. Otherwise there would be no opener to return to.
    button.focus()
    button.click()
    // Leaves time for rendering and for focus changes that happen after the tap.
    await new Promise((resolve) => setTimeout(resolve, 50))
  }
  await press('more')
  await press('Delete')
  expect(document.activeElement?.closest('[role=alertdialog]')).toBeTruthy()
  await press('Cancel')
  // The dialog was opened from "Delete", but that button went away with the menu, so the focus
  // must go back one step further.
  expect(document.activeElement?.className).toBe('more')
})

it('the top bar shows a button that its page adds later, and removes it again', async () => {
  const page = reactive({ canShare: false })
  const share = () => h('button', { class: 'share' })
  await mountPage(
    defineComponent(
      () => () => h(QovaTopNav, { title: 'Song' }, page.canShare ? { right: share } : {}),
    ),
  )
  // Starts without the button, so the slot is missing when the bar is mounted and must be noticed
  // when it appears. The last step checks that it also goes away.
  for (const canShare of [false, true, false]) {
    page.canShare = canShare
    await nextTick()
    expect(document.querySelectorAll('.share').length).toBe(Number(canShare))
  }
})

// By default both sides keep the same room, which centres the title. Aligned to the left, the end
// needs only the padding. In the last case the start is 20 + 60 + 4 = 84, and the end is the
// padding of 20.
it.each([
  { props: {}, start: 66, end: 66 },
  { props: { showBack: false }, start: 16, end: 16 },
  { props: { constrainCenter: false }, start: 16, end: 16 },
  { props: { align: 'left' }, start: 66, end: 16 },
  {
    props: { align: 'left', leftWidth: 60, contentGap: 4, horizontalPadding: 20 },
    start: 84,
    end: 20,
  },
])(
  'the top bar keeps $start px before its title and $end px after it (props: $props)',
  async ({ props, ...place }) => {
    const { element } = await mountPage(
      defineComponent(() => () => h(QovaTopNav, { title: 'Song', ...(props as object) })),
    )
    const { style } = element.querySelector<HTMLElement>('.top-nav')!
    // The properties hold a multiple of 16 px, and `parseFloat` drops the unit. A value of 4.125
    // gives 66.
    const px = (name: string) => parseFloat(style.getPropertyValue(name)) * 16
    expect({ start: px('--start'), end: px('--end') }).toEqual(place)
  },
)
