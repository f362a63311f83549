import type { ObjectDirective } from 'vue'

type Linger = 80 | 100 | 150
interface Pressed {
  /** Class while pressed; "pressed" unless given. */
  name?: string
  /** ms that the class stays after the release, so that a short tap is seen too. */
  linger?: Linger
}

/** `v-pressed`, `v-pressed="'down'"` or `v-pressed="{ name: 'down', linger: 150 }"`. */
export const vPressed: ObjectDirective<HTMLElement, Pressed | string | undefined> = {
  mounted(element, { value }) {
    const { name = 'pressed', linger = 80 } =
      typeof value === 'string' ? { name: value } : (value ?? {})
    let timer: ReturnType<typeof setTimeout> | undefined

    element.addEventListener('pointerdown', () => {
      clearTimeout(timer)
      element.classList.add(name)
    })
    for (const end of ['pointerup', 'pointercancel', 'pointerleave'])
      element.addEventListener(end, () => {
        clearTimeout(timer)
        timer = setTimeout(() => element.classList.remove(name), linger)
      })
  },
}
