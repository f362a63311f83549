/** A file of a composer on its way: picked, prepared, uploaded, and at last sent as a `ChatAttachment`. */
import type { AudioUploadMeta } from './audioKind'
import type { ChatAttachment } from './chatAttachment'
import { randomText } from './randomText'

/** A document is a "file". */
export type MediaKind = 'image' | 'video' | 'audio' | 'file'
export type AttachmentType = ChatAttachment['type']

export interface SelectedFile extends Partial<AudioUploadMeta> {
  id: string
  type: AttachmentType
  name?: string
  /** The picture itself, or a video's first frame. */
  preview?: string
  /** The public address. Files without one can't be sent yet; a link is its own address. */
  url?: string
  /** The file in the media library, once it is kept there. */
  media_id?: number
  /** True from the start of its preparation until it is done, failed or cancelled. */
  uploading?: boolean
  /** True while it is being converted or added to the library. */
  processing?: boolean
  /** 0 to 100. */
  progress?: number
  /** The reason of its failure, for the user. */
  error?: string
  /** Sends a failed one again. */
  retry?(): void
  /** The source of the upload: a path or the file. */
  file?: string | File
  /** Bytes. */
  size?: number
  /** Seconds. */
  duration?: number
  /** A video may be picked for its sound. */
  source_media_type?: 'audio' | 'video'
  /** Copies on the phone that go when the item is done or dropped. */
  source_cleanup_path?: string
  local_cleanup_path?: string
}

/** The attachments to send. Failed uploads have no address and stay behind. */
export const attachmentsOf = (files: SelectedFile[]): ChatAttachment[] =>
  files.flatMap((file) => {
    const { url, name = '', type, media_id, audio_kind, audio_kind_label, license_confirmed } = file
    if (!url) return []
    return { url, name, type, media_id, audio_kind, audio_kind_label, license_confirmed }
  })

/** Turns an attachment that was sent, or came with a link, back into a file of a composer. */
export const selectedFileOf = (attachment: ChatAttachment): SelectedFile => ({
  ...attachment,
  id: randomText(),
  preview: attachment.type === 'image' ? attachment.url : undefined,
  uploading: false,
  progress: 100,
})
