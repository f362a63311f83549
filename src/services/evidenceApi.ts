/**
 * Proofs of creation on the server: the owner's identity and credits, certificates, and batches of them.
 * Answers and errors about the identity are never logged, as they may contain the typed data.
 */
import { getAppInfo } from '@/runtime/device'
import type { Id } from '@/utils/serverFields'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import { apiClient } from './base/apiClient'
import { ApiError } from './base/apiError'
import { readRefusal } from './base/refusal'
import { type ApiResponse, isSuccess, SUCCESS } from './base/unwrap'
import {
  type DocumentType,
  type EvidenceBatch,
  type EvidenceBatchCandidatePage,
  type EvidenceBatchPreview,
  type EvidenceCertifiedWork,
  type EvidencePage,
  type EvidencePriceGroup,
  type EvidenceQuota,
  type EvidenceQuotaGrants,
  type EvidenceRecord,
  type EvidenceRightsSummary,
  readCertifiedWork,
  readRecord,
  readVerification,
  type RealNameVerification,
  withVerification,
} from './evidenceRecords'
import { assertPaymentMethodForChannel, douyinAppPayHeader } from './payments/channels'
import type { PaymentOrder } from './payments/types'
import { paymentClientParams } from './paymentService'

export { maskDocumentNumber } from '@/utils/maskDocumentNumber'

/**
 * Root of the paths below. A new method that may return the identity has to read its answer
 * through `asPapers` or `withVerification`, as the others do.
 */
const EVIDENCE = '/serv/api/v1/evidence'
/** The error key of a refusal because the user hasn't given their identity yet. */
export const VERIFICATION_REQUIRED = 'EVIDENCE_VERIFICATION_REQUIRED'

export const evidenceClientParams = paymentClientParams

/**
 * Empty outside the Play build, so it can be spread into a request body without a check.
 */
const playParams = () => (isGooglePlayBuild() ? { app_channel: 'overseas_play' } : {})

/**
 * Applies `read` to the data of a success and hands a refusal on unchanged, since its data needn't
 * have the expected form. The cast only changes the type, so callers must check the status before
 * they use `data`. If `read` throws, the calling method rejects.
 */
function reading<T, R>(answer: ApiResponse<T>, read: (data: T) => R): ApiResponse<R> {
  return isSuccess(answer)
    ? { ...answer, data: read(answer.data) }
    : (answer as ApiResponse<unknown> as ApiResponse<R>)
}

/** Removes the answer's data from refusals and errors, as it may repeat the typed data. */
async function asPapers(call: Promise<ApiResponse>): Promise<ApiResponse<RealNameVerification>> {
  try {
    const answer = await call
    // `readVerification` picks the known fields and masks the number once more, so nothing else
    // from the server's data gets through.
    if (isSuccess(answer)) return { ...answer, data: readVerification(answer.data) }
    const { errorKey, message } = readRefusal(answer)
    // Lists the fields instead of spreading the answer, so that anything else in the refusal is
    // dropped along with its data. The cast lets null pass as an identity: check the status before
    // reading `data`.
    return { status: answer.status, msg: message, errorKey, data: null as never }
  } catch (failure) {
    const { errorKey, message } = readRefusal(failure)
    const { status } = failure as Partial<ApiError>
    // Throws a new error without a `cause`, as the old one could carry the answer along. Only the
    // text, the status and, if there is one, the error key survive.
    throw new ApiError(message, { status, statusCode: status, ...(errorKey && { errorKey }) })
  }
}

/**
 * The identity as typed, with the full number. `RealNameVerification` is the form that comes back,
 * with a masked one.
 */
export interface Papers {
  realName: string
  documentNumber: string
  documentType?: DocumentType
  /** Only for the type "other". */
  documentName?: string
}

/** How an order is paid, and where it was placed. */
interface OrderSource {
  /**
   * Has to pass `assertPaymentMethodForChannel` before an order is sent, and is also handed to
   * `douyinAppPayHeader`.
   */
  paymentMethod: string
  clientType?: string
  os?: string
  wxCode?: string
  returnUrl?: string
  /**
   * Sent as it is, whereas the optional texts above are left out when empty.
   */
  entryContext?: object
}

export interface EvidenceOrder extends OrderSource {
  songId: Id
}

export interface EvidenceBatchOrder extends OrderSource {
  songIds: number[]
  /**
   * The `preview_token` of a preview. It is optional there but required here, so a preview without
   * one can't be ordered.
   */
  previewToken: string
  /** Repeating an order with the same key returns the same batch. */
  idempotencyKey: string
  selectionMode: string
  /**
   * An empty list is sent if this is missing.
   */
  selectionActions?: { action: string; touch_time: number }[]
}

/** Fields that `createEvidenceBatch` adds to an order. */
export interface EvidenceBatchOrderAnswer extends PaymentOrder {
  batch_id?: number
  batch_no?: string
  song_count?: number
  purchase_quantity?: number
  total_amount?: number
}

/**
 * Turns empty texts into undefined, which `given` then removes. The payment method isn't among
 * these fields; both order methods add it themselves.
 */
const sourceFields = ({ wxCode, clientType, os, returnUrl, entryContext }: OrderSource) => ({
  wx_code: wxCode || undefined,
  client_type: clientType || undefined,
  os: os || undefined,
  return_url: returnUrl || undefined,
  entry_context: entryContext,
})

/**
 * Removes only undefined; null, false, 0 and "" stay. For example, { os: undefined, client_type:
 * 'x' } becomes { client_type: 'x' }.
 */
const given = (fields: Record<string, unknown>): Record<string, unknown> =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined))

type RecordAnswer = { record: EvidenceRecord | null }
/**
 * The record is null both when the song has none and when `readRecord` finds no usable id in it.
 */
const recordIn = (data?: { record?: unknown }): RecordAnswer => ({
  record: readRecord(data?.record),
})

/**
 * For a batch, `previewEvidenceBatch` comes before `createEvidenceBatch`, which needs a preview
 * token; `createEvidence` orders a single song without one. No method uses `this`, so they can be
 * passed around on their own.
 */
export const evidenceApi = {
  getVerification: () => asPapers(apiClient.get(`${EVIDENCE}/verification`)),

  /** Check `is_verified` even after a success, as it may be false. */
  submitVerification({ realName, documentNumber, documentType = 'id_card', documentName }: Papers) {
    // The request is handed over as a promise, not awaited here, so that `asPapers` also catches
    // its failure and strips it. A document name goes out only with the type "other", trimmed, and
    // as "" if missing.
    return asPapers(
      apiClient.post(
        `${EVIDENCE}/verification`,
        {
          real_name: realName,
          id_card: documentNumber,
          document_type: documentType,
          ...(documentType === 'other' && { document_name: documentName?.trim() ?? '' }),
        },
        { repeatable: true },
      ),
    )
  },

  async getQuota(songId: Id): Promise<ApiResponse<EvidenceQuota>> {
    const answer = await apiClient.get<EvidenceQuota>(
      `${EVIDENCE}/quota`,
      { song_id: songId, ...evidenceClientParams() },
      { header: douyinAppPayHeader() },
    )
    // The quota may contain the identity, whose number is masked here. An answer without one stays
    // as it is.
    return reading(answer, withVerification)
  },

  // Goes through the list by id instead of page number: start with 0, then pass the
  // `next_before_id` of the last answer. Stop when that is null.
  getQuotaBatches: (beforeId = 0) =>
    apiClient.get<EvidenceQuotaGrants>(`${EVIDENCE}/quota-batches`, {
      before_id: beforeId,
      limit: 20,
    }),

  async getQuotaPurchaseOptions(): Promise<ApiResponse<EvidenceRightsSummary>> {
    const answer = await apiClient.get<EvidenceRightsSummary>(
      `${EVIDENCE}/quota-purchase`,
      evidenceClientParams(),
      { header: douyinAppPayHeader() },
    )
    return reading(answer, withVerification)
  },

  async getEvidenceBatchCandidates(
    page = 1,
    pageSize = 50,
    priceGroup?: EvidencePriceGroup,
  ): Promise<ApiResponse<EvidenceBatchCandidatePage>> {
    // In the Play build the payment method is fixed, so it is sent along with the channel. Other
    // builds send neither of these two fields.
    const answer = await apiClient.get<EvidenceBatchCandidatePage>(
      `${EVIDENCE}/batch-candidates`,
      {
        ...evidenceClientParams(),
        ...(isGooglePlayBuild() && { ...playParams(), payment_method: 'google_play' }),
        page,
        page_size: pageSize,
        price_group: priceGroup,
      },
      { header: douyinAppPayHeader() },
    )
    return reading(answer, withVerification)
  },

  /** Rejects without sending anything if this build doesn't allow the payment method. */
  async previewEvidenceBatch(
    songIds: number[],
    paymentMethod: string,
    { clientType, os }: { clientType?: string; os?: string } = {},
  ): Promise<ApiResponse<EvidenceBatchPreview>> {
    // Because the method is async, a refused payment method reaches the caller as a rejected
    // promise, not as an error thrown during the call.
    assertPaymentMethodForChannel(paymentMethod)
    // Later entries win: a given `clientType` or `os` replaces a field of the same name from
    // `evidenceClientParams`, while an empty one leaves it alone.
    return apiClient.post<EvidenceBatchPreview>(`${EVIDENCE}/batch-preview`, {
      ...evidenceClientParams(),
      ...playParams(),
      song_ids: songIds,
      payment_method: paymentMethod,
      ...(clientType && { client_type: clientType }),
      ...(os && { os }),
    })
  },

  async createEvidenceBatch(
    order: EvidenceBatchOrder,
  ): Promise<ApiResponse<EvidenceBatchOrderAnswer>> {
    const { paymentMethod } = order
    // Checked here too, as nothing ties the order's payment method to the one that was previewed.
    assertPaymentMethodForChannel(paymentMethod)
    // `given` matters because its fields come last: without it, an undefined `client_type` or `os`
    // would overwrite a value that `evidenceClientParams` had set.
    return apiClient.post<EvidenceBatchOrderAnswer>(
      `${EVIDENCE}/batches`,
      {
        ...evidenceClientParams(),
        ...(isGooglePlayBuild() && { ...playParams(), package_name: getAppInfo().packageName }),
        song_ids: order.songIds,
        preview_token: order.previewToken,
        idempotency_key: order.idempotencyKey,
        selection_mode: order.selectionMode,
        selection_actions: order.selectionActions ?? [],
        payment_method: paymentMethod,
        ...given(sourceFields(order)),
      },
      { header: douyinAppPayHeader(paymentMethod) },
    )
  },

  // Encoding keeps the id within its part of the path: "a/b" becomes "a%2Fb" and can't lead to
  // another address.
  getEvidenceBatch: (batchId: Id) =>
    apiClient.get<EvidenceBatch>(`${EVIDENCE}/batches/${encodeURIComponent(batchId)}`),

  cancelEvidenceBatch: (batchId: Id) =>
    apiClient.post(
      `${EVIDENCE}/batches/${encodeURIComponent(batchId)}/cancel`,
      {},
      { repeatable: true },
    ),

  async createEvidence(order: EvidenceOrder): Promise<ApiResponse<PaymentOrder>> {
    const { songId, paymentMethod } = order
    assertPaymentMethodForChannel(paymentMethod)
    // Unlike a batch, this order doesn't include `evidenceClientParams`: `client_type` and `os`
    // are sent only if the order names them.
    return apiClient.post<PaymentOrder>(
      `${EVIDENCE}/create`,
      { song_id: songId, payment_method: paymentMethod, ...given(sourceFields(order)) },
      { header: douyinAppPayHeader(paymentMethod) },
    )
  },

  async getRecordBySong(songId: Id): Promise<ApiResponse<RecordAnswer>> {
    const answer = await apiClient.get<{ record?: unknown }>(`${EVIDENCE}/record`, {
      song_id: songId,
    })
    return reading(answer, recordIn)
  },

  async getBatchRecordsBySongs(
    songIds: Id[] = [],
  ): Promise<ApiResponse<{ records: Record<string, EvidenceRecord> }>> {
    // Without songs there is nothing to ask, so a success with no records is returned without a
    // request.
    if (songIds.length === 0) return { status: SUCCESS, msg: 'ok', data: { records: {} } }
    const answer = await apiClient.get<{ records?: Record<string, unknown> }>(
      `${EVIDENCE}/batch-records`,
      { song_ids: songIds.join(',') },
    )
    // The keys are song ids, not record ids. Songs whose record has no usable id are left out, so
    // looking them up gives undefined, not null.
    return reading(answer, (data) => ({
      records: Object.fromEntries(
        Object.entries(data?.records ?? {}).flatMap(([songId, raw]) => {
          const record = readRecord(raw)
          return record ? [[songId, record]] : []
        }),
      ),
    }))
  },

  async getRecordById(recordId: Id): Promise<ApiResponse<RecordAnswer>> {
    const answer = await apiClient.get<{ record?: unknown }>(
      `${EVIDENCE}/record/${encodeURIComponent(recordId)}`,
    )
    return reading(answer, recordIn)
  },

  async getCertifiedWorks(
    page = 1,
    pageSize = 20,
  ): Promise<ApiResponse<EvidencePage<EvidenceCertifiedWork>>> {
    const answer = await apiClient.get<EvidencePage<EvidenceCertifiedWork>>(
      `${EVIDENCE}/certified-works`,
      { page, page_size: pageSize },
    )
    // Keeps the pagination and replaces only the items, so that each has its picture addresses in
    // `certificate_image_urls`, even if the server used the older name. A success has to contain
    // `items`, or this rejects.
    return reading(answer, (data) => ({ ...data, items: data.items.map(readCertifiedWork) }))
  },
}

/**
 * The same object under a narrower type, so code that only deals with the identity doesn't depend
 * on orders and batches.
 */
export const verificationApi: Pick<typeof evidenceApi, 'getVerification' | 'submitVerification'> =
  evidenceApi

/**
 * Also the same object, limited to looking up records by song.
 */
export const evidenceRecordApi: Pick<
  typeof evidenceApi,
  'getRecordBySong' | 'getBatchRecordsBySongs'
> = evidenceApi
