/** The director's open request to the user. There is one at most. */
import type { VideoInputRequest } from '@/services/videoAgentRecords'
import type { Local } from '../local'
import { materialOf, materialRecord } from './materials'
import { newKey } from './projects'
import type { InputRequest, Project } from './records'

export function openRequest(
  project: Project,
  facts: Omit<InputRequest, 'id' | 'status'>,
): InputRequest {
  const { request: before } = project
  if (before?.status === 'waiting') before.status = 'skipped'
  const request: InputRequest = { id: newKey(), status: 'waiting', ...facts }
  project.request = request
  return request
}

export const isWaiting = ({ request }: Project): boolean => request?.status === 'waiting'

/** Returns the request as the app expects it, with the project's present revision even if the request is older. */
export function requestRecord(
  local: Local,
  { revision }: Project,
  request: InputRequest,
): VideoInputRequest {
  const material = materialOf(local, request.materialId)
  return {
    request_id: request.id,
    need_id: request.needId,
    name: request.name,
    asset_kind: request.kind,
    usage_role: request.role,
    status: request.status,
    required: request.isRequired,
    can_design: request.canDesign,
    project_revision: revision,
    ...(material && { asset_id: material.id, asset: materialRecord(material) }),
  }
}
