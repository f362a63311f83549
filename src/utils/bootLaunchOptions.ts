/** The launch options, handed from the boot page to the home page, which takes them once. */
import { storage } from '@/runtime/storage'
import { asRecord } from './serverFields'

const KEY = 'app_boot_launch_options'

export function keepBootLaunchOptions(options: Record<string, string>): void {
  if (Object.keys(options).length > 0) storage.keep(KEY, options)
}

export function takeBootLaunchOptions(): Record<string, string> {
  const options = storage.get<Record<string, string>>(KEY)
  storage.remove(KEY)
  return asRecord(options)
}
