// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent } from 'vue'
import { toast } from '@/runtime/feedback/messages'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { apiClient } from '@/services/base/apiClient'
import { useListPage } from './useListPage'

beforeEach(resetRuntime)

it("explains in the user's language that an album with songs cannot be deleted", async () => {
  vi.spyOn(apiClient, 'get').mockResolvedValue({
    status: 20000,
    data: { id: 7, type: 'album', list: [] },
  })
  // The text has to match HOLDS_SONGS in useListPage. Any other refusal would go to the general
  // message for failed deletions.
  const msg = '专辑里还有歌曲，先把歌曲移出后再删除'
  vi.spyOn(apiClient, 'delete').mockResolvedValue({ status: 1001, msg, data: null as never })
  let page!: ReturnType<typeof useListPage>
  // The composable registers page hooks, so it runs in the setup of a mounted component, which
  // hands it out through the outer variable.
  await mountPage(defineComponent(() => ((page = useListPage('album')), () => null)))
  await page.open(7)
  await page.removeList()
  expect(toast.value?.text).toContain('There are still songs in this album')
})
