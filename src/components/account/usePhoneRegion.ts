/** The region of a phone number that is being typed, with its rules for numbers. */
import { computed, ref } from 'vue'
import { smsPhoneRegions, useConfig } from '@/composables/useConfig'
import { onReachable } from '@/runtime/network'
import type { SmsPhoneRegion } from '@/services/configService'

/** Longest number in digits, including the calling code. */
export const LONGEST_NUMBER = 15

export function phoneNumberMaxLength(region?: SmsPhoneRegion): number {
  const longest = LONGEST_NUMBER - String(region?.country_code ?? '').length
  const lengths = region?.national_lengths ?? []
  return lengths.length ? Math.min(longest, Math.max(...lengths)) : longest
}

export function isPhoneOfRegion(number: string, region?: SmsPhoneRegion): boolean {
  const digits = number.trim()
  const { national_lengths: lengths, national_prefixes: prefixes } = region ?? {}
  return (
    /^\d+$/.test(digits) &&
    digits.length <= phoneNumberMaxLength(region) &&
    (!lengths?.length || lengths.includes(digits.length)) &&
    (!prefixes?.length || prefixes.some((prefix) => digits.startsWith(prefix)))
  )
}

/** Call this once per form. */
export function usePhoneRegion() {
  function loadRegions() {
    if (!smsPhoneRegions.value.length) void useConfig().fetchGlobalConfig()
  }
  loadRegions() // users who refused the privacy terms at the start have no regions yet
  onReachable(loadRegions)

  const chosen = ref('')
  const region = computed(
    () =>
      smsPhoneRegions.value.find(({ country_code: code }) => String(code) === chosen.value) ??
      smsPhoneRegions.value[0],
  )
  const countryCode = computed<string | undefined>({
    get: () => region.value && String(region.value.country_code),
    set: (code) => (chosen.value = code ?? ''),
  })
  return {
    countryCode,
    maxLength: computed(() => phoneNumberMaxLength(region.value)),
    validPhone: (number: string) => isPhoneOfRegion(number, region.value),
  }
}
