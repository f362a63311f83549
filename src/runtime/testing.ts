/** Lets tests open pages, press the back key and reset everything. Never imported by the app. */
import { createApp, type Component } from 'vue'
import { resetAudio } from './audio'
import { resetConsent } from './consent'
import { setAppDefinition, type AppDefinition } from './definition'
import { resetDevice } from './device'
import { appEvents } from './events'
import { resetFeedback } from './feedback'
import { resetFiles } from './files'
import { leaveForeground, resetApp } from './lifecycle/app'
import { resetCalls } from './navigation/calls'
import { resetNetwork } from './network'
import { resetPush } from './push'
import { resetSimulation } from './simulation'
import { openPages, resetStack, setOpenPages } from './stack'
import type { PageChannel } from './stack/channel'
import { Page } from './stack/page'
import { Stage } from './start/Stage'
import { createMemoryStore, useTextStore } from './storage'

export { createChannel } from './stack/channel'
export { receiveIntent as sendIntent } from './lifecycle/app'
export { receivePush as deliverPush } from './push'

export interface MountedPage {
  element: HTMLElement
  show(): void
  hide(): void
  /** Returns true if a handler has used the key, so that the page stays open. */
  pressBack(): boolean
  unload(): void
}

let removeStage: (() => void) | undefined
let comeBack: (() => void) | undefined

/** Resets everything: no open pages, no stored data, no changed settings. */
export function resetRuntime(): void {
  removeStage?.()
  removeStage = undefined
  comeBack = undefined
  resetFeedback()
  resetStack()
  resetApp()
  resetCalls()
  resetSimulation()
  resetConsent()
  resetDevice()
  resetNetwork()
  resetPush()
  resetAudio()
  resetFiles()
  setAppDefinition(undefined)
  appEvents.clear()
  useTextStore(createMemoryStore())
}

/** Mounts an empty stage. With a `definition`, tests can open its pages by their route. */
export function openStage(definition?: AppDefinition): void {
  if (definition) setAppDefinition(definition)
  if (removeStage) return
  const place = document.createElement('div')
  place.id = 'app'
  document.body.append(place)
  const app = createApp(Stage)
  app.mount(place)
  removeStage = () => {
    app.unmount()
    place.remove()
  }
}

/** Opens a component as the page on top, with all its hooks. */
export async function mountPage(
  component: Component,
  options: { query?: Record<string, string>; opener?: PageChannel } = {},
): Promise<MountedPage> {
  openStage()
  const route = 'pages/test/index'
  const definition = { route, component: async () => ({ default: component }) }
  const address = { route, options: { ...options.query }, fullPath: route }
  const page = new Page(definition, component, address, options.opener)
  await setOpenPages([...openPages(), page], 'none')
  return {
    element: page.scroller.value!,
    show: () => page.show(),
    hide: () => page.hide(),
    pressBack: () => page.backPressed.ask(),
    unload() {
      void setOpenPages(
        openPages().filter((other) => other !== page),
        'none',
      )
    },
  }
}

export function setAppVisible(visible: boolean): void {
  if (!visible) comeBack ??= leaveForeground()
  else {
    comeBack?.()
    comeBack = undefined
  }
}
