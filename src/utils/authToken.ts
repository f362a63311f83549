/** The bearer token of the signed-in user. It alone decides who is signed in. */
import { shallowRef } from 'vue'
import { createHandlers } from '@/runtime/handlers'
import { storage } from '@/runtime/storage'

const TOKEN_KEY = 'auth_token'

/** The token if the phone's storage is full. It is lost when the app is closed. */
let unstored = ''
const userChanged = createHandlers()
const revision = shallowRef(0)
let changes = 0

/** Empty while signed out. Computed values that read it follow each sign-in and sign-out. */
export function readAuthToken(): string {
  void revision.value
  const token = storage.get(TOKEN_KEY)
  return typeof token === 'string' ? token : unstored
}

/** An empty token signs out. */
export function writeAuthToken(token: string): void {
  const before = readAuthToken()
  storage.remove(TOKEN_KEY) // if the storage is full, the old token would stay
  if (token) storage.keep(TOKEN_KEY, token)
  unstored = storage.get(TOKEN_KEY) ? '' : token
  if (token === before) return
  revision.value = ++changes
  userChanged.run()
}

/** Call it before a request. The result then tells whether the answer is still for the same user. */
export function asSameUser(): () => boolean {
  const asked = changes
  return () => changes === asked
}

/**
 * Runs whenever another user signs in or the last one signs out. Use it to clear state that belongs to one
 * user.
 */
export const onUserChanged = userChanged.add
