/**
 * The identity that certificates name. Only this file holds it, in memory and for its owner. Nothing
 * of it is stored, logged or put into an address.
 */
import { readonly, type Ref, shallowRef } from 'vue'
import type { ApiError } from '@/services/base/apiError'
import { unwrap } from '@/services/base/unwrap'
import { type Papers, verificationApi } from '@/services/evidenceApi'
import { readVerification, type RealNameVerification } from '@/services/evidenceRecords'
import { asSameUser } from '@/utils/authToken'
import { latestOnly } from '@/utils/latestOnly'
import { asRecord } from '@/utils/serverFields'
import { onLogout } from '../useAuth'

const identity = shallowRef<RealNameVerification>()
const begin = latestOnly()

onLogout(() => {
  begin()
  identity.value = undefined
})

function take(verification: unknown): void {
  if (!verification) return
  begin() // drops the answers to earlier requests, which don't contain this yet
  identity.value = readVerification(verification)
}

async function load(): Promise<void> {
  const isLatest = begin()
  const found = unwrap(await verificationApi.getVerification())
  if (isLatest()) identity.value = found
}

/** Returns false if the server refuses without a reason, or the user has signed out. */
async function submit(papers: Papers): Promise<boolean> {
  const isSameUser = asSameUser()
  const answered = unwrap(await verificationApi.submitVerification(papers))
  if (!isSameUser() || !answered.is_verified) return false
  take(answered)
  return true
}

/** Logs a failure without the server's message, which may repeat the typed data. */
export function warnOfPapers(event: string, failure: unknown): void {
  const { status, errorKey } = asRecord(failure) as Partial<ApiError>
  console.warn(`[Identity] ${event}`, status ?? 'no answer', errorKey ?? '')
}

const holder = {
  identity: readonly(identity) as Readonly<Ref<RealNameVerification | undefined>>,
  load,
  take,
  submit,
}

export const useIdentity = () => holder
