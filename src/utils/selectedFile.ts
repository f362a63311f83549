/** A file in a composer: first picked, then prepared and uploaded, and finally sent as a `ChatAttachment`. */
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
  /** The file's id in the media library, once it was added there. */
  media_id?: number
  /** True from the start of the preparation until the upload has ended, failed or been cancelled. */
  uploading?: boolean
  /** True while it is being converted or added to the library. */
  processing?: boolean
  /** 0 to 100. */
  progress?: number
  /** Tells the user why the upload has failed. */
  error?: string
  /** Repeats a failed upload. */
  retry?(): void
  /** The source of the upload: a path or the file. */
  file?: string | File
  /** In bytes. */
  size?: number
  /** In seconds. */
  duration?: number
  /** The type of the picked file, as the sound may come from a video. */
  source_media_type?: 'audio' | 'video'
  /** Copies on the phone, which are deleted after the upload or when the file is removed. */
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
