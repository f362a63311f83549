/** A group of sheets of which one is open at a time. The code of each is loaded when it is first opened. */
import { ref, type Ref } from 'vue'
import { hasArrived } from '@/runtime/later'
import { onPageHide } from '@/runtime/lifecycle'
import { latestOnly } from '@/utils/latestOnly'

export function useLaterSheets<Sheet extends string>(code: Record<Sheet, () => Promise<unknown>>) {
  const opened = ref() as Ref<Sheet | undefined>
  /** Sheets that have been open. They stay, so that they can slide out. */
  const known = ref(new Set()) as Ref<Set<Sheet>>
  const begin = latestOnly()
  onPageHide(begin) // a sheet whose code is late must not open when the user comes back

  /** Waits for `delay` ms first, in which the open sheet slides out. */
  async function show(sheet: Sheet, delay = 0) {
    const isLatest = begin()
    if (delay) {
      opened.value = undefined
      await new Promise((resolve) => setTimeout(resolve, delay))
      if (!isLatest()) return
    }
    if (!(await hasArrived(code[sheet])) || !isLatest()) return
    known.value.add(sheet)
    opened.value = sheet
  }
  function close() {
    begin()
    opened.value = undefined
  }
  return { opened, known, show, close }
}
