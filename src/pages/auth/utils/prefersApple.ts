import { getAppInfo } from '@/runtime/device'
import { isIosApp } from '@/utils/systemInfo'

/** True for iPhones outside mainland China, which offer Apple first. Others start with the phone number. */
export function prefersApple(): boolean {
  if (!isIosApp()) return false
  try {
    const region = getAppInfo().region.trim().toUpperCase()
    return /^[A-Z]{2}$/.test(region) && region !== 'CN'
  } catch {
    return false
  }
}
