/*
 * Tries out the pickers and the file functions by hand. The file trials share one folder: picking
 * a file moves it there, and the later trials list it, work on its last entry or remove the whole
 * folder. Something has to be kept first, or the trials on the last file throw.
 */
import { getPlugin } from '@/native'
import { previewImages } from '@/runtime/feedback'
import { exportFile, getFileInfo, listFolder, moveFile, removeFile } from '@/runtime/files'
import { resolveAddress } from '@/runtime/http'
import { chooseImages, chooseVideo } from '@/runtime/media'
import type { Ability } from './trial'

const KEPT = '_doc/workbench'

const pickers: Ability = {
  name: 'Pickers',
  trials: [
    {
      title: 'Pictures',
      async run() {
        const pictures = await chooseImages()
        await previewImages(pictures.map(({ path }) => resolveAddress(path)))
        return pictures.map(({ name, width, height }) => `${name} ${width} × ${height}`).join(', ')
      },
    },
    {
      title: 'Picture from the camera',
      async run() {
        const [picture] = await chooseImages({ count: 1, sources: ['camera'] })
        return picture
      },
    },
    { title: 'Video', run: () => chooseVideo() },
  ],
}

/**
 * A failed listing counts as an empty one, so a folder that can't be read shows as nothing kept.
 */
const keptFiles = () => listFolder(KEPT).catch(() => [])

/**
 * Takes the last entry in the order `listFolder` returns, which need not be the newest file.
 */
async function lastKept(): Promise<string> {
  const file = (await keptFiles()).at(-1)
  if (!file) throw new Error('Nothing kept yet')
  return file.path
}

const files: Ability = {
  name: 'Files',
  trials: [
    {
      title: 'Pick a file and keep it',
      async run() {
        // An absent plugin gives undefined, while a result without a path means that no file was
        // chosen.
        const file = await getPlugin('srFileChoose')?.chooseFileFromModule()
        if (!file) return 'The plugin is absent'
        if (!file.path) return 'Nothing picked'
        await moveFile(file.path, `${KEPT}/${file.name}`)
        return `Kept ${file.name}, ${file.size} bytes`
      },
    },
    {
      title: 'List what is kept',
      run: async () =>
        (await keptFiles()).map(({ name, size }) => `${name}, ${size} bytes`).join('; ') ||
        'Nothing',
    },
    {
      title: 'Digest of the last one',
      run: async () => (await getFileInfo(await lastKept(), { digest: 'md5' })).digest,
    },
    { title: 'Download the last one', run: async () => exportFile(await lastKept()) },
    {
      title: 'Save the last one where other apps see it',
      async run() {
        const path = await lastKept()
        // The shown name is what follows the last slash: `_doc/workbench/a.mp3` gives `a.mp3`.
        return getPlugin('qovaFileExport')?.saveQovaPublicFile({
          task_id: 'workbench',
          local_path: path,
          display_name: path.slice(path.lastIndexOf('/') + 1),
          mime_type: 'application/octet-stream',
          collection: 'download',
        })
      },
    },
    { title: 'Remove all', run: () => removeFile(KEPT) },
  ],
}

export const fileAbilities = [pickers, files]
