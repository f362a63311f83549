/*
 * Leads one order through the states open, failed and closed, with each dialog confirmed at once.
 * The dialogs that were shown are the record of how often the user was asked.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { showModal } from '@/runtime/feedback'
import { paymentService } from '@/services/paymentService'
import { checkOrderStatus } from './checkOrderStatus'

vi.mock('@/runtime/feedback', async (original) => ({
  ...(await original<object>()),
  showModal: vi.fn<typeof showModal>(),
}))
afterEach(() => void vi.mocked(showModal).mockReset())

it('lets the user check an open order again, even after a failed check', async () => {
  // Each pass of the loop takes one status. The middle one makes the request fail, which must lead
  // to another question and not to a rejection.
  const statuses = ['open', 'unknown', 'closed']
  vi.spyOn(paymentService, 'getOrderStatus').mockImplementation(async () => {
    const status = statuses.shift()!
    if (status === 'unknown') throw new TypeError('fetch failed')
    return { status: 20000, data: { status } }
  })
  vi.spyOn(console, 'warn').mockReturnValue()
  // Confirming means "query again", so only the closed order ends the loop.
  vi.mocked(showModal).mockResolvedValue({ confirmed: true, text: '' })

  expect(await checkOrderStatus('Q1')).toBe('cancelled')
  const told = vi
    .mocked(showModal)
    .mock.calls.map(([{ title, confirmText }]) => [title, confirmText])
  expect(told).toEqual([
    ['Payment result to be confirmed', 'Query results'],
    ['Payment result to be confirmed', 'Query results'],
    ['Order has been closed', 'Got it'],
  ])
})
