/** The price of songs, for the buttons that order them. */
import { translate } from '@/locales/translate'
import { useConfig } from '../useConfig'

const STANDARD_COST = 50

/** Uses the standard price if the setting is missing or broken. */
const priceOf = (value: unknown, standard: number) => {
  const price = Number(value ?? NaN)
  return Number.isFinite(price) && price >= 0 ? price : standard
}

/** Returns the price in credits. A voice of the user's own costs more. */
export function draftCost(hasOwnVoice: boolean): number {
  const { globalConfig, vipFeatures } = useConfig()
  const { credit_per_creation } = globalConfig.value.invite_registration_rewards ?? {}
  const extra = vipFeatures.value.customVoice.generation_extra_credit_cost
  return priceOf(credit_per_creation, STANDARD_COST) + (hasOwnVoice ? priceOf(extra, 0) : 0)
}

/** "Retry · 20 credits" */
export const withCost = (action: string, hasOwnVoice: boolean): string =>
  translate('chat.video_link.action_cost', { action, credits: draftCost(hasOwnVoice) })
