/**
 * Decides which of several overlays may be shown. Each registers when it wants to open, shows only while it
 * is the top one, and releases its place when it closes.
 */
import { appEvents } from '@/runtime/events'

export interface PopupEntry {
  id: string
  priority: number
  /** Counts registrations: among equals the earliest is on top. */
  order: number
}

declare module '@/runtime/events' {
  interface AppEvents {
    'qova:popup-coordinator-change': PopupEntry[]
  }
}

/** Campaigns bring a priority of 0 to 999 from the server, so one above 900 outranks the launch ad. */
export const popupPriorities = {
  aiConsent: 1000,
  launchAd: 900,
  welcomeGift: 70,
  dailyTask: 50,
  campaign: 40,
  notificationGuide: 30,
  badgeCelebration: 25,
  miniProgramTip: 20,
} as const

const popups = new Map<string, PopupEntry>()
let registrations = 0

function sortedPopups(): PopupEntry[] {
  return [...popups.values()].toSorted((a, b) => b.priority - a.priority || a.order - b.order)
}

const announce = () => appEvents.emit('qova:popup-coordinator-change', sortedPopups())

/** Registering again keeps the place in line and takes the new priority. */
export function registerPopup(id: string, priority: unknown): void {
  const name = id.trim()
  if (!name) return
  const order = popups.get(name)?.order ?? ++registrations
  popups.set(name, { id: name, priority: Math.max(0, Number(priority) || 0), order })
  announce()
}

export function releasePopup(id: string): void {
  if (popups.delete(id)) announce()
}

/** Also returns true when there are no popups. */
export function isTopPopup(id: string): boolean {
  return popups.size === 0 || sortedPopups()[0]!.id === id
}

/**
 * Calls the listener at once and after every change of the order. If a listener causes a change itself, the
 * others may be called twice, but always with the newest order.
 */
export function subscribePopups(listener: (popups: PopupEntry[]) => void): () => void {
  const stop = appEvents.on('qova:popup-coordinator-change', () => listener(sortedPopups()))
  listener(sortedPopups())
  return stop
}
