/** Reads the user's rights and limits for voices from the server's answer, filling gaps. */
import type { UserVoiceOptions } from '@/services/userVoicesApi'
import { firstFilled, numberOf, recordOf, type ServerRecord } from '@/utils/serverFields'
import { type SampleLimits, voiceAudioLimits, voiceFormats } from './userVoiceAudio'

/** Our own limit in bytes, as phones take too long with larger samples. */
const LARGEST_SAMPLE = 8_388_608

/**
 * Filled by readCommerce and judged by findVoiceGate in voiceGate.ts, which turns it into at most
 * one gate key.
 */
export interface VoiceCommerce {
  requiresMembership: boolean
  currentTierLevel: number
  requiredTierLevel: number
  requiredTierName: string
  hasTierAccess: boolean
  nominalCost: number
  /**
   * What is compared with `availableCredit`. It equals `nominalCost` when the server sends no
   * usable payable cost.
   */
  payableCost: number
  isFreeOffer: boolean
  /**
   * Infinity if the server sends no usable credit, so that an unknown balance never counts as too
   * low.
   */
  availableCredit: number
  canSubmit: boolean
  /**
   * Free text or a code. It matters to the gate only while `canSubmit` is false.
   */
  blockedReason: string
}

export interface VoiceAccess {
  isEnabled: boolean
  canCreate: boolean
  disabledReason: string
  /** 0 if unknown. */
  maxVoices: number
  voiceCount: number
  commerce: VoiceCommerce
  /** The studio's picture; "" for the app's own drawing. */
  heroImage: string
  limits: SampleLimits
}

/**
 * Keeps 0 as a real answer, but returns `standard` for a negative or infinite number or a value
 * without a number.
 */
function count(value: unknown, standard: number): number {
  const number = numberOf(value)
  return number !== undefined && Number.isFinite(number) && number >= 0 ? number : standard
}
/**
 * Treats 0 like a missing value too, since a limit of 0 would refuse every sample. A
 * max_file_size_bytes of 0 gives the standard 20,971,520, which is capped further down.
 */
const limit = (value: unknown, standard: number) => count(value, 0) || standard
const text = (...values: unknown[]) => String(firstFilled(...values) ?? '')
/**
 * Accepts only real booleans, so 1 or "true" from the server gives `standard`.
 */
const flag = (value: unknown, standard: boolean) => (typeof value === 'boolean' ? value : standard)

/**
 * An empty record blocks nobody: both levels are 0, which grants tier access, and a cost of 50 is
 * below a credit of Infinity.
 */
function readCommerce(record: ServerRecord): VoiceCommerce {
  const currentTierLevel = count(record.current_tier_level, 0)
  const requiredTierLevel = count(record.required_tier_level, 0)
  const nominalCost = count(record.nominal_credit_cost, 50)
  return {
    requiresMembership: record.requires_membership === true,
    currentTierLevel,
    requiredTierLevel,
    requiredTierName: text(record.required_tier_name),
    hasTierAccess: flag(record.has_tier_access, currentTierLevel >= requiredTierLevel),
    nominalCost,
    payableCost: count(record.payable_credit_cost, nominalCost),
    isFreeOffer: record.member_free_enabled === true,
    availableCredit: count(record.available_credit, Infinity),
    canSubmit: flag(record.can_submit, true),
    blockedReason: text(record.blocked_reason),
  }
}

/** Keeps the earlier `commerce` and picture if they are missing in the answer. */
export function readVoiceAccess(options: UserVoiceOptions, before?: VoiceAccess): VoiceAccess {
  // An `enabled` of false wins over the other field, as ?? moves on only for null or undefined.
  const isEnabled = Boolean(options.enabled ?? options.custom_voice_enabled)
  const maxVoices = count(options.max_voices_per_user, 0)
  const voiceCount = count(options.voice_count, 0)
  const minDurationMs = limit(options.min_duration_ms, voiceAudioLimits.minDurationMs)
  const maxDurationMs = limit(options.max_duration_ms, voiceAudioLimits.maxDurationMs)
  const largest = limit(options.max_file_size_bytes, voiceAudioLimits.maxFileSizeBytes)
  const allowed = Array.isArray(options.allowed_formats) ? options.allowed_formats : []
  const wanted = new Set(allowed.map((format) => String(format).toLowerCase()))
  // Filtering our own list keeps its order and drops formats the app doesn't handle: ["OGG",
  // "WAV"] gives ["wav"]. An empty result later becomes the full list.
  const formats = voiceFormats.filter((format) => wanted.has(format))
  const { visual_enabled, hero_image_url } = options.experience ?? {}
  const commerce = recordOf(options.commerce)
  // Without a boolean can_create, a `maxVoices` of 0 means unknown and so doesn't stop the user.
  // The longest duration is raised to the shortest if they conflict: a minimum of 200,000 ms with
  // the standard maximum of 180,000 gives 200,000 for both.
  return {
    isEnabled,
    canCreate: flag(options.can_create, isEnabled && (maxVoices === 0 || voiceCount < maxVoices)),
    disabledReason: text(options.create_disabled_reason, options.disabled_reason),
    maxVoices,
    voiceCount,
    commerce: commerce || !before ? readCommerce(commerce ?? {}) : before.commerce,
    heroImage:
      options.experience || !before
        ? visual_enabled === false
          ? ''
          : text(hero_image_url)
        : before.heroImage,
    limits: {
      minDurationMs,
      maxDurationMs: Math.max(minDurationMs, maxDurationMs),
      maxFileSizeBytes: Math.min(largest, LARGEST_SAMPLE),
      formats: formats.length ? formats : voiceFormats,
    },
  }
}
