import { translate } from '@/locales/translate'
import { ApiError } from '../base/apiError'

let isPaying = false

/** One payment at a time in the whole app, from the tap until the wallet or the store has answered. */
export async function onePayment<T>(run: () => Promise<T>): Promise<T> {
  if (isPaying) throw new ApiError(translate('credits.recharge.payment_processed_wait'))
  isPaying = true
  try {
    return await run()
  } finally {
    isPaying = false
  }
}
