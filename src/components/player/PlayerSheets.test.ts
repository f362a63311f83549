// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { h, nextTick, ref, useTemplateRef } from 'vue'
import '@/components/profile/SongMoreMenu.vue' // at once, not when it is opened
import * as feedback from '@/runtime/feedback'
import { mountPage, resetRuntime } from '@/runtime/testing'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { userService } from '@/services/userService'
import { writeAuthToken } from '@/utils/authToken'
import PlayerSheets from './PlayerSheets.vue'

afterEach(resetRuntime)

it.each([
  { action: 'Delete', isOwner: true, call: () => vi.spyOn(songService, 'delete') },
  { action: 'Block the author', isOwner: false, call: () => vi.spyOn(userService, 'blockUser') },
])('$action means the song it was asked for, also when the next one plays', async (row) => {
  writeAuthToken('somebody')
  const song = (id: number) =>
    ({ id: String(id), backendId: id, userId: id, isOwner: row.isOwner }) as unknown as ClientSong
  const shown = ref(song(1))
  const call = row.call().mockResolvedValue({ status: 20000, data: {} })
  vi.spyOn(feedback, 'showModal').mockImplementation(async () => {
    shown.value = song(2)
    await nextTick()
    return { confirmed: true } as Awaited<ReturnType<typeof feedback.showModal>>
  })
  let sheets!: ReturnType<typeof useTemplateRef<InstanceType<typeof PlayerSheets>>>
  await mountPage({
    setup() {
      sheets = useTemplateRef('sheets')
      return () =>
        h(PlayerSheets, {
          ref: 'sheets',
          song: shown.value,
          visible: true,
          coverColor: '1, 2, 3',
          autoOpenMoreMode: '',
        })
    },
  })
  sheets.value!.open('more')
  const findButton = () =>
    [...document.querySelectorAll('button')].find((one) => one.textContent!.includes(row.action))
  await vi.waitFor(() => expect(findButton()).toBeDefined())
  findButton()!.click()
  await vi.waitFor(() => expect(call).toHaveBeenCalledExactlyOnceWith(1))
})
