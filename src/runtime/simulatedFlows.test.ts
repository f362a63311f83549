import { beforeEach, describe, expect, it, vi } from 'vitest'
import { resetDevice, setDeviceProfile } from './device'
import type { RuntimeError } from './error'
import { canMakeStorePayments, listPaymentChannels, listWallets, payWithWallet } from './payment'
import { resetAppStore } from './payment/appStore'
import { listShareServices, openMiniProgram, shareToWeixin } from './share'
import { listSignInProviders } from './signin'
import { askOutcome } from './simulation'
import { reportSimulatedPayment } from './simulationServer'

vi.mock('./simulation')
vi.mock('./simulationServer', async (original) => ({
  ...(await original<typeof import('./simulationServer')>()),
  reportSimulatedPayment: vi.fn<() => Promise<void>>(async () => {}),
}))

beforeEach(() => {
  resetDevice()
  resetAppStore()
  vi.mocked(reportSimulatedPayment).mockClear()
})

const chooses = (outcome: string) => vi.mocked(askOutcome).mockResolvedValue(outcome)

/** "done", or the failure's text, code and whether it counts as cancelled. */
const endOf = (flow: Promise<unknown>) =>
  flow.then(
    () => 'done',
    ({ errMsg, code, cancelled }: RuntimeError) => [errMsg, code, cancelled],
  )

describe('wallet payments', () => {
  it.each([
    ['paid', 'done'],
    ['pending', 'done'],
    ['cancelled', ['payWithWallet:fail cancel', -2, true]],
    ['failed', ['payWithWallet:fail payment failed', -100, false]],
  ])('with the outcome "%s" are reported to the server', async (outcome, end) => {
    chooses(outcome)
    expect(await endOf(payWithWallet('alipay', 'order=7'))).toEqual(end)
    expect(reportSimulatedPayment).toHaveBeenCalledWith(
      expect.objectContaining({ flow: 'wallet', outcome, order: 'order=7' }),
    )
  })

  it.each([
    { profile: {}, wallets: ['wxpay', 'alipay'] },
    { profile: { without: ['wxpay'] }, wallets: ['alipay'] },
    { profile: { channel: 'overseas_play' }, wallets: [] },
    { profile: { os: 'other' }, wallets: [] },
  ] as const)('with the profile $profile offer $wallets', async ({ profile, wallets }) => {
    setDeviceProfile(profile as object)
    expect(await listWallets()).toEqual(wallets)
  })
})

describe('the App Store', () => {
  async function buy(outcome: string): Promise<unknown[]> {
    chooses(outcome)
    const [store] = await listPaymentChannels()
    const told: unknown[] = []
    const purchase = { productid: 'plan', quantity: 1, username: 'account' }
    store!.purchase(
      { ...purchase, optimize: true, manualFinishTransaction: true },
      {
        transaction: ({ productIdentifier }) => told.push(productIdentifier),
        error: ({ errMsg, code }) => told.push(errMsg, code),
      },
    )
    expect(told).toEqual([]) // no listener is called before `purchase` has returned
    await vi.waitFor(() => expect(askOutcome).toHaveBeenCalled())
    await new Promise((resolve) => setTimeout(resolve))
    return told
  }

  it.each([
    ['paid', ['plan']],
    ['paidTwice', ['plan', 'plan']],
    ['cancelled', ['purchase:fail SKErrorDomain Code=2', 2]],
    ['notAllowed', ['purchase:fail SKErrorPaymentNotAllowed', 4]],
    ['silent', []],
  ])('for the outcome "%s", reports %j', async (outcome, told) => {
    setDeviceProfile({ os: 'ios' })
    expect(await buy(outcome)).toEqual(told)
  })

  it('is only available on iOS', async () => {
    expect(await listPaymentChannels()).toEqual([])
    expect(canMakeStorePayments()).toBeUndefined()
    setDeviceProfile({ os: 'ios', storePayments: false })
    expect(canMakeStorePayments()).toBe(false)
  })
})

describe('sharing to the chat app', () => {
  it.each([
    ['done', 'done'],
    ['cancelled', ['share:fail cancel', undefined, true]],
    ['failed', ['share:fail not sent', undefined, false]],
  ])('ends as %s', async (outcome, end) => {
    chooses(outcome)
    expect(await endOf(shareToWeixin({ scene: 'WXSceneSession', type: 0 }))).toEqual(end)
  })

  it('reports a payment only if the page of the mini program sells a plan', async () => {
    chooses('done')
    await openMiniProgram({ id: 'gh_1', path: 'pages/pay?tierId=3&continuous=1', type: 0 })
    await openMiniProgram({ id: 'gh_1', path: 'pages/home', type: 0 })
    expect(reportSimulatedPayment).toHaveBeenCalledOnce()
  })

  it('knows whether the chat app is installed', async () => {
    setDeviceProfile({ installedApps: [] })
    expect(await listShareServices()).toEqual([{ id: 'weixin', installed: false }])
  })
})

describe('signing in', () => {
  it.each([
    ['ios', ['apple', 'univerify']],
    ['android', ['univerify']],
    ['other', []],
  ] as const)('on %s offers %j', async (os, ids) => {
    setDeviceProfile({ os })
    expect((await listSignInProviders()).map(({ id }) => id)).toEqual(ids)
  })

  it("by the phone's maker fails with the code 1001 if the user cancels", async () => {
    setDeviceProfile({ os: 'ios' })
    const [apple] = await listSignInProviders()
    chooses('cancelled')
    expect(await endOf(apple!.logIn())).toEqual(['logIn:fail cancel', 1001, true])
  })
})
