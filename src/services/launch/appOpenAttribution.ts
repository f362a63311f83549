/**
 * Finds out which opens of the app were caused by a push notification. The evidence comes in any order: a
 * launcher named "push", a push job in the launch data, and the push service's report of a tap. All of it
 * arrives within five seconds, so each open waits that long before it is reported.
 */
import type { PushOpenContext } from '@/utils/pushPayload'

const WINDOW = 5_000

type Fields = Record<string, unknown>
/**
 * Becomes `click_evidence_source` of a click and the end of the open's `attribution_method`.
 */
type Evidence = 'entry_payload' | 'click_callback_window'

export interface BaseContext extends Fields {
  analytics_user_id: string
  event_id: string
  occurred_at_ms: number
}

/**
 * Everything the engine needs from outside, so that tests can replace clock, ids and timers.
 * `cancel` must accept undefined, because a click sent at once never had a timer.
 */
export interface OpenSurroundings {
  now(): number
  createId(): string
  baseContext(at: number): BaseContext
  dayContext(at: number, userId: string): Fields
  /**
   * For `app_open` and `push_click` this hands over the engine's own object, which may still
   * change if a conflict is found later. A receiver that keeps it needs a copy.
   */
  emit(event: 'app_open' | 'push_click' | 'push_click_callback', properties: Fields): void
  schedule(run: () => void, delay: number): unknown
  cancel(timer: unknown): void
}

interface Callback {
  at: number
  eventId: string
  userId: string
  /** 0: none. */
  jobId: number
  /**
   * A report without it can still be linked to an open, but creates no click.
   */
  context?: PushOpenContext
}

interface Open {
  at: number
  userId: string
  /**
   * 0 until a click is attached. After a conflict it keeps the first job, and the status in
   * `fields` tells of the conflict.
   */
  jobId: number
  isEmitted: boolean
  timer?: unknown
  fields: Fields & { open_id: string; attribution_status: string }
}

interface Click {
  at: number
  userId: string
  isEmitted: boolean
  timer?: unknown
  callback?: Callback
  fields: Fields & { open_id: string; attribution_status: string }
}

/**
 * Both ends count: from 1,000, the times 1,000 to 6,000 are within, but 999 and 6,001 are not.
 */
const isWithin = (from: number, to: number) => from <= to && to <= from + WINDOW

export function createAppOpenAttribution(surroundings: OpenSurroundings) {
  const { now, createId, baseContext, dayContext, emit, schedule, cancel } = surroundings
  let appState: 'cold' | 'foreground' | 'background' = 'cold'
  // Launch data waits here for the next show, which uses it up.
  let launched: { context?: PushOpenContext; launcher: string } = { launcher: '' }
  let current: Open | undefined
  // Keyed by push job. A click stays here after it was sent, so that more evidence for the same
  // job doesn't report it twice.
  const clicks = new Map<number, Click>()
  let callbacks: Callback[] = []

  // Both a click's own timer and its open may lead here; the flag lets the first one win.
  function emitClick(click: Click): void {
    if (click.isEmitted) return
    click.isEmitted = true
    cancel(click.timer)
    emit('push_click', click.fields)
  }

  function emitOpen(): void {
    const open = current
    if (!open || open.isEmitted) return
    open.isEmitted = true
    cancel(open.timer)
    emit('app_open', open.fields)
    // Clicks tied to this open follow it, unless their own timer was faster.
    for (const click of clicks.values()) {
      if (click.fields.open_id === open.fields.open_id) emitClick(click)
    }
  }

  // Expired clicks are sent before they are removed, so none is lost. If the clock was set back,
  // entries from the "future" count as expired too.
  function dropExpired(at: number): void {
    for (const [id, click] of clicks) {
      if (isWithin(click.at, at)) continue
      emitClick(click)
      clicks.delete(id)
    }
    callbacks = callbacks.filter((callback) => isWithin(callback.at, at))
  }

  /** Returns the current opening of the app if new evidence from this user can still be added to it. */
  function explainableOpen(at: number, userId: string): Open | undefined {
    if (appState !== 'foreground' || !current || current.isEmitted) return undefined
    return current.userId === userId && isWithin(current.at, at) ? current : undefined
  }

  /** Adds the report of a tap to the current opening of the app. Only the first report counts. */
  function linkCallback(callback: Callback): void {
    const open = current
    if (appState !== 'foreground' || !open || open.isEmitted) return
    // The tap may come before the open or after it, so the window is tested in both directions.
    const isNear = isWithin(callback.at, open.at) || isWithin(open.at, callback.at)
    if (open.userId !== callback.userId || !isNear || open.fields.push_callback_received) return
    Object.assign(open.fields, {
      push_callback_received: true,
      push_callback_at_ms: callback.at,
      push_callback_event_id: callback.eventId,
      push_callback_job_id: callback.jobId,
    })
  }

  // Ties a click to an open. The first job confirms the open, the same job again leaves it
  // confirmed, and a different one makes it a conflict. With jobs 5, 6 and 5 again, the second
  // click brings the conflict and the third meets neither branch, so the conflict stays.
  function attach(open: Open, click: Click, jobId: number): void {
    const { fields } = open
    if (open.jobId && open.jobId !== jobId) {
      Object.assign(fields, {
        entry_source: 'push',
        push_job_id: 0,
        attribution_status: 'conflict',
        attribution_method: 'multiple_push_jobs',
      })
      // Clicks attached earlier are marked here. The new one has no `open_id` yet and gets its
      // status at the end of the method.
      for (const other of clicks.values()) {
        if (other.fields.open_id === fields.open_id) other.fields.attribution_status = 'conflict'
      }
    } else if (fields.attribution_status !== 'conflict') {
      open.jobId = jobId
      // With launcher "push" and launch data this gives `launcher_push_and_entry_payload`. The
      // source is that of the click's first evidence; a tap report that comes later doesn't change
      // it.
      const prefix = fields.launcher_push_evidence ? 'launcher_push_and_' : ''
      Object.assign(fields, {
        entry_source: 'push',
        push_job_id: jobId,
        attribution_status: 'confirmed',
        attribution_method: `${prefix}${String(click.fields.click_evidence_source)}`,
      })
    }
    if (click.callback) linkCallback(click.callback)
    click.fields.open_id = fields.open_id
    click.fields.attribution_status = fields.attribution_status
  }

  function createClick(context: PushOpenContext, at: number, evidence: Evidence): Click {
    const base = baseContext(at)
    return {
      at,
      userId: base.analytics_user_id,
      isEmitted: false,
      fields: {
        ...context,
        ...base,
        open_id: '',
        app_state_at_click: appState,
        attribution_status: 'unknown',
        click_evidence_source: evidence,
      },
    }
  }

  // Empty texts and 0 are skipped, so poorer evidence doesn't erase what is known already.
  function addFacts(click: Click, context: PushOpenContext): void {
    const { push_type, push_group, route, notification_id } = context
    for (const [name, value] of Object.entries({ push_type, push_group, route, notification_id })) {
      if (value) click.fields[name] = value
    }
  }

  // Merges all evidence for one push job into one click, then decides when to send it: with the
  // open it explains, at once if the app is in front without such an open, or after five seconds
  // if no open has come.
  function recordClick(
    context: PushOpenContext | undefined,
    at: number,
    evidence: Evidence,
    callback?: Callback,
  ): void {
    if (!context) return
    // Must come before the lookup: a tap on the same job after more than five seconds is then a
    // new click, not an addition to the old one.
    dropExpired(at)
    const jobId = context.push_job_id
    const known = clicks.get(jobId)
    if (known?.isEmitted) {
      // The click was reported already, but may still explain a newer open.
      const again = createClick(context, at, evidence)
      // `again` is neither stored nor sent; it just lends its user and fields to `attach`.
      const open = explainableOpen(at, again.userId)
      if (open) attach(open, again, jobId)
      return
    }
    const click = known ?? createClick(context, at, evidence)
    if (known) addFacts(known, context)
    else clicks.set(jobId, click)
    if (callback && !click.callback) {
      click.callback = callback
      Object.assign(click.fields, {
        callback_event_id: callback.eventId,
        callback_at_ms: callback.at,
      })
    }
    const open = explainableOpen(at, click.userId)
    if (open) attach(open, click, jobId)
    else if (appState === 'foreground') emitClick(click)
    else click.timer ??= schedule(() => emitClick(click), WINDOW)
  }

  // Reads `appState` and `launched`, so `show` must call it before it changes them. A launcher
  // named "push" is enough for a confirmed open, even with no job known.
  function createOpen(at: number, showLauncher: string): Open {
    const base = baseContext(at)
    const hasEvidence = launched.launcher === 'push' || showLauncher === 'push'
    return {
      at,
      userId: base.analytics_user_id,
      jobId: 0,
      isEmitted: false,
      fields: {
        ...base,
        ...dayContext(at, base.analytics_user_id),
        open_id: base.event_id,
        open_type: appState === 'cold' ? 'cold' : 'resume',
        launch_launcher: launched.launcher,
        show_launcher: showLauncher,
        launcher: showLauncher || launched.launcher,
        launcher_push_evidence: hasEvidence,
        entry_source: hasEvidence ? 'push' : 'other',
        push_job_id: 0,
        attribution_status: hasEvidence ? 'confirmed' : 'none',
        attribution_method: hasEvidence ? 'launcher_push' : 'no_push_evidence',
        push_callback_received: false,
        push_callback_at_ms: 0,
        push_callback_event_id: '',
        push_callback_job_id: 0,
      },
    }
  }

  return {
    launch(context: PushOpenContext | undefined, launcher: string): void {
      launched = { context, launcher }
    },

    show(context: PushOpenContext | undefined, launcher: string): void {
      const at = now()
      // The app is in front already, so this is no new open, just more evidence for the current
      // one.
      if (appState === 'foreground') return recordClick(context, at, 'entry_payload')
      emitOpen()
      dropExpired(at)
      const open = createOpen(at, launcher)
      const fromLaunch = launched.context
      // `recordClick` attaches clicks to `current` while the state is `foreground`, so both must
      // be set before the calls below.
      current = open
      launched = { launcher: '' }
      appState = 'foreground'
      recordClick(fromLaunch, at, 'entry_payload')
      recordClick(context, at, 'entry_payload')

      const early = callbacks
      // Taps of this user are used up here; those of others stay until they expire. `early` keeps
      // the old list, since `recordClick` filters `callbacks` again during the loop.
      callbacks = early.filter(({ userId }) => userId !== open.userId)
      for (const callback of early) {
        if (callback.userId !== open.userId) continue
        // Needed besides `recordClick`, which ignores a report without push data.
        linkCallback(callback)
        recordClick(callback.context, at, 'click_callback_window', callback)
      }
      open.timer = schedule(emitOpen, WINDOW)
    },

    hide(): void {
      // Nothing can be added to an open once the app is hidden, so it is sent without waiting for
      // its timer.
      emitOpen()
      current = undefined
      appState = 'background'
    },

    /** Call this when the push service reports a tap, which may be before or after the app is shown. */
    click(context?: PushOpenContext): void {
      const at = now()
      const base = baseContext(at)
      const callback: Callback = {
        at,
        eventId: createId(),
        userId: base.analytics_user_id,
        jobId: context?.push_job_id ?? 0,
        context,
      }
      const isCandidate = appState === 'foreground' && current?.userId === callback.userId
      // Names the open in front even if it was reported already. Linking the tap to it, below,
      // also needs it to be unsent and within the window.
      const candidate = isCandidate ? current : undefined
      emit('push_click_callback', {
        ...base,
        event_id: callback.eventId,
        push_job_id: callback.jobId,
        has_valid_push_job_id: callback.jobId > 0,
        app_state_at_click: appState,
        candidate_open_id: candidate?.fields.open_id ?? '',
        candidate_open_age_ms: candidate ? at - candidate.at : -1,
        launcher: candidate?.fields.launcher ?? '',
      })
      if (candidate && !candidate.isEmitted && isWithin(candidate.at, at)) linkCallback(callback)
      else {
        // Kept for the next show, which may follow within five seconds.
        callbacks.push(callback)
        dropExpired(at)
      }
      recordClick(context, at, 'click_callback_window', callback)
    },
  }
}
