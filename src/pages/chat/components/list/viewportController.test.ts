/*
 * Runs the scroll controller against a simulated list, without a DOM. `list` holds the reactive
 * inputs, `top` plays the real scroll position, and the measuring callbacks compute their answers
 * from both. Each test starts at the end of 20 rows, changes `list` or imitates a touch, and calls
 * `settle` so that the controller can react before positions are compared.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, reactive } from 'vue'
import { type AnchorSnapshot, createChatViewportController } from './viewportController'

/**
 * Height of the visible area in px. With 20 rows the end is at 20 * 100 - 600 = 1400.
 */
const VIEW = 600

/** A list whose rows are 100 px high. */
const list = reactive({
  active: true,
  identity: 'noor:one',
  streaming: false,
  rows: 20,
  sent: '',
  prepending: false,
  target: '',
})
let top = 0
/** Number of rows inserted above the others. */
let above = 0
let scope = effectScope()
let viewport: ReturnType<typeof createChatViewportController>

/**
 * With `top` at 730, row 7 gives an `anchorTop` of -30: it begins 30 px above the visible area.
 */
const place = (row: number): AnchorSnapshot => ({ scrollTop: top, anchorTop: row * 100 - top })
const bottom = () => list.rows * 100 - VIEW

/** Waits for the controller, and then moves the list to the position that it has set. */
async function settle() {
  // Measurements are promises, so a single tick may not be enough for a change to reach the
  // offset.
  for (let turn = 0; turn < 12; turn++) await nextTick()
  // Drops the small fraction that an offset can carry when it is set again, as the last test
  // shows.
  top = Math.floor(viewport.verticalScrollTop.value)
}
/**
 * Leaves the touch open; a test that needs its end calls `endUserGesture` itself. `top` has to be
 * set before the anchor is refreshed, because the measurement reads it.
 */
async function dragTo(offset: number) {
  viewport.beginUserGesture()
  top = offset
  viewport.recordScroll(top, false)
  await viewport.refreshStableHistoryAnchor()
}

function setUp() {
  scope.stop()
  scope = effectScope()
  viewport = scope.run(() =>
    createChatViewportController({
      active: () => list.active,
      identity: () => list.identity,
      streaming: () => list.streaming,
      messageCount: () => list.rows,
      submittedUserMessageId: () => list.sent,
      composerHeight: () => 100,
      layoutInset: () => '',
      prepending: () => list.prepending,
      entryTargetId: () => list.target,
      // A row that hasn't loaded gives undefined: '25' is missing while there are 20 rows.
      measureTarget: async (id) => (list.rows > Number(id) ? place(Number(id)) : undefined),
      // Adds the rows inserted above, so a message keeps its id while its place moves down.
      measureAnchor: async (id) => place(Number(id) + above),
      measureFirstAnchor: async () => {
        const row = Math.floor(top / 100)
        return { messageId: String(row), snapshot: place(row) }
      },
      measureBottom: async () => bottom(),
      onSuspend() {},
    }),
  )!
}

beforeEach(async () => {
  vi.useFakeTimers()
  const fresh = { active: true, identity: 'noor:one', streaming: false, rows: 20, target: '' }
  Object.assign(list, fresh, { sent: '', prepending: false })
  top = above = 0
  setUp()
  viewport.follow()
  await settle()
})
afterEach(() => scope.stop())

it('follows new messages until the user scrolls up, and again once they are back at the end', async () => {
  expect(top).toBe(bottom())
  list.streaming = true
  list.rows = 22
  await settle()
  expect(top).toBe(bottom())

  await dragTo(700)
  list.rows = 30
  await vi.advanceTimersByTimeAsync(2_000)
  await settle()
  // The end has moved to 2400, but the list stays where the user left it.
  expect(Math.floor(viewport.scrollTop.value)).toBe(700)

  viewport.recordScroll(bottom(), true)
  list.rows = 40
  await vi.advanceTimersByTimeAsync(500)
  await settle()
  expect(top).toBe(bottom())
})

it('goes on following after a tap, or two quick ones, but not after a touch that has moved the list', async () => {
  list.streaming = true
  viewport.beginUserGesture()
  viewport.beginUserGesture()
  viewport.endUserGesture()
  list.rows = 30
  await settle()
  expect(top).toBe(bottom())

  await dragTo(top - 50)
  viewport.endUserGesture()
  list.rows = 40
  await settle()
  // The end of the 30 rows at the time of the drag, less 50, is 2350. The ten later rows don't
  // change it.
  expect(Math.floor(viewport.scrollTop.value)).toBe(30 * 100 - VIEW - 50)
})

it('scrolls to the end when the user sends a message', async () => {
  await dragTo(300)
  list.rows = 21
  list.sent = 'question'
  await settle()
  expect(top).toBe(bottom())
  expect(viewport.followingTail.value).toBe(true)
})

it('returns to the same message after the page was covered, even if older ones were added above it', async () => {
  await dragTo(730)
  list.active = false
  above = 5
  list.active = true
  await settle()
  // Row 7 was 30 px above the edge at 730. Five rows more put it at 1200, so the same view is at
  // 1230.
  expect(top).toBe(1230)
})

it('returns to the new end after the page was covered, if it was at the end before', async () => {
  list.active = false
  list.rows = 30
  list.active = true
  await settle()
  expect(top).toBe(bottom())
})

it('scrolls to the requested message once it has loaded, unless the user scrolls first', async () => {
  list.target = '25'
  await settle()
  expect(viewport.pendingEntry.value).toBe(true)
  list.rows = 40
  await settle()
  // Row 25 begins at 2500, which can be reached because the end of 40 rows is at 3400.
  expect(top).toBe(2500)
  expect(viewport.followingTail.value).toBe(false)

  list.target = '50'
  await settle()
  // The drag comes before row 50 exists, so its later arrival must not move the list.
  await dragTo(100)
  list.rows = 60
  await settle()
  expect(Math.floor(viewport.scrollTop.value)).toBe(100)
})

it('starts at the end when it shows another conversation', async () => {
  await dragTo(300)
  list.active = false
  // Changes while the list is inactive, so the position saved for the first conversation must not
  // be restored in the second.
  list.identity = 'noor:two'
  list.active = true
  await settle()
  expect(top).toBe(bottom())
})

it('changes an offset slightly when it is set again, so that the list moves', async () => {
  const before = viewport.verticalScrollTop.value
  await viewport.scrollToBottom()
  expect(viewport.verticalScrollTop.value).not.toBe(before)
  expect(Math.abs(viewport.verticalScrollTop.value - before)).toBeLessThan(0.5)
})
