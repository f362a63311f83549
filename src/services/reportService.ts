/** Reports harmful songs, people and comments to the operator. */
import type { ServerRecord } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

/**
 * The keys are the app's words for a target, the values are the words in the server's paths.
 * `ReportTarget` comes from the keys, so a new entry here extends the type too.
 */
const paths = { comment: 'comments', song: 'songs', user: 'users' } as const
export type ReportTarget = keyof typeof paths

export const reportService = {
  report: (id: number, type: ReportTarget, reason = '不当内容') =>
    apiClient.post<ServerRecord>(
      `/serv/api/v1/${paths[type]}/${encodeURIComponent(id)}/report`,
      { reason },
      { repeatable: true },
    ),
}
