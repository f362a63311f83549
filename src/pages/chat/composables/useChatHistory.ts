/**
 * The loaded history of a page's conversation. Answers for a conversation that the page has left are
 * dropped.
 */
import { computed, ref, shallowRef } from 'vue'
import { historyCheckpoint } from '@/composables/chat/pendingTurns'
import { isActiveSession } from '@/composables/chat/useChatSession'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { ApiError } from '@/services/base/apiError'
import { sessionsApi } from '@/services/sessionsService'
import type { ChatMessage, HistorySnapshot } from '@/utils/chat/types'
import { asRecord, numberOf, type ServerRecord } from '@/utils/serverFields'
import { fetchHistoryWindow, PAGE_SIZE, readHistoryPage } from './chatHistoryWindow'
import { mapHistoryMessages } from './historyMessages'

/**
 * "missing": the server doesn't know the conversation. "dropped": the result is no longer needed, or
 * `onUnavailable` was called.
 */
export type HistoryLoad = 'loaded' | 'empty' | 'missing' | 'failed' | 'dropped'

interface HistoryHost {
  /** The conversation that the page shows. */
  sessionId(): string
  isShown(): boolean
  /** The song that the page was opened for. */
  focusSongId(): number | undefined
  /** Called when the conversation is gone or belongs to another user. */
  onUnavailable(status: 403 | 404): void
}

const idOfFirst = ([first]: ServerRecord[]) => numberOf(first?.id)

export function useChatHistory(host: HistoryHost) {
  const snapshot = shallowRef<HistorySnapshot>()
  const isLoading = ref(false)
  const hasMore = ref(false)
  const entryTargetId = ref('')
  let nextCursor: number | undefined
  let loadedSession = ''
  let isLoadingOlder = false
  /** The oldest message that was loaded. A reload goes back as far again. */
  let oldestMessageId: number | undefined
  let generation = 0

  const isShowing = (session: string) =>
    session !== '' && session === host.sessionId() && isActiveSession(session)

  function clear() {
    generation++
    snapshot.value = undefined
    hasMore.value = isLoading.value = false
    nextCursor = undefined
    loadedSession = ''
  }

  async function load({ isNew = false } = {}): Promise<HistoryLoad> {
    const session = host.sessionId()
    if (!session) return 'dropped'
    clear()
    const own = generation
    const recoveryCheckpoint = historyCheckpoint()
    const isCurrent = () => own === generation && isShowing(session)
    isLoading.value = true
    loadedSession = session
    try {
      const songId = host.focusSongId()
      const found = await fetchHistoryWindow(
        (...page) => sessionsApi.getMessages(session, ...page),
        { sessionId: session, songId, oldestMessageId, current: isCurrent },
      )
      if (!found) return 'dropped'
      const messages = await mapHistoryMessages(session, found.messages)
      if (!isCurrent()) return 'dropped'
      hasMore.value = found.has_more === true
      nextCursor = found.next_cursor ?? undefined
      oldestMessageId = idOfFirst(found.messages)
      entryTargetId.value = found.anchor ? `history-song-${found.anchor.song_id}` : ''
      const isSongMissing = songId !== undefined && !found.anchor
      const notice =
        found.notice ??
        (isSongMissing && translate('chat.chatdetail.no_results_found_for_this_song'))
      if (notice) showToast(notice)
      snapshot.value = { sessionId: session, messages, recoveryCheckpoint }
      return found.messages.length ? 'loaded' : 'empty'
    } catch (error) {
      if (!isCurrent()) return 'dropped'
      const { statusCode, errorKey, data } = error instanceof ApiError ? error : ({} as ApiError)
      const isUnknown = statusCode === 404 && asRecord(data).status === 404 && !errorKey
      if (isNew && isUnknown) return 'missing'
      if (statusCode === 404 || statusCode === 403) {
        host.onUnavailable(statusCode)
        return 'dropped'
      }
      console.warn('[ChatDetail] the history was not loaded', error)
      return 'failed'
    } finally {
      if (own === generation) isLoading.value = false
    }
  }

  /** Loads the next older page. Returns an empty list when there is none, or when loading fails. */
  async function loadOlder(): Promise<ChatMessage[]> {
    const session = loadedSession
    const own = generation
    if (!session || !hasMore.value || nextCursor === undefined || isLoadingOlder) return []
    isLoadingOlder = true
    const isCurrent = () => own === generation && isShowing(session)
    try {
      const answer = await sessionsApi.getMessages(session, PAGE_SIZE, nextCursor)
      if (!isCurrent()) return []
      const page = readHistoryPage(answer, session)
      const messages = await mapHistoryMessages(session, page.messages)
      if (!isCurrent()) return []
      const isStuck = page.next_cursor === nextCursor
      hasMore.value = page.has_more === true && !isStuck
      nextCursor = page.next_cursor ?? undefined
      oldestMessageId = idOfFirst(page.messages) ?? oldestMessageId
      return messages
    } catch (error) {
      console.warn('[ChatDetail] earlier messages were not loaded', error)
      return []
    } finally {
      isLoadingOlder = false
    }
  }

  return {
    snapshot: computed(() => snapshot.value),
    isLoading: computed(() => isLoading.value),
    hasMore: computed(() => hasMore.value),
    entryTargetId: computed(() => entryTargetId.value),
    load,
    loadOlder,
    clear,
    /** Shows a conversation that is known to be empty, with the turns that are still running. */
    showEmpty() {
      const sessionId = host.sessionId()
      snapshot.value = { sessionId, messages: [], recoveryCheckpoint: historyCheckpoint() }
    },
  }
}
