/** Invoices: paid orders without one, requests for them, and the finished files. */
import { apiBaseUrl, apiClient } from './base/apiClient'

export interface InvoiceableOrder {
  /**
   * May be text, whereas `order_ids` in an application takes numbers.
   */
  id: number | string
  product_name?: string
  product_name_display?: string
  /** In yuan. */
  amount?: number | string
  paid_at?: string
  payment_method?: string
  trade_no?: string
  /** False if no invoice can be requested for the order. */
  selectable?: boolean
}

export type InvoiceTitleType = 'personal' | 'company'

export interface InvoiceRequest {
  id: number
  request_no?: string
  title_name?: string
  invoice_type?: 'normal' | 'special' | (string & {})
  title_type?: InvoiceTitleType
  status: 'pending' | 'processing' | 'issued' | 'rejected' | 'cancelled' | (string & {})
  amount?: number | string
  orders?: unknown[]
  created_at?: string
  invoice_no?: string
  reject_reason?: string
  has_pdf?: boolean
}

export interface SavedTitle {
  title_name?: string
  tax_no?: string
}
/**
 * The possible keys are `personal_normal` and `company_normal`, and either may be missing.
 */
export type SavedTitles = Partial<Record<`${InvoiceTitleType}_normal`, SavedTitle>>

export interface InvoiceApplication {
  order_ids: number[]
  invoice_type: 'normal'
  title_type: InvoiceTitleType
  title_name: string
  /** "" for a person. */
  tax_no: string
}

const ROOT = '/serv/api/v1/invoices'

export const invoiceApi = {
  getOrders: () => apiClient.get<{ list?: InvoiceableOrder[] }>(`${ROOT}/orders`),

  // The size is sent as `pageSize`, not as `page_size` like in the lists of certificates.
  getRequests: (page = 1, pageSize = 20) =>
    apiClient.get<{ list?: InvoiceRequest[] }>(ROOT, { page, pageSize }),

  getTitles: () => apiClient.get<SavedTitles | null>(`${ROOT}/titles`),

  create: (application: InvoiceApplication) => apiClient.post(ROOT, { ...application }),

  // The path in the answer may lack the server's address; `buildAbsoluteDownloadUrl` adds it.
  generateDownloadToken: (id: number) =>
    apiClient.post<{ url_path?: string }>(`${ROOT}/${id}/download-token`, undefined, {
      repeatable: true,
    }),
}

/** Adds the server's address if the path comes without one. */
export function buildAbsoluteDownloadUrl(path = ''): string {
  // One slash at the end of the server's address is removed, so the path must begin with its own:
  // an address ending in "/" and "/files/7" are joined by a single slash. An empty path stays
  // empty and doesn't become the bare server address.
  return !path || /^https?:/i.test(path) ? path : apiBaseUrl.replace(/\/$/, '') + path
}
