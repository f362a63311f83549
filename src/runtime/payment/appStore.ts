/*
 * Simulates an App Store whose purchases end as a chosen outcome says. A purchase asks for the
 * outcome, reports it to the simulated server, and then either fails or is written to storage and
 * delivered through the caller's listeners. Two stored lists carry the state: one keeps all sales
 * for restoring, the other holds those that the app hasn't finished yet. Each new sale delivers
 * the unfinished ones again, so the app has to finish a transaction once it has dealt with it.
 */
import { RuntimeError } from '@/runtime/error'
import { askOutcome, getPresetOutcome } from '@/runtime/simulation'
import {
  fetchSimulatedProducts,
  newTransactionId,
  reportSimulatedPayment,
} from '@/runtime/simulationServer'
import { storage } from '../storage'

export interface StoreProduct {
  productid: string
  price: number | string
  /** "en_US@currency=USD" */
  pricelocal: string
}

export interface StoreTransaction {
  transactionIdentifier: string
  transactionReceipt: string
  transactionDate: string
  productIdentifier: string
}

export interface StorePurchase {
  productid: string
  quantity: number
  optimize: true
  manualFinishTransaction: true
  /** The account token of the order. */
  username: string
}

export interface AppStoreChannel {
  id: 'appleiap'
  requestProducts(ids: string[]): Promise<StoreProduct[]>
  /** May report the same transaction twice, and also those of older purchases. */
  purchase(
    purchase: StorePurchase,
    on: { transaction(transaction: StoreTransaction): void; error(error: RuntimeError): void },
  ): void
  /** Reports the purchases in several batches. */
  restoreCompleted(on: {
    transactions(batch: StoreTransaction[]): void
    error(error: RuntimeError): void
  }): void
  finishTransaction?(transaction: StoreTransaction): Promise<void>
  /** Purchases that were paid and not settled yet. */
  unfinished?(): Promise<StoreTransaction[]>
}

/**
 * Keyed by outcome. An outcome that is missing here, such as "paidTwice", counts as a sale.
 */
const refusals: Record<string, { text: string; code: number }> = {
  cancelled: { text: 'SKErrorDomain Code=2', code: 2 },
  failed: { text: 'SKErrorDomain Code=0', code: 0 },
  notAllowed: { text: 'SKErrorPaymentNotAllowed', code: 4 },
  owned: { text: '3532 currently subscribed', code: 3532 },
}

const BATCHES_APART = 200

/** The storage key of all sales. As on a phone, they are kept when the app is closed. */
const SOLD = 'simulated_app_store_sold'
/** The storage key of sales that are reported again and again, until the app finishes them. */
const UNFINISHED = 'simulated_app_store_unfinished'

/**
 * Gives an empty list if nothing was stored yet, or if the value isn't a list.
 */
const kept = (key: string): StoreTransaction[] => {
  const value: unknown = storage.get(key)
  return Array.isArray(value) ? value : []
}

async function sell(
  { productid, quantity, username }: StorePurchase,
  deliver: (transaction: StoreTransaction) => void,
): Promise<void> {
  const outcome = await askOutcome('appStore', productid)
  // Neither listener is called, and the server hears nothing of the purchase.
  if (outcome === 'silent') return
  const transactionId = newTransactionId()
  await reportSimulatedPayment({
    flow: 'appStore',
    outcome,
    order: { productId: productid, quantity, accountToken: username },
    transactionId,
  })
  // Looked up only after the report, so the server learns of refused purchases too.
  const refusal = refusals[outcome]
  if (refusal) throw new RuntimeError(`purchase:fail ${refusal.text}`, { code: refusal.code })
  const transaction: StoreTransaction = {
    transactionIdentifier: transactionId,
    transactionReceipt: `simulated:${transactionId}`,
    transactionDate: new Date().toISOString(),
    productIdentifier: productid,
  }
  // Read before the new sale is added, or that sale would be delivered twice. There is no `await`
  // from here to the last write, so purchases that run at the same time can't overwrite each
  // other's sales.
  const older = kept(UNFINISHED)
  storage.keep(SOLD, [...kept(SOLD), transaction])
  storage.keep(UNFINISHED, [...older, transaction])
  // With A unfinished and B just bought, the listener gets A, then B, and with "paidTwice" B once
  // more. The sale is already stored, so it isn't lost if a listener throws.
  for (const each of [...older, transaction]) deliver(each)
  if (outcome === 'paidTwice') deliver({ ...transaction })
}

/**
 * Keeps the code of a refusal. Anything else is wrapped, so that listeners always get a
 * `RuntimeError`.
 */
const asFailure = (cause: unknown) =>
  cause instanceof RuntimeError ? cause : new RuntimeError(`purchase:fail ${cause}`, { cause })

export const appStore: AppStoreChannel = {
  id: 'appleiap',
  async requestProducts(ids) {
    const products = await fetchSimulatedProducts(ids)
    return products.map(({ id, amount, currency, locale }) => ({
      productid: id,
      price: amount,
      pricelocal: `${locale.replaceAll('-', '_')}@currency=${currency}`,
    }))
  },
  purchase(purchase, on) {
    // An error thrown by the transaction listener ends up in `on.error` as well, although the sale
    // is stored.
    sell(purchase, on.transaction).catch((cause: unknown) => on.error(asFailure(cause)))
  },
  restoreCompleted(on) {
    const outcome = getPresetOutcome('restore')
    if (outcome === 'silent') return
    // The listeners must only be called after this function has returned.
    setTimeout(() => {
      if (outcome === 'failed') return on.error(new RuntimeError('restore:fail'))
      const sold = kept(SOLD)
      // Rounds down: five sales arrive as two and three, a single one as an empty batch and then
      // one.
      const half = sold.length >> 1
      on.transactions(sold.slice(0, half))
      setTimeout(() => on.transactions(sold.slice(half)), BATCHES_APART)
    })
  },
  async finishTransaction({ transactionIdentifier: id }) {
    // Removes every entry with this identifier, and changes nothing if there is none. The list of
    // all sales stays as it is, so a finished purchase can still be restored.
    const left = kept(UNFINISHED).filter((known) => known.transactionIdentifier !== id)
    storage.keep(UNFINISHED, left)
  },
  unfinished: async () => kept(UNFINISHED),
}

/** Resets the store's sales, for tests. */
export function resetAppStore(): void {
  storage.remove(SOLD)
  storage.remove(UNFINISHED)
}
