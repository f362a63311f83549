/** Files made from songs: sheet music, MIDI files, stems. */
import { apiClient } from './base/apiClient'

export type WorkshopKind = 'scores' | 'midis' | 'stems'

export interface MusicWorkshopRecord {
  id: number | string
  song_id: number
  title?: string
  cover_url_small?: string
  cover_url?: string
  created_at?: string
  /** For sheet music and MIDI. */
  status?: number | string
  /** For stems: voice and accompaniment, and every instrument by itself. */
  two_status?: number | string
  full_status?: number | string
}

export const musicWorkshopService = {
  list: (kind: WorkshopKind, page: number, pageSize: number) =>
    apiClient.get<{ list: MusicWorkshopRecord[]; has_more?: boolean }>(
      `/serv/api/v1/music-workshop/${kind}`,
      { page, page_size: pageSize },
    ),
}
