/** Covers that the server draws for a song: a job makes up to four and costs credits. */
import { asRecord, countOf, type Id, positiveWhole } from '@/utils/serverFields'
import { getClientPlatformCode } from '@/utils/systemInfo'
import { apiClient } from './base/apiClient'

export interface AiCoverOptions {
  /** The feature is on only if this is true. */
  enabled?: boolean
  credit_cost?: number
  output_count?: number
  max_reference_image_size_bytes?: number
  smart_polish_default?: boolean
  reference_song_default?: boolean
  /** The job that is drawing pictures right now. */
  active_job?: AiCoverJob | null
  has_history?: boolean
}

export interface AiCoverCandidate {
  id: number
  /** Empty until it is drawn. */
  image_url?: string
  /** "ready" or "failed"; anything else means that the picture is still being drawn. */
  status?: string
  /** The picture's number in the job, from 1; older jobs call it `rank`. */
  variant_index?: number
  rank?: number
  prompt?: string
  /** The song has this picture as its cover. */
  is_applied?: boolean
}

export interface AiCoverJob {
  id: number
  status: string
  candidates: AiCoverCandidate[]
  output_count: number
  credit_cost?: number
  refunded_credit?: number
  error_message?: string
  created_at?: string
  user_prompt?: string
  smart_polish?: boolean
  reference_song?: boolean
  /** Also empty if the picture has been deleted. */
  reference_image_url?: string
  has_reference_image?: boolean
}

/**
 * The price and the number of pictures that the user saw. If either has changed, the server refuses with an
 * error key that ends in OFFER_CHANGED.
 */
export interface AiCoverOffer {
  expected_credit_cost: number
  expected_output_count: number
}

export interface AiCoverJobRequest extends AiCoverOffer {
  /** The server charges and draws only once for the same id. */
  request_id: string
  prompt: string
  smart_polish: boolean
  reference_song: boolean
  reference_image_url?: string
}

const MB = 1024 * 1024
const MOST_PICTURES = 4

const pictureCount = (value: unknown): number | undefined =>
  Number.isInteger(value) && Number(value) >= 1 && Number(value) <= MOST_PICTURES
    ? Number(value)
    : undefined

export interface CoverTerms {
  creditCost: number
  outputCount: number
  maxReferenceBytes: number
}

/** Reads the price, the number of pictures and the size limit. Missing fields keep their former values. */
export function readCoverTerms(
  options: AiCoverOptions,
  before: CoverTerms = { creditCost: 10, outputCount: MOST_PICTURES, maxReferenceBytes: 10 * MB },
): CoverTerms {
  const size = positiveWhole(options.max_reference_image_size_bytes) ?? before.maxReferenceBytes
  return {
    creditCost: Math.max(0, countOf(options.credit_cost ?? before.creditCost)),
    outputCount: pictureCount(options.output_count) ?? before.outputCount,
    maxReferenceBytes: Math.max(MB, size),
  }
}

const bareAddress = (url = '') => url.split(/[?#]/, 1)[0]

/**
 * Reads a job. If only the signature in a picture's address has changed, the old address stays, so that the
 * picture isn't loaded again.
 */
export function normalizeAiCoverJob(
  raw: unknown,
  { before, outputCount }: { before?: AiCoverJob; outputCount: number },
): AiCoverJob {
  const job = asRecord(raw) as Partial<AiCoverJob>
  const id = Number(job.id)
  const shown = new Map(
    before?.id === id ? before.candidates.map((one) => [one.id, one.image_url]) : [],
  )
  const candidates = (job.candidates ?? []).filter(Boolean).map((candidate) => {
    const known = shown.get(candidate.id)
    const isSame = known && bareAddress(known) === bareAddress(candidate.image_url)
    return isSame ? Object.assign({}, candidate, { image_url: known }) : candidate
  })
  return {
    ...job,
    id,
    status: String(job.status ?? ''),
    candidates,
    output_count:
      pictureCount(job.output_count) ??
      (candidates.length > 0 ? Math.min(candidates.length, MOST_PICTURES) : outputCount),
  }
}

const pathOf = (songId: Id) => `/serv/api/v1/songs/${encodeURIComponent(songId)}/ai-cover`
const jobPath = (songId: Id, jobId: Id) => `${pathOf(songId)}/jobs/${encodeURIComponent(jobId)}`

function platformHeader(): { header?: Record<string, string> } {
  const platform = getClientPlatformCode()
  return platform ? { header: { 'X-Qova-Client-Platform': platform } } : {}
}

export const aiCoverApi = {
  getOptions: (songId: Id) =>
    apiClient.get<AiCoverOptions>(`${pathOf(songId)}/options`, undefined, {
      timeout: 12_000,
      ...platformHeader(),
    }),

  createJob: (songId: Id, request: AiCoverJobRequest) =>
    apiClient.post<AiCoverJob>(
      `${pathOf(songId)}/jobs`,
      { ...request },
      { ...platformHeader(), repeatable: true },
    ),

  /** Repeats a job with the same request. */
  regenerateJob: (songId: Id, jobId: Id, request: AiCoverOffer & { request_id: string }) =>
    apiClient.post<AiCoverJob>(
      `${jobPath(songId, jobId)}/regenerate`,
      { ...request },
      { ...platformHeader(), repeatable: true },
    ),

  deleteJob: (songId: Id, jobId: Id) =>
    apiClient.delete(jobPath(songId, jobId), undefined, platformHeader()),

  /** The newest first. */
  getJobs: (songId: Id, cursor = '', pageSize = 10) =>
    apiClient.get<{ items?: AiCoverJob[]; next_cursor?: string }>(`${pathOf(songId)}/jobs`, {
      cursor,
      page_size: pageSize,
    }),

  getJob: (songId: Id, jobId: Id) =>
    apiClient.get<AiCoverJob>(jobPath(songId, jobId), undefined, {
      timeout: 12_000,
      dedupe: false,
    }),
}
