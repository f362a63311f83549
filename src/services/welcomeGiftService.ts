/** The gift for newcomers: certificates for songs, valid for a while. */
import { buildEnv } from '@/utils/buildEnv'
import { apiClient } from './base/apiClient'

export interface WelcomeGiftSession {
  granted?: boolean
  show_receipt?: boolean
  /** Shows the gift again even if the user has seen it. */
  is_test?: boolean
  quota_batch_id?: number
  reward_count?: number
  /** The song for which the app suggests a certificate; 0 for none. */
  song_id?: number
  test_round?: number
  expires_at?: string
  validity_days?: number
  app_image?: string
}

export type WelcomeGiftEvent = 'receipt_dismiss' | 'receipt_use'

const PATH = '/serv/api/v1/app-welcome-gift'

export const welcomeGiftPicture = `${buildEnv.API_BASE_URL}${PATH}/assets/original-music-v3`

export const welcomeGiftService = {
  sync: () => apiClient.post<WelcomeGiftSession>(`${PATH}/app-session`, {}),
  touch: (event: WelcomeGiftEvent, gift: WelcomeGiftSession, songId = gift.song_id ?? 0) =>
    apiClient.post(`${PATH}/touch`, {
      event,
      song_id: songId,
      test_round: gift.test_round ?? 0,
    }),
}
