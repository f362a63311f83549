/** Saves an invoice in the downloads on Android, and opens it in a viewer on other phones. */
import type { FileSaveProgress } from '@/composables/files/fileProgress'
import { savePublicFile } from '@/composables/files/publicFiles'
import { translate } from '@/locales/translate'
import { hideLoading, showLoading } from '@/runtime/feedback'
import { downloadFile } from '@/runtime/http/downloadFile'
import { openDocument } from '@/runtime/media'
import { detectAppPlatform } from '@/utils/systemInfo'
import { formatDateTime } from '@/utils/time'

const LONGEST_NAME = 80

/** Turns "INV 2024/001" into "INV_2024001". */
export function sanitizeInvoiceFileName(name: string): string {
  const clean = name
    .replaceAll(/[/\\:*?"<>|]/g, '')
    .replaceAll(/[\s_]+/g, '_')
    .replaceAll(/^_|_$/g, '')
  return clean.slice(0, LONGEST_NAME) || `invoice_${Date.now()}`
}

export async function downloadInvoicePdf(
  url: string,
  fileName: string,
  onProgress: (at: FileSaveProgress) => void,
): Promise<void> {
  const stem = sanitizeInvoiceFileName(fileName)
  if (detectAppPlatform() === 'android') {
    await savePublicFile({
      url,
      displayName: `${stem}_${formatDateTime(Date.now(), 'YYYYMMDD_HHmmss')}.pdf`,
      mimeType: 'application/pdf',
      collection: 'download',
      // no time in the name, so that the same invoice is found again instead of saved twice
      dedupeKey: `invoice:${stem}.pdf`,
      onProgress,
    })
    return
  }
  showLoading(translate('profile.invoices.download_invoice'))
  try {
    const { path } = await downloadFile([url], 'application/pdf')
    await openDocument(path, { type: 'pdf', showMenu: true })
  } finally {
    hideLoading()
  }
}
