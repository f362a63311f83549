/** Plans and credit packs, and the user's memberships with their renewal. */
import { rowsOf, withRows } from '@/utils/serverFields'
import { detectAppPlatform, isGooglePlayBuild, isOverseasDirectBuild } from '@/utils/systemInfo'
import { trackPurchaseConversion } from './adAttribution'
import { apiClient } from './base/apiClient'
import { type ApiResponse, isSuccess } from './base/unwrap'
import {
  assertPaymentMethodForChannel,
  douyinAppPayHeader,
  filterPaymentOptions,
} from './payments/channels'
import type { PaymentMethod } from './payments/methods'
import type {
  AppleReceipt,
  OrderStatus,
  PaymentOptions,
  PaymentOrder,
  RestoredPlan,
} from './payments/types'

/** A plan as the server sells it. */
export interface SubscriptionProduct {
  id: number
  code?: string
  name?: string
  type?: string
  price: number | string
  price_original?: number | string | null
  apple_price?: number | string | null
  duration_unit?: string
  duration_value?: number
  duration_name?: string
  description?: string
  benefits?: any[]
  bg_image?: string
  badge_text?: string | null
  tier_level?: number
  sort_order?: number
  has_continuous?: boolean
  is_default_selected?: boolean
  credit_planning?: Record<string, any>
  comparison_values?: any
  apple_product_id?: string
  google_play_product_id?: string
  wechat_plan_id?: string | null
  mp_virtual_item_id?: string | null
}

export interface CreditPack {
  id: number
  price: number | string
  price_original?: number | string | null
  /** The App Store sells only packs that have one. */
  apple_product_id?: string
  google_play_product_id?: string
  credit_planning?: { initial_grant?: number; initial_validity_days?: number }
}

export interface ProductCatalog {
  credit_packs?: CreditPack[]
  subscriptions?: SubscriptionProduct[]
  payment_options?: PaymentOptions
  comparison_columns?: any[]
  comparison_data?: any[]
  annual_evidence_policy_notice?: Record<string, any> | null
  /**
   * Admits fields that aren't named here. Their type is unknown, so they must be checked before
   * use.
   */
  [field: string]: unknown
}

export interface MembershipRecord {
  id: number
  /**
   * The `string & {}` part accepts any other status without swallowing the two known ones, as a
   * plain `string` would, so editors still suggest them.
   */
  status: 'active' | 'expired' | (string & {})
  start_time: string
  /** Missing if the membership never ends. */
  end_time?: string | null
  auto_renew: boolean
  is_continuous_monthly?: boolean
  is_continuous_yearly?: boolean
  /** Length of a plan that ends by itself: "12 months". */
  duration_name?: string
  tier_name: string
  tier_level?: number
  tier_id?: number
  tier_code?: string
  /** "google_play" and "apple" renew in their store; any other at the server. */
  source?: string
}

/** Credits that were granted together. */
export interface CreditBatch {
  id: number | string
  status?: string
  balance: number
  initial_amount?: number
  amount?: number
  created_at?: string
  grant_time?: string
  expire_time?: string | null
  source_type?: string
  source_type_text?: string
  description?: string
}

export interface CreditRecord {
  id: number | string
  action: string
  action_text?: string
  description?: string
  /** Negative for spent credits. */
  credit: number
  created_at: string
}

export type CreditHistoryKind = 'all' | 'expense' | 'income'

/**
 * Shared by the product list and new orders. The payment method is only a default: channelParams
 * can override it for products, and createOrder sets the chosen one, so both must come after this
 * in the spread. For example, 'ios' gives os 'ios' with 'apple', while 'app' gives an empty os
 * with 'wechat'.
 */
export function paymentClientParams() {
  const platform = detectAppPlatform()
  return {
    client_type: 'app',
    os: platform === 'app' ? '' : platform,
    payment_method: platform === 'ios' ? 'apple' : 'wechat',
  }
}

/**
 * In the direct build this replaces the default payment method with 'alipay'. The Play build adds
 * only its channel and keeps the default.
 */
function channelParams(): Record<string, string> {
  if (isGooglePlayBuild()) return { app_channel: 'overseas_play' }
  if (!isOverseasDirectBuild()) return {}
  return { app_channel: 'overseas_direct', payment_method: 'alipay' }
}

/** Older servers send a plain list of all products. */
function toCatalog(data: ProductCatalog | SubscriptionProduct[]): ProductCatalog {
  if (!Array.isArray(data)) {
    // Missing options become an empty method list with a hidden selector, not undefined. The
    // filtered options are spread last, or the server's own would win.
    const payment_options = filterPaymentOptions(data.payment_options)
    return { ...withRows(data, 'subscriptions', 'credit_packs'), payment_options }
  }
  // A product whose type is neither of the two below is dropped. This form carries no payment
  // options, so the catalog has none.
  const ofType = (wanted: string) => rowsOf(data).filter(({ type }) => type === wanted)
  return { subscriptions: ofType('subscription'), credit_packs: ofType('credit_pack') }
}

/** Leaves out plans that renew, which the direct build can't sell. */
const forDirectBuild = (catalog: ProductCatalog): ProductCatalog => ({
  ...catalog,
  subscriptions: catalog.subscriptions?.filter(
    ({ has_continuous, code }) => !has_continuous || code?.endsWith('_single'),
  ),
})

export const paymentService = {
  // Passes a failed or empty answer on unchanged, so that the caller can still unwrap the refusal.
  // Otherwise the data is brought into one shape first and only then reduced for the direct build,
  // since the reduction reads `subscriptions`, which a plain list lacks.
  async getProducts(): Promise<ApiResponse<ProductCatalog>> {
    const answer = await apiClient.get<ProductCatalog>(
      '/serv/api/v1/products',
      { ...paymentClientParams(), ...channelParams() },
      { skipCommonParams: true, header: douyinAppPayHeader() },
    )
    if (!isSuccess(answer) || !answer.data) return answer
    const catalog = toCatalog(answer.data)
    // The direct build keeps a plan with `has_continuous` only if its code ends in '_single':
    // 'month' goes and 'month_single' stays. Such a plan without any code goes too.
    return { ...answer, data: isOverseasDirectBuild() ? forDirectBuild(catalog) : catalog }
  },
  /** Throws without sending anything if this build doesn't allow the payment method. */
  createOrder(
    tierId: number,
    method: PaymentMethod,
    entryContext?: object,
  ): Promise<ApiResponse<PaymentOrder>> {
    // This method isn't async, so the error is thrown at the call itself and not through the
    // promise. A `.catch` on the result doesn't see it.
    assertPaymentMethodForChannel(method)
    return apiClient.post<PaymentOrder>(
      '/serv/api/v1/orders',
      {
        ...paymentClientParams(),
        tier_id: tierId,
        payment_method: method,
        entry_context: entryContext,
      },
      { header: douyinAppPayHeader(method) },
    )
  },
  // Dedupe is off because askForOrder asks about the same order several times and needs a new
  // status each time.
  async getOrderStatus(tradeNo: string): Promise<ApiResponse<OrderStatus>> {
    const answer = await apiClient.get<OrderStatus>(
      `/serv/api/v1/orders/${encodeURIComponent(tradeNo)}/status`,
      undefined,
      { dedupe: false },
    )
    // The purchase is reported on each answer that says paid, as nothing here remembers earlier
    // ones. askForOrder stops asking after the first.
    if (isSuccess(answer) && answer.data.status === 'paid') {
      // The default applies only if the currency is undefined; null would be passed on as it is.
      const { trade_no, amount, currency = 'CNY' } = answer.data
      const source = 'order_status_paid'
      trackPurchaseConversion({ tradeNo: trade_no ?? tradeNo, revenue: amount, currency, source })
    }
    return answer
  },
  // Returns the answer without unwrapping it, because the App Store code must tell status 20200
  // from other refusals itself.
  async verifyAppleReceipt(receipt: AppleReceipt) {
    const answer = await apiClient.post<RestoredPlan | null>('/serv/api/v1/orders/apple-verify', {
      ...receipt,
    })
    const { trade_no: tradeNo } = receipt
    // Receipts without a known order are sent under 'restore_' and the time. That number belongs
    // to no order, so no conversion is reported under it.
    if (isSuccess(answer) && !tradeNo.startsWith('restore_')) {
      trackPurchaseConversion({ tradeNo, paymentMethod: 'apple', source: 'apple_verify' })
    }
    return answer
  },
  getCreditBatches: () => apiClient.get<CreditBatch[]>('/serv/api/v1/user/credit-batches'),
  getCreditHistory: (page = 1, pageSize = 20, type: CreditHistoryKind = 'all') =>
    apiClient.get<{ items?: CreditRecord[]; total_pages?: number }>(
      '/serv/api/v1/user/credit-history',
      { page, page_size: pageSize, type },
    ),
  getUserMemberships: () => apiClient.get<MembershipRecord[]>('/serv/api/v1/user/memberships'),
  cancelAutoRenew: (membershipId: number) =>
    apiClient.post(
      '/serv/api/v1/user/memberships/cancel-auto-renew',
      { membership_id: membershipId },
      { repeatable: true },
    ),
}
