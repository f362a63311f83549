/*
 * Checks shareViaNativeChannel with the phone's share function, the toast and the error log
 * mocked. The cases cover two overlapping shares, what a failure tells the user and the log, and
 * how a cover is shrunk for Moments on an iPhone. The setup starts each case on Android with a
 * share that succeeds, so a case only states what differs.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import { RuntimeError } from '@/runtime/error'
import * as feedback from '@/runtime/feedback'
import * as files from '@/runtime/files'
import * as media from '@/runtime/media'
import * as phone from '@/runtime/share'
import { resetRuntime } from '@/runtime/testing'
import { clientLogger } from '@/services/clientLogger'
import { type NativeShareRequest, shareViaNativeChannel } from './nativeShare'

/**
 * The image address has a user name, an upper-case extension, a suffix after "!" and a query. The
 * report is expected to keep just the host "media.qova.example" and the extension "png".
 */
const request: NativeShareRequest = {
  entryType: 'song',
  entryId: '7',
  businessFile: 'ShareMenu',
  channel: 'timeline',
  title: 'Porch Light',
  summary: 'Listen',
  imageUrl: 'https://user@media.qova.example/a/cover.PNG!thumb?sign=1',
  href: 'https://www.qova.example/pages/song/share?id=7',
  miniProgramPath: 'pages/song/share?id=7',
}

let toast: ReturnType<typeof vi.spyOn>
let report: ReturnType<typeof vi.spyOn>
beforeEach(() => {
  resetRuntime()
  setDeviceProfile({ os: 'android' })
  toast = vi.spyOn(feedback, 'showToast').mockReturnValue()
  report = vi.spyOn(clientLogger, 'error').mockReturnValue()
  // The reset drops behaviour that an earlier case gave to this mock, before success becomes the
  // default.
  vi.spyOn(phone, 'shareToWeixin').mockReset().mockResolvedValue()
})

describe('a share through the phone', () => {
  it('resolves with false if another share was started after it', async () => {
    // Holds the function that completes each share, so that the test can finish the newer one
    // first.
    const ends: (() => void)[] = []
    vi.mocked(phone.shareToWeixin).mockImplementation(
      () => new Promise<void>((resolve) => ends.push(resolve)),
    )
    const older = shareViaNativeChannel(request)
    const newer = shareViaNativeChannel({ ...request, channel: 'friend' })
    // Both shares must have reached the phone before they can be completed in reverse order.
    await vi.waitFor(() => expect(ends).toHaveLength(2))
    ends[1]!()
    expect(await newer).toBe(true)
    // The phone reports success for the older share as well, but it has been overtaken and so must
    // resolve with false.
    ends[0]!()
    expect(await older).toBe(false)
  })

  it('reports a failure once and without local paths, but not a cancelled share', async () => {
    vi.mocked(phone.shareToWeixin).mockRejectedValueOnce(
      new RuntimeError('share:fail cancel', { cancelled: true }),
    )
    expect(await shareViaNativeChannel(request)).toBe(false)
    // A cancelled share also gives false, but the user chose it, so neither a toast nor a report
    // may follow.
    expect([toast.mock.calls, report.mock.calls]).toEqual([[], []])

    // This failure is a plain object and not an Error. Its code is expected as the text "-2", its
    // path as "[local_file]" and its status as the number 503.
    const failure = { errCode: -2, errMsg: 'no such file /storage/0/mine.png', status: 503 }
    vi.mocked(phone.shareToWeixin).mockRejectedValueOnce(failure)
    expect(await shareViaNativeChannel(request)).toBe(false)
    expect(toast).toHaveBeenCalledOnce()
    expect(report).toHaveBeenCalledExactlyOnceWith(
      'share_failed',
      undefined,
      expect.objectContaining({
        error_code: '-2',
        error_message: 'no such file [local_file]',
        details: expect.objectContaining({
          cover_host: 'media.qova.example',
          cover_extension: 'png',
          http_status: 503,
          transport_error_code: undefined,
        }),
      }),
    )
  })

  // The sizes are handed out in turn: first that of the cover, then one after each compression.
  // The large cover is still too big with 40,000 bytes at a width of 160, so it is compressed
  // again to 96, where 32,768 bytes are accepted.
  it.each([
    { cover: 'a large cover', sizes: [3_000_000, 40_000, 32_768], sides: [160, 96] },
    { cover: 'a small cover', sizes: [32_768], sides: [] },
  ])('sends $cover to Moments on an iPhone within the size limit', async ({ sizes, sides }) => {
    setDeviceProfile({ os: 'ios' })
    // The picture is twice as wide as it is high, so the expected results are 160 by 80 and 96 by
    // 48.
    vi.spyOn(media, 'getImageInfo').mockResolvedValue({
      path: 'cover',
      width: 1600,
      height: 800,
      type: 'png',
    })
    const compress = vi.spyOn(media, 'compressImage').mockReset()
    // The path carries the width, which lets the test tell which attempt was sent.
    compress.mockImplementation(async ({ width }) => `small-${width}`)
    const left = [...sizes]
    vi.spyOn(files, 'getFileSize').mockImplementation(async () => left.shift()!)
    expect(await shareViaNativeChannel(request)).toBe(true)
    expect(compress.mock.calls.map(([{ width, height }]) => [width, height])).toEqual(
      sides.map((side) => [side, side / 2]),
    )
    // The last attempt is the one to send, here "small-96". A cover that fits from the start is
    // sent uncompressed.
    const imageUrl = sides.length ? `small-${sides.at(-1)}` : 'cover'
    expect(phone.shareToWeixin).toHaveBeenCalledWith(expect.objectContaining({ imageUrl }))
  })
})
