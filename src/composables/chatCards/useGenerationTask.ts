/** Follows the making of songs, from the queue to the songs themselves. */
import { computed, onScopeDispose, readonly, ref, shallowRef, watch } from 'vue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { trackFirstSongConversion } from '@/services/adAttribution'
import { ApiError } from '@/services/base/apiError'
import { asksForLogin } from '@/services/base/refusal'
import { isSuccess } from '@/services/base/unwrap'
import { type ClientSong, mapSongs, sortSongsNewestFirst } from '@/services/songMapper'
import { songService } from '@/services/songService'
import type { GenerationQueueTask } from '@/utils/chat/types'
import { latestOnly } from '@/utils/latestOnly'
import { asRecord, type ServerRecord } from '@/utils/serverFields'
import { usePolling } from '../usePolling'
import { noteFailedTask } from './failedTasks'

export interface GenerationTaskCard {
  taskId(): string
  /** The status stored in the chat message. */
  status(): string
  params?(): GenerationQueueTask['params']
  errorMessage?(): string | undefined
  /** The conversation that the task belongs to. */
  originSessionId?(): string | undefined
  isActive(): boolean
  /** True while a finger moves the list: then the card must keep its height. */
  isHeldBack(): boolean
}

const EVERY = 3000

interface Stage {
  title: PlainMessageKey
  description: PlainMessageKey
  percent: number
  wait?: PlainMessageKey
}

const minutes = 'chat.queue.few_minutes'
/** The stages in their order, which `stepOf` counts. */
const STAGES = new Map<string, Stage>([
  [
    'queue',
    {
      title: 'chat.queue.queuing',
      description: 'chat.queue.task_queued_wait_patiently',
      percent: 25,
      wait: minutes,
    },
  ],
  [
    'pending',
    {
      title: 'chat.queue.waiting_processing',
      description: 'chat.queue.task_submitted_waiting_system_processing',
      percent: 40,
      wait: minutes,
    },
  ],
  [
    'processing',
    {
      title: 'chat.draft.processing',
      description: 'chat.queue.system_synthesizing_music',
      percent: 50,
      wait: minutes,
    },
  ],
  [
    'streaming',
    {
      title: 'chat.queue.streaming',
      description: 'chat.queue.music_streaming',
      percent: 80,
      wait: 'chat.queue.value_1_5_minutes',
    },
  ],
  [
    'completed',
    {
      title: 'chat.queue.generation_completed',
      description: 'chat.queue.music_generated_successfully',
      percent: 100,
    },
  ],
])
const FAILED: Stage = {
  title: 'chat.queue.generation_failed',
  description: 'chat.queue.error_occurred_during_generation',
  percent: 0,
}
const UNKNOWN: Stage = {
  title: 'chat.queue.synthesizing_music',
  description: 'chat.queue.synthesizing_music',
  percent: 0,
  wait: minutes,
}

/** Returns 1 to 5, or 0 for an unknown state. */
const stepOf = (status: string) => [...STAGES.keys()].indexOf(status) + 1

const isFinal = (status?: string) => status === 'completed' || status === 'failed'

/**
 * True if the server reports an earlier stage than the one shown: a new task is shown as "pending" before
 * the server puts it into its queue.
 */
const isStepBack = (shown: string, told: string) =>
  !isFinal(shown) && stepOf(told) > 0 && stepOf(told) < stepOf(shown)

/** False if the session has ended: `usePolling` then opens the login. */
const isRefusal = (error: unknown) =>
  error instanceof ApiError &&
  Number(error.statusCode) >= 400 &&
  Number(error.statusCode) < 500 &&
  !asksForLogin(error)

export function useGenerationTask(card: GenerationTaskCard) {
  const status = ref(card.status() || 'pending')
  const params = shallowRef(card.params?.())
  const ownError = ref(card.errorMessage?.())
  const songs = shallowRef<ClientSong[]>([])
  /**
   * True until the server confirms a status from the history, which may be out of date. A new task needs no
   * confirmation.
   */
  const isCatchingUp = ref(Boolean(card.status()) && card.status() !== 'pending')
  const begin = latestOnly()
  let lastTold: string | undefined
  let heldBack: ServerRecord | undefined
  let announced = ''

  /** Announces the end of a task once for each card. */
  function announceEnd(): void {
    const sessionId = card.originSessionId?.()
    const end = `${card.taskId()}:${status.value}`
    if (!sessionId || !isFinal(status.value) || end === announced) return
    announced = end
    appEvents.emit('music:continuation-refresh', { sessionId })
  }

  function apply(task: ServerRecord): void {
    isCatchingUp.value = false
    const told = String(task.status ?? '')
    if (told && !isStepBack(status.value, told)) status.value = told
    if (task.params) params.value = asRecord(task.params)
    const isPlayable = ['completed', 'streaming'].includes(status.value)
    if (isPlayable && Array.isArray(task.songs) && task.songs.length) {
      songs.value = sortSongsNewestFirst(mapSongs(task.songs))
      if (status.value === 'completed') trackFirstSongConversion()
    } else if (status.value === 'failed' && task.error_message) {
      ownError.value = String(task.error_message)
    }
    announceEnd()
  }

  async function ask(): Promise<void> {
    const isLatest = begin()
    let answer: Awaited<ReturnType<typeof songService.getQueueStatus>> | undefined
    try {
      answer = await songService.getQueueStatus(card.taskId())
    } catch (error) {
      // After a refusal, a finished task isn't requested again. After other failures it is, as they are temporary.
      if (!isRefusal(error)) throw error
    }
    if (!isLatest()) return
    if (isSuccess(answer) && answer.data) {
      lastTold = answer.data.status
      if (card.isActive() && !card.isHeldBack()) apply(answer.data)
      else heldBack = answer.data
    } else isCatchingUp.value = false
    // a task that had ended before is requested only once, for its songs
    if (isFinal(lastTold) || isFinal(status.value)) polling.stop()
  }
  const polling = usePolling(ask, EVERY)

  watch(
    () => card.isActive() && !card.isHeldBack(),
    (isFree) => {
      if (isFree && heldBack) apply(heldBack)
      if (isFree) heldBack = undefined
    },
    { flush: 'sync' },
  )
  watch(
    [card.taskId, card.isActive],
    ([taskId, isActive], [before]) => {
      if (taskId !== before) {
        begin()
        lastTold = undefined
      }
      const isOver = isFinal(status.value) && lastTold === status.value
      if (isActive && taskId && !isOver) polling.start()
      else polling.stop()
    },
    { immediate: true },
  )
  watch(status, (now) => now === 'failed' && noteFailedTask(card.taskId()), { immediate: true })
  watch(card.status, (told) => {
    if (told) status.value = told
  })
  if (card.params) watch(card.params, (told) => (params.value = told), { deep: true })
  onScopeDispose(begin)

  const stage = computed(() =>
    status.value === 'failed' ? FAILED : (STAGES.get(status.value) ?? UNKNOWN),
  )

  return {
    status: readonly(status),
    isCatchingUp: readonly(isCatchingUp),
    /** 1 to 5; 0 for a task that failed or is in no known state. */
    step: computed(() => stepOf(status.value)),
    percent: computed(() => stage.value.percent),
    title: computed(() => translate(stage.value.title)),
    description: computed(() => translate(stage.value.description)),
    /** Text for the time left. */
    wait: computed(() => {
      const { wait } = stage.value
      if (!wait) return undefined
      const time = translate(wait) // "A few minutes", in the middle of a sentence
      const value1 = time.charAt(0).toLocaleLowerCase() + time.slice(1)
      return translate('chat.queue.estimated_wait', { value1 })
    }),
    /** Newest first; a new list for each answer that has any. */
    songs,
    params,
    tags: computed(() => {
      const tags = String(params.value?.tags ?? '').trim()
      return tags.toLowerCase() === 'unknown' ? '' : tags.replace(/\s*,\s*/g, ', ')
    }),
    error: computed(() => {
      if (status.value !== 'failed') return ''
      return ownError.value || translate('chat.queue.unknown_error_try_again_later')
    }),
    refresh: polling.refresh,
  }
}
