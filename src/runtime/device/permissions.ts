/**
 * Permissions and settings pages. The device profile can grant or deny a permission. If it does neither, the
 * browser decides on the microphone and notifications, and everything else is granted.
 */
import { RuntimeError } from '@/runtime/error'
import { showModal } from '@/runtime/feedback'
import { leaveForeground } from '@/runtime/lifecycle'
import { systemText } from '@/runtime/systemTexts'
import { getDeviceProfile, permissionName, type PermissionState, setDeviceProfile } from './profile'

const MICROPHONE = permissionName('RECORD_AUDIO')
const NOTICES = permissionName('POST_NOTIFICATIONS')
const CAMERA = permissionName('CAMERA')
const STORAGE = permissionName('WRITE_EXTERNAL_STORAGE')
const INSTALL = permissionName('REQUEST_INSTALL_PACKAGES')

const stateInProfile = (name: string): PermissionState =>
  getDeviceProfile().permissions[permissionName(name)] ?? 'ask'

function record(names: string[], state: PermissionState): void {
  const changed = Object.fromEntries(names.map((name) => [permissionName(name), state]))
  setDeviceProfile({ permissions: { ...getDeviceProfile().permissions, ...changed } })
}

/** "prompt" where the browser cannot tell. */
async function browserState(name: string): Promise<'granted' | 'denied' | 'prompt'> {
  try {
    const browserName = name === MICROPHONE ? 'microphone' : 'notifications'
    return (await navigator.permissions.query({ name: browserName as PermissionName })).state
  } catch {
    return 'prompt'
  }
}

async function askBrowser(name: string): Promise<PermissionState> {
  try {
    if (name === MICROPHONE) {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
      stream.getTracks().forEach((track) => track.stop())
      return 'granted'
    }
    if ((await Notification.requestPermission()) === 'granted') return 'granted'
  } catch {
    // The user has refused, or the browser can't ask. The state below tells which.
  }
  return (await browserState(name)) === 'denied' ? 'deniedAlways' : 'denied'
}

async function ask(name: string): Promise<PermissionState> {
  const state = stateInProfile(name)
  if (state !== 'ask') return state
  const full = permissionName(name)
  if (full === MICROPHONE || full === NOTICES) return askBrowser(full)
  record([full], 'granted')
  return 'granted'
}

export async function requestPermissions(
  names: string[],
): Promise<{ granted: string[]; denied: string[]; deniedAlways: string[] }> {
  if (getDeviceProfile().os !== 'android') {
    throw new RuntimeError('requestPermissions:fail unsupported')
  }
  const answer = { granted: [] as string[], denied: [] as string[], deniedAlways: [] as string[] }
  for (const name of names) {
    const state = await ask(name)
    if (state !== 'ask') answer[state].push(name)
  }
  return answer
}

/** Never asks the user. */
export async function getPermissionStatus(
  name: string,
): Promise<'authorized' | 'denied' | 'not determined' | 'unknown'> {
  const state = stateInProfile(name)
  if (state === 'granted') return 'authorized'
  if (state !== 'ask') return 'denied'
  const full = permissionName(name)
  if (full !== MICROPHONE && full !== NOTICES) return 'not determined'
  const inBrowser = await browserState(full)
  return ({ granted: 'authorized', denied: 'denied', prompt: 'not determined' } as const)[inBrowser]
}

export type SettingsPage = 'app' | 'notifications' | 'installUnknownApps'

const behindPage: Record<SettingsPage, string[]> = {
  app: [MICROPHONE, NOTICES, CAMERA, STORAGE],
  notifications: [NOTICES],
  installUnknownApps: [INSTALL],
}

/**
 * Simulates a page of the phone's settings with a sheet that allows or refuses its permissions. Without
 * simulations, a message refers to the browser's settings.
 */
export async function openAppSettings(page: SettingsPage = 'app'): Promise<void> {
  if (import.meta.env.VITE_SIMULATIONS !== 'on') {
    return void (await showModal({ content: systemText('browserSettings'), showCancel: false }))
  }
  const { askOutcome } = await import('@/runtime/simulation')
  const comeBack = leaveForeground() // the app finds the new answer when it is shown again
  const outcome = await askOutcome('settings', page)
  if (outcome === 'allow') record(behindPage[page], 'granted')
  if (outcome === 'refuse') record(behindPage[page], 'deniedAlways')
  comeBack()
}

export function isAppInstalled(name: string): boolean {
  return getDeviceProfile().installedApps.includes(name)
}

export function canInstallPackages(): boolean {
  return getDeviceProfile().os === 'android' && !stateInProfile(INSTALL).startsWith('denied')
}
