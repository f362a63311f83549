/** Lets `waitFor` and `waitUntil` wait longer, for busy machines. Vitest has no setting for it. */
import { vi } from 'vitest'

const PATIENCE = 20_000
const { waitFor, waitUntil } = vi

vi.waitFor = (work, options) => waitFor(work, patient(options))
vi.waitUntil = (work, options) => waitUntil(work, patient(options))

function patient(options: Parameters<typeof waitFor>[1]) {
  return typeof options === 'number' ? options : { timeout: PATIENCE, ...options }
}
