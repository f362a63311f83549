/*
 * Tries out what depends on other providers: wallets, stores, sign-in, sharing and push. Each
 * trial looks up its plugin or channel when it is run, so what is missing on the device is found
 * at that moment, and most often answered with a short text. Plugins that report through a
 * callback are wrapped in a promise, so their trials end when the callback comes.
 */
import { getPlugin } from '@/native'
import { openAppSettings } from '@/runtime/device'
import { listPaymentChannels, listWallets, payWithWallet } from '@/runtime/payment'
import { getPushClientId, showLocalNotification } from '@/runtime/push'
import { shareToWeixin, shareWithSystem } from '@/runtime/share'
import { listSignInProviders } from '@/runtime/signin'
import type { Ability, Trial } from './trial'

/**
 * A function and not a constant, so that each attempt gets its own number from the current
 * millisecond.
 */
const order = () => ({ trade_no: `workbench-${Date.now()}`, amount: 18 })

const wallets: Ability = {
  name: 'Wallets',
  trials: [
    { title: 'Which are there', run: async () => (await listWallets()).join(', ') || 'None' },
    {
      title: 'Pay with the first',
      async run() {
        // With no wallet listed, the default still sends the payment to `wxpay`, so the trial
        // shows how that call ends.
        const [wallet = 'wxpay'] = await listWallets()
        await payWithWallet(wallet, order())
        return 'The wallet says it is paid'
      },
    },
    {
      title: 'Pay with Douyin',
      run: () =>
        new Promise((resolve) => {
          // The callback is `resolve` itself: whatever the plugin reports, a failure included,
          // becomes the result and doesn't reject.
          const pay = getPlugin('qovaDouyinAppPay')
          if (pay) pay.pay(JSON.stringify(order()), resolve)
          else resolve('The plugin is absent')
        }),
    },
  ],
}

const PRODUCT = 'com.qova.artist'

const stores: Ability = {
  name: 'Stores',
  trials: [
    {
      title: 'Buy in the App Store (os=ios)',
      async run() {
        const [store] = await listPaymentChannels()
        if (!store) return 'There is no App Store'
        // Resolve and reject are named after the callbacks the channel expects, so they can be
        // handed over in shorthand. A purchase error therefore rejects the trial.
        return new Promise((transaction, error) => {
          store.purchase(
            {
              productid: PRODUCT,
              quantity: 1,
              optimize: true,
              manualFinishTransaction: true,
              username: 'workbench',
            },
            { transaction, error },
          )
        })
      },
    },
    {
      title: 'Buy in the Play store (channel=overseas_play)',
      run: () =>
        new Promise((resolve) => {
          // The order's number and amount are spread into the same flat object as the product. As
          // with Douyin, every outcome arrives through `resolve`.
          const store = getPlugin('QovaPlayPrices')
          if (!store) return resolve('There is no Play store')
          store.purchase(
            {
              state: 'created',
              product_id: PRODUCT,
              product_type: 'subs',
              account_id: 'workbench',
              ...order(),
            },
            resolve,
          )
        }),
    },
  ],
}

/**
 * Builds a trial for one provider. The list is read on each run, and a provider that isn't in it
 * is never called.
 */
const logIn = (title: string, id: 'apple' | 'univerify'): Trial => ({
  title,
  async run() {
    const provider = (await listSignInProviders()).find((offered) => offered.id === id)
    return provider ? provider.logIn() : 'Not offered'
  },
})

const signIn: Ability = {
  name: 'Sign-in',
  trials: [logIn('Through the carrier', 'univerify'), logIn('With Apple (os=ios)', 'apple')],
}

/**
 * Shared by the share trials and the notice, which spread it into their own requests; a new key
 * here would reach those too.
 */
const song = {
  title: 'Tin Roof, July',
  summary: 'A song made with QOVA',
  href: 'https://www.qova.example/',
}

const share: Ability = {
  name: 'Share',
  trials: [
    {
      title: 'To a chat',
      run: () => shareToWeixin({ scene: 'WXSceneSession', type: 0, ...song }),
    },
    { title: 'With the system', run: () => shareWithSystem({ type: 'text', ...song }) },
    {
      title: 'To Douyin',
      run: () =>
        new Promise((resolve) => {
          const plugin = getPlugin('qovaDouyinShare')
          const request = JSON.stringify({ requestId: 'workbench', title: song.title })
          if (plugin) plugin.requestDouyinShareByJs(request, resolve)
          else resolve('The plugin is absent')
        }),
    },
  ],
}

const push: Ability = {
  name: 'Push',
  trials: [
    { title: 'Number of this phone', run: async () => (await getPushClientId()) || 'Not yet' },
    {
      title: 'Show a notice that opens the messages',
      run: () =>
        showLocalNotification({
          ...song,
          content: song.summary,
          payload: { route: '/pages/profile/notifications' },
        }),
    },
    { title: 'Settings for notices', run: () => openAppSettings('notifications') },
  ],
}

export const providerAbilities = [wallets, stores, signIn, share, push]
