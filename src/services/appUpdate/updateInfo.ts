/** The server's answer about a newer version, and the offers that the user has dismissed. */
import { storage } from '@/runtime/storage'
import { detectAppPlatform } from '@/utils/systemInfo'

export interface AppUpdateInfo {
  has_update: boolean
  /** "force": the app can't be used until the update is installed. */
  update_level?: string
  /** 2 means the same as "force" above. */
  upgrade_type?: number
  target_version_name?: string
  target_version_code?: number | string
  /** The version's name if `target_version_name` is missing. */
  version?: string
  channel?: string
  source_strategy?: string
  download_url?: string
  action?: {
    type?: 'download_apk' | 'open_store' | 'open_app_store'
    preferred_store?: string
  }
}

const SKIPPED_KEY = 'qova_skipped_app_update_v2'

/** Updates postponed until the app ends. */
const postponed = new Set<string>()

export const isForced = ({ update_level, upgrade_type }: AppUpdateInfo): boolean =>
  update_level === 'force' || Number(upgrade_type) === 2

export const versionOf = (info: AppUpdateInfo): string =>
  info.target_version_name || info.version || ''

export function updateSkipKey(info: AppUpdateInfo): string {
  const platform = detectAppPlatform()
  const channel = info.channel || (platform === 'ios' ? 'app_store' : '')
  const version = [versionOf(info), info.target_version_code ?? '']
  return [platform, channel, info.source_strategy ?? '', ...version].join(':')
}

export function postponeUpdate(info: AppUpdateInfo): void {
  postponed.add(updateSkipKey(info))
}

export function skipUpdate(info: AppUpdateInfo): void {
  postponeUpdate(info)
  storage.keep(SKIPPED_KEY, updateSkipKey(info))
}

export function isUnwanted(info: AppUpdateInfo): boolean {
  const key = updateSkipKey(info)
  return postponed.has(key) || storage.get(SKIPPED_KEY) === key
}
