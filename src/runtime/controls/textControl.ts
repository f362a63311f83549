import { nextTick, onMounted, watch, type Ref } from 'vue'
import { onKeyboardHeight } from '../keyboard'
import { onNextFrame } from '../measure'
import { limitText } from './textLimit'

export interface TextControlProps {
  modelValue?: string
  /** In UTF-16 units; -1 for no limit. */
  maxlength?: number
  /** Puts the cursor at the end when the user first taps into a text that was there already, wherever they tap. */
  startsAtEnd?: boolean
  /** Makes `maxlength` count characters, so that "🎵" is one instead of two. */
  countsSigns?: boolean
  /** Takes the focus when this becomes true, and gives it up when it becomes false. */
  focus?: boolean
  placeholder?: string
  /** Moves the page so that the field stays above the keyboard. */
  adjustPosition?: boolean
  /** Room in px between the field and the keyboard. */
  cursorSpacing?: number
  /** The selected text in UTF-16 units, for pages that move the cursor themselves. */
  selection?: { start: number; end: number }
  /** `none`: the page draws a panel of its own in the keyboard's place. */
  keyboard?: 'auto' | 'none'
}
export interface TextControlEvents {
  'update:modelValue': [value: string]
  input: [detail: { value: string; cursor: number }]
  select: [detail: { selectionStart: number; selectionEnd: number }]
  focus: [event: FocusEvent]
  blur: [detail: { value: string; cursor: number; selectionStart: number }]
  confirm: [detail: { value: string }]
  'keyboard-height': [detail: { height: number; duration: number }]
}
type Emit = <K extends keyof TextControlEvents>(name: K, ...args: TextControlEvents[K]) => void

/** Shared by the one-line and the multi-line text control. */
export function useTextControl(
  element: Readonly<Ref<HTMLInputElement | HTMLTextAreaElement | null>>,
  props: Readonly<TextControlProps>,
  emit: Emit,
) {
  let composing = false
  /** True while the field contains a text that the user hasn't touched yet. */
  let isReady = false

  function show(value: string, cursor = value.length) {
    const field = element.value
    if (!field || composing || field.value === value) return
    const focused = field.ownerDocument.activeElement === field
    field.value = value
    isReady = !focused
    // browsers neither report nor set the cursor in fields for e-mail addresses
    if (focused && field.selectionEnd !== null) field.setSelectionRange(cursor, cursor)
  }
  /** Leaves an unchanged selection alone, as setting it also focuses the field in some browsers. */
  function select({ start, end }: NonNullable<TextControlProps['selection']>) {
    const field = element.value
    if (!field || (field.selectionStart === start && field.selectionEnd === end)) return
    field.setSelectionRange(start, end)
  }
  watch(
    [() => props.modelValue ?? '', () => props.selection],
    ([value, selection], [, before]) => {
      // if the page has emptied the field, as a chat does after sending, nothing is left to compose
      if (!value && element.value?.value) composing = false
      show(value, element.value?.selectionEnd ?? undefined)
      if (selection && selection !== before) select(selection)
    },
    { flush: 'post' },
  )

  function read() {
    isReady = false
    const field = element.value
    if (!field) return // the page is closed, and only visible until its animation ends
    const cursor = field.selectionEnd ?? field.value.length
    // an input method replaces its own text until it is done: cutting earlier would confuse it
    const next = composing
      ? { text: field.value, cursor }
      : limitText(field.value, props.maxlength ?? -1, cursor, props.countsSigns)
    show(next.text, next.cursor)
    emit('update:modelValue', next.text)
    emit('input', { value: next.text, cursor: next.cursor })
    // the parent may have changed the text, or kept the old one
    void nextTick(() => show(props.modelValue ?? next.text, next.cursor))
  }

  watch(
    () => props.focus,
    async (wanted, before) => {
      await nextTick()
      if (wanted) element.value?.focus({ preventScroll: true })
      else if (before) element.value?.blur()
    },
  )
  onMounted(() => {
    element.value!.value = props.modelValue ?? ''
    isReady = true
    if (props.focus) element.value!.focus({ preventScroll: true })
  })
  onKeyboardHeight((detail) => {
    const field = element.value
    if (field && field.ownerDocument.activeElement === field) emit('keyboard-height', detail)
  })

  // Reads values from the event's target, as some events arrive while the field is being removed.
  return {
    input: read,
    compositionstart: () => void (composing = true),
    compositionend() {
      composing = false
      read()
    },
    select({ target }: Event) {
      const { selectionStart, selectionEnd } = target as HTMLInputElement
      emit('select', { selectionStart: selectionStart ?? 0, selectionEnd: selectionEnd ?? 0 })
    },
    focus(event: FocusEvent) {
      const { length } = element.value?.value ?? ''
      // the browser sets the cursor after this event
      if (props.startsAtEnd && isReady) onNextFrame(() => select({ start: length, end: length }))
      isReady = false
      emit('focus', event)
    },
    blur({ target }: FocusEvent) {
      const { value, selectionStart, selectionEnd } = target as HTMLInputElement
      const cursor = selectionEnd ?? value.length
      emit('blur', { value, cursor, selectionStart: selectionStart ?? cursor })
    },
  }
}
