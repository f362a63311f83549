/** Pays an order in the Douyin app. The stand-in asks how that ends. */
import { askOutcome } from '@/runtime/simulation'
import { newTransactionId, reportSimulatedPayment } from '@/runtime/simulationServer'

export interface DouyinAppPayPlugin {
  available(): boolean
  /** The listener gets {resultCode} as JSON text. */
  pay(paramsJson: string, listener: (json: string) => void): void
}

const UNKNOWN = '3'
const resultCodes: Record<string, string> = {
  paid: '0',
  cancelled: '1',
  pending: '103',
  failed: UNKNOWN,
  lost: '1',
  missing: '100',
}

export function createDouyinAppPay(): DouyinAppPayPlugin {
  async function settle(order: Record<string, unknown>): Promise<string> {
    const outcome = await askOutcome('douyinPay', String(order.amount ?? ''))
    const transactionId = newTransactionId()
    await reportSimulatedPayment({ flow: 'douyinPay', outcome, order, transactionId })
    if (outcome === 'silent') return new Promise(() => {})
    return resultCodes[outcome] ?? UNKNOWN
  }
  return {
    available: () => true,
    async pay(paramsJson, listener) {
      const resultCode = await settle(JSON.parse(paramsJson)).catch(() => UNKNOWN)
      listener(JSON.stringify({ resultCode }))
    },
  }
}
