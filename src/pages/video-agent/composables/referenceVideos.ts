/** Videos to remake or to borrow from: offered by the service, or brought by a link. */
import { ref, shallowRef } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { usePolling } from '@/composables/usePolling'
import { translate } from '@/locales/translate'
import { storage } from '@/runtime/storage'
import { ApiError } from '@/services/base/apiError'
import { failureText } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { contentTransferService } from '@/services/contentTransferService'
import { registerVideoAsset } from '@/services/videoAgent'
import type { VideoReferencePreset } from '@/services/videoAgentRecords'
import { latestOnly } from '@/utils/latestOnly'
import { asRecord, type Id } from '@/utils/serverFields'
import type { VideoAssetTarget } from '../records'
import type { DirectorState } from './directorState'
import type { MaterialIntake } from './materialIntake'
import { usageRoleForKind } from './materialKinds'
import type { ProjectEditor } from './projectChanges'

const LOOK_EVERY = 1_000
const MOST_LOOKS = 120

/** What the director waits for is answered where it fits. */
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
  { select, selectionBusy, selectionError }: ProjectEditor,
  { choose }: MaterialIntake,
) {
  const presets = shallowRef<VideoReferencePreset[]>([])
  const selectedPreset = shallowRef<VideoReferencePreset>()
  let binding: Promise<void> | undefined

  async function bind({ id: source_id }: VideoReferencePreset): Promise<void> {
    const target = referenceTarget(state)
    const source = { asset_kind: target.kind, source_type: 'operator', source_id } as const
    await choose(unwrap(await registerVideoAsset(source)), target)
  }

  async function selectPreset(preset: VideoReferencePreset): Promise<void> {
    if (!state.project.value || selectionBusy.value) return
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
    /** The words that go out meanwhile speak of it. */
    presetReady: () => binding ?? Promise.resolve(),
  }
}

/** Goes on when the film is opened again: the server works without the page. */
export function useLinkImport(
  state: DirectorState,
  { selectionError }: ProjectEditor,
  { choose }: MaterialIntake,
) {
  const { project, hold } = state
  const shareText = ref('')
  const transferring = ref(false)
  let transferId: Id | undefined
  let looks = 0
  /** The text that is being read. Another one takes its place. */
  let wanted = ''
  const beginImport = latestOnly()
  let isWanted = () => true

  const key = () => `video-reference-transfer:${project.value!.project_id}`
  const isGone = (error: unknown) => error instanceof ApiError && error.statusCode === 404

  async function begin(text: string): Promise<void> {
    const isStillWanted = isWanted
    const { id } = unwrap(await contentTransferService.create({ share_text: text }))
    if (!isStillWanted()) return
    transferId = id
    storage.keep(key(), { id, text })
  }

  function stop(error = ''): void {
    polling.stop()
    transferring.value = false
    selectionError.value = error
  }

  async function take(source_id: Id, isStillWanted: () => boolean): Promise<void> {
    const target = referenceTarget(state)
    const source = { asset_kind: target.kind, source_type: 'third_party', source_id } as const
    const asset = unwrap(await registerVideoAsset(source))
    if (isStillWanted()) await choose(asset, target)
  }

  async function look(): Promise<void> {
    const isOpen = hold()
    const isStillWanted = isWanted
    const isCurrent = () => isOpen() && isStillWanted()
    try {
      const { id, status } = unwrap(await contentTransferService.get(transferId!))
      if (!isStillWanted()) return
      if (!isOpen()) return stop()
      if (status === 'completed') {
        await take(id, isStillWanted)
        if (!isCurrent()) return
        storage.remove(key())
        shareText.value = ''
        stop()
      } else if (status === 'failed') {
        storage.remove(key())
        stop(translate('video_agent.director.video_retrieval_failed'))
      } else if (++looks >= MOST_LOOKS) {
        stop(translate('video_agent.director.video_retrieval_pending'))
      }
    } catch (error) {
      if (isCurrent()) await recover(error)
    }
  }

  /** A transfer that the server has forgotten is asked for anew, once. */
  async function recover(cause: unknown): Promise<void> {
    const { text } = asRecord(storage.get(key()))
    if (isGone(cause)) storage.remove(key())
    if (!isGone(cause) || !text || looks > 0) return fail(cause)
    looks = 1
    const isStillWanted = isWanted
    await begin(text).catch((error) => isStillWanted() && fail(error))
  }

  function fail(error: unknown): void {
    console.warn('[VideoDirector] no video came from a link', error)
    stop(failureText(error, 'video_agent.director.selection_save_failed'))
    renewSession(error)
  }

  const polling = usePolling(look, LOOK_EVERY)

  /** Of the pasted text, else of the one that the film was left with. */
  async function transferVideo(): Promise<void> {
    const text = shareText.value.trim()
    if (!project.value || (transferring.value && (!text || text === wanted))) return
    const pending = asRecord(storage.get(key()))
    const goesOn = pending.id && (!text || text === pending.text)
    if (!goesOn && !text) return
    const isOpen = hold()
    const isStillWanted = (isWanted = beginImport())
    const isCurrent = () => isOpen() && isStillWanted()
    polling.stop()
    wanted = text || String(pending.text)
    transferring.value = true
    selectionError.value = ''
    looks = 0
    try {
      if (goesOn) transferId = pending.id
      else await begin(text)
      if (isCurrent()) polling.start()
    } catch (error) {
      if (isCurrent()) fail(error)
    }
  }

  return { shareText, transferring, transferVideo }
}
