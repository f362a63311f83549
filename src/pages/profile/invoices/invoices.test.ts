/*
 * Checks how an invoice's name becomes a file name, and how a server path becomes a full download
 * address while a full address stays unchanged.
 */
import { expect, it, vi } from 'vitest'
import { buildAbsoluteDownloadUrl } from '@/services/invoiceApi'
import { sanitizeInvoiceFileName } from './downloadInvoicePdf'

it.each([
  ['INV 2024/001', 'INV_2024001'],
  ['__a  _b__', 'a_b'],
  ['x'.repeat(100), 'x'.repeat(80)],
  ['/\\:*', 'invoice_5'],
])('turns the invoice name %j into the file name %j', (name, file) => {
  // Fixes the time for '/\\:*', which loses all its characters and falls back to "invoice_5".
  vi.spyOn(Date, 'now').mockReturnValue(5)
  expect(sanitizeInvoiceFileName(name)).toBe(file)
})

it.each([
  ['HTTPS://other.example/a.pdf', 'HTTPS://other.example/a.pdf'],
  ['/files/a.pdf', 'https://api.qova.example/files/a.pdf'],
  ['', ''],
])('the download address for the path %j is %j', (path, url) =>
  expect(buildAbsoluteDownloadUrl(path)).toBe(url),
)
