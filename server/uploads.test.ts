/** Tests the app's uploads to the local server's object store. */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { addFile } from '@/runtime/files'
import { setOriginMap } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { apiClient } from '@/services/base/apiClient'
import { clientLogger } from '@/services/clientLogger'
import { uploadFile, type UploadScope } from '@/services/uploadService'
import { createLocalServer, type LocalServer } from './app'
import { demoAccount } from './seed/people'
import { lastCode } from './testing'

let server: LocalServer
/** Changes the address of an upload on its way to the object store. */
let forge = (url: URL) => url

beforeEach(async () => {
  // Storage and server are both renewed, so the app can't reuse a login or keys from a server that
  // is gone.
  storage.clear()
  // Tests of failed uploads replace this function, and their change must not reach the next test.
  forge = (url) => url
  server = createLocalServer({ log: () => {} })
  // The app's requests go straight to the server object, without a network. Only a PUT to the
  // store passes through `forge`, so the login and the request for keys stay as the app made them.
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    const url = new URL(address)
    const isPut = init.method === 'PUT' && url.pathname.startsWith('/store/')
    return server.fetch(new Request(isPut ? forge(url) : url, init))
  })
  // The store is mapped to a path of the same server, the "/store" that the server's check of a
  // PUT expects.
  setOriginMap({
    'https://api.qova.example': 'http://localhost',
    'https://store.qova.example': 'http://localhost/store',
  })
  // The addresses of stored files contain the user's number, so the uploads need a signed-in user.
  await authService.login({ account: demoAccount.email, password: demoAccount.password })
})

/**
 * The name is in capitals on purpose: the stored address must end in ".png", and the logs must not
 * show "IMG_7".
 */
const picture = (text = 'a picture') => new File([text], 'IMG_7.PNG', { type: 'image/png' })
const scope = (type: UploadScope['type'], attachmentType?: UploadScope['attachmentType']) =>
  ({ type, attachmentType }) as const

/**
 * Takes the public address that an upload returns and translates it the way the origin map does.
 */
const read = async (url: string) => {
  const address = url.replace('https://store.qova.example', 'http://localhost/store')
  const answer = await server.fetch(new Request(address))
  return { type: answer.headers.get('content-type'), text: await answer.text() }
}

it.each([
  { type: 'creation', folder: 'images/' },
  { type: 'avatar', folder: 'avatar_' },
  { type: 'songgen', folder: 'images/' },
  { type: 'chat_attachment', folder: 'images/' },
  { type: 'voice', folder: '' },
  { type: 'feedback', folder: 'images/' },
  { type: 'video_asset', folder: 'images/' },
] as const)('stores a file for "$type" at the same address each time', async (target) => {
  // Gives "image" for `chat_attachment` and `video_asset`. The other types are uploaded without an
  // attachment type.
  const attachment = /attachment|asset/.test(target.type) ? 'image' : undefined
  // Each call adds the picture as a new file, so an equal address can't come from reusing the same
  // path.
  const upload = (onProgress?: (percent: number) => void) =>
    uploadFile(addFile(picture()), scope(target.type, attachment), onProgress)
  const progress: number[] = []
  const url = await upload((percent) => progress.push(percent))
  // A folder may end within the file name: an avatar is stored as "/u/", the user's number, then
  // "/avatar_" and 32 hex digits.
  expect(url).toMatch(
    new RegExp(`^https://store\\.qova\\.example/u/\\d+/${target.folder}[\\da-f]{32}\\.png$`),
  )
  expect(progress).toEqual([0, 100])
  expect(await upload()).toBe(url)
  // An avatar is served as JPEG although its address ends in ".png".
  expect(await read(url)).toEqual({
    type: target.type === 'avatar' ? 'image/jpeg' : 'image/png',
    text: 'a picture',
  })
})

it('accepts a large video only if the server allows it, even if the screen sets a higher limit', async () => {
  const MB = 1024 * 1024
  const video = new File([new Uint8Array(21 * MB)], 'clip.mp4', { type: 'video/mp4' })
  // The screen's limit of 50 MB would let the 21 MB through, so the refusal of the chat attachment
  // must come from a lower limit that the screen can't raise.
  const upload = (type: UploadScope['type']) =>
    uploadFile(video, scope(type, 'video'), undefined, { maxFileSizeBytes: 50 * MB })
  await expect(upload('video_asset')).resolves.toMatch(/\.mp4$/)
  await expect(upload('chat_attachment')).rejects.toMatchObject({ fileSizeBytes: 21 * MB })
})

it.each([-20, 20])('stores files of a phone whose clock is %i minutes off', async (minutes) => {
  // The spy still passes on the real time while this argument is worked out, and then stands still
  // at that value. For 20 minutes the shift is 1,200,000 ms.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + minutes * 60_000)
  const get = vi.spyOn(apiClient, 'get')
  const upload = () => uploadFile(picture(), scope('voice'))
  await upload()
  await upload()
  // The second upload must reuse what the first one fetched, even if the phone's clock is wrong.
  expect(get).toHaveBeenCalledOnce()
})

it('stores the same file at different addresses for two users', async () => {
  const upload = () => uploadFile(picture(), scope('chat_attachment', 'image'))
  const first = await upload()
  const phone = { phone: '13912345678', country_code: '86' }
  await authService.sendCode(phone)
  // The code can be read only after `sendCode`. This login replaces the demo user, so the same
  // picture now belongs to someone else.
  await authService.loginByCode({ ...phone, code: await lastCode(server), password: '' })
  expect(await upload()).not.toBe(first)
})

describe('a failed upload', () => {
  it.each([
    { wrong: 'q-signature', code: 'SignatureDoesNotMatch', of: (sign: string) => `${sign}x` },
    { wrong: 'x-cos-security-token', code: 'AccessDenied', of: () => 'another' },
  ])('with a wrong $wrong is logged once, without the file’s name', async ({ wrong, code, of }) => {
    const log = vi.spyOn(clientLogger, 'error')
    // `of` turns the right value into a wrong one. The store compares the session token before the
    // signature, so a wrong token gives `AccessDenied`.
    forge = (url) => {
      url.searchParams.set(wrong, of(url.searchParams.get(wrong)!))
      return url
    }
    const path = addFile(picture())
    await expect(uploadFile(path, scope('chat_attachment', 'image'))).rejects.toMatchObject({
      code,
      statusCode: 403,
      requestId: expect.stringMatching(/\w{20}/),
    })
    expect(log).toHaveBeenCalledOnce()
    expect(JSON.stringify(log.mock.calls)).toContain(code)
    // Neither the name that the user gave the file nor its temporary path may get into the log.
    expect(JSON.stringify(log.mock.calls)).not.toMatch(/IMG_7|_tmp/)
  })

  it('is logged as rejected if the file is too large, and not at all if the user cancelled it', async () => {
    const [rejected, failed] = [vi.spyOn(clientLogger, 'info'), vi.spyOn(clientLogger, 'error')]
    // One byte over the limit. Rounded for the message, it reads "5MB" as well.
    const large = new File([new Uint8Array(5 * 1024 * 1024 + 1)], 'large.png')
    await expect(uploadFile(large, scope('avatar'))).rejects.toMatchObject({
      message: 'Image upload size limit: 5MB. The selected file is 5MB.',
      fileSizeLimit: '5MB',
    })
    expect(rejected.mock.lastCall![1]).toMatch(/^上传已拦截（文件校验）：/)
    // The signal is aborted before the upload starts, so the result doesn't depend on timing.
    const options = { signal: AbortSignal.abort() }
    await expect(uploadFile(picture(), scope('voice'), undefined, options)).rejects.toMatchObject({
      name: 'AbortError',
      cancelled: true,
    })
    // The one entry is from the avatar above, so cancelling added none.
    expect(rejected).toHaveBeenCalledOnce()
    expect(failed).not.toHaveBeenCalled()
  })
})
