/** Messages above all pages: toasts, waiting, questions, choices and pictures. They survive navigation. */
import { ignorable, RuntimeError } from '../error'
import { createHandlers } from '../handlers'
import { backKeyTakers } from '../lifecycle'
import {
  loading,
  type ModalOptions,
  nextId,
  preview,
  type Question,
  questions,
  toast,
} from './messages'

export type { ModalOptions } from './messages'

export interface WaitingDialog {
  setTitle(text: string): void
  close(): void
  onClose(handler: () => void): () => void
}

let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Replaces the current toast. An empty text does nothing. */
export function showToast(
  text: string,
  options: { icon?: 'none' | 'success'; duration?: number; mask?: boolean } = {},
): void {
  if (!text) return
  clearTimeout(toastTimer)
  toast.value = { id: nextId(), text, icon: options.icon ?? 'none', mask: options.mask ?? false }
  toastTimer = setTimeout(hideToast, options.duration ?? 2_000)
}

function hideToast(): void {
  clearTimeout(toastTimer)
  toast.value = undefined
}

/** Call it again to change the text. */
export function showLoading(text = '', options: { mask?: boolean } = {}): void {
  loading.value = { text, mask: options.mask ?? false }
}

export function hideLoading(): void {
  loading.value = undefined
}

/** Puts a question on top and gives it the back key, until it is answered. */
function ask(
  question: Question,
  backKey: () => boolean = () => {
    close(question)
    question.answer(undefined as never)
    return true
  },
): void {
  questions.push(question)
  releases.set(question.id, backKeyTakers.add(backKey))
}

const releases = new Map<number, () => void>()

function close(question: Question): boolean {
  releases.get(question.id)?.()
  releases.delete(question.id)
  const index = questions.findIndex(({ id }) => id === question.id)
  if (index >= 0) questions.splice(index, 1)
  return index >= 0
}

function askOnce<A>(
  build: (answer: (value: A | undefined) => void, id: number) => Question,
  until?: Promise<unknown>,
): Promise<A | undefined> {
  return new Promise((resolve) => {
    const question = build((value) => {
      close(question)
      resolve(value)
    }, nextId())
    ask(question)
    void until?.then(() => question.answer(undefined as never))
  })
}

/**
 * Resolves as not confirmed if the user cancels or presses the back key. The same happens when `until`
 * resolves, for a text that no longer applies by then.
 */
export async function showModal(
  options: ModalOptions,
  until?: Promise<unknown>,
): Promise<{ confirmed: boolean; text: string }> {
  const text = await askOnce<string>(
    (answer, id) => ({ id, kind: 'modal', options, answer }),
    until,
  )
  return { confirmed: text !== undefined, text: text ?? '' }
}

/** Resolves with the index of the chosen item. */
export function showActionSheet(
  items: string[],
  options: { title?: string; cancelText?: string } = {},
): Promise<number> {
  const choose = async () => {
    const index = await askOnce<number>((answer, id) => ({
      id,
      kind: 'menu',
      items,
      ...options,
      answer,
    }))
    if (index === undefined) {
      throw new RuntimeError('showActionSheet:fail cancel', { cancelled: true })
    }
    return index
  }
  return ignorable(choose())
}

/** The system's own dialog with up to three buttons; -1 when it is dismissed, or closed by the end of `until`. */
export function showChoiceDialog(
  options: { title: string; message: string; buttons: string[] },
  until?: Promise<unknown>,
): Promise<number> {
  const choose = async () => {
    const index = await askOnce<number>(
      (answer, id) => ({ id, kind: 'choice', ...options, answer }),
      until,
    )
    return index ?? -1
  }
  return ignorable(choose())
}

/** Shows a dialog until the caller closes it. A modal one blocks the back key by default. */
export function showWaitingDialog(
  title: string,
  options: { modal?: boolean; backKey?: 'pass' | 'block' } = {},
): WaitingDialog {
  const closed = createHandlers()
  const isModal = options.modal ?? true
  let question: Question = { id: nextId(), kind: 'waiting', title, modal: isModal, answer: end }
  function end() {
    if (close(question)) closed.run()
  }
  const { backKey = isModal ? 'block' : 'pass' } = options
  if (backKey === 'block') ask(question, () => true)
  else questions.push(question)
  return {
    setTitle(text) {
      const index = questions.findIndex(({ id }) => id === question.id)
      if (index < 0) return
      question = { id: question.id, kind: 'waiting', title: text, modal: isModal, answer: end }
      questions[index] = question
    },
    close: end,
    onClose: closed.add,
  }
}

/** Shows pictures on the full screen, where users can swipe, zoom and save. Resolves once they are open. */
export async function previewImages(urls: string[], start: number | string = 0): Promise<void> {
  if (urls.length === 0) return
  const index = typeof start === 'string' ? urls.indexOf(start) : start
  preview.index = Math.min(urls.length - 1, Math.max(0, index))
  preview.urls = [...urls]
  const release = backKeyTakers.add(() => {
    closePreview()
    return true
  })
  releasePreview?.()
  releasePreview = release
}

let releasePreview: (() => void) | undefined

export function closePreview(): void {
  releasePreview?.()
  releasePreview = undefined
  preview.urls = []
}

export function resetFeedback(): void {
  hideToast()
  hideLoading()
  closePreview()
  for (const question of [...questions]) close(question)
}
