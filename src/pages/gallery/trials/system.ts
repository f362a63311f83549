/*
 * Tries out dialogs, permissions and the network as the app's runtime offers them. Most trials
 * just call one function and give back its answer, so the result shows what the caller would get.
 * The offline switch changes the device profile and stays in force after its trial, so it also
 * bears on what is run next.
 */
import {
  getDeviceProfile,
  getPermissionStatus,
  openAppSettings,
  requestPermissions,
  setDeviceProfile,
} from '@/runtime/device'
import {
  hideLoading,
  showActionSheet,
  showChoiceDialog,
  showLoading,
  showModal,
  showToast,
  showWaitingDialog,
} from '@/runtime/feedback'
import { request } from '@/runtime/http'
import { getNetworkType } from '@/runtime/network'
import type { Ability, Trial } from './trial'

/**
 * Returns at once: the trial is over while the indicator still shows, and the timer takes it away
 * 2 seconds later.
 */
const inAWhile = (work: () => void) => void setTimeout(work, 2_000)

const messages: Ability = {
  name: 'Toasts and dialogs',
  trials: [
    { title: 'Toast', run: () => showToast('Saved to your library', { icon: 'success' }) },
    {
      title: 'Loading, for 2 s',
      run() {
        showLoading('Mixing the second take')
        inAWhile(hideLoading)
      },
    },
    {
      title: 'Question',
      run: () => showModal({ title: 'Leave this page?', content: 'Your lyrics are kept.' }),
    },
    {
      title: 'Question with a text field',
      run: () =>
        showModal({ title: 'New name', input: { placeholder: 'Name', value: 'Low Tide' } }),
    },
    { title: 'Action sheet', run: () => showActionSheet(['Copy', 'Share', 'Report']) },
    {
      title: 'System dialog',
      run: () =>
        showChoiceDialog({
          title: 'Update QOVA',
          message: 'A new version is ready.',
          buttons: ['Later', 'Update'],
        }),
    },
    {
      title: 'Waiting dialog, for 2 s',
      run() {
        const dialog = showWaitingDialog('Fetching the update')
        inAWhile(dialog.close)
      },
    },
  ],
}

/**
 * Builds the trial from the last part of the permission's name: `CAMERA` becomes
 * `android.permission.CAMERA`.
 */
const askFor = (title: string, name: string): Trial => ({
  title,
  async run() {
    const permission = `android.permission.${name}`
    await requestPermissions([permission])
    // The status is read after the request has ended, so it reflects the user's answer.
    return getPermissionStatus(permission)
  },
})

const permissions: Ability = {
  name: 'Permissions',
  trials: [
    askFor('Microphone', 'RECORD_AUDIO'),
    askFor('Notices', 'POST_NOTIFICATIONS'),
    askFor('Camera', 'CAMERA'),
    { title: 'Settings of the app', run: () => openAppSettings() },
  ],
}

const network: Ability = {
  name: 'Network',
  trials: [
    { title: 'Kind', run: getNetworkType },
    {
      title: 'Go offline, or back',
      run() {
        // Only `none` leads back to `auto`; any other setting goes offline. The type is read after
        // the change to show its effect.
        const network = getDeviceProfile().network === 'none' ? 'auto' : 'none'
        setDeviceProfile({ network })
        return getNetworkType()
      },
    },
    {
      title: 'Ask the server',
      async run() {
        const { statusCode } = await request({ url: 'https://api.qova.example/serv/api/v1/songs' })
        return `HTTP ${statusCode}`
      },
    },
  ],
}

export const systemAbilities = [messages, permissions, network]
