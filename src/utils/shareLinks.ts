/** Links for sharing songs and lists. Each contains the sender, so that an invitation counts. */
import { buildUrl } from '@/runtime/navigation'
import { buildEnv } from './buildEnv'

const SONG_PAGE = 'pages/song/share'

export const songWebLink = (id: number, inviter?: number): string =>
  `${buildEnv.H5_BASE_URL}/${buildUrl(SONG_PAGE, { id, from: 'share', invite_uid: inviter })}`

/** The page that a card opens in the chat app. */
export const songMiniProgramPath = (id: number, inviter?: number): string =>
  buildUrl(SONG_PAGE, { id, from: 'share', _jump: 'song', invite_uid: inviter })

interface List {
  id: number
  type: 'playlist' | 'album'
}
const listPage = ({ type, id }: List, query: object) =>
  buildUrl(`pages/${type}/detail`, { id, from: 'share', ...query })

export const listWebLink = (list: List, inviter?: number): string =>
  `${buildEnv.H5_BASE_URL}/${listPage(list, { invite_uid: inviter })}`

export const listMiniProgramPath = (list: List, inviter?: number): string =>
  listPage(list, { _jump: list.type, invite_uid: inviter })
