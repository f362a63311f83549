import { getAppInfo } from '@/runtime/device'
import { isIosApp } from '@/utils/systemInfo'

/** iPhones outside mainland China begin with Apple; there and elsewhere the phone number comes first. */
export function prefersApple(): boolean {
  if (!isIosApp()) return false
  try {
    const region = getAppInfo().region.trim().toUpperCase()
    return /^[A-Z]{2}$/.test(region) && region !== 'CN'
  } catch {
    return false
  }
}
