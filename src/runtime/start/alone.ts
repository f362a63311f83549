/** Shows a single page on the website, without the rest of the app. */
import { createApp, type Component } from 'vue'

/** Finds "agreement?os=ios" in `/pages/legal/agreement?os=ios` and in `/#legal/agreement?os=ios`. */
export function findLonePage(folder: string): string | undefined {
  const { pathname, search, hash } = location
  const path = pathname.split(`/pages/${folder}/`)[1]
  return path ? path + search : hash.split(`${folder}/`)[1]
}

export function showAlone(component: Component, props: Record<string, unknown>): void {
  document.querySelector('#splash')?.remove()
  createApp(component, props).mount('#app')
}
