/** Saves certificates in the phone's album. */
import { shallowReactive } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import type { EvidenceCertifiedWork } from '@/services/evidenceRecords'
import { logservClient } from '@/services/logserv'
import { saveImage } from '../files/saveImage'

const saving = shallowReactive(new Set<number>())

/**
 * Resolves with false if saving fails, or if the same certificate is already being saved. The record's id
 * identifies the file, so that the certificate's address isn't stored on the phone.
 */
export async function saveCertificate(
  recordId: number,
  image: string,
  name: string,
): Promise<boolean> {
  if (saving.has(recordId)) return false
  saving.add(recordId)
  try {
    return await saveImage(image, name, undefined, `evidence:${recordId}`)
  } finally {
    saving.delete(recordId)
  }
}

export const isSavingCertificate = (recordId: number): boolean => saving.has(recordId)

/** Saves certificates from a list. `page` and `facts` are added to its analytics events. */
export function useCertificateDownload(page: string, facts: Record<string, unknown> = {}) {
  async function save(work: EvidenceCertifiedWork): Promise<void> {
    const { record_id, song_id, certificate_image_urls: images } = work
    const [image] = images
    if (saving.has(record_id)) return
    if (!image) {
      return showToast(
        translate(
          'song_extra.evidence_certified_works.certificate_image_is_temporarily_unavailable',
        ),
      )
    }
    const title = work.title || work.preservation_id || translate('profile.work.works')
    const name = `${title}-${translate('song_extra.cert_result.deposit_certificate')}`
    const told = {
      source_page: page,
      entry_source: 'evidence_rights',
      ...facts,
      record_id,
      song_id,
    }
    logservClient.track('evidence_certified_work_download_click', told)
    const result = (await saveCertificate(record_id, image, name)) ? 'success' : 'failed'
    logservClient.track('evidence_certified_work_download_result', { ...told, result })
  }

  return { isSaving: isSavingCertificate, save }
}
