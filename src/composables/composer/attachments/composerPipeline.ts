/**
 * Prepares a picked file for the agent: shrinks large sounds and videos on the phone, uploads the file, and
 * adds it to the user's library.
 */
import type { Ref } from 'vue'
import { useChatSession } from '@/composables/chat/useChatSession'
import { createFileHandler, discardCopies } from '@/composables/media/fileHandler'
import { useMediaLibrary } from '@/composables/media/library/useMediaLibrary'
import {
  compressAudioForUpload,
  extractAudioTrack,
  type MediaInput,
  mediaPickMaxBytes,
  type OnProcessing,
  type ProcessedMedia,
  processVideoForUpload,
} from '@/composables/media/processing/processMedia'
import { fileBaseName } from '@/composables/media/processing/workFiles'
import { askAboutAudio, askAboutVideo } from '@/composables/media/uploadDialogs'
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showModal, showToast } from '@/runtime/feedback'
import { mediaLibraryService } from '@/services/mediaLibraryService'
import { attachmentSizeLimits } from '@/utils/attachmentLimits'
import type { AudioUploadMeta } from '@/utils/audioKind'
import { randomText } from '@/utils/randomText'
import type { MediaKind, SelectedFile } from '@/utils/selectedFile'
import { asRecord } from '@/utils/serverFields'
import { useAttachmentReferenceAccess } from '../useAttachmentReferenceAccess'

/** Seconds. */
const LONGEST_VIDEO = 60
const TOLD_FOR = 2_500
/** Time in ms that the server gets to look at a new file before the agent may be asked about it. */
const LOOKED_AT_WITHIN = 4_000

const tell = (text: string) => showToast(text, { duration: TOLD_FOR })

/**
 * Resolves on abort too and never rejects, so the caller has to check the signal afterwards. A
 * signal that was aborted earlier fires no event, which is why the caller passes 0 ms in that
 * case.
 */
function waitFor(ms: number, signal: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, ms)
    signal.addEventListener('abort', () => (clearTimeout(timer), resolve()), { once: true })
  })
}

/** Adds the file to the user's library. If that fails, the file is sent without a library id. */
async function fileInLibrary(
  { type, ...file }: SelectedFile & { url: string },
  signal: AbortSignal,
): Promise<Partial<SelectedFile> | void> {
  if (type === 'link') return undefined
  try {
    const { id } = await useMediaLibrary().keepFile({ ...file, type })
    await waitFor(signal.aborted ? 0 : LOOKED_AT_WITHIN, signal)
    if (!signal.aborted) return { media_id: id || undefined }
    // The file was removed from the composer while it was being filed or looked at, so its new
    // library entry is deleted as well.
    await mediaLibraryService.remove(id)
  } catch (error) {
    // Swallowed on purpose: a missing library entry must not make the upload fail.
    console.warn('[Composer] a file is not in the library', error)
  }
  return undefined
}

type Process = (
  input: MediaInput,
  onProgress: OnProcessing,
  signal: AbortSignal,
) => Promise<ProcessedMedia>

/**
 * The video and sound paths share one handler, which owns the list entries, their abort signals
 * and the uploads. Each path picks a file, checks it, asks the user what is needed and then either
 * uploads the file or discards its local copies.
 */
export function createComposerPipeline(
  files: Ref<SelectedFile[]>,
  options: { maxFiles?: number; outgoing: Ref<SelectedFile[]> },
) {
  const handler = createFileHandler(files, { ...options, onFileUploaded: fileInLibrary })

  /** Rejects if the file can't be prepared, after removing it from the composer. */
  async function prepareAndUpload(item: SelectedFile, process: Process): Promise<void> {
    const { id, file, name, size, duration } = item
    // The entry joins the list before the conversion starts, so progress has somewhere to go and
    // removing it can abort the work. If the handler refuses it, nothing else would use the local
    // copies.
    if (!handler.add({ ...item, uploading: true, processing: true, progress: 0 })) {
      return discardCopies(item)
    }
    const input = { file: file as string, name, size, duration }
    const signal = handler.signalOf(id)
    const onProgress = ({ percent }: { percent: number }) =>
      handler.patch(id, { progress: percent })
    let made: ProcessedMedia
    try {
      made = await process(input, onProgress, signal)
    } catch (error) {
      handler.remove(id)
      // A cancellation is the user's own choice, so it ends quietly and callers show no message.
      if (wasCancelled(error)) return
      throw error
    }
    // Only a file that the conversion created is marked for cleanup; one that was passed through
    // unchanged is not.
    const copy = made.temporary ? made.file : undefined
    // Takes the `temporary` flag out, as it describes the conversion and isn't a field of the list
    // entry.
    const { temporary: _, ...ready } = made
    // A conversion may still finish after the abort. Its result is then deleted instead of being
    // uploaded for an entry that is gone.
    if (signal.aborted) return discardCopies({ ...item, local_cleanup_path: copy })
    handler.patch(id, { ...ready, local_cleanup_path: copy })
    await handler.upload(id)
  }

  // Never rejects for a failed conversion: the entry has already left the composer, so only the
  // message remains to be shown.
  async function sendVideo(video: SelectedFile): Promise<void> {
    try {
      await prepareAndUpload(video, processVideoForUpload)
    } catch (error) {
      tell((error as Error).message)
    }
  }

  /** If the source has no sound, the user may send the whole `video` instead. */
  async function sendSound(
    source: SelectedFile,
    meta: Partial<AudioUploadMeta>,
    process: Process,
    video?: SelectedFile,
  ): Promise<void> {
    const { ensureAttachmentReferenceAccess } = useAttachmentReferenceAccess()
    // Asked before the conversion, so a refused user doesn't wait for work that can't be used.
    if (!(await ensureAttachmentReferenceAccess(['audio']))) return discardCopies(source)
    const name = `${fileBaseName(source.name)}.m4a`
    // The order of the spreads matters: the user's answers replace the source's fields, and the
    // type and name replace both. The fresh id keeps the sound apart from its source, so the whole
    // video can still be added under its own id.
    const sound: SelectedFile = { ...source, ...meta, id: randomText(), type: 'audio', name }
    try {
      await prepareAndUpload({ ...sound, preview: undefined }, process)
    } catch (error) {
      // Only a missing sound track leads to the offer below, and only if the caller passed a video
      // to fall back on. Any other error is just shown.
      if (asRecord(error).code !== 'AUDIO_TRACK_MISSING' || !video) {
        tell((error as Error).message)
        return
      }
      const { confirmed } = await showModal({
        title: translate('ui.chat_input.no_available_sounds_detected'),
        content: translate('ui.chat_input.you_can_use_the_complete_video'),
        cancelText: translate('common.cancel'),
        confirmText: translate('ui.chat_input.switch_to_full_video'),
      })
      if (confirmed) await sendVideo(video)
    }
  }

  // The audio picker may also return a video, whose sound track is then extracted. Small sounds go
  // up as they are, and larger ones are compressed first.
  async function pickAudio(meta: Partial<AudioUploadMeta>): Promise<void> {
    // Higher than the upload limit, because a large file is made smaller after the pick.
    const limits = { maxFileSizeBytes: mediaPickMaxBytes, maxVideoSourceBytes: mediaPickMaxBytes }
    const [sound] = await handler.pick('audio', meta, limits)
    if (!sound) return
    if (sound.source_media_type !== 'video') {
      // An unknown size counts as 0, so such a file is uploaded without compression.
      if ((sound.size ?? 0) <= attachmentSizeLimits.audio) handler.addAndUpload([sound])
      else await sendSound(sound, meta, compressAudioForUpload)
    } else if (sound.duration && sound.duration <= LONGEST_VIDEO) {
      await sendSound(sound, meta, extractAudioTrack)
    } else {
      await discardCopies(sound)
      tell(
        translate(
          sound.duration
            ? 'ui.chat_input.video_cannot_exceed_60_seconds'
            : 'ui.chat_input.video_file_reading_failed',
        ),
      )
    }
  }

  async function pickVideo(): Promise<void> {
    const [video] = await handler.pick('video', {}, { maxFileSizeBytes: mediaPickMaxBytes })
    if (!video) return
    // Unlike in pickAudio, an unknown length counts as 0 here and lets the video through.
    if ((video.duration ?? 0) > LONGEST_VIDEO) {
      await discardCopies(video)
      tell(translate('ui.chat_input.video_cannot_exceed_60_seconds'))
      return
    }
    const intent = await askAboutVideo()
    if (intent === 'video_analysis') return sendVideo(video)
    const title = translate('ui.chat_input.extract_audio')
    // Stays empty if either dialog is dismissed, and the picked copies are then discarded.
    const meta = intent && (await askAboutAudio({ title }))
    // The video is passed twice: as the source of the sound, and as the fallback if it turns out
    // to be silent.
    if (meta) await sendSound(video, meta, extractAudioTrack, video)
    else await discardCopies(video)
  }

  return {
    async pick(type: MediaKind, meta?: AudioUploadMeta): Promise<void> {
      // Comes before the picker opens, so a session is there by the time a file is uploaded.
      useChatSession().ensureSession()
      if (type === 'video') await pickVideo()
      else if (type === 'audio' && meta) await pickAudio(meta)
      else handler.addAndUpload(await handler.pick(type, meta))
    },
  }
}
