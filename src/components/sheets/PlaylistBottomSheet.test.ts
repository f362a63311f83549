// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { apiClient } from '@/services/base/apiClient'
import { writeAuthToken } from '@/utils/authToken'
import PlaylistBottomSheet from './PlaylistBottomSheet.vue'

beforeEach(resetRuntime)

it('shows the playlists of the signed-in user, and requests none for a guest', async () => {
  // Every GET gets this same list, so a request made for the guest would bring the title back and
  // fail the test.
  const get = vi.spyOn(apiClient, 'get').mockResolvedValue({
    status: 20000,
    msg: '',
    data: { list: [{ id: 7, title: 'Noor’s mornings' }] },
  })
  const show = ref(true)
  writeAuthToken('noor')
  await mountPage(
    defineComponent(() => () => h(PlaylistBottomSheet, { show: show.value, songIds: [1] })),
  )
  await vi.waitFor(() => expect(document.body.textContent).toContain('Noor’s mornings'))

  // The sheet is closed before the user signs out and opened again as a guest, so the same
  // instance must drop the list it showed before.
  show.value = false
  writeAuthToken('')
  await nextTick()
  show.value = true
  await vi.waitFor(() =>
    expect(document.body.textContent).toContain('No playlist has been created yet'),
  )
  expect(document.body.textContent).not.toContain('Noor’s mornings')
  // Counts over both openings: the one request belongs to the signed-in user, and the guest's
  // opening added none.
  expect(get.mock.calls.filter(([url]) => url.endsWith('/playlists'))).toHaveLength(1)
})
