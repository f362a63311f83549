/** Pays an order in the Douyin app. The stand-in asks the tester for the result. */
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
  other: '2',
}

const asJson = (resultCode = UNKNOWN) => JSON.stringify({ resultCode })

export function createDouyinAppPay(): DouyinAppPayPlugin {
  /** The answer of the Douyin app, as JSON text. */
  async function settle(order: Record<string, unknown>): Promise<string> {
    const outcome = await askOutcome('douyinPay', String(order.amount ?? ''))
    const transactionId = newTransactionId()
    await reportSimulatedPayment({ flow: 'douyinPay', outcome, order, transactionId })
    if (outcome === 'silent') return new Promise(() => {})
    if (outcome === 'garbled') return '{"resultCode"'
    return asJson(resultCodes[outcome])
  }
  return {
    available: () => true,
    async pay(paramsJson, listener) {
      listener(await settle(JSON.parse(paramsJson)).catch(() => asJson()))
    },
  }
}
