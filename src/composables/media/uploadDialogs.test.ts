// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { defineComponent, h, shallowRef } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { askAboutAudio, askAboutVideo, useUploadDialogs } from './uploadDialogs'

type Dialogs = ReturnType<typeof useUploadDialogs>

beforeEach(resetRuntime)
afterEach(resetRuntime)

/**
 * Mounts a page that only runs the composable. `dialogs` is assigned during set-up, so it is ready
 * once `mountPage` resolves.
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

describe('an upload dialog', () => {
  it('about audio closes without an answer when its page is hidden', async () => {
    const { page, dialogs } = await open()
    const answer = askAboutAudio({ title: 'Extract audio' })
    expect(dialogs.audio?.title).toBe('Extract audio')
    // Hiding answers an audio question with undefined and empties its slot, so nothing comes back
    // when the page is shown again.
    page.hide()
    expect(await answer).toBeUndefined()
    page.show()
    expect(dialogs.isOpen).toBe(false)
  })

  it('about a video appears only on the top page, and is hidden with it', async () => {
    const below = await open()
    // The order of mounting matters: a question keeps the id of the page on top when it is asked,
    // here the second one.
    const top = await open()
    const answer = askAboutVideo()
    expect(below.dialogs.isVideoShown).toBe(false)
    expect(top.dialogs.isVideoShown).toBe(true)
    // Unlike audio, a hidden video question keeps its slot, so the same promise can still be
    // answered after the page returns.
    top.page.hide()
    expect(top.dialogs.isVideoShown).toBe(false)
    top.page.show()
    top.dialogs.answerVideo('video_analysis')
    expect(await answer).toBe('video_analysis')

    const unanswered = askAboutVideo()
    // Unmounting answers the open question. The page below doesn't inherit it, because the
    // question carried the other page's id.
    top.page.unload()
    expect(await unanswered).toBeUndefined()
    below.page.show()
    expect(below.dialogs.isVideoShown).toBe(false)
  })

  it('appears even if its component loads after the question was asked', async () => {
    let load!: () => void
    let dialogs!: Dialogs
    const isLoaded = shallowRef(false)
    const Late = defineComponent({
      setup() {
        dialogs = useUploadDialogs()
        return () => null
      },
    })
    await mountPage({
      setup() {
        load = () => void (isLoaded.value = true)
        return () => (isLoaded.value ? h(Late) : null)
      },
    })
    const answer = askAboutVideo()
    load()
    // The late component renders in a later tick, and `dialogs` is undefined until then. It finds
    // the question because the slot lives in the module, not in the component.
    await expect.poll(() => dialogs?.isVideoShown).toBe(true)
    dialogs.answerVideo('audio_reference')
    expect(await answer).toBe('audio_reference')
  })
})
