/** Translates the server's texts about orders and invoices. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { InvoiceableOrder, InvoiceRequest } from '@/services/invoiceApi'
import { isPaymentMethod, paymentMethods } from '@/services/payments/methods'
import { numberOf } from '@/utils/serverFields'

/** Returns "¥ 86.00". */
export const invoiceAmount = (amount: unknown): string => `¥ ${(numberOf(amount) ?? 0).toFixed(2)}`

/**
 * An empty name counts as missing, so the next one is tried.
 */
export const orderName = ({ product_name_display, product_name }: InvoiceableOrder): string =>
  product_name_display || product_name || translate('profile.invoices.qova_order')

/** Ways to pay that only orders know, or name differently. */
const methods: Record<string, PlainMessageKey> = {
  wechat_mp: 'profile.invoices.wechat_applet',
  wechat_virtual: 'profile.invoices.mini_program_virtual_payment',
  apple: 'profile.invoices.apple_in_app_purchase',
  douyin: paymentMethods.douyin_app.name,
}
/**
 * The table above goes before the shared payment methods, so "douyin" gets the name of douyin_app.
 * A code that neither knows is shown as it came, and an empty one as "-".
 */
export function methodName(method = ''): string {
  const name = methods[method] ?? (isPaymentMethod(method) && paymentMethods[method].name)
  return name ? translate(name) : method || '-'
}

/**
 * The text and the colour tone for each status known here.
 */
const statuses = {
  pending: { key: 'settings.feedback.pending', tone: 'warning' },
  processing: { key: 'chat.attachment_preview.processing', tone: 'brand' },
  issued: { key: 'profile.invoices.invoice_issued', tone: 'success' },
  rejected: { key: 'profile.invoices.rejected', tone: 'danger' },
  cancelled: { key: 'profile.invoices.cancelled', tone: 'plain' },
} as const

/**
 * A status that isn't in the table keeps the server's word in a plain tone, so a new one still
 * shows something.
 */
export function invoiceStatus({ status }: InvoiceRequest) {
  const known = statuses[status as keyof typeof statuses]
  return known
    ? { text: translate(known.key), tone: known.tone }
    : { text: status, tone: 'plain' as const }
}

/**
 * An existing number is shown whatever the status. Without one, an issued invoice says that the
 * number is still being registered, and other invoices show "-".
 */
export function invoiceNumber({ invoice_no, status }: InvoiceRequest): string {
  if (invoice_no) return invoice_no
  return status === 'issued'
    ? translate('profile.invoices.financial_supplementary_registration_is_in_progress')
    : '-'
}
