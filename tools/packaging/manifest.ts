/** The settings of phone builds for Android, iOS and HarmonyOS. */
import { versionCodeOf } from '../../src/runtime/device/version.ts'
import type { PhoneWallet } from '../../src/runtime/payment'
import type { PackagingSettings } from './settings.ts'

/**
 * One identifier serves as Android package name, iOS bundle ID and URL scheme. The packaging
 * plugin also puts it after the Apple team ID in the site's association file, so a change here
 * reaches the app links too.
 */
export const packageName = 'com.orvel.qova'
const ground = '#000000'
const splashGround = '#050506'
/**
 * Both platforms register these schemes. Android adds the WeChat app ID to them in
 * `buildManifest`.
 */
const ownSchemes = ['qova', packageName]

/**
 * Short names that get Android's prefix below: "CAMERA" becomes "android.permission.CAMERA". A
 * permission that needs more than a name, such as a highest API level, can't go in this list;
 * `buildManifest` appends READ_EXTERNAL_STORAGE by itself for that reason.
 */
const androidPermissions = [
  'CHANGE_NETWORK_STATE',
  'MOUNT_UNMOUNT_FILESYSTEMS',
  'VIBRATE',
  'READ_LOGS',
  'ACCESS_WIFI_STATE',
  'ACCESS_NETWORK_STATE',
  'CAMERA',
  'GET_ACCOUNTS',
  'READ_PHONE_STATE',
  'CHANGE_WIFI_STATE',
  'WAKE_LOCK',
  'FLASHLIGHT',
  'WRITE_SETTINGS',
  'INTERNET',
  'REQUEST_INSTALL_PACKAGES',
  'FOREGROUND_SERVICE',
  'FOREGROUND_SERVICE_MEDIA_PLAYBACK',
  'POST_NOTIFICATIONS',
  'RECORD_AUDIO',
].map((name) => ({ name: `android.permission.${name}` }))

/**
 * iOS shows such a text when it asks the user for access, and ends an app that reaches for a
 * protected resource without one. A feature that needs another resource therefore needs its text
 * here first.
 */
const iosUsageDescriptions = {
  photoLibraryAdd:
    '我们需要您的同意，才能将应用内生成的图片（如音乐封面、分享海报）保存到您的设备相册中。',
  microphone:
    '仅在您主动使用相关功能时访问麦克风：用于将语音输入转换为文字，或录制音色样本以创建和管理您的专属演唱音色。',
  camera:
    '我们需要您的同意，才能访问相机，以便您可以直接拍摄照片并上传，用于设置和更新您的个人账号头像。',
  photoLibrary:
    '我们需要您的同意，才能访问相册，以便您可以从本地选取照片用于设置个人账号头像或作为音乐生成所需的参考配图。',
}

/** The manifest's names of the wallets that the phone's system opens. */
const wallets: Record<PhoneWallet, string> = { wxpay: 'wechat', alipay: 'alipay' }

export function buildManifest(version: string, settings: PackagingSettings) {
  const { siteOrigin, wechatAppId } = settings
  return {
    name: 'QOVA',
    description: '把你的生活,翻译成音乐!!',
    versionName: version,
    versionCode: versionCodeOf(version),
    platforms: ['android', 'iphone', 'ipad'],
    orientation: 'portrait',
    runtimeLocale: { default: 'zh-Hans', fallback: 'en' },
    modules: [
      'share',
      { signIn: ['apple', 'carrier'] },
      'payment',
      'audio',
      'push',
      'camera',
      'videoPlayer',
      'recorder',
      'statistics',
      'mediaChooser',
    ],
    splash: { closes: 'afterFirstRender', waitingIndicator: true, delayMs: 0 },
    statusBar: { immersive: true, content: 'light', background: ground },
    safeArea: { background: ground, bottom: 'auto' },
    wechat: {
      appId: wechatAppId,
      universalLink: `${siteOrigin}/share/`,
    },
    payment: { android: Object.values(wallets), ios: ['appStore'] },
    push: {
      version: 2,
      offline: true,
      channels: ['huawei', 'oppo', 'vivo', 'xiaomi', 'honor'],
      smallIconDensities: ['mdpi', 'hdpi', 'xhdpi', 'xxhdpi', 'xxxhdpi'],
    },
    statistics: {
      runtime: false,
      android: { key: settings.analyticsKeyAndroid, channel: 'android_umeng' },
      ios: { key: settings.analyticsKeyIos, channel: 'ios_umeng' },
    },
    android: {
      packageName,
      targetApiLevel: 34,
      architectures: ['arm64-v8a'],
      minWebView: '49.0',
      privacyDialog: 'template',
      urlSchemes: [...ownSchemes, wechatAppId].filter(Boolean),
      splashDensities: ['hdpi', 'xhdpi', 'xxhdpi'],
      recordingFormat: 'mp3',
      permissions: [
        ...androidPermissions,
        { name: 'android.permission.READ_EXTERNAL_STORAGE', maxApiLevel: 32 },
      ],
      features: ['android.hardware.camera', 'android.hardware.camera.autofocus'],
    },
    ios: {
      bundleId: packageName,
      urlSchemes: ownSchemes,
      swipeBack: 'close',
      backgroundModes: ['audio'],
      advertisingIdentifier: false,
      inlineMediaPlayback: true,
      launchScreen: 'storyboard',
      entitlements: {
        signInWithApple: true,
        associatedDomains: [`applinks:${new URL(siteOrigin).host}`],
        pushEnvironment: 'production',
      },
      usageDescriptions: iosUsageDescriptions,
    },
    harmony: { modules: ['push'], safeArea: { background: splashGround }, statistics: false },
  }
}
