/** What the parts of the director's controller share: the film in the making, and the talk about it. */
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

/** What the user has said, until the server's own record of the answer takes its place. */
export interface DirectorTurn {
  /** Names the turn on the server, which answers it once. */
  chatId: string
  text: string
  action?: VideoAction
  media: VideoMedia[]
  /** The stored message that it followed. */
  after?: string
  /** "awaited": its page was left, and the server works on. */
  phase: 'running' | 'awaited' | 'answered' | 'failed'
  /** What the director is doing, then the answer, or why there is none. */
  reply: VideoDirectorMessage
}

export interface DirectorState {
  /** Null until it is ready to be worked on. */
  project: Readonly<ShallowRef<VideoProject | null>>
  /** Refuses another project and an older revision; an answer with nothing new renders nothing. */
  adopt(answer: VideoProject | null | undefined): boolean
  /** Asked before an await; afterwards tells whether the page lives and has the same project. */
  hold(): () => boolean
  /** As the server keeps them. A reload leaves equal rows the same objects. */
  stored: ShallowRef<VideoDirectorMessage[]>
  turns: ShallowRef<DirectorTurn[]>
  /** A choice is being saved. */
  isSelecting: Ref<boolean>
  /** A piece of material is on its way. */
  isUploading: Ref<boolean>
  /** The director is about to answer. */
  isTalking: ComputedRef<boolean>
  /** The film is open, and nothing of all that is under way. */
  isFree: ComputedRef<boolean>
  /** The source that is being changed, above the conversation. */
  editingSource: Ref<'music' | 'reference' | null>
  /** Resolves with the place of the chosen item, or with -1. */
  askChoice(items: (string | VideoChoiceItem)[], title?: string, subtitle?: string): Promise<number>
  /** Of everything, as when its user has gone. */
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

/** One question at a time; every way out answers it once. */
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
