/**
 * Opens a conversation from a link. Several chat pages can lie above each other while sharing one store: the
 * top page uses it, and a page that comes back takes it over again.
 */
import { computed, getCurrentScope, ref, shallowRef, watch } from 'vue'
import {
  completeHistory,
  isFirstTurnPending,
  unansweredQuestion,
} from '@/composables/chat/pendingTurns'
import { getRemixReferenceSnapshot, setReferencedSong } from '@/composables/chat/quotedSong'
import {
  forgetUnsent,
  joinUnsent,
  lostWords,
  type UnsentWords,
} from '@/composables/chat/unsentWords'
import '@/composables/chat/sessionList'
import { cancelCurrentRequest } from '@/composables/chat/runTurn'
import { isSessionRequesting } from '@/composables/chat/sessionRequests'
import { useChat } from '@/composables/chat/useChat'
import { useChatHandlers } from '@/composables/chat/useChatHandlers'
import { isActiveSession, useChatSession } from '@/composables/chat/useChatSession'
import { takeFirstTurn } from '@/composables/chat/firstTurns'
import { useChatSongDownloadEntry } from '@/composables/chatCards/songDownloadEntry'
import { mayAct } from '@/composables/renewSession'
import { useAuth } from '@/composables/useAuth'
import { useLoginPrompt } from '@/composables/navigation/useOwnPage'
import { useTimedLeave } from '@/composables/navigation/useTimedLeave'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { appEvents } from '@/runtime/events'
import { onPageLoad, onPageShow, usePage } from '@/runtime/lifecycle'
import { unwrap } from '@/services/base/unwrap'
import { sessionsApi } from '@/services/sessionsService'
import type { HistorySnapshot } from '@/utils/chat/types'
import { registerConversation } from './openConversation'
import { readQuotedSong } from './quotedSongOfLink'
import { useChatHistory } from './useChatHistory'
import { readAttachments, type WaitingWords } from './waitingWords'

export interface FirstTurn extends WaitingWords {
  requestId: string
}

/** Duration of the toast that says why the page closes, and delay until it does, in ms. */
const READ_MS = 1_800
const LEAVE_MS = 900

/** @param land follows a friend's link; returns true if it leads elsewhere */
export function useChatPage(land: (query: Record<string, string>, path: string) => boolean) {
  const { isVisible, route } = usePage()
  const chat = useChat()
  const { setSessionId } = useChatSession()
  const { captureUserReply, resumePendingTurn } = useChatHandlers()
  const { currentUser, isAway, loadUser } = useAuth()
  const { refresh: refreshDownloadEntry } = useChatSongDownloadEntry()
  const leaveSoon = useTimedLeave()
  const scope = getCurrentScope()

  const sessionId = ref('')
  /** False if the page may begin a new conversation instead of showing a stored one. */
  const isDetailMode = ref(true)
  const isOpening = ref(true)
  const hasFailed = ref(false)
  /** The first turn, sent without a tap on this page. It is shown from here until the store has it. */
  const firstTurn = shallowRef<FirstTurn>()
  const waitingWords = shallowRef<WaitingWords>()
  let focusSongId: number | undefined
  /** True if the page was opened to show a conversation, which only its user can read. */
  let isStored = false
  useLoginPrompt(() => isStored && !history.snapshot.value)

  const history = useChatHistory({
    sessionId: () => sessionId.value,
    isShown: () => isVisible.value,
    focusSongId: () => focusSongId,
    onUnavailable(status) {
      chat.resetChat()
      leaveRecord(
        status === 404
          ? 'chat.chatdetail.the_creation_record_has_been_deleted'
          : 'chat.chatdetail.unable_to_access_this_creative_record',
      )
    },
  })

  const isFree = () => isVisible.value && isActiveSession(sessionId.value)
  const isLoading = computed(() => isOpening.value || history.isLoading.value)
  let shown: HistorySnapshot | undefined
  watch(
    () => isFree() && !isLoading.value && history.snapshot.value,
    (snapshot) => {
      if (!snapshot || snapshot === shown || snapshot.sessionId !== sessionId.value) return
      shown = snapshot
      const { messages, recoveryCheckpoint } = snapshot
      const owner = currentUser.value?.id
      chat.messages.value = completeHistory(owner, sessionId.value, messages, recoveryCheckpoint)
      const question = unansweredQuestion(chat.messages.value)
      if (question) void resumePendingTurn(sessionId.value, question)
    },
  )

  // The user's messages in this conversation that never reached the server.
  const lost = () => {
    const { sessionId: session, messages } = history.snapshot.value ?? {}
    const words = lostWords(session && currentUser.value?.id).filter(
      (one) => one.sessionId === session && one.id !== firstTurn.value?.requestId,
    )
    return { words, messages }
  }
  watch(lost, ({ words, messages = [] }) => {
    const isHeard = ({ id, isReturned }: UnsentWords) =>
      !isReturned && messages.some(({ requestId }) => requestId === id)
    for (const { id } of words.filter(isHeard)) forgetUnsent(id)
    const unsent = joinUnsent(words.filter((one) => !isHeard(one)))
    if (unsent) waitingWords.value = unsent
  })

  function show(session: string) {
    sessionId.value = session
    setSessionId(session)
  }

  function leaveRecord(reason: PlainMessageKey = 'song.actions.creation_record_deleted') {
    showToast(translate(reason), { duration: READ_MS })
    leaveSoon(LEAVE_MS)
  }

  /** Quotes the song that this page was opened to remake. Does nothing on other pages. */
  let quoteSong = () => {}

  async function loadHistory({ isNew = false } = {}) {
    hasFailed.value = false
    const outcome = await history.load({ isNew })
    hasFailed.value = outcome === 'failed'
    return outcome
  }

  async function openRecord(session: string) {
    show(session)
    try {
      const { available } = unwrap(await sessionsApi.checkAvailability(session))
      if (available) await loadHistory()
      else leaveRecord()
    } catch (error) {
      console.warn('[ChatDetail] the conversation could not be looked up', error)
      hasFailed.value = true
    }
  }

  /** Puts a turn that wasn't sent into the composer, so that its text isn't lost. */
  function giveBack({ text, attachments, requestId }: FirstTurn, reason?: PlainMessageKey) {
    firstTurn.value = undefined
    waitingWords.value = { text, attachments, id: requestId }
    if (reason) showToast(translate(reason))
  }

  /** Resolves when this page and its conversation are on top. */
  const untilFree = () =>
    new Promise<void>((resolve) => {
      if (isFree()) return resolve()
      scope?.run(() => watch(isFree, () => resolve(), { once: true }))
    })

  /**
   * Sends the first turn, which the user wrote on another page. Waits while this page is covered, but for no
   * history, as the conversation is new.
   */
  async function sendFirstTurn(turn: FirstTurn): Promise<void> {
    firstTurn.value = turn
    const forget = () => void (firstTurn.value = undefined)
    await untilFree()
    const user = currentUser.value ?? (await loadUser())
    if (!user) {
      return giveBack(
        turn,
        mayAct() ? 'chat.composer.unable_check_credits_try_again_later' : undefined,
      )
    }
    const isSameUser = () => currentUser.value?.id === user.id || isAway(user.id)
    await untilFree()
    if (!isSameUser()) return forget()
    const send = captureUserReply(sessionId.value, { recoverOnReentry: true })
    const text = turn.text || translate('chat.creation.attachment_only_prompt')
    void send(text, turn.attachments, undefined, turn.requestId).then((outcome) => {
      forget()
      if (outcome === 'refused' && isSameUser()) giveBack(turn)
    })
  }

  /**
   * Puts a link's text into the composer without sending it: the user may not have written it, and a turn can
   * cost credits.
   */
  async function keepForUser(words: WaitingWords, requestId?: string) {
    const outcome = sessionId.value ? await history.load({ isNew: true }) : 'empty'
    if (!sessionId.value) show(crypto.randomUUID())
    if (outcome === 'dropped') return
    const owner = currentUser.value?.id
    if (owner && requestId && isFirstTurnPending(owner, sessionId.value, requestId)) {
      if (outcome === 'missing') history.showEmpty() // the page shows the running turn by itself
      return
    }
    const wasSent = history.snapshot.value?.messages.some((known) => known.requestId === requestId)
    if (!requestId || !wasSent) waitingWords.value = words
  }

  async function remake(query: Record<string, string>) {
    const quoted = await readQuotedSong(query)
    if (!quoted) return leaveRecord('chat.chatdetail.failed_to_obtain_data')
    const { song, profile, coverType, prompt } = quoted
    quoteSong = () => setReferencedSong(song, profile, coverType, sessionId.value)
    quoteSong()
    if (prompt) waitingWords.value = { text: prompt, attachments: [] }
  }

  /** Loads the conversation again. The server doesn't know it if nothing has been sent yet. */
  async function loadAgain() {
    const outcome = await loadHistory({ isNew: !isDetailMode.value })
    if (outcome === 'missing') history.showEmpty()
    else if (outcome !== 'empty') return
    const isUnsent = !isSessionRequesting(sessionId.value)
    if (isUnsent && getRemixReferenceSnapshot(sessionId.value)) quoteSong()
  }

  async function open(query: Record<string, string>) {
    if (land(query, route)) return
    const session = query.id?.trim() || query.sessionId?.trim() || ''
    const words = { text: query.prompt ?? '', attachments: readAttachments(query.attachments) }
    const hasWords = words.text !== '' || words.attachments.length > 0
    const requestId = query.initialRequestId || session
    if (/^[1-9]\d*$/.test(query.focusSongId ?? '')) focusSongId = Number(query.focusSongId)
    isDetailMode.value = query.source !== 'index' && query.chat_type !== 'cover' && !hasWords
    if (query.chat_type === 'cover' && query.songId) {
      show(session || crypto.randomUUID())
      await remake(query)
    } else if (hasWords && takeFirstTurn(requestId)) {
      show(session || crypto.randomUUID())
      await sendFirstTurn({ ...words, requestId })
    } else if (hasWords) {
      if (session) show(session)
      await keepForUser(words, requestId)
    } else if (session) {
      isStored = true
      if (query.source === 'index') await openRecord(session)
      else {
        show(session)
        await loadHistory()
      }
    } else if (!isDetailMode.value) show(crypto.randomUUID())
  }

  registerConversation(usePage().id, () => sessionId.value)
  /**
   * The server doesn't answer in a deleted conversation, so a new one starts. The text in the composer is
   * kept.
   */
  appEvents.on('chat:sessionDeleted', ({ sessionId: deleted }) => {
    if (deleted !== sessionId.value) return
    const isCovered = !isFree()
    if (!isCovered) cancelCurrentRequest()
    firstTurn.value = undefined
    isDetailMode.value = false
    sessionId.value = crypto.randomUUID()
    if (isCovered) return // the new conversation starts when the page is back
    chat.resetChat()
    setSessionId(sessionId.value)
    history.showEmpty()
  })

  chat.resetChat() // removes another page's messages
  onPageLoad(async (query) => {
    try {
      await open(query)
    } finally {
      isOpening.value = false
    }
  })

  onPageShow(() => {
    void loadUser()
    void refreshDownloadEntry()
    if (!sessionId.value) return
    const wasTaken = !isActiveSession(sessionId.value)
    if (wasTaken) {
      chat.resetChat()
      setSessionId(sessionId.value)
    }
    const isBeginning = firstTurn.value !== undefined
    if (!isBeginning && (wasTaken || hasFailed.value)) void loadAgain()
  })

  return {
    sessionId,
    isActive: computed(isFree),
    isDetailMode,
    isLoading,
    hasFailed,
    firstTurn,
    waitingWords,
    history,
    retry: () => void loadAgain(),
  }
}
