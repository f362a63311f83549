/** Hints that alternate with the placeholder while the user isn't typing. */
import { computed, onScopeDispose, readonly, ref, watch } from 'vue'
import { usePage } from '@/runtime/lifecycle'

const SHOWN_FOR = 4_000
const FADES_FOR = 320

export function useIdleHintRotation({
  hints,
  isPaused,
  fallback,
}: {
  hints(): string[]
  isPaused(): boolean
  /** The placeholder. It is shown first, and again after the last hint. */
  fallback(): string
}) {
  const { isVisible } = usePage()
  const turn = ref(0)
  /** The previous text, which fades out while the next one appears. */
  const outgoing = ref('')
  const shown = computed(() => (turn.value && hints()[turn.value - 1]) || fallback())
  const isRunning = computed(() => isVisible.value && !isPaused())
  let timer: ReturnType<typeof setTimeout> | undefined

  function step() {
    outgoing.value = shown.value
    turn.value = (turn.value + 1) % (hints().length + 1)
    timer = setTimeout(() => {
      outgoing.value = ''
      timer = setTimeout(step, SHOWN_FOR - FADES_FOR)
    }, FADES_FOR)
  }

  watch(
    [isRunning, () => hints().join('\n')],
    () => {
      clearTimeout(timer)
      outgoing.value = ''
      if (isRunning.value && hints().length > 0) timer = setTimeout(step, SHOWN_FOR)
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))

  return { shown, outgoing: readonly(outgoing), isRunning }
}
