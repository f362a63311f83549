/** Orders and their outcomes. */

/**
 * "pending": the order may have been paid, so the user is never told to pay again. "deferred": the same, but
 * the user knows and will look later. "arrived": nothing was bought, as an earlier payment for the same thing
 * has come in. "restored" and "already_subscribed": the store or the server says that the user owns the goods
 * already.
 */
export type PaymentOutcome =
  | 'paid'
  | 'cancelled'
  | 'pending'
  | 'deferred'
  | 'arrived'
  | 'restored'
  | 'already_subscribed'

export interface PaymentOptions {
  /** One of the methods; empty if there is none. */
  default: string
  /** The methods in the server's order. */
  methods: { method: string; label?: string }[]
  hide_selector: boolean
}

/** The ids under which the stores sell a product. */
export interface StoreProductIds {
  apple_product_id?: string
  google_play_product_id?: string
}

export interface PaymentParams {
  payment_type?: string
  trade_no?: string
  apple_app_account_token?: string
  /** The whole order in Alipay's own format. */
  order_info?: string
  sdk_params?: Record<string, string>
  [field: string]: unknown
}

export interface PaymentOrder {
  trade_no: string
  apple_app_account_token?: string
  payment_params?: PaymentParams
  /** false: granted at once, without a payment. */
  need_pay?: boolean
  /** The proof's record, if the proof has been started already. */
  record_id?: number
  /** The batch, for proofs that were ordered together. */
  batch_id?: number
}

/** Places an order for a plan, credits or a proof. Rejects with the server's reason. */
export type MakeOrder = () => Promise<PaymentOrder>

/** Called just before the wallet or store opens. The App Store's receipts name the product, not the order. */
export type OnOrder = (order: {
  tradeNo: string
  productId?: string
  accountToken?: string
}) => void

export interface OrderStatus {
  /** "paid"; "closed" or "cancelled"; anything else is still open. */
  status: string
  trade_no?: string
  amount?: number
  currency?: string
}

export interface AppleReceipt {
  /** "restore_" and a time for a purchase whose order is not known any more. */
  trade_no: string
  receipt_data: string
  transaction_id: string
  apple_app_account_token?: string
}

/** The plan that a receipt has restored. */
export interface RestoredPlan {
  tier_name?: string
  end_time?: string
}
