/** Shows a sample certificate, from whichever of our hosts has it. */
import { currentLocale, translate } from '@/locales/translate'
import { previewImages, showToast } from '@/runtime/feedback'
import { getImageInfo } from '@/runtime/media'
import { logservClient } from '@/services/logserv'
import { buildEnv } from '@/utils/buildEnv'

const PATH = '/growth/blockchain/evidence_sample.jpg'

export async function showSampleCertificate(facts: Record<string, unknown>): Promise<void> {
  logservClient.track('evidence_sample_preview_click', facts)
  for (const host of [buildEnv.MEDIA_URL, buildEnv.H5_BASE_URL]) {
    // Browsers don't ask for pictures in the app's language.
    const address = `${host}${PATH}?lang=${currentLocale()}`
    try {
      await getImageInfo(address)
      return await previewImages([address])
    } catch (error) {
      console.warn('[Proof] no sample from', host, error)
    }
  }
  logservClient.track('evidence_sample_preview_fail', facts)
  showToast(translate('song_extra.cert_pay.sample_image_loading_failed_please_try'))
}
