/**
 * The controls above the composer: they choose the song that the next one builds on, and open a new
 * conversation for a finished song.
 */
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { clearRemixReferenceSnapshot, setReferencedSong } from '@/composables/chat/quotedSong'
import { isRequesting } from '@/composables/chat/turnScope'
import { useChat } from '@/composables/chat/useChat'
import { useMusicContinuation } from '@/composables/creationSource/useMusicContinuation'
import { appEvents } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import { hideKeyboard } from '@/runtime/keyboard'
import { buildUrl } from '@/runtime/navigation'
import { failureText } from '@/services/base/refusal'
import { openPage } from '@/services/openPage'
import { hasContinuationSources, sourceSongId } from '@/utils/chat/sourceKeys'
import type { ChatMessage, CreationPlan } from '@/utils/chat/types'
import { asRecord, isSameId } from '@/utils/serverFields'

/**
 * Keeps one panel at a time, `mode` or `fork`, for the conversation that the host names. A watcher
 * loads what the next song can build on whenever the place changes, artifacts appear or a turn
 * ends; `choose` and `confirmFork` then act on it through `run`, which holds `isBusy`. Work that
 * awaits takes a check from `watchPlace` first and uses it before touching the screen, because the
 * user may have moved on meanwhile. `generation` is the shared counter that makes such checks
 * fail.
 */
interface Host {
  sessionId(): string
  isActive(): boolean
  userId(): string | number | undefined
  focusComposer(): void
}

const leansOnSound = ({ audio_url, melody_reference_id }: CreationPlan) =>
  Boolean(audio_url || melody_reference_id)

/** True if the conversation contains something that the next song could build on, such as a song or a recording. */
const hasCreationArtifacts = (messages: ChatMessage[]): boolean =>
  messages.some(({ role, type, data }) => {
    // Messages of the user never count, even if they carry data.
    if (role === 'user' || !data) return false
    const { tpl, task_id, preparation_id, continuation, plans } = asRecord(data)
    if (type === 'music_queue') return Boolean(task_id)
    if (type === 'melody_preparation') return Boolean(preparation_id)
    if (tpl === 'creation_source_selector' || continuation?.draft_id) return true
    if (tpl !== 'plan_selector' && tpl !== 'lyrics_viewer') return false
    // Plans and lyrics count only if they lean on sound, either in the card itself or in one of
    // its plans. Text alone is nothing to build on.
    return leansOnSound(data as CreationPlan) || (Array.isArray(plans) && plans.some(leansOnSound))
  })

export function useContinuationControls(host: Host) {
  const { messages } = useChat()
  const { contexts, enabled, initialize, refresh, select, fork } = useMusicContinuation()
  const panel = ref<'mode' | 'fork'>()
  const isBusy = ref(false)
  const forkTarget = shallowRef<{ taskId: number; sessionId?: string }>()
  let generation = 0
  // Makes the checks of work that is still pending fail once the owner is gone.
  onScopeDispose(() => generation++)

  const sid = host.sessionId
  const context = computed(() => contexts.value[sid()])
  const hasArtifacts = computed(() => hasCreationArtifacts(messages.value))
  /** True if the conversation has songs. Used until the list of sources has loaded. */
  const hasSongs = computed(() =>
    messages.value.some(({ type, data }) => type === 'music_queue' && asRecord(data).task_id),
  )
  const isAvailable = computed(
    () => enabled.value && (context.value ? hasContinuationSources(context.value) : hasSongs.value),
  )
  const isFree = () => !isBusy.value && !isRequesting.value

  /** Returns a check that tells whether the screen still shows the same conversation. */
  function watchPlace(): () => boolean {
    // The session alone isn't enough: after going from A to B and back to A the id is the same,
    // but `generation` has moved on. The session and `isActive` are still compared directly,
    // because the watcher that raises `generation` runs slightly after they change.
    const own = generation
    const session = sid()
    return () => host.isActive() && own === generation && session === sid()
  }
  function tell(error: unknown, isCurrent: () => boolean) {
    console.warn('[Continuation] a step failed', error)
    const standard = 'ui.notifications.unable_to_continue_right_now_please_try'
    if (isCurrent()) showToast(failureText(error, standard))
  }

  function close() {
    // A fork that is being made keeps its panel and target, so a turn that starts meanwhile can't
    // close them.
    if (panel.value === 'fork' && isBusy.value) return
    panel.value = undefined
    forkTarget.value = undefined
  }

  let place = ''
  watch(
    () => [sid(), host.isActive(), host.userId(), hasArtifacts.value, isRequesting.value] as const,
    async ([session, isActive, userId, , isRunning]) => {
      // Artifacts and the running turn are left out on purpose. A change in them loads the sources
      // again but doesn't invalidate work that is under way.
      const here = `${session} ${isActive} ${userId}`
      if (here !== place) {
        place = here
        generation++
        // Must come before `close()`, which refuses to close the fork panel while `isBusy` is set.
        isBusy.value = false
        close()
      }
      if (isRunning) close()
      if (!isActive) return
      const isCurrent = watchPlace()
      await initialize(userId)
      // Everything is read again, since it may have changed during `initialize`. Nothing is lost
      // by stopping during a turn: its end changes `isRequesting` and runs the watcher again.
      if (!isCurrent() || isRequesting.value || !hasArtifacts.value || !enabled.value) return
      await refresh(session).catch((error: unknown) => {
        console.warn('[Continuation] what the next song builds on is unknown', error)
      })
    },
    { immediate: true },
  )

  function open() {
    if (!isAvailable.value || !isFree()) return
    hideKeyboard()
    panel.value = 'mode'
    const isCurrent = watchPlace()
    // The panel is already open with the context known so far, and the refresh updates it. A
    // failure is shown only if the user is still here.
    refresh(sid(), true).catch((error: unknown) => tell(error, isCurrent))
  }

  /** Removes the quoted song, which the choice replaces. */
  function dropQuote(session: string) {
    setReferencedSong(null)
    clearRemixReferenceSnapshot(session)
  }

  async function run(work: (isCurrent: () => boolean) => Promise<void>) {
    const own = generation
    const isCurrent = watchPlace()
    isBusy.value = true
    try {
      await work(isCurrent)
    } catch (error) {
      tell(error, isCurrent)
    } finally {
      // Compares `generation` alone. After a change of place the watcher has already reset
      // `isBusy`, and a newer run may have set it again, which this older one must not clear.
      if (own === generation) isBusy.value = false
    }
  }

  /** Expects a `key` as in the options of `ContinuationPanel`. */
  async function choose(key: string) {
    if (!isFree()) return
    // Splits at the first colon only, so the id may contain colons: 'song:42' gives 'song' and
    // '42', 'score:a:b' gives 'score' and 'a:b', and 'new' leaves the id empty.
    const [kind, id = ''] = key.split(/:(.*)/s)
    const audioReference = context.value?.state?.audio_references?.find(({ media_id }) =>
      isSameId(media_id, id),
    )
    // With any other kind, the id has to match the `media_id` of an audio reference in the
    // context; otherwise the key is ignored.
    const isKnown = ['new', 'score', 'song'].includes(kind!)
    if (!isKnown && !audioReference) return
    await run(async (isCurrent) => {
      const session = sid()
      await select(session, {
        intent: kind === 'new' ? 'new' : 'revise',
        referenceKind: 'style',
        ...(kind === 'song' && { sourceSongId: Number(id) }),
        ...(kind === 'score' && { melodyReferenceId: id }),
        ...(!isKnown && { sourceAudio: audioReference }),
      })
      // The selection is made for `session` even if the user has left. The quote, the panel and
      // the focus belong to the screen, so they are left alone then.
      if (!isCurrent()) return
      dropQuote(session)
      close()
      host.focusComposer()
    })
  }

  // Stricter than `isAvailable`, which songs in the messages can satisfy before the context has
  // loaded: without a matching candidate the answer is false.
  const canFork = (taskId: unknown): boolean =>
    isAvailable.value &&
    Boolean(taskId) &&
    (context.value?.candidates ?? []).some(({ task_id }) => isSameId(task_id, taskId))

  function startFork(taskId: unknown) {
    if (!host.isActive() || !isFree() || !canFork(taskId)) return
    hideKeyboard()
    forkTarget.value = { taskId: Number(taskId) }
    panel.value = 'fork'
  }

  async function confirmFork() {
    const target = forkTarget.value
    if (!host.isActive() || panel.value !== 'fork' || !target || !isFree()) return
    await run(async (isCurrent) => {
      // A retry after a failed opening opens the same conversation.
      target.sessionId ??= (await fork(sid(), target.taskId)).session_id
      // The new conversation exists by now, but it isn't opened if the user has left. If opening
      // fails, the lines below are skipped, so the panel and the target with its `sessionId`
      // remain for a retry.
      if (!isCurrent()) return
      await openPage(buildUrl('/pages/chat/chatdetail', { sessionId: target.sessionId }))
      panel.value = undefined
      forkTarget.value = undefined
    })
  }

  appEvents.on('music:continuation-refresh', ({ sessionId }) => {
    if (!host.isActive() || sessionId !== sid() || !hasArtifacts.value) return
    const isCurrent = watchPlace()
    refresh(sessionId, true)
      .then((now) => {
        // Any intent but 'auto' is a definite choice, which replaces the quoted song just as
        // `choose` does.
        if (now?.state && now.state.intent !== 'auto' && isCurrent()) dropQuote(sessionId)
      })
      .catch((error: unknown) => console.warn('[Continuation] not refreshed', error))
  })
  appEvents.on('song:metadata-updated', ({ songId }) => {
    const { candidates = [], state } = context.value ?? {}
    const ids = [...candidates.map(({ song_id }) => song_id), state && sourceSongId(state)]
    // Concerns the songs on offer and also the current source, which may not be among the
    // candidates.
    if (!host.isActive() || !songId || !ids.some((id) => isSameId(id, songId))) return
    refresh(sid(), true).catch((error: unknown) => {
      console.warn('[Continuation] not refreshed', error)
    })
  })

  return {
    panel,
    context,
    isAvailable,
    isBusy,
    /** The task of the song for which a new conversation is being made. */
    forkingTask: computed(() =>
      panel.value === 'fork' && isBusy.value ? forkTarget.value?.taskId : undefined,
    ),
    open,
    close,
    choose,
    canFork,
    startFork,
    confirmFork,
  }
}
