/**
 * A piece of material on its way into the film: picked, uploaded, registered, bound, and told to the
 * director. One at a time. What failed keeps what it has reached, and goes on from there.
 */
import { computed, onScopeDispose, ref, type Ref, shallowRef } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { discardCopies } from '@/composables/media/fileHandler'
import { pickFiles } from '@/composables/media/pickFiles'
import { tellUploadFailure } from '@/composables/media/uploadFailure'
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { createAbortController } from '@/runtime/http'
import { unwrap } from '@/services/base/unwrap'
import { contentTypeOf } from '@/services/upload/fileNames'
import { uploadFile } from '@/services/uploadService'
import { bindVideoAsset, getVideoAgentProject, registerVideoAsset } from '@/services/videoAgent'
import type { VideoAgentAccess, VideoAsset } from '@/services/videoAgentRecords'
import { checkAttachmentLimit } from '@/utils/attachmentLimits'
import type { VideoAssetTarget, VideoInputUpload, VideoMedia } from '../records'
import type { DirectorState } from './directorState'
import type { DirectorTurns } from './directorTurns'
import type { useFilmSound } from './filmSound'
import {
  assetToSelectedFile,
  assetUseText,
  type MaterialFile,
  mediaOf,
  mediaTypeOf,
  nextStepOf,
  posterOf,
} from './materialKinds'

const MOST_FILES = 12

interface Transfer extends VideoInputUpload {
  file: MaterialFile
  target: VideoAssetTarget
  /** What the file has become. */
  asset?: VideoAsset
}

export type MaterialIntake = ReturnType<typeof createMaterialIntake>

export function createMaterialIntake(
  { project, adopt, hold, editingSource }: DirectorState,
  { sendTurn }: DirectorTurns,
  selectedSong: ReturnType<typeof useFilmSound>['selectedSong'],
  limits: Ref<NonNullable<VideoAgentAccess['upload_limits']>>,
) {
  /** Those that go out with the next message, or are on their way. */
  const selectedFiles = shallowRef<MaterialFile[]>([])
  const transfer = shallowRef<Transfer>()
  const isPicking = ref(false)
  const uploadBusy = computed(
    () => isPicking.value || /^(?:uploading|binding)$/.test(transfer.value?.phase ?? ''),
  )
  let task: AbortController | undefined
  onScopeDispose(() => task?.abort())

  /** Of the file that is on its way, wherever it is shown. */
  function change(facts: Partial<MaterialFile>, state: Partial<Transfer> = {}): void {
    const open = transfer.value
    if (!open) return
    const file = { ...open.file, ...facts }
    transfer.value = { ...open, ...state, file }
    selectedFiles.value = selectedFiles.value.map((item) => (item.id === file.id ? file : item))
  }

  const drop = (id: string) =>
    void (selectedFiles.value = selectedFiles.value.filter((item) => item.id !== id))

  function fail(error: string): void {
    change({ uploading: false, error }, { phase: 'failed', error })
    const failed = transfer.value!
    change({ retry: () => void retry(failed) })
  }

  async function upload({ file, target }: Transfer): Promise<boolean> {
    const { name = '' } = file
    const { signal } = (task = createAbortController())
    const attachmentType = mediaTypeOf(target.kind)
    change({ uploading: true, progress: 0, error: undefined }, { phase: 'uploading', error: '' })
    try {
      const url = await uploadFile(
        file.file!,
        { source: 'dareru5', type: 'video_asset', attachmentType },
        (progress) => signal.aborted || change({ progress }),
        {
          fileName: name,
          fileType: contentTypeOf(name, attachmentType),
          maxFileSizeBytes: limits.value[attachmentType],
          signal,
        },
      )
      if (signal.aborted) return false
      change({ url, progress: 100 })
      void discardCopies(file)
      return true
    } catch (failure) {
      if (signal.aborted || wasCancelled(failure)) return false
      console.error('[VideoDirector] an upload failed', failure)
      tellUploadFailure(failure)
      fail(translate('video_agent.director.reference_upload_failed'))
      return false
    }
  }

  async function register({ file, target }: Transfer): Promise<VideoAsset> {
    const { url = '', type, name = '' } = file
    const asset = unwrap(
      await registerVideoAsset({
        asset_kind: target.kind,
        source_type: 'upload',
        name,
        file: {
          url,
          thumb_url: posterOf(file),
          media_type: type as VideoMedia['type'],
          name,
        },
      }),
    )
    change({ asset_id: asset.asset_id, asset_kind: target.kind }, { asset })
    return asset
  }

  /** From wherever it stands. */
  async function bring(): Promise<void> {
    const isCurrent = hold()
    if (!transfer.value!.file.url && !(await upload(transfer.value!))) return
    change({ uploading: true, error: undefined }, { phase: 'binding', error: '' })
    try {
      const asset = transfer.value!.asset ?? (await register(transfer.value!))
      await bind(asset, transfer.value!.target, transfer.value!.file)
    } catch (failure) {
      if (!isCurrent()) return
      console.warn('[VideoDirector] material was not taken', failure)
      fail(translate('video_agent.director.reference_asset_save_failed'))
      renewSession(failure)
    }
  }

  async function select(target: VideoAssetTarget): Promise<void> {
    if (uploadBusy.value) return
    const type = mediaTypeOf(target.kind)
    if (!target.request && !checkAttachmentLimit(selectedFiles.value, MOST_FILES, type)) return
    const isCurrent = hold()
    isPicking.value = true
    try {
      const limit = { count: 1, maxFileSizeBytes: limits.value[type] }
      const [file] = await pickFiles(type, limit)
      if (!file || !isCurrent()) return
      transfer.value = { requestId: target.request?.request_id, file, target, phase: 'uploading' }
      if (!target.request) selectedFiles.value = [...selectedFiles.value, file]
    } finally {
      isPicking.value = false
    }
    await bring()
  }

  async function retry(failed?: Transfer): Promise<void> {
    if (failed?.phase !== 'failed' || uploadBusy.value) return
    const asked = failed.target.request?.request_id
    if (asked && asked !== project.value?.input_request?.request_id) return
    transfer.value = failed
    await bring()
  }

  async function bind(asset: VideoAsset, target: VideoAssetTarget, file?: MaterialFile) {
    const { projectId, role, request } = target
    const { asset_id } = asset
    const isCurrent = hold()
    const isAnswer = {
      request_id: request?.request_id,
      project_revision: request?.project_revision,
    }
    // The answer to an earlier try may have been lost.
    const isBound = request && project.value?.input_request?.asset_id === asset_id
    const bound = isBound
      ? undefined
      : unwrap(await bindVideoAsset(projectId, { asset_id, usage_role: role, ...isAnswer }))
    const fresh = unwrap(await getVideoAgentProject(projectId))
    if (!isCurrent()) return
    adopt(fresh)
    if (file && transfer.value?.file.id !== file.id) return // taken back meanwhile
    if (file) change({ uploading: false }, { phase: 'completed' })
    const now = project.value?.input_request
    const isOpen = !request || now?.request_id === request.request_id
    const { status } = (bound ? bound.input_request : now) ?? {}
    if (isOpen && status !== 'consumed') follow(asset, target, file)
  }

  /** What the film does with it. */
  function follow(asset: VideoAsset, target: VideoAssetTarget, item?: MaterialFile): void {
    const file = item ?? assetToSelectedFile(asset)
    const step = nextStepOf(target)
    if (step !== 'message') drop(file.id)
    if (step === 'analysis') return void analyzeAsset(asset, mediaOf(file), target)
    if (step !== 'message') {
      if (step === 'music') selectedSong.value = null
      editingSource.value = step
    } else if (target.request) {
      const { request_id, name } = target.request
      const text = translate('video_agent.director.asset_selected_for_request', { name })
      const action = {
        action_id: 'complete-input',
        label: translate('video_agent.director.assets_selected'),
        intent: 'provide_input',
        payload: { user_message: text },
        video_action: { intent: 'complete_input', request_id, project_revision: revision() },
      }
      void sendTurn(text, action, mediaOf(file))
    }
  }

  const revision = () => project.value?.current_revision

  async function analyzeAsset(
    { asset_id, asset_kind }: VideoAsset,
    media: VideoMedia[],
    { request }: VideoAssetTarget,
  ): Promise<void> {
    const text = request
      ? translate('video_agent.director.reference_selected_for_request', { name: request.name })
      : assetUseText(asset_kind)
    const action = {
      action_id: `analyze-${asset_id}`,
      label: translate('video_agent.director.analyze_asset'),
      intent: 'adjust_plan',
      video_action: {
        intent: request ? 'complete_input' : 'analyze_asset',
        ...(request && { request_id: request.request_id }),
        asset_id,
        project_revision: revision(),
      },
    }
    await sendTurn(text, action, media)
  }

  return {
    selectedFiles,
    uploadBusy,
    inputUpload: computed<VideoInputUpload | undefined>(() => transfer.value),
    select,
    retryUpload: () => retry(transfer.value),
    reset(): void {
      task?.abort()
      transfer.value = undefined
      selectedFiles.value = []
    },
    /** Takes what the library has already. */
    choose: (asset: VideoAsset, target: VideoAssetTarget) => bind(asset, target),
    removeSelectedFile(index: number): void {
      const file = selectedFiles.value[index]
      if (!file) return
      drop(file.id)
      if (file.id !== transfer.value?.file.id || transfer.value.phase === 'completed') return
      task?.abort()
      transfer.value = undefined
    },
  }
}
