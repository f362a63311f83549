/** The id of this installation for the server. */
import { storage } from '@/runtime/storage'

const INSTALL_KEY = 'qova_install_id'
const IDENTITY_KEY = 'qova_device_identity_id'

function readText(key: string): string {
  const text = storage.get(key)
  return typeof text === 'string' ? text : ''
}

export function getInstallId(): string {
  const stored = readText(INSTALL_KEY)
  if (stored) return stored
  const id = `install_${crypto.randomUUID()}`
  storage.keep(INSTALL_KEY, id)
  return id
}

/** Returns the id that the server has given this phone; empty as long as there is none. */
export function getStoredIdentityId(): string {
  return readText(IDENTITY_KEY)
}
