// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { appEvents } from '@/runtime/events'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { useUploadDialogs } from './uploadDialogs'

type Dialogs = ReturnType<typeof useUploadDialogs>

beforeEach(resetRuntime)
afterEach(resetRuntime)

/**
 * Calls the composable inside the set-up of a mounted page, as it registers lifecycle hooks. The
 * page renders nothing, so the tests work on the returned state alone.
 */
async function open() {
  let dialogs!: Dialogs
  const page = await mountPage({
    setup() {
      dialogs = useUploadDialogs()
      return () => null
    },
  })
  return { page, dialogs }
}

describe('a question about an upload', () => {
  it('on audio ends with its page, unanswered', async () => {
    const { page, dialogs } = await open()
    const request = { callback: vi.fn<() => void>(), cancel: vi.fn<() => void>() }
    appEvents.emit('audioUpload:confirm', request)
    expect(dialogs.isOpen).toBe(true)
    // Hiding takes the request out of its slot and calls its `cancel`, which closes the dialog.
    page.hide()
    expect(dialogs.isOpen).toBe(false)
    expect(request.cancel).toHaveBeenCalledOnce()

    // The page is hidden now, so its handler drops the request, and showing the page again brings
    // nothing back.
    appEvents.emit('audioUpload:confirm', request) // another page's matter
    page.show()
    expect(dialogs.isOpen).toBe(false)
    expect(request.callback).not.toHaveBeenCalled()
  })

  it('on a video waits for the page, and until the choice is taken', async () => {
    const { page, dialogs } = await open()
    page.hide()
    // The first answer is false, which keeps the question open. The second is true, which closes
    // it.
    const confirm = vi.fn<() => boolean>().mockReturnValueOnce(false).mockReturnValue(true)
    const cancel = vi.fn<() => void>()
    // The hidden page is still last in the list of hosts, so it stores the request, but shows it
    // only once visible.
    appEvents.emit('videoUpload:intent', { confirm, cancel })
    expect(dialogs.isVideoShown).toBe(false)
    page.show()
    await dialogs.confirmVideo('video_analysis')
    expect(dialogs.isVideoShown).toBe(true)
    await dialogs.confirmVideo('audio_reference')
    expect(dialogs.isVideoShown).toBe(false)

    appEvents.emit('videoUpload:intent', { confirm, cancel })
    // The first request was settled by `confirm`, so the single `cancel` belongs to this second
    // one.
    page.unload()
    await vi.waitFor(() => expect(cancel).toHaveBeenCalledOnce())
  })

  it('on a video is asked by the page on top alone', async () => {
    const below = await open()
    const top = await open()
    const request = { confirm: () => true, cancel: vi.fn<() => void>() }
    // `top` was set up last, so the request goes into its slot and not into that of `below`.
    appEvents.emit('videoUpload:intent', request)
    await top.dialogs.confirmVideo('video_analysis')
    // Unloading removes `top` from the hosts. `below` then has nothing to show, as it never
    // received that request.
    top.page.unload()
    below.page.show()
    await nextTick()
    expect(below.dialogs.isVideoShown).toBe(false)

    appEvents.emit('videoUpload:intent', request)
    expect(below.dialogs.isVideoShown).toBe(true)
  })
})
