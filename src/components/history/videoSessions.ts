/** The user's conversations with the video director: loads them, and pins, renames or deletes one. */
import { tellFailure } from '@/composables/useAction'
import type { ListPage } from '@/composables/usePagedList'
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showActionSheet, showModal } from '@/runtime/feedback'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import {
  deleteVideoAgentSession,
  getVideoAgentSession,
  listVideoAgentSessions,
  renameVideoAgentSession,
  toggleVideoAgentSessionPin,
  type VideoAgentSession,
} from '@/services/videoAgent'

/** All sessions, or those with a finished film. */
export type VideoSessionView = 'history' | 'works'
/**
 * `loadVideoSessions` fills `id` from `session_id`, so both hold the same value.
 */
export type VideoSession = VideoAgentSession & { id: string }

/**
 * Pages count from 1: page 1 of 3 has more and page 3 of 3 has not. Without pagination the total
 * counts as 0, so loading stops. `id` is written onto the received session objects themselves, not
 * onto copies.
 */
export async function loadVideoSessions(
  view: VideoSessionView,
  page: number,
  pageSize: number,
): Promise<ListPage<VideoSession>> {
  const { list, pagination } = await listVideoAgentSessions(view, '', page, pageSize)
  return {
    list: (list ?? []).map((session) => Object.assign(session, { id: session.session_id })),
    hasMore: page < (pagination?.total_pages ?? 0),
  }
}

/**
 * A confirmed title of only blanks changes nothing, just like a cancelled dialog.
 */
async function rename({ session_id: id, title = '' }: VideoAgentSession) {
  const { confirmed, text } = await showModal({
    title: translate('profile.creation_history_tabs.rename_video_session'),
    input: { value: title, placeholder: title },
    confirmText: translate('common.save'),
  })
  if (confirmed && text.trim()) unwrap(await renameVideoAgentSession(id, text.trim()))
}

async function remove({ session_id: id }: VideoAgentSession) {
  const { confirmed } = await showModal({
    title: translate('profile.creation_history_tabs.delete_this_video_history'),
    content: translate('profile.creation_history_tabs.the_generated_background_audit_will_not'),
    confirmText: translate('common.delete'),
    confirmColor: 'var(--danger)',
  })
  if (!confirmed) return
  unwrap(await deleteVideoAgentSession(id))
  // Comes last, so listeners hear of the deletion only if neither the request nor `unwrap` threw.
  appEvents.emit('video:sessionDeleted', { sessionId: id })
}

/**
 * The service call toggles, so a second call would undo the first. `isDone` therefore reads the
 * session again and compares it with the state from before: if `is_pinned` was missing and is now
 * true, the two differ and the result is true. An unchanged state gives undefined, not false.
 */
export async function pinVideoSession({ session_id: id, is_pinned }: VideoAgentSession) {
  const isDone = async () => {
    const session = unwrap(await getVideoAgentSession(id))
    return Boolean(session.is_pinned) !== Boolean(is_pinned) || undefined
  }
  await surely(`pin film ${id} ${!is_pinned}`, () => toggleVideoAgentSessionPin(id), isDone)
}

/**
 * Offers the actions, runs the chosen one, and tells the user if it fails. Returns false when nothing was
 * chosen.
 */
export async function changeVideoSession(session: VideoAgentSession): Promise<boolean> {
  // A rejected sheet becomes -1, which matches no entry in the list of changes below. The labels
  // and that list must keep the same order.
  const choice = await showActionSheet([
    translate(session.is_pinned ? 'song.actions.unpin' : 'profile.guest_work.pin_top'),
    translate('chat.session_action.rename'),
    translate('common.delete'),
  ]).catch(() => -1)
  const change = [pinVideoSession, rename, remove][choice]
  if (!change) return false
  // The failure ends here, so the caller gets true after a failed change too, and also when the
  // user cancels the dialog of `rename` or `remove`.
  await change(session).catch((error: unknown) =>
    tellFailure(error, 'song.player.operation_failed_try_again_later'),
  )
  return true
}
