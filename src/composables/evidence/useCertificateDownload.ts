/** Puts certificates into the phone's album: one at a time for each record. */
import { shallowReactive } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import type { EvidenceCertifiedWork } from '@/services/evidenceRecords'
import { saveImage } from '../files/saveImage'
import { useLogserv } from '../useLogserv'

const saving = shallowReactive(new Set<number>())

/** `page` and `facts` go with its events. */
export function useCertificateDownload(page: string, facts: Record<string, unknown> = {}) {
  const { track } = useLogserv()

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
    const told = {
      source_page: page,
      entry_source: 'evidence_rights',
      ...facts,
      record_id,
      song_id,
    }
    saving.add(record_id)
    track('evidence_certified_work_download_click', told)
    try {
      const result = (await saveImage(image)) ? 'success' : 'failed'
      track('evidence_certified_work_download_result', { ...told, result })
    } finally {
      saving.delete(record_id)
    }
  }

  return { isSaving: (recordId: number): boolean => saving.has(recordId), save }
}
