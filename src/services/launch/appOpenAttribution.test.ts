/*
 * Runs the attribution engine on fake time and records what it emits. Each test feeds launches,
 * shows, hides and taps in some order, moves the clock and then looks at the recorded events. The
 * cases lie on both sides of the five-second window, where a tap either explains an open or stands
 * alone.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { PushOpenContext } from '@/utils/pushPayload'
import { createAppOpenAttribution } from './appOpenAttribution'

const push = (id: number): PushOpenContext => ({
  push_job_id: id,
  push_type: 'song',
  push_group: '',
  route: '',
  notification_id: 0,
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function setUp() {
  const events: [string, Record<string, unknown>][] = []
  let ids = 0
  // Taken while the fake timers are active, so the engine's clock and its timers advance together.
  const engine = createAppOpenAttribution({
    now: Date.now,
    createId: () => `id${++ids}`,
    // The user is the same throughout, so the engine's user checks pass. The shared counter keeps
    // event ids and created ids distinct.
    baseContext: (at) => ({ analytics_user_id: '7', event_id: `id${++ids}`, occurred_at_ms: at }),
    dayContext: () => ({}),
    // The engine goes on changing its field objects, so a copy keeps each event as it was when
    // sent.
    emit: (event, properties) => events.push([event, { ...properties }]),
    schedule: (run, delay) => setTimeout(run, delay),
    cancel: (timer) => clearTimeout(timer as ReturnType<typeof setTimeout>),
  })
  const told = (name: string) =>
    events.filter(([event]) => event === name).map(([, fields]) => fields)
  return { engine, events, told }
}

describe('an open of the app', () => {
  it.each([
    { launcher: '', method: 'entry_payload' },
    { launcher: 'push', method: 'launcher_push_and_entry_payload' },
  ])('with a push job is reported once, before the tap: $method', ({ launcher, method }) => {
    const { engine, events } = setUp()
    engine.launch(push(5), launcher)
    engine.show(undefined, '')
    // The open's timer fires after 5 of these 10 seconds, so the later `hide` finds nothing left
    // to report.
    vi.advanceTimersByTime(10_000)
    engine.hide()
    expect(events.map(([event]) => event)).toEqual(['app_open', 'push_click'])
    const [[, open], [, click]] = events as [(typeof events)[0], (typeof events)[0]]
    expect(open).toMatchObject({
      open_type: 'cold',
      push_job_id: 5,
      attribution_status: 'confirmed',
      attribution_method: method,
    })
    expect(click).toMatchObject({ open_id: open.open_id, attribution_status: 'confirmed' })
  })

  // After 3 seconds the tap is still remembered and explains the open. At 6 seconds it has
  // expired, and its own timer already reported it at 5.
  it.each([
    { before: 3_000, source: 'push', method: 'click_callback_window' },
    { before: 6_000, source: 'other', method: 'no_push_evidence' },
  ])('$before ms after a tap on a push has the source $source', ({ before, source, method }) => {
    const { engine, told } = setUp()
    engine.click(push(5))
    vi.advanceTimersByTime(before)
    engine.show(undefined, '')
    vi.advanceTimersByTime(5_000)
    expect(told('app_open')).toEqual([
      expect.objectContaining({ entry_source: source, attribution_method: method }),
    ])
    expect(told('push_click')).toHaveLength(1)
  })

  it('with evidence for two push jobs is attributed to neither', () => {
    const { engine, told } = setUp()
    engine.launch(push(5), '')
    // Job 6 contradicts job 5 from the launch. Neither click has been sent yet, so both can still
    // be marked as a conflict before `hide` sends them.
    engine.show(push(6), '')
    engine.hide()
    expect(told('app_open')).toEqual([
      expect.objectContaining({ push_job_id: 0, attribution_status: 'conflict' }),
    ])
    expect(told('push_click').map((click) => click.attribution_status)).toEqual([
      'conflict',
      'conflict',
    ])
  })
})

it('a tap on a notification long after the app was opened is reported at once, on its own', () => {
  const { engine, told } = setUp()
  engine.show(undefined, '')
  // One millisecond past the window: the open has been reported, so the click has nothing to wait
  // for.
  vi.advanceTimersByTime(5_001)
  engine.click(push(5))
  expect(told('push_click')).toEqual([
    expect.objectContaining({ open_id: '', app_state_at_click: 'foreground' }),
  ])
})
