/** Proofs of creation as the server keeps them, read into one form. */
import { asRecord, numberOf, type ServerRecord } from '@/utils/serverFields'
import { maskDocumentNumber } from '@/utils/maskDocumentNumber'
import type { PaymentOptions, StoreProductIds } from './payments/types'

export type DocumentType = 'id_card' | 'passport' | 'other'

/** The person that a certificate names. The number is always masked here. */
export interface RealNameVerification {
  is_verified: boolean
  real_name: string
  id_card_masked: string
  document_type: DocumentType
  /** Only for the type "other". */
  document_name: string
  /** False while a certificate is in the making. */
  can_modify: boolean
}

export interface EvidenceRecord {
  id: number
  song_id?: number
  status: 'pending' | 'cert_pending' | 'completed' | 'failed' | (string & {})
  error_message?: string
  provider?: string
  preservation_id?: string
  preservation_extra?: {
    certificateUrl?: string
    certificateNo?: string
    evNumber?: string
    evEvTime?: string
  }
  certificate_no?: string
  certificate_time?: string
  /** Pictures with name and number, which anybody with the address can open. */
  certificate_image_urls: string[]
  created_at?: string
}

export interface EvidenceQuota {
  payment_options?: PaymentOptions
  is_verified: boolean
  verification?: RealNameVerification
  title_too_long: boolean
  /** The longest title that fits on a certificate, in characters. */
  title_max_length?: number
  quota_balance: number
  song_title?: string
  /** The user has a credit with which to pay for the certificate. */
  has_quota: boolean
  price?: StoreProductIds & {
    amount: number
    /** True for songs that were made by a member. For others, the usage rights have to be bought. */
    is_member: boolean
  }
}

/** A page of a list, as `usePagedList` takes it. */
export interface EvidencePage<T> {
  items: T[]
  pagination: { total?: number; has_more: boolean }
}

export interface EvidenceWork {
  song_id: number
  title: string
  cover_url?: string
  cover_url_small?: string
}

export interface EvidenceCertifiedWork extends EvidenceWork {
  record_id: number
  preservation_id?: string
  created_at?: string
  certificate_time?: string
  certificate_image_urls: string[]
}

/** Credits that were granted together. */
export interface EvidenceQuotaGrant {
  id: number
  source_type: string
  source_name?: string
  amount: number
  available_balance: number
  reserved_balance: number
  created_at: string
  expire_time?: string | null
  status: 'active' | 'expired' | 'used' | (string & {})
}

export interface EvidenceQuotaGrants {
  items: EvidenceQuotaGrant[]
  /** Where the next page begins (`beforeId`); null at the end. */
  next_before_id: number | null
}

export interface EvidencePendingBatch {
  batch_id: number
  batch_no?: string
  trade_no?: string
  song_count: number
  reserved_quota_count: number
  purchase_quantity: number
  expire_time?: string
  selected_song_ids: number[]
  selection_mode?: string
  payment_method?: string
}

export interface EvidenceRightsSummary {
  quota_balance: number
  reserved_quota_balance: number
  nearest_expire_time?: string | null
  nearest_reservation_expire_time?: string | null
  pending_evidence_batches: EvidencePendingBatch[]
  processing_evidence_batches: { batch_id: number; processing_count: number }[]
  annual_evidence_backfill_notice?: {
    amount: number
    grant_id: number
    expire_time?: string
  } | null
  product?: StoreProductIds & {
    unit_amount?: number
    apple_unit_amount?: number
    tier_code?: string
    product_name?: string
  }
  quantity_limits?: { min: number; max: number }
  payment_options?: PaymentOptions
  is_verified?: boolean
  verification?: RealNameVerification
}

export type EvidencePriceGroup = 'member' | 'full'

export interface EvidenceBatchCandidate extends EvidenceWork {
  /** In seconds, or text that can be shown as it is. */
  duration?: number | string
  is_public?: boolean
  created_at?: string
  eligible: boolean
  ineligible_reason?: string
  reason_code?: string
  evidence_record_id?: number | null
  evidence_status?: string | null
}

export interface EvidenceBatchCandidatePage extends EvidencePage<EvidenceBatchCandidate> {
  price_group_counts?: Record<EvidencePriceGroup, number>
  resolved_price_group?: EvidencePriceGroup
  price_group_products?: Partial<
    Record<EvidencePriceGroup, StoreProductIds & { unit_amount?: number }>
  >
  payment_options?: PaymentOptions
  verification?: RealNameVerification
  quota_balance?: number
  max_select_count?: number
  eligible_count?: number
}

export interface EvidenceBatchPreview {
  can_submit: boolean
  preview_token?: string
  blocked_items?: { song_id?: number; ineligible_reason?: string }[]
  /** The priced works. Ignore the preview unless they are the requested ones, in the same order. */
  selected_items: EvidenceBatchCandidate[]
  song_count: number
  existing_quota_count: number
  purchase_quantity: number
  unit_amount: number
  total_amount: number
  product?: StoreProductIds
  client_type?: string
}

export interface EvidenceBatchItem extends EvidenceWork {
  item_id: number
  status: 'completed' | 'failed' | 'reserved' | (string & {})
  evidence_status?: string
  error_message?: string
  record_id?: number | null
}

export interface EvidenceBatch {
  batch_id: number
  batch_no?: string
  status:
    | 'pending_payment'
    | 'processing'
    | 'completed'
    | 'partial_failed'
    | 'revalidation_required'
    | 'expired'
    | 'cancelled'
    | (string & {})
  song_count: number
  completed_count: number
  processing_count: number
  failed_count: number
  submitted_at?: string
  failure_reason?: string
  failure_reason_code?: string
  entry_context?: unknown
  items: EvidenceBatchItem[]
}

const DOCUMENT_TYPES = new Set<unknown>(['id_card', 'passport', 'other'])
const textOf = (value: unknown): string => (typeof value === 'string' ? value.trim() : '')

export function readVerification(raw: unknown): RealNameVerification {
  const given = asRecord(raw)
  return {
    is_verified: given.is_verified === true,
    real_name: textOf(given.real_name),
    id_card_masked: maskDocumentNumber(textOf(given.id_card_masked)),
    document_type: DOCUMENT_TYPES.has(given.document_type) ? given.document_type : 'id_card',
    document_name: textOf(given.document_name),
    can_modify: given.can_modify !== false,
  }
}

/** Brings the user's identity into its standard form, if the answer contains one. */
export function withVerification<T>(raw: T): T {
  const { verification } = asRecord(raw)
  return verification ? { ...raw, verification: readVerification(verification) } : raw
}

/** Returns the addresses of a certificate's pictures, which older answers name `cert_image_urls`. */
const imagesOf = ({ certificate_image_urls, cert_image_urls }: ServerRecord): string[] => {
  const urls: unknown = certificate_image_urls ?? cert_image_urls
  return Array.isArray(urls) ? urls.filter((url) => typeof url === 'string' && url) : []
}

export function readRecord(raw: unknown): EvidenceRecord | null {
  const given = asRecord(raw)
  const id = numberOf(given.id)
  if (!id) return null
  return {
    ...(given as EvidenceRecord),
    id,
    status: String(given.status),
    preservation_extra: asRecord(given.preservation_extra),
    certificate_image_urls: imagesOf(given),
  }
}

export const readCertifiedWork = (raw: EvidenceCertifiedWork): EvidenceCertifiedWork => ({
  ...raw,
  certificate_image_urls: imagesOf(raw),
})
