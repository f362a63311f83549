/** Tells what led to this installation, with Apple's attribution token if there is one. */
import { getPlugin } from '@/native'
import { storage } from '@/runtime/storage'
import { parseRecord, type ServerRecord } from '@/utils/serverFields'
import { isIosApp } from '@/utils/systemInfo'
import { cleanIdentifier } from '../deviceIdentity/identifiers'

/**
 * Holds the facts on where the installation came from; buildSourceData reads this entry and
 * doesn't write it.
 */
const SOURCE_KEY = 'app_source_data'
const TOKEN_KEY = 'qova_apple_adservices_token'
/**
 * In milliseconds: 82,800,000, an hour short of the 24 hours for which Apple accepts a token.
 */
const TOKEN_LIFETIME = 23 * 3_600_000

interface AppleToken {
  token: string
  read_at: number
  source: 'cache' | 'native'
}

function readAppleToken(): AppleToken | undefined {
  try {
    const { token, read_at } = parseRecord(storage.get(TOKEN_KEY)) ?? {}
    const age = Date.now() - Number(read_at)
    // A missing read_at makes the age NaN, which fails both comparisons. A time in the future, as
    // after the clock was set back, gives a negative age and also leads to a fresh read.
    if (token && age >= 0 && age < TOKEN_LIFETIME) return { token, read_at, source: 'cache' }

    const plugin = getPlugin('qovaDeviceId')
    const fresh = cleanIdentifier(plugin?.getAppleAttributionTokenFromNative())
    if (!fresh) return undefined
    const stored = { token: fresh, read_at: Date.now() }
    storage.keep(TOKEN_KEY, stored)
    return { ...stored, source: 'native' }
  } catch (error) {
    console.warn('[AdAttribution] read Apple AdServices token failed:', error)
    return undefined
  }
}

/**
 * Returns the stored facts unchanged unless this is the iOS app and the channel is empty or
 * "apple" in any case. If no token can be had, an empty channel stays empty.
 */
export function buildSourceData(): ServerRecord {
  const source = parseRecord(storage.get(SOURCE_KEY)) ?? {}
  const named = source.ad_channel ?? source.adChannel ?? source.adchannel
  const channel = cleanIdentifier(named).toLowerCase()
  if ((channel && channel !== 'apple') || !isIosApp()) return source
  const apple = readAppleToken()
  if (!apple) return source
  return {
    ...source,
    ad_channel: 'apple',
    apple_adservices_token: apple.token,
    apple_adservices_token_read_at: apple.read_at,
    apple_adservices_token_source: apple.source,
  }
}
