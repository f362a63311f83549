/** The recipient of an invoice. Persons and companies each keep their own texts until the form is sent. */
import { reactive, ref } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { useAction } from '@/composables/useAction'
import { onLogout } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { unwrap } from '@/services/base/unwrap'
import { invoiceApi, type InvoiceTitleType } from '@/services/invoiceApi'

const blank = () => ({ name: '', taxNo: '' })

export function useInvoiceForm(sent: () => void) {
  const type = ref<InvoiceTitleType>('personal')
  const words = reactive({ personal: blank(), company: blank() })
  const clear = () => void Object.assign(words, { personal: blank(), company: blank() })
  onLogout(clear)

  /** Fills empty fields with the names and tax numbers that the server has saved. */
  async function fill(): Promise<void> {
    const { personal, company } = words
    try {
      const saved = unwrap(await invoiceApi.getTitles())
      for (const [title, own] of [
        [saved?.personal_normal, personal],
        [saved?.company_normal, company],
      ] as const) {
        own.name ||= title?.title_name ?? ''
        own.taxNo ||= title?.tax_no ?? ''
      }
    } catch (error) {
      console.warn('[Invoices] no saved titles', error)
    }
  }

  const { run: submit, isBusy } = useAction(
    async (orderIds: number[]) => {
      const { name, taxNo } = words[type.value]
      const isCompany = type.value === 'company'
      if (!name.trim()) {
        return showToast(translate('profile.invoices.please_fill_in_the_invoice_header'))
      }
      if (isCompany && !taxNo.trim()) {
        return showToast(translate('profile.invoices.please_fill_in_the_taxpayer_identification'))
      }
      unwrap(
        await invoiceApi.create({
          order_ids: orderIds,
          invoice_type: 'normal',
          title_type: type.value,
          title_name: name.trim(),
          tax_no: isCompany ? taxNo.trim() : '',
        }),
      )
      showToast(translate('profile.invoices.application_has_been_submitted'), { icon: 'success' })
      clear()
      sent()
    },
    'settings.feedback.submission_failed',
    (text, failure) => {
      if (!renewSession(failure)) showToast(text)
    },
  )

  return { type, words, fill, submit, isBusy }
}
