/** The app's own plugins by name. In a browser, each has a stand-in, created at its first use. */
import { effectScope } from 'vue'
import { getPrivacyConsent } from '@/runtime/consent'
import { getDeviceProfile, type DeviceProfile } from '@/runtime/device'
import { createApkInstaller, type ApkInstallerPlugin } from './qovaApkInstaller'
import { createClsNative, type ClsNativePlugin } from './qovaClsNative'
import { createDeviceId, type DeviceIdPlugin } from './qovaDeviceId'
import { createDouyinAppPay, type DouyinAppPayPlugin } from './qovaDouyinAppPay'
import { createDouyinShare, type DouyinSharePlugin } from './qovaDouyinShare'
import { createFileExport, type FileExportPlugin } from './qovaFileExport'
import { createLiteFfmpeg, type LiteFfmpegPlugin } from './qovaLiteFfmpeg'
import { createMediaNotification, type MediaNotificationPlugin } from './qovaMediaNotification'
import { createOceanengineConvert, type OceanengineConvertPlugin } from './qovaOceanengineConvert'
import { createPlayPrices, type PlayPricesPlugin } from './QovaPlayPrices'
import { createRealtimeAudio, type RealtimeAudioPlugin } from './qovaRealtimeAudio'
import { createFileChoose, type FileChoosePlugin } from './srFileChoose'

export interface Plugins {
  qovaMediaNotification: MediaNotificationPlugin
  qovaRealtimeAudio: RealtimeAudioPlugin
  srFileChoose: FileChoosePlugin
  qovaFileExport: FileExportPlugin
  qovaLiteFfmpeg: LiteFfmpegPlugin
  qovaDeviceId: DeviceIdPlugin
  qovaClsNative: ClsNativePlugin
  qovaApkInstaller: ApkInstallerPlugin
  qovaOceanengineConvert: OceanengineConvertPlugin
  qovaDouyinShare: DouyinSharePlugin
  qovaDouyinAppPay: DouyinAppPayPlugin
  QovaPlayPrices: PlayPricesPlugin
}

interface StandIn<P> {
  create(): P
  /** Tells which phones have the plugin. Default: all of them. */
  isOn?(phone: Readonly<DeviceProfile>): boolean
}

type StandIns = { [N in keyof Plugins]: StandIn<Plugins[N]> }

const onAndroid = ({ os }: Readonly<DeviceProfile>) => os === 'android'

/** Plugins that only simulate a phone. The condition is here so that a real build leaves them out. */
const simulated: Partial<StandIns> =
  import.meta.env.VITE_SIMULATIONS === 'on'
    ? {
        qovaDeviceId: { create: createDeviceId },
        qovaClsNative: { create: createClsNative },
        qovaApkInstaller: { create: createApkInstaller, isOn: onAndroid },
        qovaOceanengineConvert: { create: createOceanengineConvert },
        qovaDouyinShare: { create: createDouyinShare },
        qovaDouyinAppPay: { create: createDouyinAppPay, isOn: onAndroid },
        QovaPlayPrices: {
          create: createPlayPrices,
          isOn: ({ channel }) => channel === 'overseas_play',
        },
      }
    : {}

const standIns: Partial<StandIns> = {
  qovaMediaNotification: { create: createMediaNotification },
  qovaRealtimeAudio: { create: createRealtimeAudio },
  srFileChoose: { create: createFileChoose },
  qovaFileExport: { create: createFileExport, isOn: onAndroid },
  qovaLiteFfmpeg: { create: createLiteFfmpeg },
  ...simulated,
}

let made: Partial<Plugins> = {}
const replaced = new Map<keyof Plugins, unknown>()

/** Undefined where the phone has no such plugin, and on Android until the privacy terms are accepted. */
export function getPlugin<N extends keyof Plugins>(name: N): Plugins[N] | undefined {
  if (replaced.has(name)) return replaced.get(name) as Plugins[N] | undefined
  const phone = getDeviceProfile()
  const standIn = standIns[name] as StandIn<Plugins[N]> | undefined
  if (!standIn || phone.without.includes(name) || standIn.isOn?.(phone) === false) return undefined
  if (phone.os === 'android' && getPrivacyConsent() === false) return undefined
  // In a scope of its own: a plugin outlives the component that is the first to ask for it.
  return (made[name] ??= effectScope(true).run(standIn.create))
}

/** Replaces a plugin by a fake, or by nothing. The returned function undoes this. */
export function replacePlugin<N extends keyof Plugins>(
  name: N,
  fake: Plugins[N] | undefined,
): () => void {
  const before = replaced.has(name) ? { fake: replaced.get(name) } : undefined
  replaced.set(name, fake)
  return () => {
    if (before) replaced.set(name, before.fake)
    else replaced.delete(name)
  }
}

/** Stops all sounds and forgets every plugin and fake, for tests. */
export function resetPlugins(): void {
  made.qovaMediaNotification?.releaseQovaPlayerByJs()
  made.qovaMediaNotification?.releaseQovaPreviewAudioByJs()
  made.qovaMediaNotification?.setQovaSleepTimerByJs({
    deadlineMs: 0,
    finishTrack: false,
    token: '',
  })
  made = {}
  replaced.clear()
}
