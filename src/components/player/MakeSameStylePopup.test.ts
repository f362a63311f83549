// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import * as navigation from '@/runtime/navigation'
import { mountPage, resetRuntime } from '@/runtime/testing'
import type { ApiResponse } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import MakeSameStylePopup from './MakeSameStylePopup.vue'

afterEach(resetRuntime)

// Both rows choose the same mode; they differ only in whether the sheet closes before the lyrics
// arrive.
it.each([
  { closes: false, opened: 1 },
  { closes: true, opened: 0 },
])(
  'opens the chat only if the user hasn’t closed the sheet meanwhile (closed: $closes)',
  async ({ closes, opened }) => {
    // Clears earlier calls, so the 0 expected in the second row can't include the call from the
    // first.
    const navigateTo = vi.spyOn(navigation, 'navigateTo').mockReset()
    // Settles the lyrics request by hand, which leaves time to close the sheet while it is
    // pending.
    let answer!: (lyrics: ApiResponse<any>) => void
    vi.spyOn(songService, 'getLrcLyrics').mockReturnValue(
      new Promise((settle) => (answer = settle)),
    )
    const show = ref(true)
    const song = { id: '7' } as ClientSong
    await mountPage({
      setup: () => () => h(MakeSameStylePopup, { show: show.value, song, coverColor: '1, 2, 3' }),
    })
    const options = document.querySelectorAll<HTMLElement>('.mode')
    options[2]!.click()
    show.value = !closes
    // The popup must receive the new `show` before the answer comes, or both rows would test an
    // open sheet.
    await nextTick()
    answer({ status: 20000, data: { revision: 3 } })
    // Waits until the popup is no longer busy. Checking earlier could find 0 calls merely because
    // the work wasn't finished.
    await vi.waitFor(() => expect(document.querySelector('[aria-busy=true]')).toBeNull())
    await nextTick()
    expect(navigateTo).toHaveBeenCalledTimes(opened)
  },
)
