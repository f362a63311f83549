/** An open page: its address, whether it is visible, and the hooks of its components. */
import {
  hasInjectionContext,
  inject,
  markRaw,
  ref,
  shallowRef,
  type Component,
  type InjectionKey,
  type Ref,
} from 'vue'
import type { PageDefinition, PageSettings } from '../definition'
import { createHandlers, createQuestion } from '../handlers'
import type { PageChannel } from './channel'

export interface OpenPage {
  id: number
  route: string
  /** The decoded values of the query. */
  options: Record<string, string>
  /** The address it was opened with, without a leading slash. */
  fullPath: string
}

export interface PageHandle extends OpenPage {
  isVisible: Readonly<Ref<boolean>>
  /** The connection to the page that opened this one with `navigateTo`. */
  opener?: PageChannel
  /** Number of times the page was on top when the app came back from the background. */
  foregroundCount: number
}

/** `{}` means that there is nothing to share. */
export interface SharePayload {
  title?: string
  path?: string
  imageUrl?: string
  desc?: string
  query?: string
}
export type ShareHandler = (target: 'chat' | 'timeline') => SharePayload | Promise<SharePayload>

export interface PageAddress {
  route: string
  options: Record<string, string>
  fullPath: string
}

/** Runs before the page's own show hooks. */
export const anyPageShown = createHandlers<[OpenPage]>()

let lastId = 0

export class Page {
  readonly handle: PageHandle
  readonly settings: PageSettings
  readonly isVisible = ref(false)
  /** True if another page covers this one, or another tab is open. */
  readonly isCovered = ref(false)
  readonly title: Ref<string>
  readonly element = shallowRef<HTMLElement>()
  readonly scroller = shallowRef<HTMLElement>()
  /** True once the page is mounted. From then on, it is too late to add hooks for load and ready. */
  isMounted = false
  /** True for a page built in advance, whose hooks wait until it is opened. */
  isAhead = false
  softInputMode = 'pan'

  readonly loaded = createHandlers()
  readonly ready = createHandlers()
  readonly shown = createHandlers()
  readonly hidden = createHandlers()
  readonly unloaded = createHandlers()
  readonly barButtonTapped = createHandlers<[number]>()
  readonly backPressed = createQuestion()
  readonly shareHandlers: ShareHandler[] = []

  constructor(
    definition: PageDefinition,
    readonly component: Component,
    address: PageAddress,
    opener?: PageChannel,
  ) {
    markRaw(this)
    this.settings = (component as { page?: PageSettings }).page ?? {}
    this.title = ref(definition.title ?? '')
    const isVisible = this.isVisible as Readonly<Ref<boolean>>
    this.handle = markRaw({ id: ++lastId, ...address, isVisible, opener, foregroundCount: 0 })
  }

  /** Runs the waiting hooks when a page that was built ahead is opened. */
  load(): void {
    if (!this.isAhead) return
    this.isAhead = false
    if (!this.isMounted) return // its hooks run when it is mounted
    const off = this.shown.add(() => {
      off()
      this.ready.run()
    })
    this.loaded.run()
  }

  show(): void {
    if (this.isVisible.value || !this.isMounted) return
    this.isVisible.value = true
    anyPageShown.run(this.handle)
    this.shown.run()
  }

  hide(): void {
    if (!this.isVisible.value) return
    this.isVisible.value = false
    this.hidden.run()
  }

  unload(): void {
    if (this.isAhead) return // it was never opened
    this.hide()
    this.unloaded.run()
  }
}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** Returns the page of the component whose setup is running; undefined outside pages and in plain unit tests. */
export function currentPage(): Page | undefined {
  return hasInjectionContext() ? inject(pageKey, undefined) : undefined
}
