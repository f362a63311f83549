/** Videos to remake or to use as a reference: our own, or one from a link. */
import { computed, ref, shallowRef } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { usePolling } from '@/composables/usePolling'
import { translate } from '@/locales/translate'
import { storage } from '@/runtime/storage'
import { ApiError } from '@/services/base/apiError'
import { asksForLogin, failureText } from '@/services/base/refusal'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { type ContentTransfer, contentTransferService } from '@/services/contentTransferService'
import { addVideoAsset } from '@/services/videoAssets'
import type { VideoReferencePreset } from '@/services/videoAgentRecords'
import { asRecord, type Id } from '@/utils/serverFields'
import type { VideoAssetTarget } from '../records'
import type { DirectorState } from './directorState'
import type { MaterialIntake } from './materialIntake'
import { usageRoleForKind } from './materialKinds'
import type { ProjectEditor } from './projectChanges'

const LOOK_EVERY = 1_000
const MOST_LOOKS = 120

/** Returns the target for a reference video, with the director's request if it asks for such a video. */
export function referenceTarget({ project }: DirectorState): VideoAssetTarget {
  const { project_id, session_id, input_request: request } = project.value!
  const isAsked = request?.status === 'waiting' && request.asset_kind === 'reference_video'
  return {
    projectId: project_id,
    sessionId: session_id,
    kind: 'reference_video',
    role: usageRoleForKind('reference_video'),
    request: isAsked ? request : undefined,
  }
}

export function createReferencePresets(
  state: DirectorState,
  { select, selectionError }: ProjectEditor,
  { choose }: MaterialIntake,
) {
  const presets = shallowRef<VideoReferencePreset[]>([])
  const selectedPreset = shallowRef<VideoReferencePreset>()
  let binding: Promise<void> | undefined

  async function bind({ id: source_id, cover_url }: VideoReferencePreset): Promise<void> {
    const target = referenceTarget(state)
    const source = { asset_kind: target.kind, source_type: 'operator', source_id } as const
    const asset = await addVideoAsset(source, ({ file_manifest }) =>
      Boolean(file_manifest?.files?.some(({ thumb_url }) => thumb_url === cover_url)),
    )
    await choose(asset, target)
  }

  async function selectPreset(preset: VideoReferencePreset): Promise<void> {
    if (!state.project.value || state.isSelecting.value) return
    selectedPreset.value = preset
    const isDone = await select(() => (binding = bind(preset)))
    selectedPreset.value = binding = undefined
    if (!isDone) {
      selectionError.value = translate('video_agent.director.reference_selection_failed')
    }
  }

  return {
    presets,
    selectedPreset,
    selectPreset,
    /** Resolves when the chosen video is attached, so that a message sent meanwhile can refer to it. */
    presetReady: () => binding ?? Promise.resolve(),
  }
}

interface LinkImport {
  /** The pasted text. */
  text: string
  /** The id of the server's transfer, once it has begun. */
  id?: Id
  looks: number
}

/** Loads a video from a link. The server does that even while the page is closed, so it can be resumed. */
export function useLinkImport(
  state: DirectorState,
  { selectionError }: ProjectEditor,
  { choose }: MaterialIntake,
) {
  const { project, hold } = state
  const shareText = ref('')
  /** The link that is being loaded. Another one replaces it. */
  const reading = shallowRef<LinkImport>()

  const key = () => `video-reference-transfer:${project.value!.project_id}`
  const isGone = (error: unknown) => error instanceof ApiError && error.statusCode === 404

  async function begin(link: LinkImport): Promise<void> {
    const create = () => contentTransferService.create({ share_text: link.text })
    const { id } = await surely(`video from ${link.text}`, create, async () =>
      unwrap(await create()),
    )
    if (reading.value !== link) return
    link.id = id
    storage.keep(key(), { id, text: link.text })
  }

  function stop(error = ''): void {
    polling.stop()
    reading.value = undefined
    selectionError.value = error
  }

  function fail(error: unknown): void {
    console.warn('[VideoDirector] no video came from a link', error)
    stop(failureText(error, 'video_agent.director.selection_save_failed'))
    renewSession(error)
  }

  async function take({ id, title }: ContentTransfer, isCurrent: () => boolean): Promise<void> {
    const target = referenceTarget(state)
    const source = { asset_kind: target.kind, source_type: 'third_party', source_id: id } as const
    const asset = await addVideoAsset(source, ({ name }) => name === title)
    if (isCurrent()) await choose(asset, target)
    if (!isCurrent()) return
    storage.remove(key())
    shareText.value = ''
    stop()
  }

  async function look(): Promise<void> {
    const link = reading.value
    if (!link?.id) return
    const isOpen = hold()
    const isCurrent = () => isOpen() && reading.value === link
    try {
      const transfer = unwrap(await contentTransferService.get(link.id))
      const { status } = transfer
      if (!isCurrent()) return
      if (status === 'completed') await take(transfer, isCurrent)
      else if (status === 'failed') {
        storage.remove(key())
        stop(translate('video_agent.director.video_retrieval_failed'))
      } else if (++link.looks >= MOST_LOOKS) {
        stop(translate('video_agent.director.video_retrieval_pending'))
      }
    } catch (error) {
      if (!isCurrent()) return
      if (asksForLogin(error)) throw error // loading continues when the user is back from the login
      // If the server no longer knows a transfer, it is started again once.
      const isForgotten = isGone(error)
      if (isForgotten) storage.remove(key())
      if (!isForgotten || !link.text || link.looks > 0) return fail(error)
      link.looks = 1
      await begin(link).catch((cause: unknown) => isCurrent() && fail(cause))
    }
  }

  const polling = usePolling(look, LOOK_EVERY)

  /** Loads the pasted link, or continues with the last one of this film. */
  async function transferVideo(): Promise<void> {
    const text = shareText.value.trim()
    if (!project.value || (reading.value && (!text || text === reading.value.text))) return
    const pending = asRecord(storage.get(key()))
    const goesOn = pending.id && (!text || text === pending.text)
    if (!goesOn && !text) return
    const link: LinkImport = { text: text || String(pending.text ?? ''), looks: 0 }
    if (goesOn) link.id = pending.id
    const isOpen = hold()
    const isCurrent = () => isOpen() && reading.value === link
    stop()
    reading.value = link
    try {
      if (!goesOn) await begin(link)
      if (isCurrent()) polling.start()
    } catch (error) {
      if (isCurrent()) fail(error)
    }
  }

  return {
    shareText,
    transferring: computed(() => reading.value !== undefined),
    transferVideo,
    forgetLink(): void {
      shareText.value = ''
      stop()
    },
  }
}
