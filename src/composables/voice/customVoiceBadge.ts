/** The badge on features for the user's own voices. It is shown until the server switches it off. */
import { computed } from 'vue'
import { translate } from '@/locales/translate'
import { useConfig } from '../useConfig'

const TONES = ['brand', 'neutral', 'warning'] as const
const LONGEST = 8
/** The Chinese word for "Beta", which the server sends in every language. */
const UNTRANSLATED = '内测'

const { vipFeatures } = useConfig()

export const customVoiceBadge = computed(() => {
  const { beta_badge_enabled, beta_badge_text, beta_badge_tone } = vipFeatures.value.customVoice
  const given = String(beta_badge_text ?? '')
  const text = !given || given === UNTRANSLATED ? translate('common.beta') : given.trim()
  if (beta_badge_enabled === false || !text) return undefined
  return {
    text: [...text].slice(0, LONGEST).join(''),
    tone: TONES.find((tone) => tone === beta_badge_tone) ?? 'brand',
  }
})
