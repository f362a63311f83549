/** Tells the user when iOS forbids purchases in apps and where to allow them, and again once they are allowed. */
import { translate } from '@/locales/translate'
import { hideLoading, showModal, showToast } from '@/runtime/feedback'
import { onAppShow } from '@/runtime/lifecycle'
import { canMakeStorePayments } from '@/runtime/payment'
import type { PaymentOutcome } from '@/services/payments/types'
import { passTime } from '@/utils/passTime'
import { asRecord, parseJson } from '@/utils/serverFields'

const CHECKS = 4
const CHECK_AGAIN_AFTER = 500
const DEEPEST = 5
const FIELDS = [
  'message',
  'errMsg',
  'code',
  'error',
  'underlyingError',
  'NSUnderlyingError',
  'userInfo',
]

/** Returns true if the store's error means "payments are not allowed", at any depth. */
export function isApplePaymentNotAllowedError(error: unknown, depth = 0): boolean {
  if (!error || depth > DEEPEST) return false
  if (typeof error === 'string') {
    if (/\bSKErrorPaymentNotAllowed\b|SKErrorDomain +Code *= *4\b/.test(error)) return true
    const parsed = parseJson(error)
    return parsed !== undefined && isApplePaymentNotAllowedError(parsed, depth + 1)
  }
  if (typeof error !== 'object') return false
  const record = asRecord(error)
  const isOfStore = [record.domain, record.errorDomain].includes('SKErrorDomain')
  if (isOfStore && (record.code ?? record.errCode) === 4) return true
  return FIELDS.some((field) => isApplePaymentNotAllowedError(record[field], depth + 1))
}

let isShown = false
let stopLooking: (() => void) | undefined
let round = 0

/** Checks several times, as iOS may take a moment to report the changed setting. */
async function lookAgain(): Promise<void> {
  const own = ++round
  for (let check = 0; check < CHECKS; check++) {
    if (check > 0) await passTime(CHECK_AGAIN_AFTER)
    if (own !== round) return
    if (canMakeStorePayments() === false) continue
    stopLooking?.()
    stopLooking = undefined
    showToast(translate('ui.apple_iap_restriction.in_app_purchase_has_been_allowed'), {
      duration: 3000,
    })
    return
  }
}

function showRestriction(): void {
  hideLoading()
  if (isShown) return
  isShown = true
  stopLooking ??= onAppShow(() => void lookAgain())
  void showModal({
    title: translate('ui.apple_iap_restriction.unable_to_make_in_app_purchases'),
    content: translate('ui.apple_iap_restriction.please_set_in_app_purchases_to'),
    confirmText: translate('credits.recharge.got'),
    showCancel: false,
  }).finally(() => (isShown = false))
}

/** Buys in the App Store. If the phone forbids it, the user is told and nothing is bought. */
export async function whereApplePurchasesAllowed(
  buy: () => Promise<PaymentOutcome>,
): Promise<PaymentOutcome> {
  if (!ensureApplePurchaseAllowed()) return 'cancelled'
  try {
    return await buy()
  } catch (failure) {
    if (handleApplePurchaseRestriction(failure)) return 'cancelled'
    throw failure
  }
}

/** Returns false after telling the user why not. */
function ensureApplePurchaseAllowed(): boolean {
  if (canMakeStorePayments() !== false) return true
  showRestriction()
  return false
}

/** If iOS has forbidden the purchase, tells the user and returns true. */
function handleApplePurchaseRestriction(error: unknown): boolean {
  const isRefused = isApplePaymentNotAllowedError(error) || canMakeStorePayments() === false
  if (canMakeStorePayments() === undefined || !isRefused) return false
  showRestriction()
  return true
}
