/** Proofs of creation on the server. */
import type { Id } from '@/utils/serverFields'
import { apiClient } from './base/apiClient'

export interface EvidenceRecord {
  id: number
  /** "completed" once certified, "pending" and "cert_pending" while it is being made. */
  status: string
  [field: string]: unknown
}

const EVIDENCE = '/serv/api/v1/evidence'

export const evidenceService = {
  getRecordBySong: (songId: Id) =>
    apiClient.get<{ record?: EvidenceRecord | null }>(`${EVIDENCE}/record`, { song_id: songId }),
  getBatchRecordsBySongs: (songIds: Id[]) =>
    apiClient.get<{ records?: Record<string, EvidenceRecord> }>(`${EVIDENCE}/batch-records`, {
      song_ids: songIds.join(','),
    }),
}
