/**
 * Purchases in the App Store. Each transaction is sent to the server until it is accepted, and only then
 * finished in the store.
 */
import { translate } from '@/locales/translate'
import { listPaymentChannels, type StoreTransaction } from '@/runtime/payment'
import type { AppStoreChannel } from '@/runtime/payment'
import { readAuthToken } from '@/utils/authToken'
import { asRecord } from '@/utils/serverFields'
import { singleFlight } from '@/utils/singleFlight'
import { withinTime } from '@/utils/withinTime'
import { ApiError } from '../base/apiError'
import { isUnanswered, readRefusal } from '../base/refusal'
import { isSuccess, unwrap } from '../base/unwrap'
import { paymentService } from '../paymentService'
import { ReceiptRefused } from './failures'
import { openOrders } from './openOrders'
import type { MakeOrder, OnOrder, PaymentOutcome, RestoredPlan } from './types'
import { unlessSilent } from './unlessSilent'

const FINISHES_WITHIN = 8000
/** Time limit in ms for the store's answer after the user's return. A later answer still counts. */
const ANSWERS_WITHIN = 60_000

const isAwaited = (from: unknown): boolean => {
  const { errorKey, message } = readRefusal(from)
  return errorKey === 'APPLE_AWAITING_NOTIFICATION' || message.includes('等待 Apple 官方通知确认')
}

/** HTTP statuses after which the receipt is sent again: signed out, too slow, too many requests. */
const ASKS_AGAIN = new Set([401, 408, 429])

const checks = new Map<string, Promise<Settled>>()
/**
 * "stale": the transaction belongs to another order, or is long past. "awaited": it isn't decided yet, and is
 * sent again later.
 */
type Settled = 'granted' | 'awaited' | 'stale' | 'refused'

/** Verifies a transaction only once at a time, though the store may pass it several times. */
function settle(channel: AppStoreChannel, transaction: StoreTransaction): Promise<Settled> {
  const { transactionIdentifier: id } = transaction
  const running = checks.get(id)
  if (running) return running
  const check = verify(channel, transaction).finally(() => checks.delete(id))
  checks.set(id, check)
  return check
}

async function verify(channel: AppStoreChannel, transaction: StoreTransaction): Promise<Settled> {
  const { productIdentifier, transactionIdentifier, transactionReceipt } = transaction
  const order = openOrders().findLast(({ productId }) => productId === productIdentifier)
  let settled: Settled = 'awaited'
  try {
    const answer = await paymentService.verifyAppleReceipt({
      trade_no: order?.tradeNo ?? `restore_${Date.now()}`,
      receipt_data: transactionReceipt,
      transaction_id: transactionIdentifier,
      apple_app_account_token: order?.accountToken,
    })
    if (isSuccess(answer)) settled = 'granted'
    else if (answer.status === 20200) settled = 'stale'
    else unwrap(answer)
  } catch (failure) {
    const { statusCode } = asRecord(failure) as Partial<ApiError>
    const isAnswered = statusCode && !ASKS_AGAIN.has(statusCode) && !isUnanswered(failure)
    if (isAnswered && !isAwaited(failure)) settled = 'refused'
    console.warn('[Payment] a receipt was not taken', transactionIdentifier, statusCode)
  }
  if (settled === 'granted' || settled === 'stale') {
    await withinTime(
      channel.finishTransaction?.(transaction) ?? Promise.resolve(),
      FINISHES_WITHIN,
    ).catch(() => console.warn('[Payment] a transaction was not finished', transactionIdentifier))
  }
  return settled
}

async function storeChannel(): Promise<AppStoreChannel | undefined> {
  return (await listPaymentChannels()).find(({ id }) => id === 'appleiap')
}

const settleHeld = singleFlight(async () => {
  const held: { id: string; productId: string; settled: Settled }[] = []
  if (!readAuthToken()) return held // tried again after the user has signed in
  const channel = await storeChannel()
  for (const transaction of (await channel?.unfinished?.()) ?? []) {
    const { transactionIdentifier: id, productIdentifier: productId } = transaction
    held.push({ id, productId, settled: await settle(channel!, transaction) })
  }
  return held
})

/** Sends the store's unfinished transactions to the server. Returns the products granted just now. */
export const settleAppStore = async (): Promise<string[]> =>
  (await settleHeld()).filter(({ settled }) => settled === 'granted').map((one) => one.productId)

/** Looks for the App Store's own words, which its failures are told apart by. */
const said = (failure: { errMsg: string }, ...signs: (string | RegExp)[]) =>
  signs.some((sign) => failure.errMsg.search(sign) >= 0)

const refused = () => new ReceiptRefused(translate('payment.verification_contact_support'))

export async function buyInAppStore(
  productId: string,
  makeOrder: MakeOrder,
  options: {
    quantity?: number
    onOrder?: OnOrder
    onStep?(now: 'waiting' | 'verifying'): void
    /** Asks whether the goods have been granted. Needed where different goods share one product. */
    isSettled?(): Promise<boolean>
  } = {},
): Promise<PaymentOutcome> {
  const { quantity = 1, isSettled } = options
  const channel = await storeChannel()
  if (!channel) throw new ApiError(translate('credits.recharge.apple_payment_channel_not_found'))
  const products = await channel.requestProducts([productId])
  if (products.length === 0) throw new ApiError(translate('credits.recharge.product_not_found'))
  const earlier = (await settleHeld()).filter((one) => one.productId === productId)
  const has = (wanted: Settled) => earlier.some(({ settled }) => settled === wanted)
  if (isSettled ? await isSettled() : has('granted')) return 'arrived'
  if (!isSettled && has('refused')) throw refused()
  if (!isSettled && has('awaited')) return 'pending'

  const order = await makeOrder()
  if (order.need_pay === false) return 'paid'
  const params = order.payment_params ?? {}
  const tradeNo = params.trade_no || order.trade_no
  const isKnown = openOrders().some((known) => known.tradeNo === tradeNo)
  if (isKnown && has('refused')) throw refused()
  if (isKnown && has('awaited')) return 'pending'
  const accountToken = params.apple_app_account_token || order.apple_app_account_token || tradeNo
  options.onOrder?.({ tradeNo, productId, accountToken })

  let isOver = false
  const tell = (now: 'waiting' | 'verifying') => void (isOver || options.onStep?.(now))
  tell('waiting')
  const purchase = new Promise<PaymentOutcome>((resolve, reject) => {
    channel.purchase(
      {
        productid: productId,
        quantity,
        optimize: true,
        manualFinishTransaction: true,
        username: accountToken,
      },
      {
        async transaction(transaction) {
          tell('verifying')
          const settled = await settle(channel, transaction)
          // An older purchase may come first; the one that was paid now follows.
          const { transactionIdentifier, productIdentifier } = transaction
          const isOlder = earlier.some(({ id }) => id === transactionIdentifier)
          if (
            productIdentifier !== productId ||
            settled === 'stale' ||
            (isOlder && settled !== 'granted')
          ) {
            return tell('waiting')
          }
          if (settled === 'refused') reject(refused())
          else if (settled === 'awaited') resolve('pending')
          else if (!isSettled || (await isSettled().catch(() => true))) resolve('paid')
        },
        error(failure) {
          if (failure.code === 2 || said(failure, /cancel/i, /Code=2\b/)) resolve('cancelled')
          else if (said(failure, '3532', '已订阅', 'currently subscribed')) {
            resolve('already_subscribed')
          } else {
            console.warn('[Payment] the store did not sell', failure.errMsg)
            const { errMsg } = failure
            reject(new ApiError(translate('payment.payment_failed_try_again_later'), { errMsg }))
          }
        },
      },
    )
  })
  const outcome = unlessSilent(purchase, ANSWERS_WITHIN).finally(() => (isOver = true))
  return (await outcome) ?? 'pending'
}

/** The store answers in batches. The answer is complete if no further batch comes within this time in ms. */
const QUIET_MS = 500
const GIVES_UP_AFTER = 20_000
const PACK = /^(?:QOVA_CZ_|CREDIT_)/

/** The newest plan of this phone's store account, as the server knows it; undefined without one. */
export async function restoreAppStore(): Promise<RestoredPlan | undefined> {
  const channel = await storeChannel()
  if (!channel) throw new ApiError(translate('credits.recharge.apple_payment_channel_not_found'))
  const found = await withinTime(
    new Promise<StoreTransaction[]>((resolve, reject) => {
      const collected: StoreTransaction[] = []
      let timer: ReturnType<typeof setTimeout>
      channel.restoreCompleted({
        transactions(batch) {
          collected.push(...batch)
          clearTimeout(timer)
          timer = setTimeout(resolve, QUIET_MS, collected)
        },
        error: () => reject(new ApiError(translate('payment.error_restore_request'))),
      })
    }),
    GIVES_UP_AFTER,
  )
  const [newest] = found
    .filter(({ productIdentifier }) => !PACK.test(productIdentifier))
    .toSorted((a, b) => Date.parse(b.transactionDate) - Date.parse(a.transactionDate))
  if (!newest) return undefined
  try {
    const answer = await paymentService.verifyAppleReceipt({
      trade_no: `restore_${Date.now()}`,
      receipt_data: newest.transactionReceipt,
      transaction_id: newest.transactionIdentifier,
    })
    return unwrap(answer) ?? {}
  } catch (failure) {
    console.warn('[Payment] a plan was not restored', failure)
    const { serverMessage } = readRefusal(failure)
    throw new ApiError(serverMessage || translate('payment.restore_processing_failed'))
  }
}
