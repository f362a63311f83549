/** Sheets of which one is open at a time, each with code that comes with its first opening. */
import { ref, type Ref } from 'vue'
import { hasArrived } from '@/runtime/later'
import { latestOnly } from '@/utils/latestOnly'

export function useLaterSheets<Sheet extends string>(code: Record<Sheet, () => Promise<unknown>>) {
  const opened = ref() as Ref<Sheet | undefined>
  /** Those that have been open: they stay, to be closed with their motion. */
  const known = ref(new Set()) as Ref<Set<Sheet>>
  const begin = latestOnly()

  /** `delay`: the one that is open leaves before it. */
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
