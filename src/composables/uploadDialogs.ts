/** The questions before an upload, asked by composers and cards anywhere, shown by the page on screen. */
import { computed, onBeforeUnmount, reactive, shallowRef } from 'vue'
import { type AppEvents, appEvents } from '@/runtime/events'
import { onPageHide, onPageShow, usePage } from '@/runtime/lifecycle'
import type { AudioUploadMeta } from '@/utils/audioKind'

/**
 * Merges these events into the interface of the runtime, so that `emit` and `on` check their
 * payloads here and in the composers.
 */
declare module '@/runtime/events' {
  interface AppEvents {
    'audioUpload:confirm': {
      mode?: 'upload' | 'tag'
      initialKind?: string
      title?: string
      callback(meta: AudioUploadMeta): unknown
      cancel?(): void
    }
    'videoUpload:intent': {
      /**
       * Returning false, directly or through a promise, keeps the question on screen. Any other
       * result closes it.
       */
      confirm(
        intent: 'audio_reference' | 'video_analysis',
      ): void | boolean | Promise<void | boolean>
      cancel?(): void
    }
    'fileGuide:show': { type: string; callback(...args: unknown[]): void }
  }
}

type AudioRequest = AppEvents['audioUpload:confirm']
type VideoRequest = AppEvents['videoUpload:intent']
type GuideRequest = AppEvents['fileGuide:show']
export type VideoIntent = Parameters<VideoRequest['confirm']>[0]

/** The dialogs of each open page; those seen last are at the end. */
const hosts: object[] = []

/** Called in the set-up of the component that shows the dialogs. */
export function useUploadDialogs() {
  const { isVisible } = usePage()
  const guide = shallowRef<GuideRequest>()
  const audio = shallowRef<AudioRequest>()
  const video = shallowRef<VideoRequest>()

  // Empties the slot before the caller uses the request. A request is thus answered at most once
  // through here, and a callback that asks a new question doesn't have it wiped afterwards.
  function take<Request>(slot: { value: Request | undefined }): Request | undefined {
    const request = slot.value
    slot.value = undefined
    return request
  }

  appEvents.on('fileGuide:show', (request) => {
    if (isVisible.value) guide.value = request
  })
  appEvents.on('audioUpload:confirm', (request) => {
    if (isVisible.value) audio.value = request
  })
  // Shown now, or when the user comes back to this page: one page asks, whatever lies below it.
  appEvents.on('videoUpload:intent', (request) => {
    // The slot itself serves as the identity of its page in `hosts`, so this compares refs and not
    // their contents.
    if (hosts.at(-1) === video) video.value = request
  })
  // The check matters: for an absent slot `indexOf` gives -1, and `splice(-1, 1)` would remove
  // another page's entry.
  const leave = () => void (hosts.includes(video) && hosts.splice(hosts.indexOf(video), 1))
  // Leaving first keeps one entry per page. With hosts A, B, showing A again gives B, A.
  const arrive = () => {
    leave()
    hosts.push(video)
  }
  arrive()
  onPageShow(arrive)

  const cancelAudio = () => take(audio)?.cancel?.()
  const cancelVideo = () => take(video)?.cancel?.()

  // The dialog closes before the upload runs, as the request is taken first. A failure is only
  // logged.
  async function confirmAudio(meta: AudioUploadMeta) {
    try {
      await take(audio)?.callback(meta)
    } catch (error) {
      console.error('[MainLayout] the confirmed audio was not uploaded', error)
    }
  }

  // Leaves the request in its slot while `confirm` runs, unlike the audio question. If a newer
  // request has replaced it by then, the comparison keeps the newer one open. If `confirm`
  // rejects, the question stays and the caller gets the error.
  async function confirmVideo(intent: VideoIntent) {
    const request = video.value
    const keepsOpen = (await request?.confirm(intent)) === false
    if (!keepsOpen && video.value === request) video.value = undefined
  }

  // The video question is left alone here, because it waits for the page to return.
  onPageHide(() => {
    take(guide)
    cancelAudio()
  })
  onBeforeUnmount(() => {
    // Comes before the cancellations, so that a video request made by a `cancel` handler can't
    // land on this closing page.
    leave()
    cancelAudio()
    cancelVideo()
  })

  const isVideoShown = computed(() => video.value !== undefined && isVisible.value)
  // `reactive` unwraps the refs, so users read `dialogs.isOpen` without `.value`.
  return reactive({
    guide,
    audio,
    isVideoShown,
    isOpen: computed(() => Boolean(guide.value || audio.value || isVideoShown.value)),
    confirmGuide: () => void take(guide)?.callback(),
    closeGuide: () => void take(guide),
    confirmAudio,
    cancelAudio,
    confirmVideo,
    cancelVideo,
  })
}
