/** The workspace of a film: its directions, shots and designs, with the prompts from which they are drawn. */
import { asRecord, countOf, numberOf, recordsOf, type ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'
import { unwrap } from './base/unwrap'
import { videoAgentClientType } from './videoAgent'
import type { VideoProject } from './videoAgentRecords'

const workspaceItemTypes = ['direction', 'shot', 'asset'] as const
export type VideoWorkspaceItemType = (typeof workspaceItemTypes)[number]

export interface VideoWorkspaceField {
  key: string
  label: string
  value: string
  max_length?: number
}

export interface VideoWorkspaceItem {
  type: VideoWorkspaceItemType
  /** Unique among the items of the same type. */
  id: string
  title: string
  /** For shots, their time in the song. */
  start_sec: number
  end_sec: number
  images: string[]
  /** Shown in place of the image at the same position, where there is one. */
  preview_images: string[]
  /** False: the pictures show an earlier design. */
  preview_is_current: boolean
  preview_kind: string
  /** The design has changed, but its pictures haven't been updated yet. */
  design_pending: boolean
  /** "text_spec_only": a design without a picture yet. */
  generation_mode: string
  summary: string
  detail: string
  note: string
  editable: boolean
  fields: VideoWorkspaceField[]
  prompt_fields: VideoWorkspaceField[]
  suggestions: { label: string; user_message: string }[]
}

export interface VideoWorkspace {
  /** The revision of the project from which the workspace was built. */
  revision: number
  editable: boolean
  items: VideoWorkspaceItem[]
  previous_films: { job_id: string; created_at: string; url: string }[]
}

export interface VideoProjectEdit {
  target_type: VideoWorkspaceItemType | 'image_prompt'
  target_id: string
  expected_revision: number
  changes: Record<string, string>
  /** Sending an edit again with the same id has no further effect. */
  request_id: string
}

const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : ''
const isWebAddress = (value: unknown): value is string => /^https?:\/\//i.test(textOf(value))
const isItemType = (type: unknown): type is VideoWorkspaceItemType =>
  workspaceItemTypes.includes(type as VideoWorkspaceItemType)

const readFields = (fields: unknown): VideoWorkspaceField[] =>
  recordsOf(fields)
    .filter(({ key }) => textOf(key))
    .map(({ key, label, value, max_length }) => ({
      key: textOf(key),
      label: textOf(label),
      value: textOf(value),
      max_length: numberOf(max_length),
    }))

function readItem(item: ServerRecord): VideoWorkspaceItem[] {
  const { type } = item
  const id = textOf(item.id)
  if (!id || !isItemType(type)) return []
  return [
    {
      type,
      id,
      title: textOf(item.title),
      start_sec: countOf(item.start_sec),
      end_sec: countOf(item.end_sec),
      images: Array.isArray(item.images) ? item.images.filter(isWebAddress) : [],
      // an empty entry means the image itself
      preview_images: Array.isArray(item.preview_images)
        ? item.preview_images.map((url) => (isWebAddress(url) ? url : ''))
        : [],
      preview_is_current: item.preview_is_current !== false,
      preview_kind: textOf(item.preview_kind),
      design_pending: Boolean(item.design_pending),
      generation_mode: textOf(item.generation_mode),
      summary: textOf(item.summary),
      detail: textOf(item.detail),
      note: textOf(item.note),
      editable: item.editable !== false,
      fields: readFields(item.fields),
      prompt_fields: readFields(item.prompt_fields),
      suggestions: recordsOf(item.suggestions)
        .map(({ label, user_message }) => ({
          label: textOf(label),
          user_message: textOf(user_message),
        }))
        .filter(({ label, user_message }) => label && user_message),
    },
  ]
}

/** Returns data that a screen can always draw, whatever the server sends. */
export function readVideoWorkspace(data: unknown): VideoWorkspace {
  const { revision, editable, items, previous_films } = asRecord(data)
  return {
    revision: countOf(revision),
    editable: Boolean(editable),
    items: recordsOf(items).flatMap(readItem),
    previous_films: recordsOf(previous_films)
      .map(({ job_id, created_at, output }) => ({
        job_id: textOf(job_id),
        created_at: textOf(created_at),
        url: textOf(asRecord(output).url),
      }))
      .filter(({ url }) => isWebAddress(url)),
  }
}

const projectPath = (id: string, part: string) =>
  `/serv/api/v1/video-agent/projects/${encodeURIComponent(id)}/${part}`

export async function getVideoWorkspace(projectId: string): Promise<VideoWorkspace> {
  const client_type = videoAgentClientType()
  return readVideoWorkspace(
    unwrap(await apiClient.get(projectPath(projectId, 'workspace'), { client_type })),
  )
}

export const editVideoProject = (projectId: string, edit: VideoProjectEdit) =>
  apiClient.post<{ project?: VideoProject; affected?: { requires_design?: boolean } }>(
    projectPath(projectId, 'edits'),
    { ...edit, client_type: videoAgentClientType() },
    { repeatable: true },
  )
