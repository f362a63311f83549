/** The local server's endpoints for simulated payments and stores. No other server has them. */
import { getDeviceProfile } from './device'
import { request, resolveAddress } from './http'
import type { Flow } from './simulation'

export interface SimulatedPayment {
  flow: Flow
  outcome: string
  /** The order exactly as the server gave it; for the stores the product id and the account. */
  order: unknown
  transactionId: string
}

export interface SimulatedProduct {
  id: string
  amount: number
  /** "USD" */
  currency: string
  /** "en-US" */
  locale: string
  /** "US$9.99" */
  formatted: string
}

/** Tells the server how a payment ended, so that it can settle the order. Call this before telling the app. */
export async function reportSimulatedPayment(payment: SimulatedPayment): Promise<void> {
  const body = { ...payment, region: getDeviceProfile().region }
  await request({ url: '/simulation/payments', method: 'POST', body })
}

/** Products that the server does not know are missing from the answer. */
export async function fetchSimulatedProducts(ids: string[]): Promise<SimulatedProduct[]> {
  const { data } = await request<{ data?: SimulatedProduct[] }>({
    url: '/simulation/store-products',
    query: { ids: ids.join(','), region: getDeviceProfile().region },
  })
  return data.data ?? []
}

/** Returns the address of the socket over which the local server sends push messages. */
export function simulatedPushAddress(clientId: string): string {
  const address = new URL(resolveAddress('/simulation/push'), location.href)
  address.protocol = address.protocol.replace('http', 'ws')
  address.searchParams.set('cid', clientId)
  return address.href
}

export function newTransactionId(): string {
  return crypto.randomUUID()
}
