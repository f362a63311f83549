/** Payments that end without a wallet's or the server's plain no. */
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

/** The store has taken the money, and the server hasn't taken its receipt. */
export class ReceiptRefused extends ApiError {}
