/** Finds the files that a list of FFmpeg arguments reads, as paths of the file store. */
import { getFileContent, listFolder, readText, toAbsolutePath } from '@/runtime/files'

export interface FfmpegInput {
  path: string
  content: Blob
}

/** Returns the files, and the arguments with the paths under which FFmpeg will find them. */
export async function collectInputs(
  args: string[],
): Promise<{ args: string[]; inputs: FfmpegInput[] }> {
  const paths = new Set<string>()
  const known = [...args]
  let format = ''
  for (let index = 0; index < args.length - 1; index++) {
    const value = args[index + 1]!
    if (args[index] === '-f') format = value
    if (args[index] !== '-i') continue
    const path = toAbsolutePath(value)
    known[index + 1] = path
    const more = /%0?\d*d/.test(path) ? numbered(path) : format === 'concat' ? listed(path) : [path]
    for (const found of await more) paths.add(found)
    format = ''
  }
  const inputs = await Promise.all(
    [...paths].map(async (path) => ({ path, content: await getFileContent(path) })),
  )
  return { args: known, inputs }
}

const folderOf = (path: string) => path.slice(0, path.lastIndexOf('/'))

/** "frame_%05d.jpg" stands for all numbered files of its folder. */
async function numbered(pattern: string): Promise<string[]> {
  const [before = '', after = ''] = pattern.split(/%0?\d*d/)
  const files = (await listFolder(folderOf(pattern))).map(({ path }) => toAbsolutePath(path))
  return files.filter((path) => {
    const number = path.slice(before.length, path.length - after.length)
    return path.startsWith(before) && path.endsWith(after) && /^\d+$/.test(number)
  })
}

/** Reads a concat list, which has one file name in each line. Quotes in names are written as '\''. */
async function listed(list: string): Promise<string[]> {
  const text = await readText(list)
  const names = [...text.matchAll(/^\s*file\s+'(.*)'\s*$/gm)].map(([, name]) =>
    name!.replaceAll(String.raw`'\''`, "'"),
  )
  return [list, ...names.map((name) => (name.startsWith('/') ? name : `${folderOf(list)}/${name}`))]
}
