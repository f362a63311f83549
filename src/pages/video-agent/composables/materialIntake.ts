/**
 * Adds files to the film: picks, uploads, registers and attaches them one after the other, then tells the
 * director of all together. A retry continues at the failed step.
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
import { bindVideoAsset, getVideoAgentProject } from '@/services/videoAgent'
import { addVideoAsset } from '@/services/videoAssets'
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

/**
 * Limits the files in the composer. With 10 there, the image picker offers room for 2 more; other
 * types are picked one at a time.
 */
const MOST_FILES = 12

/**
 * One picked file on its way into the film. Its target is set when it is picked and stays the same
 * on a retry.
 */
interface Transfer extends VideoInputUpload {
  file: MaterialFile
  target: VideoAssetTarget
  /** The file's record on the server, once it is registered. */
  asset?: VideoAsset
  /** The film uses the file already, so it isn't sent with a message. */
  isTaken?: boolean
}

export type MaterialIntake = ReturnType<typeof createMaterialIntake>

/**
 * A picked file goes through select, bring, upload, register and bind; follow then chooses what
 * happens with it, and tellDirector sends the collected files in one turn. Files are handled one
 * at a time: currentId names the one in hand, and isUploading keeps a second select or retry from
 * starting meanwhile.
 */
export function createMaterialIntake(
  { project, adopt, hold, editingSource, isUploading }: DirectorState,
  { sendTurn }: DirectorTurns,
  selectedSong: ReturnType<typeof useFilmSound>['selectedSong'],
  limits: Ref<NonNullable<VideoAgentAccess['upload_limits']>>,
) {
  /** All picked files, the latest last. */
  const transfers = shallowRef<Transfer[]>([])
  // The file in hand. transfer, change and fail all work on it, so it must be set before bring is
  // called.
  const currentId = ref('')
  const transfer = computed(() => transfers.value.find(({ file }) => file.id === currentId.value))
  /** Files for the composer. Those that answer a request are shown on its card. */
  const waiting = computed(() =>
    transfers.value.filter(({ target, isTaken }) => !target.request && !isTaken),
  )
  const selectedFiles = computed(() => waiting.value.map(({ file }) => file))
  /** Attached files that the director doesn't know of yet. */
  let untold: { asset: VideoAsset; media: VideoMedia[]; target: VideoAssetTarget }[] = []
  let task: AbortController | undefined
  onScopeDispose(() => task?.abort())

  // Builds new objects and a new array, because a shallowRef doesn't notice changes inside its
  // value. Copies taken earlier are out of date afterwards. If the file has been removed, nothing
  // changes.
  function change(facts: Partial<MaterialFile>, state: Partial<Transfer> = {}): void {
    transfers.value = transfers.value.map((one) =>
      one.file.id === currentId.value ? { ...one, ...state, file: { ...one.file, ...facts } } : one,
    )
  }

  const drop = (dropped: readonly MaterialFile[]) =>
    void (transfers.value = transfers.value.filter(
      ({ file }) => !dropped.some(({ id }) => id === file.id),
    ))

  // Registering sets asset_id while uploading is still true, so a file counts as ready only after
  // bind has finished with it.
  const readyFiles = () =>
    selectedFiles.value.filter(({ asset_id, uploading, error }) =>
      Boolean(asset_id && !uploading && !error),
    )

  // The id is kept for the retry button, since currentId may name a later file by the time it is
  // pressed.
  function fail(error: string): void {
    const id = currentId.value
    const again = () => void retry(id)
    change({ uploading: false, error, retry: again }, { phase: 'failed', error })
  }

  // Resolves to false both when cancelled and when failed, so bring stops in either case. Only a
  // failure is shown to the user and can be retried.
  async function upload({ file, target }: Transfer): Promise<boolean> {
    const { name = '' } = file
    // Each upload gets its own controller, stored in task so that reset, removal and the end of
    // the scope can abort it.
    const { signal } = (task = createAbortController())
    const attachmentType = mediaTypeOf(target.kind)
    change({ uploading: true, progress: 0, error: undefined }, { phase: 'uploading', error: '' })
    try {
      const url = await uploadFile(
        file.file!,
        { type: 'video_asset', attachmentType },
        (progress) => signal.aborted || change({ progress }),
        {
          fileName: name,
          fileType: contentTypeOf(name, attachmentType),
          maxFileSizeBytes: limits.value[attachmentType],
          signal,
        },
      )
      // The upload may still finish after an abort. Its URL is then ignored.
      if (signal.aborted) return false
      // With the URL stored, a retry skips the upload and goes on with registering.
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

  // The function passed along recognises this file's record by its uploaded URL.
  async function register({ file, target }: Transfer): Promise<VideoAsset> {
    const { url = '', type, name = '' } = file
    const source = {
      asset_kind: target.kind,
      source_type: 'upload',
      name,
      file: { url, thumb_url: posterOf(file), media_type: type as VideoMedia['type'], name },
    } as const
    const asset = await addVideoAsset(source, ({ file_manifest }) =>
      Boolean(file_manifest?.files?.some((one) => one.url === url)),
    )
    // Keeps the record with the transfer, so that a retry after a failed bind doesn't register the
    // file a second time.
    change({ asset_id: asset.asset_id, asset_kind: target.kind }, { asset })
    return asset
  }

  /** Uploads, registers and attaches the current file. Steps that are done already are skipped. */
  async function bring(): Promise<void> {
    // Covers the whole run: a failure that arrives when this is no longer current is dropped
    // without a message.
    const isCurrent = hold()
    if (!transfer.value) return // removed before its turn
    if (!transfer.value.file.url && !(await upload(transfer.value))) return
    change({ uploading: true, error: undefined }, { phase: 'binding', error: '' })
    // Read again, because upload has replaced the transfer and the earlier object has no URL.
    const bound = transfer.value
    if (!bound) return // removed meanwhile
    try {
      const asset = bound.asset ?? (await register(bound))
      // The file may have been removed while it was being registered; it is then not attached. The
      // fresh copy also carries the new asset_id.
      if (transfer.value) await bind(asset, bound.target, transfer.value.file)
    } catch (failure) {
      if (!isCurrent()) return
      console.warn('[VideoDirector] material was not taken', failure)
      fail(translate('video_agent.director.reference_asset_save_failed'))
      renewSession(failure)
    }
  }

  // Picks files for one target and brings them in one by one. A failed file is marked and the next
  // one still gets its turn.
  async function select(target: VideoAssetTarget): Promise<void> {
    if (isUploading.value) return
    const type = mediaTypeOf(target.kind)
    // The limit counts the files in the composer, so a file that answers a request isn't held back
    // by it.
    if (!target.request && !checkAttachmentLimit(selectedFiles.value, MOST_FILES, type)) return
    const isCurrent = hold()
    isUploading.value = true
    try {
      const count = type === 'image' ? MOST_FILES - selectedFiles.value.length : 1
      const files = await pickFiles(type, { count, maxFileSizeBytes: limits.value[type] })
      if (!isCurrent()) return
      const requestId = target.request?.request_id
      // Each file is marked as uploading at once, even those still in line, so none of them looks
      // ready early.
      const added = files.map((file): Transfer => ({
        ...{ requestId, target, phase: 'uploading' },
        file: { ...file, uploading: true },
      }))
      transfers.value = [...transfers.value, ...added]
      for (const { id } of files) {
        currentId.value = id
        await bring()
      }
      // Called once after the loop, so several files reach the director in one turn.
      tellDirector()
    } finally {
      isUploading.value = false
    }
  }

  async function retry(id: string): Promise<void> {
    const failed = transfers.value.find(({ file }) => file.id === id)
    // Ignores a file that was removed or has not failed, and a press while other files are being
    // brought in.
    if (failed?.phase !== 'failed' || isUploading.value) return
    const asked = failed.target.request?.request_id
    // A file that answers a request is retried only while the project still has that same request.
    if (asked && asked !== project.value?.input_request?.request_id) return
    currentId.value = id
    isUploading.value = true
    try {
      await bring()
      tellDirector()
    } finally {
      isUploading.value = false
    }
  }

  // Attaches a registered file and reloads the project. bring passes the picked file; choose
  // passes none, as its file has no transfer to update.
  async function bind(asset: VideoAsset, target: VideoAssetTarget, file?: MaterialFile) {
    const { projectId, role, request } = target
    const { asset_id } = asset
    const isCurrent = hold()
    const isAnswer = {
      request_id: request?.request_id,
      project_revision: request?.project_revision,
    }
    // The file may be attached already, if an earlier answer was lost.
    const isBound = request && project.value?.input_request?.asset_id === asset_id
    const bound = isBound
      ? undefined
      : unwrap(await bindVideoAsset(projectId, { asset_id, usage_role: role, ...isAnswer }))
    // The project is loaded again and adopted before follow runs, because the actions sent from
    // there take their revision from it.
    const fresh = unwrap(await getVideoAgentProject(projectId))
    if (!isCurrent()) return
    adopt(fresh)
    if (file && !transfers.value.some((one) => one.file.id === file.id)) return // removed meanwhile
    if (file) change({ uploading: false }, { phase: 'completed' })
    const now = project.value?.input_request
    // If the file answered request A and the project now has request B, the answer is out of date
    // and no next step starts.
    const isOpen = !request || now?.request_id === request.request_id
    // The state of the request comes from the server's answer to this call, or from the reloaded
    // project if nothing had to be attached. A consumed request needs no further turn.
    const { status } = (bound ? bound.input_request : now) ?? {}
    if (isOpen && status !== 'consumed') follow(asset, target, file)
  }

  /** Starts the next step for an attached file. */
  function follow(asset: VideoAsset, target: VideoAssetTarget, item?: MaterialFile): void {
    const file = item ?? assetToSelectedFile(asset)
    const step = nextStepOf(target)
    // Takes the file out of the composer. With the step 'message' it stays there, and takeReady
    // hands it over for a message.
    if (item && step !== 'message') change({}, { isTaken: true })
    if (step === 'analysis') {
      untold.push({ asset, media: mediaOf(file), target })
      // A picked file waits for select or retry to call tellDirector. A file from the library has
      // no such caller, so it is told at once.
      if (!item) tellDirector()
      return
    }
    if (step !== 'message') {
      // The new music takes the place of a song chosen before.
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

  // Three attached files make one turn with the media of all three, but with the asset and target
  // of the third. The list is emptied before sending, so a later call doesn't repeat them, and an
  // empty list sends nothing.
  function tellDirector(): void {
    const last = untold.at(-1)
    const media = untold.flatMap((one) => one.media)
    untold = []
    if (last) void analyzeAsset(last.asset, media, last.target)
  }

  // A function, so that each action gets the revision at the time it is built rather than the one
  // at setup.
  const revision = () => project.value?.current_revision

  // With a request the turn completes that request and names it; without one it asks for an
  // analysis, with a text that fits the kind of file.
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
    inputUpload: computed<VideoInputUpload | undefined>(() => transfer.value),
    select,
    retryUpload: () => retry(currentId.value),
    // Besides aborting the upload, this empties the list. A loop in select that is still running
    // then finds no transfer for its remaining files and passes over them.
    reset(): void {
      task?.abort()
      transfers.value = []
      untold = []
    },
    /** Attaches a file that the server has already, e.g. from the library. */
    choose: (asset: VideoAsset, target: VideoAssetTarget) => bind(asset, target),
    readyFiles,
    /** Removes the finished files from the composer, and returns them for a message. */
    takeReady(): MaterialFile[] {
      const ready = readyFiles()
      drop(ready)
      return ready
    },
    // The index counts the files shown in the composer, not all transfers, which also include
    // files for requests and those already taken.
    removeSelectedFile(index: number): void {
      const one = waiting.value[index]
      if (!one) return
      drop([one.file])
      // Aborts only if the removed file is the one in hand, so removing another doesn't stop a
      // running upload.
      if (one.file.id === currentId.value) task?.abort()
    },
  }
}
