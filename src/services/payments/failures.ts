/** Errors with which a payment can end, apart from a plain refusal by the wallet or the server. */
import { translate } from '@/locales/translate'
import { ApiError } from '../base/apiError'

/** A wallet is missing. Nothing was tried, and the message names the app to install. */
export class WalletMissing extends ApiError {}

/** Another payment is under way. */
export class PaymentRunning extends ApiError {
  constructor() {
    super(translate('credits.recharge.payment_processed_wait'))
  }
}

/** The store has taken the money, but the server has refused the receipt. */
export class ReceiptRefused extends ApiError {}
