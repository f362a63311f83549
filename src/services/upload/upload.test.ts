/*
 * Covers the upload helpers from the file's name to the address where it is published. Most tests
 * are tables that call the pure functions for names, sizes and origins directly. Only the last
 * test reaches `apiClient`, whose `get` is replaced by a spy with queued answers.
 */
import { expect, it, vi } from 'vitest'
import { apiClient } from '../base/apiClient'
import { failureText } from '../base/refusal'
import { contentTypeOf, generateFilePath, getFileType } from './fileNames'
import { checkPickedFileSize, checkUploadSize, formatFileSize } from './fileSizes'
import { getStoreAccess, normalizeHttpsOrigin, uploadBaseUrl } from './storeAccess'
import { UploadError, type UploadScope } from './uploadTypes'

// The given type decides the kind where there is one, but `contentTypeOf` sees only the name and
// the kind. So "noise" gets `audio/mpeg` from its kind alone. The other names show that a "#" or a
// query with a dot must not hide the extension.
it.each([
  ['song.mid', 'audio/midi', 'file', 'audio/midi'],
  ['IMG_7.PNG', '', 'image', 'image/png'],
  ['Take #3.flac', '', 'audio', 'audio/flac'],
  ['voice.ogg', '', 'audio', 'audio/ogg'],
  ['https://a.example/clip.mov?v=1.2', '', 'video', 'video/quicktime'],
  ['noise', 'audio/mpeg', 'audio', 'audio/mpeg'],
  ['notes', '', 'file', 'application/octet-stream'],
] as const)('recognises the kind and the content type of %s', (name, type, kind, contentType) => {
  expect(getFileType(name, type)).toBe(kind)
  expect(contentTypeOf(name, kind)).toBe(contentType)
})

// Slashes around the folder are evened out, and an empty folder becomes "temp". In
// "my.folder/picture" the dot belongs to the folder, so the extension falls back to "jpg".
it.each([
  ['chat_attachment', '/u/42', 'IMG_7.PNG', 'u/42/images/d.png'],
  ['chat_attachment', 'u/42/', 'my.folder/picture', 'u/42/images/d.jpg'],
  ['creation', '', 'a.png#x', 'temp/images/d.png'],
  ['avatar', 'u/42/', 'me', 'u/42/avatar_d.jpg'],
  ['voice', 'u/42/', 'a.wav', 'u/42/d.wav'],
] as const)('names a picture for "%s" in the folder "%s"', (type, baseDir, name, path) => {
  const scope: UploadScope = { type }
  expect(generateFilePath(scope, { name, kind: 'image', digest: 'd' }, baseDir)).toBe(path)
})

it('formats file sizes, and refuses a file that is one byte too large', () => {
  const sizes = [0, 1023, 1536, 5_242_880, 5_767_168, 52_428_800].map(formatFileSize)
  // Sizes are rounded to whole units: 1536 bytes are 1.5KB and become "2KB".
  expect(sizes).toEqual(['0B', '1023B', '2KB', '5MB', '6MB', '50MB'])
  expect(checkUploadSize(5_242_880, 'image').ok).toBe(true)
  // The third argument of 50 MB doesn't raise the limit for images. Both texts read "5MB" because
  // the extra byte is lost in rounding.
  expect(checkUploadSize(5_242_881, 'image', 50e6)).toEqual({
    ok: false,
    limit: '5MB',
    actual: '5MB',
  })
  expect(checkPickedFileSize(12e6, 'audio', 50e6).ok).toBe(true)
})

it('explains a failed upload, but never in the object store’s own words', () => {
  const text = (error: Error) => failureText(error, 'common.failed')
  expect(text(new UploadError('5MB at most'))).toBe('5MB at most')
  // A status code marks the words as the store's, so the user gets the same text as for an unknown
  // error.
  expect(text(new UploadError('AccessDenied', { statusCode: 403 }))).toBe(text(new Error('x')))
})

it.each([
  ['https://CDN.example:443/', 'https://cdn.example'],
  ['https://cdn.example:8443', 'https://cdn.example:8443'],
  ['http://cdn.example', undefined],
  ['https://cdn.example/path', undefined],
  ['https://-cdn.example', undefined],
  ['https://cdn..example', undefined],
  ['https://cdn.example:70000', undefined],
])('publishes files at %s only if that is a valid https origin', (url, origin) => {
  expect(normalizeHttpsOrigin(url)).toBe(origin)
  const own = 'https://b.cos.r.store.qova.example'
  // A refused address falls back to the bucket's own one.
  expect(uploadBaseUrl('b', 'r', { upload_cdn_url: url })).toBe(origin ?? own)
})

it('accepts credentials with any status, and fails with the server’s reason if there are none', async () => {
  const get = vi.spyOn(apiClient, 'get')
  const credentials = { tmpSecretId: 'id', tmpSecretKey: 'key', sessionToken: 'token' }
  get.mockResolvedValueOnce({ status: 0, data: { credentials, base_dir: 'u/42/' } })
  const scope: UploadScope = { type: 'creation' }
  await expect(getStoreAccess(scope)).resolves.toMatchObject({ baseDir: 'u/42/' })
  get.mockResolvedValueOnce({ status: 50000, msg: 'Uploads are closed', data: {} })
  await expect(getStoreAccess(scope)).rejects.toThrow('Uploads are closed')
})
