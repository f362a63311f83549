/** Saves files where other apps find them. The stand-in starts a download, and keeps a copy in `_downloads/`. */
import { getDeviceProfile } from '@/runtime/device'
import { RuntimeError } from '@/runtime/error'
import {
  exportFile,
  fileExists,
  getFileInfo,
  getFileObject,
  getFileUrl,
  removeFile,
  writeFile,
} from '@/runtime/files'
import { pluginFailure } from './failure'

export type PublicCollection = 'audio' | 'video' | 'image' | 'download'

export interface PublicFileResult {
  success: boolean
  /** "source": a private file that is to be checked before it is saved. */
  status: 'saved' | 'verified' | 'source'
  content_uri: string
  display_name: string
  mime_type: string
  collection: string
  /** The folder below the phone's public storage, "Music/QOVA/". */
  relative_path: string
  bytes_written: number
  file_md5: string
  http_status?: number
  error_code?: string
  error_message?: string
}

export interface PublicFileRequest {
  task_id: string
  /** The file comes from `url` or its fallback, from `local_path`, or from `text_content`. */
  url?: string
  fallback_url?: string
  local_path?: string
  text_content?: string
  display_name: string
  mime_type: string
  collection: PublicCollection
}

export interface FileExportPlugin {
  /** Rejects with `error_code` NO_SPACE, STORAGE_PERMISSION_REQUIRED, TIMEOUT, NETWORK_ERROR or UNKNOWN. */
  saveQovaPublicFile(request: PublicFileRequest): Promise<PublicFileResult>
  /** Rejects when the file is gone. */
  verifyQovaPublicFile(options: { result: PublicFileResult }): Promise<PublicFileResult>
  openQovaPublicFile(file: PublicFileResult): boolean
  shareQovaPublicFile(file: PublicFileResult & { share_title?: string }): boolean
  /** JSON text {phase, bytesWritten, totalBytes}; "" for a task that isn't known. */
  getQovaFileProgress(taskId: string): string
  clearQovaFileProgress(taskId: string): void
}

interface Progress {
  phase: 'preparing' | 'publishing' | 'saved'
  bytesWritten: number
  totalBytes: number
}

const ROOT = 'content://qova/'
/** Folder names as other apps show them. */
const publicFolders: Record<PublicCollection, string> = {
  audio: 'Music/QOVA/',
  video: 'Movies/QOVA/',
  image: 'Pictures/QOVA/',
  download: 'Download/QOVA/',
}
/** The API level from which Android saves such files without a permission. */
const ASKS_FOR_STORAGE_BELOW = 29

export function createFileExport(): FileExportPlugin {
  const tasks = new Map<string, Progress>()
  const factsOf = createFactsReader()

  async function save(request: PublicFileRequest): Promise<PublicFileResult> {
    const { task_id, display_name, mime_type, collection } = request
    const { apiLevel, permissions } = getDeviceProfile()
    const permission = permissions['android.permission.WRITE_EXTERNAL_STORAGE'] ?? 'granted'
    if (apiLevel < ASKS_FOR_STORAGE_BELOW && permission.startsWith('denied')) {
      throw new RuntimeError('savePublicFile:fail permission', {
        code: 'STORAGE_PERMISSION_REQUIRED',
      })
    }

    tasks.set(task_id, { phase: 'preparing', bytesWritten: 0, totalBytes: 0 })
    const { content, httpStatus } = await fetchSource(request, (bytesWritten, totalBytes) => {
      tasks.set(task_id, { phase: 'preparing', bytesWritten, totalBytes })
    })
    const size = { bytesWritten: content.size, totalBytes: content.size }
    tasks.set(task_id, { phase: 'publishing', ...size })
    const path = await freePath(`_downloads/${collection}`, display_name)
    await writeFile(path, new Blob([content], { type: mime_type }))
    await exportFile(path, display_name)
    tasks.set(task_id, { phase: 'saved', ...size })
    return {
      success: true,
      status: 'saved',
      content_uri: ROOT + path,
      display_name,
      mime_type,
      collection,
      relative_path: publicFolders[collection],
      ...(await factsOf(path)),
      http_status: httpStatus,
    }
  }

  return {
    saveQovaPublicFile: (request) =>
      save(request).catch((error: unknown) => {
        const failure = error instanceof RuntimeError ? error : new RuntimeError(String(error))
        const { errMsg, code, reason } = failure
        const unnamed = reason === 'noSpace' ? 'NO_SPACE' : 'UNKNOWN'
        const error_code = typeof code === 'string' ? code : unnamed
        throw pluginFailure(errMsg, { success: false, error_code, error_message: errMsg })
      }),

    async verifyQovaPublicFile({ result }) {
      return { ...result, success: true, status: 'verified', ...(await factsOf(pathOf(result))) }
    },

    openQovaPublicFile(file) {
      const url = getFileUrl(pathOf(file))
      if (!url) return false
      if (/^(audio|video)\/|^image\/(?!svg)|^text\/plain|^application\/pdf/.test(file.mime_type)) {
        return window.open(url) !== null
      }
      // Anything else could run as a page of the app's own origin, so it is downloaded instead.
      void exportFile(pathOf(file), file.display_name)
      return true
    },

    shareQovaPublicFile(file) {
      const { display_name, mime_type: type, share_title: title } = file
      const shareable = (files: File[]) => navigator.canShare?.({ files }) ?? false
      if (!shareable([new File([], display_name, { type })])) return false
      void getFileObject(pathOf(file))
        .then((content) => new File([content], display_name, { type }))
        .then((shared) => navigator.share({ files: [shared], title }))
        .catch(() => {}) // dismissed
      return true
    },

    getQovaFileProgress(taskId) {
      const progress = tasks.get(taskId)
      return progress ? JSON.stringify(progress) : ''
    },
    clearQovaFileProgress: (taskId) => void tasks.delete(taskId),
  }
}

const pathOf = ({ content_uri }: PublicFileResult): string =>
  content_uri.startsWith(ROOT) ? content_uri.slice(ROOT.length) : content_uri

interface FileFacts {
  bytes_written: number
  file_md5: string
}

/** Remembers the digest of each file. For a long song it takes seconds, and the song's page needs it at each visit. */
function createFactsReader() {
  const known = new Map<string, { modifiedAt: number; facts: Promise<FileFacts> }>()

  return async function factsOf(path: string): Promise<FileFacts> {
    const { size, modifiedAt } = await getFileInfo(path)
    const last = known.get(path)
    if (last?.modifiedAt === modifiedAt) return last.facts
    const facts = getFileInfo(path, { digest: 'md5' }).then(({ digest = '' }) => ({
      bytes_written: size,
      file_md5: digest,
    }))
    known.set(path, { modifiedAt, facts })
    facts.catch(() => known.delete(path))
    return facts
  }
}

async function fetchSource(
  { url, fallback_url, local_path, text_content, mime_type }: PublicFileRequest,
  onProgress: (received: number, total: number) => void,
): Promise<{ content: Blob; httpStatus?: number }> {
  if (text_content !== undefined) return { content: new Blob([text_content]) }
  if (local_path) return { content: await getFileObject(local_path) }
  const { downloadFile } = await import('@/runtime/http/downloadFile')
  const { path, statusCode } = await downloadFile([url, fallback_url], mime_type, {
    onProgress: ({ received, total }) => onProgress(received, total),
  })
  const content = await getFileObject(path)
  await removeFile(path)
  return { content, httpStatus: statusCode }
}

/** Finds a free name: "Song.mp3", then "Song (1).mp3", and so on. */
async function freePath(folder: string, name: string): Promise<string> {
  const clean = name.replace(/[/\\:]/g, '_')
  const [, stem = clean, extension = ''] = /^(.+?)(\.[^.]+)?$/.exec(clean) ?? []
  for (let count = 0; ; count++) {
    const path = `${folder}/${stem}${count ? ` (${count})` : ''}${extension}`
    if (!(await fileExists(path))) return path
  }
}
