/** What a user adds to a chat turn: the composer builds it, the conversation sends and keeps it. */
export interface ChatAttachment {
  url: string
  name: string
  type: 'image' | 'video' | 'audio' | 'file' | 'link'
  /** Of the media library, once the file is kept there. */
  media_id?: number
  audio_kind?: string
  audio_kind_label?: string
  license_confirmed?: boolean
}
