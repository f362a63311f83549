// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { h, ref, useTemplateRef } from 'vue'
import '@/components/song/SongMoreMenu.vue' // loaded in advance, so that the menu opens without delay
import * as feedback from '@/runtime/feedback'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { userService } from '@/services/userService'
import { writeAuthToken } from '@/utils/authToken'
import PlayerSheets from './PlayerSheets.vue'

afterEach(resetRuntime)

/**
 * Finds the first button that contains the label, or undefined while there is none, so it can be
 * polled.
 */
const findButton = (label: string) =>
  [...document.querySelectorAll('button')].find((one) => one.textContent!.includes(label))

// `call` is a function so that the spy is made inside the running test, not when the table is
// built.
it.each([
  {
    taps: ['Delete work', 'Confirm deletion'],
    is_owner: true,
    call: () => vi.spyOn(songService, 'delete'),
  },
  {
    taps: ['Block the author'],
    is_owner: false,
    call: () => vi.spyOn(userService, 'blockUser'),
  },
])(
  'applies $taps to the song whose menu was opened, even if the next one is playing by now',
  async (row) => {
    writeAuthToken('somebody')
    // Song and author share the number, so a single check for 1 serves both rows: the song's id
    // when deleting, the author's when blocking.
    const [first, second] = [1, 2].map((id) => mapSong({ id, user_id: id, is_owner: row.is_owner }))
    const shown = ref(first!)
    const call = row.call().mockResolvedValue({ status: 20000, data: {} })
    // Confirms every dialog at once, so no tap is needed for it.
    vi.spyOn(feedback, 'showModal').mockResolvedValue({ confirmed: true } as never)
    // Assigned in `setup`, where the template ref has to be created, and used afterwards to open
    // the menu from outside.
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
    await vi.waitFor(() => expect(findButton(row.taps[0]!)).toBeDefined())
    // The song changes once the menu is open but before the first tap; this is the moment the test
    // is about.
    shown.value = second!
    for (const label of row.taps) {
      // A later button may appear only after the earlier tap, so each one is awaited.
      await vi.waitFor(() => expect(findButton(label)).toBeDefined())
      findButton(label)!.click()
    }
    // A call with 2 would mean that the action had followed the playing song.
    await vi.waitFor(() => expect(call).toHaveBeenCalledExactlyOnceWith(1))
  },
)
