/** The addresses by which songs leave the app. Each names who sends it, so that an invitation counts. */
import { buildUrl } from '@/runtime/navigation'
import { buildEnv } from './buildEnv'

const SONG_PAGE = 'pages/song/share'

export const songWebLink = (id: number, inviter?: number): string =>
  `${buildEnv.H5_BASE_URL}/${buildUrl(SONG_PAGE, { id, from: 'share', invite_uid: inviter })}`

/** Of the page that a card opens in the chat app. */
export const songMiniProgramPath = (id: number, inviter?: number): string =>
  buildUrl(SONG_PAGE, { id, from: 'share', _jump: 'song', invite_uid: inviter })
