/** The questions before an upload. Any composer or card can ask them, and the page on screen shows them. */
import { computed, onBeforeUnmount, reactive, type ShallowRef, shallowRef } from 'vue'
import { type AppEvents, appEvents } from '@/runtime/events'
import { onPageHide, usePage } from '@/runtime/lifecycle'
import { getTopPage } from '@/runtime/navigation'
import type { AudioUploadMeta } from '@/utils/audioKind'

declare module '@/runtime/events' {
  interface AppEvents {
    'fileGuide:show': { type: string; callback(...args: unknown[]): void }
  }
}

/** The use of a video: only its sound as a reference, or all of it. */
export type VideoIntent = 'audio_reference' | 'video_analysis'

export interface AudioQuestion {
  /** "tag" adds the missing details of a sound that is already in the library. */
  mode?: 'upload' | 'tag'
  initialKind?: string
  title?: string
}

interface Asked<Question, Answer> {
  question: Question
  /** Id of the page that was on top. Only that page shows the question, as soon as its dialogs have loaded. */
  page?: number
  answer(value?: Answer): void
}
type Slot<Question, Answer> = ShallowRef<Asked<Question, Answer> | undefined>

const audio: Slot<AudioQuestion, AudioUploadMeta> = shallowRef()
const video: Slot<undefined, VideoIntent> = shallowRef()

function ask<Question, Answer>(
  slot: Slot<Question, Answer>,
  question: Question,
): Promise<Answer | undefined> {
  slot.value?.answer()
  return new Promise((resolve) => {
    const answer = (value?: Answer) => {
      if (slot.value === asked) slot.value = undefined
      resolve(value)
    }
    const asked = { question, page: getTopPage()?.id, answer }
    slot.value = asked
  })
}

/** Asks for a sound's kind and the right to use it. Undefined: no upload. */
export const askAboutAudio = (question: AudioQuestion = {}): Promise<AudioUploadMeta | undefined> =>
  ask(audio, question)

/** Asks for a video's purpose. Undefined: no upload. */
export const askAboutVideo = (): Promise<VideoIntent | undefined> => ask(video, undefined)

/** Called in the set-up of the component that shows the dialogs. */
export function useUploadDialogs() {
  const page = usePage()
  const guide = shallowRef<AppEvents['fileGuide:show']>()
  appEvents.on('fileGuide:show', (request) => {
    if (page.isVisible.value) guide.value = request
  })
  function takeGuide() {
    const request = guide.value
    guide.value = undefined
    return request
  }

  const own = <Question, Answer>(slot: Slot<Question, Answer>) =>
    slot.value?.page === page.id ? slot.value : undefined
  const shown = <Question, Answer>(slot: Slot<Question, Answer>) =>
    computed(() => (page.isVisible.value ? own(slot) : undefined))
  const audioShown = shown(audio)
  const videoShown = shown(video)

  const answerAudio = (meta?: AudioUploadMeta) => own(audio)?.answer(meta)
  const answerVideo = (intent?: VideoIntent) => own(video)?.answer(intent)
  onPageHide(() => {
    takeGuide()
    answerAudio()
  })
  onBeforeUnmount(() => {
    answerAudio()
    answerVideo()
  })

  return reactive({
    guide,
    audio: computed(() => audioShown.value?.question),
    isVideoShown: computed(() => videoShown.value !== undefined),
    isOpen: computed(() => Boolean(guide.value || audioShown.value || videoShown.value)),
    confirmGuide: () => void takeGuide()?.callback(),
    closeGuide: () => void takeGuide(),
    answerAudio,
    answerVideo,
  })
}
