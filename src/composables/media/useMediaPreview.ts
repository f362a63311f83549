/** The picture, video, sound or document that is open in the preview. */
import { readonly, shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { hideKeyboard } from '@/runtime/keyboard'
import { navigateBack } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'
import { onLogout } from '../useAuth'

/** A file from a composer or from the media library. */
export interface PreviewedMedia {
  type: string
  url: string
  id?: string | number
  media_id?: number
  name?: string
  thumb_url?: string
  duration?: number | string
  audio_kind?: string
}

export interface MediaPreviewSession {
  item: PreviewedMedia
  /** Adds the file with these changes to a conversation. Returns false if that failed. */
  add?(changes?: Partial<PreviewedMedia>): Promise<boolean> | boolean
  /** Returns the reason why it can't be added; empty if it can. */
  addError?(): string
}

const current = shallowRef<MediaPreviewSession>()
let isClosing = false

const clear = () => void (current.value = undefined)

/** Ignored while another preview is open or closing. */
async function open(session: MediaPreviewSession): Promise<void> {
  if (current.value || isClosing) return
  current.value = session
  hideKeyboard()
  try {
    await openPage('/pages/chat/media-preview')
  } catch (error) {
    console.warn('[MediaPreview] the page did not open', error)
    clear()
    showToast(translate('ui.media_preview.the_preview_cannot_be_opened_temporarily'))
  }
}

async function close(): Promise<void> {
  if (!current.value || isClosing) return
  clear()
  isClosing = true
  await navigateBack().catch(() => {})
  isClosing = false
}

onLogout(() => void close())

const preview = {
  current: readonly(current),
  open,
  close,
  /** Called by the page when it closes. */
  clear,
}

export const useMediaPreview = () => preview
