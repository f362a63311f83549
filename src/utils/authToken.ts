/** The bearer token of the signed-in user: the one fact that decides who is signed in. */
import { shallowRef } from 'vue'
import { createHandlers } from '@/runtime/handlers'
import { storage } from '@/runtime/storage'

const TOKEN_KEY = 'auth_token'

const userChanged = createHandlers()
const revision = shallowRef(0)

/** Empty while signed out. Computed values that read it follow each sign-in and sign-out. */
export function readAuthToken(): string {
  void revision.value
  const token = storage.get(TOKEN_KEY)
  return typeof token === 'string' ? token : ''
}

/** An empty token signs out. Fails when the phone cannot store it. */
export function writeAuthToken(token: string): void {
  const before = readAuthToken()
  if (token) storage.set(TOKEN_KEY, token)
  else storage.remove(TOKEN_KEY)
  if (token === before) return
  revision.value++
  userChanged.run()
}

/** For state that belongs to one user: runs whenever another one signs in, or nobody is left. */
export const onUserChanged = userChanged.add
