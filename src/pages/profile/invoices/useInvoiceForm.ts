/** The recipient of an invoice. Persons and companies each keep their own texts until the form is sent. */
import { reactive, ref } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { useAction } from '@/composables/useAction'
import { onLogout } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { invoiceApi, type InvoiceTitleType } from '@/services/invoiceApi'
import { keepTrying } from '@/utils/keepTrying'

/** Returns true if the orders need no invoice any more, else undefined. */
async function haveInvoice(orderIds: number[]): Promise<true | undefined> {
  const { list = [] } = unwrap(await invoiceApi.getOrders())
  // An order counts as open while it is listed and not marked unselectable. For orders 3 and 4,
  // the result is true if 3 is gone from the list and 4 has selectable false; a single open one
  // gives undefined.
  const isOpen = list.some(
    ({ id, selectable }) => selectable !== false && orderIds.includes(Number(id)),
  )
  return isOpen ? undefined : true
}

/**
 * Gives each title type its own object, so their texts never mix.
 */
const blank = () => ({ name: '', taxNo: '' })

export function useInvoiceForm(sent: () => void) {
  const type = ref<InvoiceTitleType>('personal')
  const words = reactive({ personal: blank(), company: blank() })
  // Puts new objects in place of the old ones, which matters to a running fill.
  const clear = () => void Object.assign(words, { personal: blank(), company: blank() })
  onLogout(clear)

  /** Fills empty fields with the names and tax numbers that the server has saved. */
  const fill = keepTrying('[Invoices] the saved titles', async () => {
    // Taken before the request: if clear runs meanwhile, the late answer lands in the discarded
    // objects and not in the emptied form.
    const { personal, company } = words
    const saved = unwrap(await invoiceApi.getTitles())
    for (const [title, own] of [
      [saved?.personal_normal, personal],
      [saved?.company_normal, company],
    ] as const) {
      // Text that the user typed while the request ran is kept.
      own.name ||= title?.title_name ?? ''
      own.taxNo ||= title?.tax_no ?? ''
    }
  })

  const { run: submit, isBusy } = useAction(
    async (orderIds: number[]) => {
      // Reads the chosen type at the time of submitting; texts of the other type are left out.
      const { name, taxNo } = words[type.value]
      const isCompany = type.value === 'company'
      if (!name.trim()) {
        return showToast(translate('profile.invoices.please_fill_in_the_invoice_header'))
      }
      if (isCompany && !taxNo.trim()) {
        return showToast(translate('profile.invoices.please_fill_in_the_taxpayer_identification'))
      }
      // A person's tax number is sent as '', even if fill has put a saved one into the form.
      const application = {
        order_ids: orderIds,
        invoice_type: 'normal',
        title_type: type.value,
        title_name: name.trim(),
        tax_no: isCompany ? taxNo.trim() : '',
      } as const
      // The last callback asks the server whether the orders still need an invoice, so a request
      // whose answer was lost can be recognized as done.
      await surely(
        `invoice for ${orderIds}`,
        () => invoiceApi.create(application),
        () => haveInvoice(orderIds),
      )
      showToast(translate('profile.invoices.application_has_been_submitted'), { icon: 'success' })
      // Not reached after a failure, so the texts stay for another try.
      clear()
      sent()
    },
    'settings.feedback.submission_failed',
    (text, failure) => {
      // Stays silent if renewSession deals with the failure.
      if (!renewSession(failure)) showToast(text)
    },
  )

  return { type, words, fill, submit, isBusy }
}
