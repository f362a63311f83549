/** Asks users on iOS whether the AI services may get their texts, each time until they agree. */
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showModal } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'
import { agreePrivacy } from '@/utils/privacy'
import { isIosApp } from '@/utils/systemInfo'

declare module '@/runtime/events' {
  interface AppEvents {
    showAIConsentDialog: { resolve(agreed: boolean): void; consumed?: boolean }
  }
}

const CONSENT_KEY = 'ai_data_sharing_consent_v3'

export const hasAiConsent = (): boolean => storage.get(CONSENT_KEY) === 'agreed'

function keepConsent(): void {
  agreePrivacy()
  storage.keep(CONSENT_KEY, 'agreed')
}

async function askWithModal(): Promise<boolean> {
  const { confirmed } = await showModal({
    title: translate('common.a_i_consent_dialog.ai_service_data_sharing_instructions'),
    content: [
      translate('ui.a_i_consent.in_order_to_generate_your_exclusive'),
      translate('ui.a_i_consent.minimax_has_signed_a_standard_data'),
      translate('ui.a_i_consent.for_detailed_terms_please_refer_to'),
      translate('common.a_i_consent_dialog.do_you_agree_to_authorize_this'),
    ].join(''),
    confirmText: translate('common.a_i_consent_dialog.agree_and_continue'),
    cancelText: translate('common.a_i_consent_dialog.disagree'),
  })
  return confirmed
}

/** Asks in the consent dialog of the current page, or in a plain dialog if no page takes the request. */
export async function requestAiConsent(): Promise<boolean> {
  const agreed = await new Promise<boolean>((resolve) => {
    const request = { resolve, consumed: false }
    appEvents.emit('showAIConsentDialog', request)
    if (!request.consumed) askWithModal().then(resolve, () => resolve(false))
  })
  if (agreed) keepConsent()
  return agreed
}

/**
 * Call this before any of the user's data goes to an AI service. If it resolves false, stop without a
 * message.
 */
export async function ensureAiConsent(): Promise<boolean> {
  if (!isIosApp()) return true
  if (!hasAiConsent()) return requestAiConsent()
  agreePrivacy()
  return true
}
