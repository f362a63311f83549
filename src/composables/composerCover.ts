/**
 * Sheets of the cards that take the composer's place. They are counted: one that goes away doesn't
 * uncover the composer under another.
 */
import { computed, ref } from 'vue'

const covers = ref(0)

export const isComposerCovered = computed(() => covers.value > 0)

/** Uncovers it again, once. */
export function coverComposer(): () => void {
  let isCovering = true
  covers.value++
  return () => {
    if (isCovering) covers.value--
    isCovering = false
  }
}
