/*
 * Exercises the file store through its public functions, on an in-memory IndexedDB that this
 * import installs globally. Each test gets a newly loaded store that is then emptied. Loading the
 * store again within a test plays a restart: its maps in memory start empty, while the database
 * keeps its records.
 */
import 'fake-indexeddb/auto'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { sha256Hex } from '@/runtime/digest'

type Files = typeof import('.')

/** Loads the file store again, as after a restart of the app. */
async function restart(): Promise<Files> {
  // Without this, the import would return the cached module, with its files still in memory.
  vi.resetModules()
  return import('.')
}

let files: Files

beforeEach(async () => {
  files = await restart()
  // Also makes the store drop the listing that began on import, which could otherwise bring back
  // files of the previous test.
  files.resetFiles()
})

const bytes = (text: string) => new TextEncoder().encode(text)

describe('paths', () => {
  it.each([
    ['_doc/a b.mp4', '_doc/a b.mp4'],
    ['/app/_doc/a b.mp4', '_doc/a b.mp4'],
    ['file:///app/_doc/a%20b.mp4', '_doc/a b.mp4'],
    ['file:///app/_doc/100%.txt', '_doc/100%.txt'],
    ['_doc/100%25.txt', '_doc/100%25.txt'],
    ['_doc/../../_doc//x/./y:z\u0000.txt', '_doc/_doc/x/yz.txt'],
    ['https://host.example/_doc/a', 'https://host.example/_doc/a'],
    ['content://media/1', 'content://media/1'],
    ['/etc/passwd', '/etc/passwd'],
  ])('%s becomes %s', (given, expected) => {
    expect(files.toAppPath(given)).toBe(expected)
  })

  it('lead to the same file in relative and in absolute form', async () => {
    await files.writeFile('/app/_doc/a b.txt', 'text')
    expect(files.toAbsolutePath('_doc/a b.txt')).toBe('/app/_doc/a b.txt')
    expect(await files.readText('file:///app/_doc/a%20b.txt')).toBe('text')
  })

  // A root alone, such as `_doc`, has no slash and is refused as a target. `_www` is read only.
  it.each(['/etc/passwd', '_www/index.html', '_doc', '', '_doc/..'])(
    'can’t be written to, unless they name a file in a writable folder: "%s"',
    async (path) => {
      await expect(files.writeFile(path, 'x')).rejects.toThrow(/^writeFile:fail/)
    },
  )
})

describe('the file store', () => {
  it('keeps all files over a restart, except those in _tmp', async () => {
    await files.writeFile('_doc/cards/a.bin', bytes('lasting'))
    await files.writeFile('_tmp/b.txt', 'passing')
    await files.makeFolder('_doc/empty')
    await files.removeFile('_doc/never-there')

    files = await restart()
    expect(await files.readText('_doc/cards/a.bin')).toBe('lasting')
    // An empty folder survives because `makeFolder` stores a record without content for it.
    expect(await files.fileExists('_doc/empty')).toBe(true)
    await expect(files.readText('_tmp/b.txt')).rejects.toThrow('readText:fail no such file')

    // Removes the records of everything below the folder as well, or the next start would list
    // `a.bin` again.
    await files.removeFile('_doc/cards')
    files = await restart()
    expect(await files.fileExists('_doc/cards/a.bin')).toBe(false)
  })

  it('moves, copies and lists files', async () => {
    await files.writeFile('_tmp/a.txt', 'abc')
    await files.copyFile('_tmp/a.txt', '_doc/folder/b.txt')
    await files.moveFile('_tmp/a.txt', '_doc/c.txt')
    expect(await files.fileExists('_tmp/a.txt')).toBe(false)
    // Folders come before files. `folder` exists only because `b.txt` was copied into it, and
    // `b.txt` itself is a level too deep to be listed.
    expect(await files.listFolder('_doc')).toEqual([
      { name: 'folder', path: '_doc/folder', isFolder: true, size: 0 },
      { name: 'c.txt', path: '_doc/c.txt', isFolder: false, size: 3 },
    ])
  })

  it('returns sizes and digests', async () => {
    await files.writeFile('_doc/a.txt', 'abc')
    expect(await files.getFileInfo('_doc/a.txt', { digest: 'md5' })).toMatchObject({
      size: 3,
      digest: '900150983cd24fb0d6963f7d28e17f72',
    })
    expect(await files.getFileSize('_doc/missing')).toBe(-1)

    // Values wrap at 256, so the bytes run from 0 to 255 over and over.
    const song = new Uint8Array(2_500_000).map((_, index) => index)
    await files.writeFile('_doc/song.wav', song)
    expect(await files.getFileInfo('_doc/song.wav', { digest: 'sha256' })).toMatchObject({
      digest: sha256Hex(song),
    })
  })

  it('reads bytes without waiting, and returns a copy of them', async () => {
    await files.writeFile('_tmp/a.pcm', bytes('abc'))
    // Overwrites the returned array. The second read still gives "abc", as each call slices the
    // stored bytes.
    files.readBytesNow('_tmp/a.pcm')!.fill(0)
    expect(files.readBytesNow('_tmp/a.pcm')).toEqual(bytes('abc'))
    expect(files.readBytesNow('_tmp/missing')).toBeUndefined()
  })

  it('adds a picked file without waiting, under its own name', async () => {
    const named = files.addFile(new File(['x'], 'My../Song.MP3'))
    const typed = files.addFile(new Blob(['x'], { type: 'image/jpeg' }))
    // The folder in the middle, made from the time and a counter, keeps files of the same name
    // apart.
    expect(named).toMatch(/^_tmp\/\w+\/My\.\._Song\.MP3$/)
    expect(typed).toMatch(/^_tmp\/\w+\/file\.jpg$/)
    // The picked file had no type, so this one comes from the extension in its name.
    expect(await files.getFileObject(named)).toMatchObject({ type: 'audio/mpeg', size: 1 })
  })

  it('fails with ENOSPC when the disk is full, and keeps the old file', async () => {
    await files.writeFile('_doc/a.txt', 'old')
    // Set up after the first write, so that only the second one fails. `save` waits for the
    // database before it changes the map in memory, which is why "old" can still be read.
    vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError')
    })
    await expect(files.writeFile('_doc/a.txt', 'new')).rejects.toThrow('writeFile:fail ENOSPC')
    expect(await files.readText('_doc/a.txt')).toBe('old')
  })
})
