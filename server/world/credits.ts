/** The only way to change a user's balance. */
import { Refusal } from '../answers'
import type { User } from './types'

export interface CreditCharge {
  user: User
  amount: number
  isRefunded: boolean
}

export function grantCredits(user: User, { amount }: { amount: number }): void {
  user.credit += amount
}

/** Takes all or nothing. */
export function spendCredits(user: User, { amount }: { amount: number }): CreditCharge {
  if (user.credit < amount) {
    throw new Refusal('INSUFFICIENT_CREDIT', { http: 402, data: { required_credit: amount } })
  }
  user.credit -= amount
  return { user, amount, isRefunded: false }
}

/** A charge comes back once, however often its failure is noticed. */
export function refundCredits(charge: CreditCharge): void {
  if (charge.isRefunded) return
  charge.isRefunded = true
  charge.user.credit += charge.amount
}
