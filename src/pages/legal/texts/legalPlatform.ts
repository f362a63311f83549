/** Finds the variant of the legal texts for this phone. */
import { getSystemInfoCached } from '@/utils/systemInfo'
import type { LegalPlatform } from './legalText'

export function detectLegalPlatform(): LegalPlatform {
  const platform = getSystemInfoCached().platform.toLowerCase()
  if (platform === 'ios' || platform === 'mac') return 'ios'
  return platform === 'android' ? 'android' : 'other'
}

export const isLegalPlatform = (text: unknown): text is LegalPlatform =>
  text === 'ios' || text === 'android' || text === 'other'
