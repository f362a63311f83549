/** A file that a user adds to a chat turn. The composer builds it, the conversation sends and keeps it. */
export interface ChatAttachment {
  url: string
  name: string
  type: 'image' | 'video' | 'audio' | 'file' | 'link'
  /** The file's id in the media library, once it was added there. */
  media_id?: number
  audio_kind?: string
  audio_kind_label?: string
  license_confirmed?: boolean
}
