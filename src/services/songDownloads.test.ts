/*
 * Checks which link each kind of file gets, how a refusal reaches the caller and that a failed
 * report stays silent. The mock `post` replaces `apiClient.post`, and each test sets the answer it
 * needs before it asks for a link or sends a report.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { storage } from '@/runtime/storage'
import { apiBaseUrl, apiClient } from './base/apiClient'
import { getSecureDownloadUrl, reportDownloadResult } from './songDownloads'

const post = vi.fn<(url: string, data?: object, options?: object) => Promise<unknown>>()

beforeEach(() => {
  storage.clear()
  // A sign-in token that is easy to recognize, so that a test can prove it is absent from the
  // link.
  storage.set('auth_token', 'long-lived')
  post.mockReset()
  vi.spyOn(apiClient, 'post').mockImplementation(post as typeof apiClient.post)
})

describe('the link to a file', () => {
  const V1 = `${apiBaseUrl}/serv/api/v1`
  // The `&` in the token is there on purpose: unencoded, it would end the token after "t" and
  // start another parameter. The link must contain `t%261`.
  it.each([
    { kind: 'lyrics', type: 'lrc', data: { token: 't&1' }, url: `${V1}/songs/5/lyrics-download?` },
    { kind: 'audio', type: 'wav', data: { token: 't&1' }, url: `${V1}/songs/5/download?` },
    { kind: 'stem', type: 'two', data: { token: 't&1' }, url: `${V1}/songs/5/stem-download?` },
  ] as const)('of $kind carries a short-lived token only', async ({ kind, type, data, url }) => {
    post.mockResolvedValue({ status: 20000, data })
    const link = await getSecureDownloadUrl(5, kind, type, 'dl_1')
    // The answer gives neither a lifetime nor a download id, so 600 is the default and "dl_1" is
    // the id passed in.
    expect(link).toMatchObject({ expiresIn: 600, downloadId: 'dl_1' })
    expect(link.url.startsWith(url)).toBe(true)
    // Begins at the equals sign because the name before it varies: `format` for lyrics, `type` for
    // the others.
    expect(link.url).toContain(`=${type}&token=t%261&download_id=dl_1`)
    expect(link.url).not.toContain('long-lived')
  })

  // The three sources of a link in their order: a full `url` wins over the token beside it, a
  // `url_path` gets the base address in front, and a token alone becomes one encoded path segment.
  it.each([
    { data: { url: 'https://media.example/a', token: 't' }, url: 'https://media.example/a' },
    { data: { url_path: '/serv/api/d/x' }, url: `${apiBaseUrl}/serv/api/d/x` },
    { data: { token: 'a/b' }, url: `${apiBaseUrl}/serv/api/d/a%2Fb` },
  ])('of a cover is $url', async ({ data, url }) => {
    post.mockResolvedValue({ status: 20000, data })
    expect((await getSecureDownloadUrl(5, 'cover', 'original')).url).toBe(url)
  })

  it('is refused with the server’s message and error key', async () => {
    post.mockResolvedValue({ status: 40300, msg: 'Members only', errorKey: 'NEED_VIP', data: null })
    const refusal = { message: 'Members only', errorKey: 'NEED_VIP' }
    await expect(getSecureDownloadUrl(5, 'audio', 'wav')).rejects.toMatchObject(refusal)
    // A success without a link or token is refused too. The pattern `/./` only demands a message
    // that isn't empty.
    post.mockResolvedValue({ status: 20000, data: {} })
    await expect(getSecureDownloadUrl(5, 'audio', 'wav')).rejects.toThrow(/./)
  })
})

it('reports a download without ever failing or signing the user out', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  post.mockRejectedValue(new Error('offline'))
  // This call must come first: an empty id sends nothing, and that can only be checked before the
  // second report uses the mock.
  await reportDownloadResult('', { success: true })
  expect(post).not.toHaveBeenCalled()
  await reportDownloadResult('dl/1', { success: true })
  expect(post.mock.calls[0]![0]).toMatch(/dl%2F1\/callback$/)
  expect(post.mock.calls[0]![2]).toMatchObject({ clearTokenOnUnauthorized: false })
})
