/** Pages of the website that need no phone around them: `/#legal/agreement`. */
import { createApp, type Component } from 'vue'

/** What stands behind the "#" of the address. */
export function getAddressFragment(): string {
  return location.hash.slice(1)
}

export function showAlone(component: Component, props: Record<string, unknown>): void {
  document.querySelector('#splash')?.remove()
  createApp(component, props).mount('#app')
}
