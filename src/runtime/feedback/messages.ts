/** The messages that lie above the pages right now. The stage draws them. */
import { reactive, shallowReactive, shallowRef } from 'vue'

export interface ToastMessage {
  id: number
  text: string
  icon: 'none' | 'success'
  mask: boolean
}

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

/** A dialog or menu. Closing it by the mask or the back key answers `undefined`. */
export type Question =
  | { id: number; kind: 'modal'; options: ModalOptions; answer(text: string | undefined): void }
  | {
      id: number
      kind: 'menu'
      items: string[]
      title?: string
      cancelText?: string
      answer(index: number | undefined): void
    }
  | {
      id: number
      kind: 'choice'
      title: string
      message: string
      buttons: string[]
      answer(index: number | undefined): void
    }
  | { id: number; kind: 'waiting'; title: string; modal: boolean; answer(): void }

export const toast = shallowRef<ToastMessage>()
export const loading = shallowRef<{ text: string; mask: boolean }>()
/** The newest is on top. */
export const questions = shallowReactive<Question[]>([])
export const preview = reactive({ urls: [] as string[], index: 0 })

let lastId = 0
export const nextId = () => ++lastId
