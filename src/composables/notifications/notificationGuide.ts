/**
 * Decides when to ask for notifications: at most every five days, only if the phone blocks them, and never
 * above something more important. The caller provides everything else.
 */

export type NotificationStatus = 'authorized' | 'denied' | 'not determined' | 'unknown'
export type GuideEvent = 'show' | 'enable_click' | 'action' | 'close'

export const notificationGuideIntervalMs = 432_000_000

export interface GuideDependencies {
  now(): number
  /** Returns a time in ms, or undefined if the guide was never shown. */
  readLastShown(): unknown
  /** Throws if the phone's storage is full. */
  recordShown(time: number): void
  query(): Promise<NotificationStatus>
  /** Leads to the phone's own question, or to its settings. */
  enable(acted: (action: 'request_permission' | 'open_settings') => void): Promise<void>
  /** Returns true if no other popup comes first and nothing forbids the guide. */
  canPresent(): boolean
  acquire(): void
  release(): void
  change(isVisible: boolean): void
  track(event: GuideEvent, facts: Record<string, unknown>): void
  failure(): void
}

export type NotificationGuideController = ReturnType<typeof createNotificationGuideController>

/** Returns false for an invalid time, as the guide might otherwise appear every day. */
export function shouldShowGuide(lastShown: unknown, now: number): boolean {
  if (lastShown === undefined || lastShown === null || lastShown === '') return true
  const time = typeof lastShown === 'string' ? Number(lastShown) : lastShown
  return typeof time === 'number' && time > 0 && now - time >= notificationGuideIntervalMs
}

const canAsk = (status: NotificationStatus) => status === 'denied' || status === 'not determined'

export function createNotificationGuideController(outside: GuideDependencies) {
  /** Rises with every visit to the page. Answers from an earlier visit are ignored. */
  let entry = 0
  let isEntered = false
  let isWanted = false
  let isVisible = false
  let isEnabling = false
  let shownAt = 0
  let status: NotificationStatus = 'unknown'

  const track = (event: GuideEvent, facts = {}) => {
    const duration_ms = shownAt ? Math.max(0, outside.now() - shownAt) : 0
    outside.track(event, { permission_status: status, shown_at: shownAt, duration_ms, ...facts })
  }
  const query = () => outside.query().catch((): NotificationStatus => 'unknown')

  function show(next: boolean): void {
    if (next === isVisible) return
    isVisible = next
    outside.change(next)
  }

  function withdraw(): void {
    const holdsPlace = isWanted
    isWanted = false // must come first, as `release` changes the queue of popups
    show(false)
    if (holdsPlace) outside.release()
  }

  function present(): void {
    if (isEntered && isWanted && outside.canPresent()) show(true)
  }

  return {
    /** The page, or the app with it, has come to the front. */
    async enter(): Promise<void> {
      isEntered = true
      if (isEnabling) return // back from the phone's settings
      const current = ++entry
      withdraw()
      shownAt = 0
      const found = await query()
      if (current !== entry || !isEntered) return
      status = found
      if (!canAsk(status) || !shouldShowGuide(outside.readLastShown(), outside.now())) return
      isWanted = true
      outside.acquire()
      present()
    },

    /** Call this when a popup opens or closes. */
    queueChanged(): void {
      if (!isVisible || outside.canPresent()) return present()
      if (shownAt) withdraw()
      else show(false) // it wasn't seen yet, so it is shown again later
    },

    /** Call this once the guide is drawn. The five days until the next one start then. */
    shown(): void {
      if (!isVisible || shownAt) return
      shownAt = outside.now()
      track('show')
      try {
        outside.recordShown(shownAt)
      } catch {
        withdraw()
      }
    },

    async confirm(): Promise<void> {
      if (!isVisible || isEnabling) return
      isEnabling = true
      track('enable_click')
      withdraw()
      try {
        await outside.enable((action) => track('action', { action }))
      } catch {
        if (isEntered) outside.failure()
      } finally {
        isEnabling = false
      }
    },

    dismiss(): void {
      if (!isVisible) return
      track('close', { close_method: 'close_button' })
      withdraw()
    },

    leave(): void {
      isEntered = false
      entry += 1
      withdraw()
    },
  }
}
