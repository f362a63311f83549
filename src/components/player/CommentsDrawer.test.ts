// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { commentService } from '@/services/commentService'
import CommentsDrawer from './CommentsDrawer.vue'

afterEach(resetRuntime)

it('never shows the comments of one song under the next', async () => {
  const index = vi.spyOn(commentService, 'index')
  const list = [{ id: 1, content: 'Played this three times' }]
  index.mockResolvedValueOnce({ status: 20000, data: { list } })
  const songId = ref(1)
  await mountPage({
    setup: () => () => h(CommentsDrawer, { visible: true, songId: songId.value }),
  })
  await vi.waitFor(() => expect(document.body.textContent).toContain('three times'))
  index.mockReturnValue(new Promise(() => {}))
  songId.value = 2
  await nextTick()
  expect(document.body.textContent).not.toContain('three times')
  expect(index).toHaveBeenLastCalledWith(2, 1, 20)
})
