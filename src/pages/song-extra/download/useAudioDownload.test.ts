/*
 * Runs the composable against a mocked server, saver and page, while the records of saved files go
 * through the real module, so one download is found by the next tap. By default the server permits
 * both formats, hands out a signed link, and the save succeeds. A test then changes the answer it
 * is about, taps, and looks at what was saved, shown or opened.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import {
  closeDownloadResult,
  downloadResult,
  resultHosts,
} from '@/composables/files/downloadResult'
import * as publicFiles from '@/composables/files/publicFiles'
import { FileSaveError } from '@/composables/files/saveFailure'
import * as saver from '@/composables/files/saveFile'
import * as gate from '@/composables/membership/membershipGate'
import * as sessions from '@/composables/renewSession'
import * as device from '@/runtime/device'
import * as feedback from '@/runtime/feedback'
import { storage } from '@/runtime/storage'
import { ApiError } from '@/services/base/apiError'
import { logservClient } from '@/services/logserv'
import { openPage } from '@/services/openPage'
import type { DownloadFormatStatus } from '@/services/songDownloads'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { readLocalDownloadRecords } from './localDownloads'
import { useAudioDownload } from './useAudioDownload'

vi.mock('@/services/openPage')
const page = { id: 7, foregroundCount: 1, isVisible: shallowRef(true) }
/**
 * Stands for the page on top. It is read only when `getTopPage` is called, so a test can change it
 * while a timer is pending.
 */
let topId = 7
resultHosts.push({ page: 7 })
// The mock is hoisted above the imports. That works because `page` is read only when the
// composable calls `usePage`, after it has been set.
vi.mock('@/runtime/lifecycle', async (actual) => ({ ...(await actual()), usePage: () => page }))
vi.mock('@/runtime/navigation', async (actual) => ({
  ...(await actual<object>()),
  getTopPage: () => ({ id: topId }),
}))

const url = 'https://api.example/signed'
const file = {
  ...{ platform: 'android', content_uri: 'content://1', local_path: '', display_name: 'a.mp3' },
  ...{ mime_type: 'audio/mpeg', collection: 'audio', relative_path: 'Music/', bytes_written: 5 },
  file_md5: 'x',
}

const spies = () => ({
  status: vi.spyOn(songService, 'getDownloadStatus'),
  link: vi
    .spyOn(songService, 'getSecureDownloadUrl')
    .mockResolvedValue({ url, expiresIn: 600, downloadId: 'dl_1' }),
  save: vi.spyOn(saver, 'qovaSaveFile').mockResolvedValue(file),
  toast: vi.spyOn(feedback, 'showToast').mockReturnValue(),
  showGate: vi.spyOn(gate, 'showMembershipGate').mockReturnValue(),
  mayAct: vi.spyOn(sessions, 'mayAct').mockReturnValue(true),
})
/**
 * Filled anew by `beforeEach`. The empty object only gives the variables their types.
 */
let { status, link, save, toast, showGate, mayAct } = {} as ReturnType<typeof spies>

/**
 * Both formats get the same answer. The id has to be that of the song in `openAudio`, as
 * `refreshStatus` drops an answer for another song.
 */
function answerStatus(format: Partial<DownloadFormatStatus>) {
  const mp3 = { generated: true, has_download_permission: true, ...format }
  const urls = { audio_url: 'https://m.example/1.mp3', audio_wav_url: 'https://m.example/1.wav' }
  status.mockResolvedValue({ status: 20000, data: { song_id: 9, ...urls, mp3, wav: mp3 } })
}

/**
 * The scope stands in for a component, to own the composable's watcher and computed values. Each
 * call is like opening the page anew: it starts without a status.
 */
const openAudio = () => {
  const song = shallowRef<ClientSong | undefined>(mapSong({ id: 9, title: 'Tin / Roof' }))
  const rules = { entry: 'song_download', origin: 'download_sheet', offersLink: true } as const
  return effectScope().run(() => useAudioDownload(song, rules))!
}

beforeEach(() => {
  storage.clear()
  closeDownloadResult()
  vi.mocked(openPage).mockReset()
  ;({ status, link, save, toast, showGate, mayAct } = spies())
  vi.spyOn(console, 'warn').mockReturnValue()
  // Returns the record itself, which means that the file is still there.
  vi.spyOn(publicFiles, 'verifyPublicFile').mockImplementation(async (known) => known as never)
  answerStatus({})
})
afterEach(() => vi.useRealTimers())

it('downloads a song once, then shows the saved file and offers to download it again', async () => {
  const tell = vi.spyOn(logservClient, 'track').mockReturnValue()
  const taps = () => tell.mock.calls.filter(([event]) => event === 'download_sheet_action').length
  const audio = openAudio()
  await Promise.all([audio.save('mp3'), audio.save('mp3')]) // a double tap, before any status came
  expect(save).toHaveBeenCalledOnce()
  // The saver gets the signed link and not the address from the status, since `signsProven` is
  // unset and MP3 needs a membership here.
  expect(save.mock.calls[0]![0]).toMatchObject({ url, dedupeKey: 'song:9:audio:mp3' })
  expect(save.mock.calls[0]![0].fallbackUrl).toBeUndefined()
  expect(downloadResult).toMatchObject({ isVisible: true, mode: 'completed' })
  expect(audio.formats.value[0]).toMatchObject({ isSaved: true, isBusy: false })

  // Counts from zero again: the second tap must find the record before it asks the server, so
  // neither a status request nor another tap is expected.
  status.mockClear()
  await audio.save('mp3')
  expect(downloadResult.mode).toBe('downloaded')
  expect([status.mock.calls.length, save.mock.calls.length, taps()]).toEqual([0, 1, 1])
  downloadResult.redownload!()
  await vi.waitFor(() => expect(save).toHaveBeenCalledTimes(2))
  expect(save.mock.calls.map(([options]) => options.bypassDedupe)).toEqual([false, true])
})

it('shows a running download when the page is opened again, and does not start it twice', async () => {
  let arrive = () => {}
  // Keeps the download running until `arrive` is called.
  save.mockReturnValue(new Promise((resolve) => (arrive = () => resolve(file))))
  const saved = openAudio().save('mp3')
  await vi.waitFor(() => expect(save).toHaveBeenCalled())

  // This instance has started nothing, yet has to see the other's download as busy. Once that
  // ends, its watcher reads the records again and finds the file.
  const again = openAudio()
  await again.save('mp3')
  expect([again.formats.value[0]!.isBusy, save.mock.calls.length]).toEqual([true, 1])
  arrive()
  await saved
  await vi.waitFor(() => expect(again.formats.value[0]!.isSaved).toBe(true))
})

it('shows why a download failed, and keeps no record of it', async () => {
  save.mockRejectedValue(new FileSaveError('NO_SPACE', 'Not enough storage'))
  const audio = openAudio()
  await audio.save('mp3')
  expect(toast).toHaveBeenCalledExactlyOnceWith('Not enough storage')
  expect([readLocalDownloadRecords(), audio.formats.value[0]!.isBusy]).toEqual([[], false])
})

it.each([
  { code: 'NETWORK_ERROR', copied: [url], toasts: 0 },
  { code: 'STORAGE_PERMISSION_REQUIRED', copied: [], toasts: 1 },
])('if a WAV fails with $code, copies the links $copied', async ({ code, copied, toasts }) => {
  // With a network error the link is copied and a dialog replaces the toast. Without the storage
  // permission `offerLink` gives up before the clipboard, so the message is a toast.
  const copies: string[] = []
  vi.spyOn(device, 'setClipboard').mockImplementation(async (text) => void copies.push(text))
  vi.spyOn(feedback, 'showModal').mockResolvedValue({ confirmed: true, text: '' })
  save.mockRejectedValue(new FileSaveError(code, 'No'))
  await openAudio().save('wav')
  expect([copies, toast.mock.calls.length]).toEqual([copied, toasts])
})

it('shows an error if the download status cannot be loaded', async () => {
  status.mockRejectedValue(new Error('offline'))
  await openAudio().save('mp3')
  expect(toast).toHaveBeenCalledOnce()
  expect(save).not.toHaveBeenCalled()
})

it('opens the login when the session has ended', async () => {
  // `mayAct` is mocked to return true, so the login can't come from there: the error itself has to
  // lead to it.
  link.mockRejectedValue(new ApiError('Sign in again', { statusCode: 401 }))
  await openAudio().save('mp3')
  expect(openPage).toHaveBeenCalledExactlyOnceWith('/pages/auth/login')
})

it.each([
  { reason: 'NEED_VIP', trigger: 'membership_access' },
  { reason: 'NEED_TIER_UPGRADE', trigger: 'tier_access' },
])('offers a membership after $reason from the status or the link', async ({ reason, trigger }) => {
  answerStatus({ has_download_permission: false, deny_reason: reason })
  await openAudio().save('wav')
  // The second round passes the status check and is refused only when it asks for the link. Both
  // ways have to end at the same gate.
  answerStatus({})
  link.mockRejectedValue(Object.assign(new Error('no'), { errorKey: reason }))
  await openAudio().save('wav')
  const asked = expect.objectContaining({ entry: 'song_download', trigger })
  expect(showGate.mock.calls).toEqual([[asked], [asked]])
  expect(save).not.toHaveBeenCalled()
})

it('offers no membership to a user who has to log in first', async () => {
  answerStatus({ has_download_permission: false, deny_reason: 'NEED_VIP' })
  mayAct.mockReturnValue(false)
  await openAudio().save('mp3')
  // The login takes the place of the gate, so the one call of `mayAct` ends the matter.
  expect(mayAct).toHaveBeenCalledOnce()
  expect(showGate).not.toHaveBeenCalled()
})

it.each([
  { now: 'has stayed', top: 7, visits: 1, opened: 1 },
  { now: 'has left', top: 3, visits: 1, opened: 0 },
  { now: 'has left and come back', top: 7, visits: 2, opened: 0 },
])('opens the certificate page $opened times if the user $now', async ({ top, visits, opened }) => {
  // Has to come before the tap, which starts the timer that opens the certificate page.
  vi.useFakeTimers()
  Object.assign(page, { foregroundCount: 1 })
  answerStatus({ has_download_permission: false, deny_reason: 'NEED_EVIDENCE' })
  await openAudio().save('mp3')
  expect(toast).toHaveBeenCalledOnce()
  topId = top
  // A higher count with the same page on top means that the user went away and returned, which
  // cancels the opening too.
  Object.assign(page, { foregroundCount: visits })
  await vi.advanceTimersByTimeAsync(4000)
  // Nothing else resets this variable, so it is put back before the assertion, which may throw.
  topId = 7
  expect(openPage).toHaveBeenCalledTimes(opened)
})
