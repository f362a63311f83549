/** The video director on the server: access, film projects and their files. */
import { buildUrl } from '@/runtime/navigation'
import { getClientPlatformCode } from '@/utils/systemInfo'
import { apiClient } from './base/apiClient'
import { isTemporary } from './base/refusal'
import { unwrap } from './base/unwrap'
import type {
  VideoAgentAccess,
  VideoAgentSession,
  VideoAsset,
  VideoAssetBinding,
  VideoAssetSource,
  VideoHistoryMessage,
  VideoInputRequest,
  VideoProject,
  VideoProjectChanges,
  VideoReferencePreset,
} from './videoAgentRecords'

export type { VideoAgentSession } from './videoAgentRecords'

declare module '@/runtime/events' {
  interface AppEvents {
    /** A conversation with the video director was deleted. */
    'video:sessionDeleted': { sessionId: string }
  }
}

const DIRECTOR = '/serv/api/v1/video-agent'
const MESSAGES = 30

/** The kind of app, which is part of every request to the director. */
export const videoAgentClientType = (): string => getClientPlatformCode() ?? ''
const withClient = (fields: object = {}) => ({ ...fields, client_type: videoAgentClientType() })
const sessionPath = (id: string, part = '') =>
  `${DIRECTOR}/sessions/${encodeURIComponent(id)}${part && `/${part}`}`
const projectPath = (id: string, part = '') =>
  `${DIRECTOR}/projects/${encodeURIComponent(id)}${part && `/${part}`}`

const closed = (platform: string): VideoAgentAccess => ({
  enabled: false,
  allowed: false,
  platform,
  rollout_scope: 'whitelist',
  whitelist_matched: false,
})

/** Without a clear yes the director stays closed. Rejects if the server hasn't answered. */
export async function getVideoAgentAccess(): Promise<VideoAgentAccess> {
  const platform = videoAgentClientType()
  if (!platform) return closed(platform)
  try {
    const access = unwrap(await apiClient.get<VideoAgentAccess>(`${DIRECTOR}/access`, withClient()))
    if (access?.allowed === true) return access
    return { ...closed(platform), ...access, enabled: false, allowed: false }
  } catch (error) {
    if (isTemporary(error)) throw error
    console.warn('[VideoAgent] the director is closed', error)
    return closed(platform)
  }
}

export async function listVideoAgentSessions(
  view: 'history' | 'works' = 'history',
  keyword = '',
  page = 1,
  page_size = 20,
) {
  const answer = await apiClient.get<{
    list?: VideoAgentSession[]
    pagination?: { total_pages?: number }
  }>(`${DIRECTOR}/sessions`, withClient({ view, keyword, page, page_size }))
  return unwrap(answer)
}

export const getVideoAgentSession = (id: string) =>
  apiClient.get<VideoAgentSession>(sessionPath(id), withClient())
export const renameVideoAgentSession = (id: string, title: string) =>
  apiClient.put(sessionPath(id, 'rename'), withClient({ title }))
export const toggleVideoAgentSessionPin = (id: string) =>
  apiClient.put(sessionPath(id, 'pin'), withClient(), { repeatable: false })
export const deleteVideoAgentSession = (id: string) =>
  apiClient.delete(sessionPath(id), withClient())

/** Returns the newest messages, or those before the given one, with the latest at the end. */
export const listVideoAgentMessages = (id: string, beforeId?: number | string) =>
  apiClient.get<{ messages?: VideoHistoryMessage[] }>(
    sessionPath(id, 'messages'),
    withClient({ limit: MESSAGES, before_id: beforeId }),
  )

/** Returns the existing project if the session already has one. */
export const createVideoProject = (source: {
  session_id: string
  source_session_id?: string
  source_song_id?: number
}) => apiClient.post<VideoProject>(`${DIRECTOR}/projects`, withClient(source), { repeatable: true })

export const getVideoAgentProject = (id: string) =>
  apiClient.get<VideoProject>(projectPath(id), withClient())
export const updateVideoProject = (id: string, changes: VideoProjectChanges) =>
  apiClient.patch<VideoProject>(projectPath(id), withClient(changes))

export const getVideoReferencePresets = (limit = 30) =>
  apiClient.get<VideoReferencePreset[]>(`${DIRECTOR}/reference-presets`, withClient({ limit }))

export const registerVideoAsset = (source: VideoAssetSource) =>
  apiClient.post<VideoAsset>(`${DIRECTOR}/assets`, withClient(source))
export const bindVideoAsset = (id: string, binding: VideoAssetBinding) =>
  apiClient.post<{ input_request?: VideoInputRequest }>(
    projectPath(id, 'assets'),
    withClient({ ...binding, required: true }),
    { repeatable: true },
  )

/** Returns the address for making a new film, from a conversation or a song if one is given. */
export const buildVideoAgentCreateUrl = (
  source: { sourceSongId?: number; sourceSessionId?: string } = {},
): string =>
  buildUrl('/pages/video-agent/index', {
    sessionId: `video-${crypto.randomUUID()}`,
    create: 1,
    sourceSongId: source.sourceSongId || undefined,
    sourceSessionId: source.sourceSessionId || undefined,
  })
