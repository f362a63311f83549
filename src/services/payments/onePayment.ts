import { PaymentRunning } from './failures'

let isPaying = false

export const isPaymentRunning = (): boolean => isPaying

/** Allows one payment at a time in the whole app, from the tap until the wallet or the store has answered. */
export async function onePayment<T>(run: () => Promise<T>): Promise<T> {
  if (isPaying) throw new PaymentRunning()
  isPaying = true
  try {
    return await run()
  } finally {
    isPaying = false
  }
}
