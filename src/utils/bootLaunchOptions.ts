/** What the app was opened with, from the boot page to the home page, which takes it once. */
import { storage } from '@/runtime/storage'

const KEY = 'app_boot_launch_options'

export function keepBootLaunchOptions(options: Record<string, string>): void {
  if (Object.keys(options).length === 0) return
  try {
    storage.set(KEY, options)
  } catch (error) {
    console.warn('[Boot] the launch options were not stored', error)
  }
}

export function takeBootLaunchOptions(): Record<string, string> {
  try {
    const options = storage.get<Record<string, string>>(KEY)
    if (options === undefined) return {}
    storage.remove(KEY)
    return typeof options === 'object' && options ? options : {}
  } catch (error) {
    console.warn('[Boot] the launch options were not read', error)
    return {}
  }
}
