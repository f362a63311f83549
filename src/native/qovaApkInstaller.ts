/** Checks who made a downloaded package, and starts the installer for it. */
import { getDeviceProfile } from '@/runtime/device'
import { sha256Hex } from '@/runtime/digest'
import { showModal } from '@/runtime/feedback'
import { readBytesNow } from '@/runtime/files'
import { leaveForeground } from '@/runtime/lifecycle'

export interface AppIdentity {
  packageName: string
  /** Digest of the certificate that signed the package, in lower-case hex digits. */
  certificateSha256: string
}

export interface ApkInstallerPlugin {
  /** Returns true if the system's installer was started. */
  startAndroidApkInstall(absolutePath: string): boolean
  /** Returns undefined if the file isn't a package. */
  inspectAndroidApk(absolutePath: string): AppIdentity | undefined
  getRunningAppIdentity(): AppIdentity
}

/** The local server heads its simulated packages with one line: this mark and the identity as JSON. */
const MARK = 'QOVA-APK '
const LONGEST_LINE = 1024

export function createApkInstaller(): ApkInstallerPlugin {
  return {
    startAndroidApkInstall(absolutePath) {
      if (!readBytesNow(absolutePath)) return false
      const comeBack = leaveForeground()
      void showModal({
        title: 'Simulation',
        content: 'A phone would now install the package. Nothing is installed here.',
        showCancel: false,
      }).finally(comeBack)
      return true
    },

    inspectAndroidApk(absolutePath) {
      const head = readBytesNow(absolutePath)?.subarray(0, LONGEST_LINE)
      const [line = ''] = new TextDecoder().decode(head).split('\n', 1)
      if (!line.startsWith(MARK)) return undefined
      try {
        const { packageName, certificateSha256 } = JSON.parse(line.slice(MARK.length))
        return { packageName: String(packageName), certificateSha256: String(certificateSha256) }
      } catch {
        return undefined
      }
    },

    getRunningAppIdentity() {
      const { packageName } = getDeviceProfile()
      return {
        packageName,
        certificateSha256: sha256Hex(`simulated certificate of ${packageName}`),
      }
    },
  }
}
