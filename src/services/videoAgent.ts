/** The video director on the server: who may use it, and what they have made there. */
import { buildUrl } from '@/runtime/navigation'
import { getClientPlatformCode } from '@/utils/systemInfo'
import { uuidV4 } from '@/utils/uuid'
import { apiClient } from './base/apiClient'
import { isSuccess, unwrap } from './base/unwrap'

export interface VideoAgentSession {
  session_id: string
  project_id?: string
  title?: string
  is_pinned?: boolean
  last_active_at?: string
  /** "generating" while a film is being made. */
  status?: string
  final_video?: { cover_url?: string; thumb_url?: string; poster_url?: string } | null
}

const DIRECTOR = '/serv/api/v1/video-agent'
const ACCESS_TIMEOUT = 5_000

const client = () => ({ client_type: getClientPlatformCode() })
const sessionPath = (id: string, part = '') =>
  `${DIRECTOR}/sessions/${encodeURIComponent(id)}${part && `/${part}`}`

/** Never fails: without an answer the director stays closed. */
export async function getVideoAgentAccess(): Promise<{ allowed: boolean }> {
  try {
    const answer = await apiClient.get<{ allowed?: boolean }>(`${DIRECTOR}/access`, client(), {
      timeout: ACCESS_TIMEOUT,
    })
    return { allowed: isSuccess(answer) && answer.data?.allowed === true }
  } catch (error) {
    console.warn('[VideoAgent] access is not known', error)
    return { allowed: false }
  }
}

export async function listVideoAgentSessions(
  view: 'history' | 'works',
  keyword = '',
  page = 1,
  page_size = 20,
) {
  const query = { ...client(), view, keyword, page, page_size }
  const answer = await apiClient.get<{
    list?: VideoAgentSession[]
    pagination?: { total_pages?: number }
  }>(`${DIRECTOR}/sessions`, query)
  return unwrap(answer)
}

export const renameVideoAgentSession = (id: string, title: string) =>
  apiClient.put(sessionPath(id, 'rename'), { title, ...client() })
export const toggleVideoAgentSessionPin = (id: string) =>
  apiClient.put(sessionPath(id, 'pin'), client())
export const deleteVideoAgentSession = (id: string) => apiClient.delete(sessionPath(id), client())

/** A new film, made from a conversation or a song where one is named. */
export const buildVideoAgentCreateUrl = (
  source: { sourceSongId?: number; sourceSessionId?: string } = {},
): string =>
  buildUrl('/pages/video-agent/index', {
    sessionId: `video-${uuidV4()}`,
    create: 1,
    sourceSongId: source.sourceSongId || undefined,
    sourceSessionId: source.sourceSessionId || undefined,
  })
