/** The person who invited the user, remembered until somebody signs in. */
import { readonly, ref } from 'vue'
import { storage } from '@/runtime/storage'

const KEY = 'qova_invite_uid'
const inviteUid = ref<string | null>(null)

function getInviteUid(): string | null {
  const stored = inviteUid.value || storage.get<string | number>(KEY)
  if (stored) inviteUid.value = String(stored)
  return inviteUid.value
}

function saveInviteUidToStorage(uid: string): void {
  storage.keep(KEY, uid)
  inviteUid.value = uid
}

/** Call this on pages that a shared link opens. Returns true when the link names an inviter. */
function extractAndStoreInviteUid(query: Record<string, unknown>): boolean {
  const uid = typeof query.invite_uid === 'string' ? query.invite_uid.trim() : ''
  if (uid) saveInviteUidToStorage(uid)
  return uid !== ''
}

function clearInviteUid(): void {
  storage.remove(KEY)
  inviteUid.value = null
}

/** Adds an inviter's id to a path: the given id, even an empty one, or the known id if none is passed. */
function generateInvitePath(path: string, ...named: [uid?: string | number | null]): string {
  const uid = String((named.length ? named[0] : inviteUid.value) ?? '').trim()
  if (!uid) return path
  const parameter = `invite_uid=${encodeURIComponent(uid)}`
  if (!path.trim()) return parameter
  return `${path}${/[?&]/.test(path) ? '&' : '?'}${parameter}`
}

const invite = {
  inviteUid: readonly(inviteUid),
  getInviteUid,
  saveInviteUidToStorage,
  extractAndStoreInviteUid,
  clearInviteUid,
  generateInvitePath,
}

export const useInvite = () => invite
