/** The shared state of the director's controller: the film and the conversation about it. */
import {
  computed,
  type ComputedRef,
  onScopeDispose,
  type Ref,
  ref,
  type ShallowRef,
  shallowRef,
} from 'vue'
import { translate } from '@/locales/translate'
import type { VideoProject } from '@/services/videoAgentRecords'
import { keepEqual } from '@/utils/keepEqual'
import type { VideoAction, VideoChoiceItem, VideoDirectorMessage, VideoMedia } from '../records'

/** A message of the user with its answer, until the server's stored one replaces it. */
export interface DirectorTurn {
  /** The id for the server, which answers it only once. */
  chatId: string
  text: string
  action?: VideoAction
  media: VideoMedia[]
  /** The id of the last stored message before this turn. */
  after?: string
  /** "awaited": the page was closed, and the server continues. */
  phase: 'running' | 'awaited' | 'answered' | 'failed'
  /** The director's progress, then the answer or the reason for a failure. */
  reply: VideoDirectorMessage
}

export interface DirectorState {
  /** Null until the film has opened. */
  project: Readonly<ShallowRef<VideoProject | null>>
  /**
   * Takes over new data of the project. Returns false if the data is older, or belongs to another project.
   * Equal data isn't drawn again.
   */
  adopt(answer: VideoProject | null | undefined): boolean
  /** Call it before an await. The result then tells whether the page still has the same project. */
  hold(): () => boolean
  /** The server's messages. Equal ones stay the same objects after a reload. */
  stored: ShallowRef<VideoDirectorMessage[]>
  turns: ShallowRef<DirectorTurn[]>
  /** A choice is being saved. */
  isSelecting: Ref<boolean>
  /** A file is being uploaded. */
  isUploading: Ref<boolean>
  /** The director is answering. */
  isTalking: ComputedRef<boolean>
  /** The film is open, and none of the above is running. */
  isFree: ComputedRef<boolean>
  /** The source that is being changed above the conversation. */
  editingSource: Ref<'music' | 'reference' | null>
  /** Resolves with the index of the chosen item, or -1. */
  askChoice(items: (string | VideoChoiceItem)[], title?: string, subtitle?: string): Promise<number>
  /** Clears everything, e.g. on logout. */
  reset(): void
}

export function createDirectorState() {
  const project = shallowRef<VideoProject | null>(null)
  const stored = shallowRef<VideoDirectorMessage[]>([])
  const turns = shallowRef<DirectorTurn[]>([])
  const isSelecting = ref(false)
  const isUploading = ref(false)
  const isTalking = computed(() =>
    turns.value.some(({ phase }) => phase === 'running' || phase === 'awaited'),
  )
  const isFree = computed(
    () => project.value !== null && !isSelecting.value && !isUploading.value && !isTalking.value,
  )
  const editingSource = ref<'music' | 'reference' | null>(null)
  const { choiceSheet, askChoice, selectChoice } = createChoices()
  let isOpen = true
  onScopeDispose(() => (isOpen = false))

  function adopt(answer: VideoProject | null | undefined): boolean {
    const known = project.value
    if (!answer?.project_id) return false
    const isOther = known && known.project_id !== answer.project_id
    if (isOther || answer.current_revision < (known?.current_revision ?? 0)) return false
    project.value = keepEqual(known, answer)
    return true
  }

  function hold() {
    const id = project.value?.project_id
    return () => isOpen && project.value?.project_id === id
  }

  function reset() {
    project.value = editingSource.value = null
    stored.value = []
    turns.value = []
    selectChoice(-1)
  }

  const state: DirectorState = {
    project,
    adopt,
    hold,
    stored,
    turns,
    isSelecting,
    isUploading,
    isTalking,
    isFree,
    editingSource,
    askChoice,
    reset,
  }
  return { state, choiceSheet, selectChoice }
}

/** Shows one question at a time, and resolves it once, however it closes. */
function createChoices() {
  const choiceSheet = ref({
    visible: false,
    title: '',
    subtitle: '',
    items: [] as VideoChoiceItem[],
  })
  let answer: ((index: number) => void) | undefined

  function selectChoice(index: number): void {
    const open = answer
    answer = undefined
    choiceSheet.value.visible = false
    open?.(index)
  }
  onScopeDispose(() => selectChoice(-1))

  const askChoice: DirectorState['askChoice'] = (
    items,
    title = translate('video_agent.director.choose_one'),
    subtitle = '',
  ) => {
    selectChoice(-1)
    choiceSheet.value = {
      visible: true,
      title,
      subtitle,
      items: items.map((item) => (typeof item === 'string' ? { label: item } : item)),
    }
    return new Promise((resolve) => (answer = resolve))
  }

  return { choiceSheet, askChoice, selectChoice }
}
