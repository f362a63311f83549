/** Messages above all pages: toasts, waiting, questions, choices and pictures. */
import { ignorable, unavailable } from '../error'

export interface ModalOptions {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  /** Default true. */
  showCancel?: boolean
  confirmColor?: string
  input?: { placeholder?: string; value?: string }
}
export interface WaitingDialog {
  setTitle(text: string): void
  close(): void
  onClose(handler: () => void): () => void
}

export function showToast(
  _text: string,
  _options: { icon?: 'none' | 'success'; duration?: number; mask?: boolean } = {},
): void {}
export function hideToast(): void {}
export function showLoading(_text = '', _options: { mask?: boolean } = {}): void {}
export function hideLoading(): void {}
export async function showModal(
  _options: ModalOptions,
): Promise<{ confirmed: boolean; text: string }> {
  return { confirmed: false, text: '' }
}
export function showActionSheet(
  _items: string[],
  _options: { title?: string; cancelText?: string } = {},
): Promise<number> {
  return ignorable(Promise.reject(unavailable('showActionSheet')))
}
export function showChoiceDialog(_options: {
  title: string
  message: string
  buttons: string[]
}): Promise<number> {
  return ignorable(Promise.reject(unavailable('showChoiceDialog')))
}
export function showWaitingDialog(
  _title: string,
  _options: { modal?: boolean; backKey?: 'pass' | 'block' } = {},
): WaitingDialog {
  return { setTitle() {}, close() {}, onClose: () => () => {} }
}
export function previewImages(_urls: string[], _start: number | string = 0): Promise<void> {
  return ignorable(Promise.reject(unavailable('previewImages')))
}
